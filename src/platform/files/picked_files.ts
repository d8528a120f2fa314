import { keptDirectory, list, makeDirectory, remove } from "./file_system";

export const PICKED_DIRECTORY = `${keptDirectory}/Picked`;
const KEPT_MS = 30 * 24 * 60 * 60 * 1000;

/** Where the next picked file is to lie. What was picked long ago makes room for it. */
export async function findPlaceForPicked(): Promise<string> {
  await makeDirectory(PICKED_DIRECTORY);
  const now = Date.now();
  for (const { path } of await list(PICKED_DIRECTORY)) {
    const pickedAt = Number(path.slice(PICKED_DIRECTORY.length + 1));
    if (pickedAt < now - KEPT_MS) {
      await remove(path);
    }
  }
  return `${PICKED_DIRECTORY}/${now}`;
}

export async function removePickedFiles(isNeeded: (path: string) => boolean): Promise<void> {
  const files = await list(PICKED_DIRECTORY);
  await Promise.all(files.filter(({ path }) => !isNeeded(path)).map(({ path }) => remove(path)));
}
