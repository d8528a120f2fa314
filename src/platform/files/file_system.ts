import {
  deleteAsync,
  documentDirectory,
  getInfoAsync,
  makeDirectoryAsync,
  cacheDirectory as nativeCacheDirectory,
  readAsStringAsync,
  readDirectoryAsync,
  writeAsStringAsync,
} from "expo-file-system/legacy";

import { pathOf, uriOf } from "./native_paths";
import type { FileEntry } from "./types/file_system";

export const cacheDirectory = pathOf(nativeCacheDirectory ?? "");

/** Unlike the caches, it is emptied neither by the system nor by people who want to make room. */
export const keptDirectory = pathOf(documentDirectory ?? "");

export async function makeDirectory(path: string): Promise<void> {
  await makeDirectoryAsync(uriOf(path), { intermediates: true });
}

async function exists(path: string): Promise<boolean> {
  return (await getInfoAsync(uriOf(path))).exists;
}

/** The files directly inside a directory. */
export async function list(directory: string): Promise<FileEntry[]> {
  if (!(await exists(directory))) {
    return [];
  }
  const names = await readDirectoryAsync(uriOf(directory));
  const files = await Promise.all(names.map((name) => stat(`${directory}/${name}`)));
  return files.filter((file) => file !== undefined);
}

export async function stat(path: string): Promise<FileEntry | undefined> {
  const info = await getInfoAsync(uriOf(path));
  return info.exists && !info.isDirectory ? { path, size: info.size } : undefined;
}

/** Removes a file, or a directory with all that lies in it. */
export async function remove(path: string): Promise<void> {
  await deleteAsync(uriOf(path), { idempotent: true });
}

export async function readText(path: string): Promise<string | undefined> {
  return (await exists(path)) ? readAsStringAsync(uriOf(path)) : undefined;
}

export async function writeText(path: string, text: string): Promise<void> {
  await writeAsStringAsync(uriOf(path), text);
}

/** An address for image, video and document views; nothing when there is no such file. */
export async function displayUri(path: string): Promise<string | undefined> {
  return (await exists(path)) ? uriOf(path) : undefined;
}
