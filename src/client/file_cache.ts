import { DeviceTypes } from "@/model/constants/device";
import { list, remove } from "@/platform/files/file_system";

const CACHE_DIRECTORIES = [DeviceTypes.DOCUMENTS_PATH, DeviceTypes.IMAGES_PATH, DeviceTypes.VIDEOS_PATH];

export async function getFileCacheSize(): Promise<number> {
  const files = (await Promise.all(CACHE_DIRECTORIES.map(list))).flat();
  return files.reduce((total, { size }) => total + size, 0);
}

export async function deleteFileCache(): Promise<true> {
  await Promise.all(CACHE_DIRECTORIES.map(remove));
  return true;
}
