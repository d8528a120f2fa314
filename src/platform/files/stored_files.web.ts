import { inTransaction, settle, startingWith } from "../storage/indexed_db.web";

/** Addresses of files that the page shows; each lives until its file changes. */
const shownUrls = new Map<string, string>();

function release(path: string): void {
  const url = shownUrls.get(path);
  if (url) {
    URL.revokeObjectURL(url);
  }
  shownUrls.delete(path);
}

/** What stands for a `Blob` in private windows of some browsers, which refuse to store one. */
interface StoredBytes {
  type: string;
  bytes: ArrayBuffer;
}

export async function readFile(path: string): Promise<Blob | undefined> {
  const file: Blob | StoredBytes | undefined = await inTransaction("files", "readonly", (files) =>
    settle(files.get(path)),
  );
  return !file || file instanceof Blob ? file : new Blob([file.bytes], { type: file.type });
}

export async function writeFile(path: string, content: Blob): Promise<void> {
  const store = (file: Blob | StoredBytes) =>
    inTransaction("files", "readwrite", (files) => settle(files.put(file, path)));
  await store(content).catch(async () => store({ type: content.type, bytes: await content.arrayBuffer() }));
  release(path);
}

export async function removeFiles(path: string): Promise<void> {
  await inTransaction("files", "readwrite", async (files) => {
    await settle(files.delete(path));
    await settle(files.delete(startingWith(`${path}/`)));
  });
  for (const shown of [...shownUrls.keys()]) {
    if (shown === path || shown.startsWith(`${path}/`)) {
      release(shown);
    }
  }
}

export function findPaths(prefix: string): Promise<string[]> {
  return inTransaction("files", "readonly", async (files) => {
    const keys = await settle(files.getAllKeys(startingWith(prefix)));
    return keys.map(String);
  });
}

/** An address that an image, a video or a frame can load. */
export async function showFile(path: string): Promise<string | undefined> {
  const content = shownUrls.has(path) ? undefined : await readFile(path);
  if (content && !shownUrls.has(path)) {
    shownUrls.set(path, URL.createObjectURL(content));
  }
  return shownUrls.get(path);
}
