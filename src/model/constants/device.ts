import { deviceInfo } from "@/platform/device/device_info";
import { cacheDirectory } from "@/platform/files/file_system";

export const DeviceTypes = {
  /** Where downloaded documents, pictures and videos are kept. */
  DOCUMENTS_PATH: `${cacheDirectory}/Documents`,
  IMAGES_PATH: `${cacheDirectory}/Images`,
  VIDEOS_PATH: `${cacheDirectory}/Videos`,

  /** These models keep part of the screen for themselves. */
  IS_IPHONE_X: deviceInfo.model.includes("iPhone X"),
} as const;
