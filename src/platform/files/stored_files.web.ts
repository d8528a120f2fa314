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

/** Not as a `Blob`, which private windows of some browsers refuse to store. */
interface StoredFile {
  type: string;
  bytes: ArrayBuffer;
}

export async function readFile(path: string): Promise<Blob | undefined> {
  const { type, bytes }: Partial<StoredFile> =
    (await inTransaction("files", "readonly", (files) => settle(files.get(path)))) ?? {};
  return bytes && new Blob([bytes], { type });
}

export async function writeFile(path: string, content: Blob): Promise<void> {
  const file: StoredFile = { type: content.type, bytes: await content.arrayBuffer() };
  await inTransaction("files", "readwrite", (files) => settle(files.put(file, path)));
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
