import { cacheDirectory } from "./file_system.web";
import { findPaths, removeFiles, writeFile } from "./stored_files.web";
import type { PickAnswer, PickRequest } from "./types/pickers";

const PICKED_DIRECTORY = `${cacheDirectory}/Picked`;
const KEPT_MS = 30 * 24 * 60 * 60 * 1000;

const ACCEPT = { photo: "image/*", video: "video/*", mixed: "image/*,video/*" };

export function launchCamera({ mediaType, maxFileSize }: PickRequest): Promise<PickAnswer> {
  return pick({ accept: ACCEPT[mediaType], capture: "environment" }, maxFileSize);
}

export function launchLibrary({ mediaType, maxFileSize }: PickRequest): Promise<PickAnswer> {
  return pick({ accept: ACCEPT[mediaType] }, maxFileSize);
}

/** The type is a media type, "*" standing for any. */
export function pickDocument(type: string, maxFileSize?: number): Promise<PickAnswer> {
  return pick({ accept: type === "*/*" ? "" : type }, maxFileSize);
}

/** Files of drafts lie apart from the caches, which people may empty at any time. */
export function forgetPickedFiles(): Promise<void> {
  return removeFiles(PICKED_DIRECTORY);
}

async function pick(
  filter: Partial<Pick<HTMLInputElement, "accept" | "capture">>,
  maxFileSize = Number.POSITIVE_INFINITY,
): Promise<PickAnswer> {
  const input = Object.assign(document.createElement("input"), { type: "file", ...filter });
  const closed = new Promise<void>((resolve) => {
    input.addEventListener("change", () => resolve());
    input.addEventListener("cancel", () => resolve());
  });
  input.click();
  await closed;
  const file = input.files?.[0];
  if (!file) {
    return "cancelled";
  }
  const path = `${PICKED_DIRECTORY}/${Date.now()}/${file.name}`;
  if (file.size <= maxFileSize) {
    await removeOldFiles();
    await writeFile(path, file);
  }
  return { uri: path, path, fileName: file.name, fileSize: file.size, type: file.type };
}

async function removeOldFiles(): Promise<void> {
  for (const path of await findPaths(`${PICKED_DIRECTORY}/`)) {
    const pickedAt = Number(path.slice(PICKED_DIRECTORY.length + 1).split("/")[0]);
    if (pickedAt < Date.now() - KEPT_MS) {
      await removeFiles(path);
    }
  }
}
