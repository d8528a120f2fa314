/** Lets the installed app open without a network, show notifications and receive shared files. */
export async function registerServiceWorker(): Promise<void> {
  // Pages without https have no workers, and a development server's files change under their names.
  const workers = globalThis.navigator?.serviceWorker;
  if (!workers || __DEV__) return;
  await workers.register("/service_worker.js");
  const { active } = await workers.ready;
  const urls = performance.getEntriesByType("resource").map(({ name }) => name);
  active?.postMessage({
    type: "keep_app",
    urls: urls.filter((url) => new URL(url).origin === location.origin),
  });
}
