const CHANNEL = "velmora";

let channel: BroadcastChannel | undefined;

/** One for the page: a channel leaves out only itself when it sends. */
function openChannel(): BroadcastChannel {
  channel ??= new BroadcastChannel(CHANNEL);
  return channel;
}

/** Sends a message to the app's other open pages. */
export function tellOtherPages(message: string): void {
  openChannel().postMessage(message);
}

export function addPageMessageListener(listener: (message: string) => void): () => void {
  const receive = ({ data }: MessageEvent) => listener(String(data));
  openChannel().addEventListener("message", receive);
  return () => openChannel().removeEventListener("message", receive);
}
