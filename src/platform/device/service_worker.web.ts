import { emojiSheets } from "../views/emoji_sheets";

/**
 * Lets the installed app open without a network, show notifications and receive shared files. The worker keeps what
 * the page has loaded so far, and the given files, which may first be needed when there is no network. So may the
 * emoji, for which nobody should wait either.
 */
export async function registerServiceWorker(assets: readonly unknown[]): Promise<void> {
  // Pages without https have no workers, and a development server's files change under their names.
  const workers = globalThis.navigator?.serviceWorker;
  if (!workers || __DEV__) {
    return;
  }
  await workers.register("/service_worker.js");
  const { active } = await workers.ready;
  const loaded = performance.getEntriesByType("resource").map(({ name }) => name);
  const later = [...assets, ...Object.values(emojiSheets)];
  const urls = [...loaded, ...later.map((asset) => new URL(String(asset), location.href).href)];
  active?.postMessage({
    type: "keep_app",
    urls: urls.filter((url) => new URL(url).origin === location.origin),
  });
}
