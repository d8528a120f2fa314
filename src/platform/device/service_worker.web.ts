import { ownScript } from "./build.web";

// The worker keeps the files of this page's build for as long as the page holds this.
void navigator.locks?.request(`velmora-build ${ownScript}`, { mode: "shared" }, () => new Promise(() => {}));

/** Tells which languages and emoji the worker has to keep beside the newest build. */
function keepBuild(): void {
  const loaded = performance.getEntriesByType("resource").map(({ name }) => name);
  const urls = loaded.filter((url) => new URL(url).origin === location.origin);
  navigator.serviceWorker.controller?.postMessage({ type: "keep_build", urls });
}

/** Lets the installed app open without a network, show notifications and receive shared files. */
export async function registerServiceWorker(): Promise<void> {
  // Pages without https have no workers, and a development server's files change under their names.
  const workers = globalThis.navigator?.serviceWorker;
  if (!workers || __DEV__) {
    return;
  }
  // The first worker, or one that takes the place of an older one.
  workers.oncontrollerchange = keepBuild;
  keepBuild();
  await workers.register("/service_worker.js");
}
