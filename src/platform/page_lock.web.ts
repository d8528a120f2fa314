const LOCK = "velmora";
const CHANNEL = "velmora";

/** Resolves once this page is the only one that may write the saved state; it stays so until it closes. */
export function becomeOnlyWriter(): Promise<void> {
  const { locks } = navigator;
  // Pages of a server without https have no locks; there the last page to write wins.
  if (!locks) return Promise.resolve();
  return new Promise((resolve, reject) => {
    locks
      .request(LOCK, () => {
        resolve();
        return new Promise<never>(() => {});
      })
      .catch(reject);
  });
}

/** Sends a message to the app's other open pages. */
export function tellOtherPages(message: string): void {
  const channel = new BroadcastChannel(CHANNEL);
  channel.postMessage(message);
  channel.close();
}

export function addPageMessageListener(listener: (message: string) => void): () => void {
  const channel = new BroadcastChannel(CHANNEL);
  channel.onmessage = ({ data }) => listener(String(data));
  return () => channel.close();
}
