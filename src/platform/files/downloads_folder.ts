// biome-ignore lint/correctness/useReactNativePlatformComponents: this is the phone's side
import { PermissionsAndroid, Platform } from "react-native";
import ReactNativeBlobUtil from "react-native-blob-util";
import type { Transfer } from "../network/types/transfer";
import type { SaveRequest } from "./types/downloads_folder";

/** From this version of the system on, every app may add to the folder. */
const FIRST_FREE_VERSION = 29;

/** Asks for what it takes to save files, where the reason is shown. */
export async function askToSave(reason: string, agree: string): Promise<boolean> {
  if (Number(Platform.Version) >= FIRST_FREE_VERSION) {
    return true;
  }
  const answer = await PermissionsAndroid.request("android.permission.WRITE_EXTERNAL_STORAGE", {
    title: "",
    message: reason,
    buttonPositive: agree,
  });
  return answer === "granted";
}

/** The system's service reads its path as an address, and the folder takes only what a memory card would. */
const toDownloadName = (name: string): string => name.replace(/["#%*:<>?|]/g, "-");

/** Puts a copy into the folder of the person's own downloads. */
export async function saveToDownloads(path: string, name: string, mimeType: string): Promise<void> {
  const { copyToMediaStore } = ReactNativeBlobUtil.MediaCollection;
  await copyToMediaStore({ name, mimeType, parentFolder: "" }, "Download", path);
}

/** Leaves it to the system, which shows how far it is and goes on without the app. */
export function fetchToDownloads(request: SaveRequest): Transfer<void> {
  const { url, headers, name, type, title, description } = request;
  const { fs, config } = ReactNativeBlobUtil;
  const task = config({
    addAndroidDownloads: {
      useDownloadManager: true,
      notification: true,
      mediaScannable: true,
      path: `${fs.dirs.LegacyDownloadDir}/${toDownloadName(name)}`,
      mime: type,
      title,
      description,
    },
  }).fetch("GET", url, headers);
  return { result: task.then(() => {}), cancel: () => task.cancel() };
}
