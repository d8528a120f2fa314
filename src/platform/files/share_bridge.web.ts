import { launchParameter } from "../device/launch_address.web";
import { cacheDirectory } from "./file_system.web";
import { removeFiles, writeFile } from "./stored_files.web";
import type { SharedItem } from "./types/share_bridge";

/** Where the service worker leaves what other apps share. */
const SHARED_CACHE = "velmora-shared";
const SHARED_DIRECTORY = `${cacheDirectory}/Shared`;

async function takeItems(): Promise<SharedItem[]> {
  if (!(await caches.has(SHARED_CACHE))) {
    throw new Error("There was no room for what is shared");
  }
  const cache = await caches.open(SHARED_CACHE);
  const items: SharedItem[] = [];
  for (const answer of await cache.matchAll()) {
    const type = answer.headers.get("content-type") ?? "";
    const name = decodeURIComponent(answer.headers.get("x-file-name") ?? "");
    if (!name) {
      items.push({ text: await answer.text() });
      continue;
    }
    const path = `${SHARED_DIRECTORY}/${items.length}/${name}`;
    await writeFile(path, await answer.blob());
    items.push({ path, type });
  }
  return items;
}

/** Marks the tab for as long as it shares, so that it goes on when the browser loads the page anew. */
const SHARING = "velmora-sharing";

const opened = launchParameter("share");
if (opened !== undefined) {
  sessionStorage.setItem(SHARING, opened);
}
const mark = globalThis.sessionStorage?.getItem(SHARING);
if (mark) {
  void navigator.locks?.request(SHARING, { mode: "shared" }, () => new Promise(() => {}));
}

export const shareBridge = {
  /** People also come back to the address of a share that is over. */
  async isOpened(): Promise<boolean> {
    const hasItems = mark && (await globalThis.caches?.has(SHARED_CACHE));
    return hasItems || mark === "failed";
  },

  data: takeItems,

  async forget(): Promise<void> {
    globalThis.sessionStorage?.removeItem(SHARING);
    // Pages without https have no such storage.
    await globalThis.caches?.delete(SHARED_CACHE);
    await removeFiles(SHARED_DIRECTORY);
  },

  /** Every share opens a page of its own. What is left of one whose page was closed goes when the next one starts. */
  listen(_listener: () => void): () => void {
    if (!mark) {
      const forget = (lock: unknown) => (lock ? shareBridge.forget() : undefined);
      void navigator.locks?.request(SHARING, { ifAvailable: true }, forget);
    }
    return () => {};
  },
};
