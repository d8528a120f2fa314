import { Directory, File, Paths } from "expo-file-system";

import type { FileEntry } from "./types/file_system";

const pathOf = (uri: string) => decodeURIComponent(uri.replace(/^file:\/\//, "")).replace(/\/$/, "");

/** Plain paths become addresses here; those of other apps' files are addresses already. */
export const uriOf = (path: string) =>
  path.startsWith("/") ? `file://${path.split("/").map(encodeURIComponent).join("/")}` : path;

const entryAt = (path: string) => (Paths.info(uriOf(path)).isDirectory ? directoryAt(path) : fileAt(path));
const fileAt = (path: string) => new File(uriOf(path));
const directoryAt = (path: string) => new Directory(uriOf(path));

let downloads: Directory | undefined;

export const cacheDirectory = pathOf(Paths.cache.uri);

export async function makeDirectory(path: string): Promise<void> {
  directoryAt(path).create({ intermediates: true, idempotent: true });
}

export async function exists(path: string): Promise<boolean> {
  return Paths.info(uriOf(path)).exists;
}

/** The files directly inside a directory. */
export async function list(directory: string): Promise<FileEntry[]> {
  if (!directoryAt(directory).exists) return [];
  const entries = directoryAt(directory).list();
  return entries.map((entry) => ({ path: pathOf(entry.uri), size: entry.size ?? 0 }));
}

export async function stat(path: string): Promise<FileEntry | undefined> {
  const file = fileAt(path);
  return file.exists ? { path, size: file.size } : undefined;
}

/** Removes a file, or a directory with all that lies in it. */
export async function remove(path: string): Promise<void> {
  if (await exists(path)) entryAt(path).delete();
}

/** Replaces what is at the new path. */
export async function move(from: string, to: string): Promise<void> {
  await fileAt(from).move(fileAt(to), { overwrite: true });
}

export async function copy(from: string, to: string): Promise<void> {
  await fileAt(from).copy(fileAt(to), { overwrite: true });
}

export async function readText(path: string): Promise<string | undefined> {
  const file = fileAt(path);
  return file.exists ? file.text() : undefined;
}

export async function writeText(path: string, text: string): Promise<void> {
  fileAt(path).write(text);
}

/** A file that has the path apart from its extension. */
export async function findOtherExtension(path: string): Promise<string | undefined> {
  const stem = path.slice(0, path.lastIndexOf(".") + 1);
  const files = await list(path.slice(0, path.lastIndexOf("/")));
  return files.find(
    (file) => file.path !== path && file.path.startsWith(stem) && !file.path.includes(".", stem.length),
  )?.path;
}

/** An address for image, video and document views; nothing when there is no such file. */
export async function displayUri(path: string): Promise<string | undefined> {
  return (await exists(path)) ? uriOf(path) : undefined;
}

/** Puts a copy into a folder that the person chooses once; the system shows their downloads first. */
export async function saveToDownloads(path: string, name: string): Promise<void> {
  downloads ??= await Directory.pickDirectoryAsync(
    "content://com.android.externalstorage.documents/document/primary%3ADownload",
  );
  downloads.createFile(name, fileAt(path).type).write(await fileAt(path).bytes());
}
