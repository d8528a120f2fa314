import { DeviceTypes } from "@/model/constants/device";
import { list, remove } from "@/platform/files/file_system";

const CACHE_DIRECTORIES = [DeviceTypes.DOCUMENTS_PATH, DeviceTypes.IMAGES_PATH, DeviceTypes.VIDEOS_PATH];

/** One that is emptied when the user signs out. */
export type CacheDirectory = (typeof CACHE_DIRECTORIES)[number];

export async function getFileCacheSize(): Promise<number> {
  const files = (await Promise.all(CACHE_DIRECTORIES.map(list))).flat();
  return files.reduce((total, { size }) => total + size, 0);
}

let timesEmptied = 0;

/** Whoever remembers where a copy lies has to look again once this has grown. */
export const countEmptyings = (): number => timesEmptied;

export async function deleteFileCache(): Promise<true> {
  await Promise.all(CACHE_DIRECTORIES.map(remove));
  timesEmptied += 1;
  return true;
}
