import { letScreenMove } from "../views/let_screen_move.web";
import { findPaths, readFile, removeFiles, showFile, writeFile } from "./stored_files.web";
import type { FileEntry } from "./types/file_system";

/** Paths of the browser's store, in which a directory is there as long as a file lies in it. */
export const cacheDirectory = "/cache";

/** Stays when people empty the caches. */
export const keptDirectory = "/kept";

export async function makeDirectory(_path: string): Promise<void> {}

/** The files directly inside a directory. */
export async function list(directory: string): Promise<FileEntry[]> {
  const paths = (await findPaths(`${directory}/`)).filter(
    (path) => !path.includes("/", directory.length + 1),
  );
  const files = await Promise.all(paths.map(readFile));
  return paths.map((path, index) => ({ path, size: files[index]?.size ?? 0 }));
}

export async function stat(path: string): Promise<FileEntry | undefined> {
  const file = await readFile(path);
  return file && { path, size: file.size };
}

/** Removes a file, or a directory with all that lies in it. */
export const remove = removeFiles;

export async function readText(path: string): Promise<string | undefined> {
  const bytes = await (await readFile(path))?.arrayBuffer();
  await letScreenMove();
  const text = bytes && new TextDecoder().decode(bytes);
  await letScreenMove();
  return text;
}

export async function writeText(path: string, text: string): Promise<void> {
  await writeFile(path, new Blob([text], { type: "text/plain" }));
}

/** An address for image, video and document views; nothing when there is no such file. It dies with the page. */
export const displayUri = showFile;
