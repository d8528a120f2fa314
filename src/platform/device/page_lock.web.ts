const LOCK = "velmora";
const CHANNEL = "velmora";

/** Resolves once this page is the only one that may write the saved state; it stays so until it closes. */
export function becomeOnlyWriter(): Promise<void> {
  const { locks } = navigator;
  // Pages of a server without https have no locks; there the last page to write wins.
  if (!locks) {
    return Promise.resolve();
  }
  return new Promise((resolve, reject) => {
    locks
      .request(LOCK, () => {
        resolve();
        return new Promise<never>(() => {});
      })
      .catch(reject);
  });
}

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
