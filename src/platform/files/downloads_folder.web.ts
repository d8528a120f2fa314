import { download } from "../network/transfer.web";
import type { Transfer } from "../network/types/transfer";
import { cacheDirectory } from "./file_system.web";
import { removeFiles, showFile } from "./stored_files.web";
import type { SaveRequest } from "./types/downloads_folder";

/** The browser itself asks, if at all. */
export async function askToSave(_reason: string, _agree: string): Promise<boolean> {
  return true;
}

/** Puts a copy into the folder of the person's own downloads. */
export async function saveToDownloads(path: string, name: string, _type: string): Promise<void> {
  const href = await showFile(path);
  if (!href) {
    throw new Error(`There is no file ${path}`);
  }
  Object.assign(document.createElement("a"), { href, download: name }).click();
}

/** A link could not carry the session, so the file is fetched first. */
export function fetchToDownloads({ url, headers, name, type }: SaveRequest): Transfer<void> {
  const path = `${cacheDirectory}/Saving/${name}`;
  const { result, cancel } = download({ url, headers, toPath: path });
  const save = async () => {
    await result;
    await saveToDownloads(path, name, type);
    await removeFiles(path);
  };
  return { result: save(), cancel };
}
