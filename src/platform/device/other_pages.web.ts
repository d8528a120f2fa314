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

/** What a page keeps for all reaches the others a little later. */
const SPREAD_MS = 300;

/** For what only one page may do at a time. The others wait until it is done, or until that page has been closed. */
export async function takeTurn(name: string, work: () => Promise<void>): Promise<void> {
  // Pages of a server without https have no locks.
  if (!navigator.locks) {
    return work();
  }
  await navigator.locks.request(`${CHANNEL} ${name}`, async () => {
    await work();
    await new Promise((resolve) => setTimeout(resolve, SPREAD_MS));
  });
}
