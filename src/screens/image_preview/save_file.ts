/*
 * Puts a file into the device's downloads, from a copy already on the device if there is one and
 * from the server otherwise. saveFile asks for permission, announces the start, picks the way by
 * whether the file has a server record, and reports the outcome in a toast. A picture without a
 * record can only come from the image cache.
 */
import { getDownloadHeaders } from "@/client/download_headers";
import { ImageDownloadCache } from "@/client/image_cache";
import { downloads } from "@/client/transfers";
import { Vadivi4 } from "@/client/vadivi4";
import { showToast } from "@/components/toast/toast";
import type { MessageFormatter } from "@/i18n/formatter";
import { DeviceTypes } from "@/model/constants/device";
import {
  getLocalFilePathFromFile,
  getStoredName,
  lookupMimeType,
  toFileName,
} from "@/model/files/file_utils";
import { getMediaType, getPreviewKind } from "@/model/files/preview_kind";
import type { FileInfoRecord, GalleryFile } from "@/model/types/files";
import { askToSave, fetchToDownloads, saveToDownloads } from "@/platform/files/downloads_folder";
import { stat } from "@/platform/files/file_system";

interface StoredFile {
  path: string;
  name: string;
}

/** Where a copy of the file may be on this device, and what it is called in the downloads. */
function findOwnCopy(caption: string, data: FileInfoRecord): StoredFile | undefined {
  const file = { caption, data };
  const name = getStoredName(file);
  // A known local path wins over the folders below, whatever the kind of file.
  if (data.localPath) {
    return { path: data.localPath, name };
  }
  const kind = getPreviewKind(data);
  if (kind === "video") {
    const path = getLocalFilePathFromFile(DeviceTypes.VIDEOS_PATH, file);
    // Takes what follows the last slash, so "videos/clip.mp4" gives "clip.mp4". Without a slash
    // lastIndexOf gives -1, and the slice from 0 keeps the whole path.
    return { path, name: path.slice(path.lastIndexOf("/") + 1) };
  }
  // Other kinds have no folder to look in, so they are fetched from the server.
  return kind === "document"
    ? { path: getLocalFilePathFromFile(DeviceTypes.DOCUMENTS_PATH, file), name }
    : undefined;
}

async function saveServerFile(
  { formatMessage }: MessageFormatter,
  caption: string,
  data: FileInfoRecord,
): Promise<void> {
  const type = getMediaType(data);
  const copy = findOwnCopy(caption, data);
  // findOwnCopy only works out where a copy would be; stat tells whether it is really there.
  if (copy && (await stat(copy.path))) {
    await saveToDownloads(copy.path, copy.name, type);
    return;
  }
  const name = getStoredName({ caption, data });
  const url = Vadivi4.getFileUrl(data.id);
  const success = formatMessage({ id: "mobile.downloader.android_success" });
  // This name differs from the bare path that FileDownloader cancels when its page goes, so
  // leaving the preview doesn't cancel the saving through that call.
  await downloads.run(`save ${name}`, () =>
    fetchToDownloads({
      url,
      headers: getDownloadHeaders(url),
      name,
      type,
      title: `${caption} ${success}`,
      description: data.name,
    }),
  );
}

/** A picture that stands in a message is only as good as the copy that was shown. */
async function saveShownPicture({ caption, source }: GalleryFile): Promise<void> {
  const { exists, path } = await ImageDownloadCache.getCacheFile("", source?.uri ?? "");
  // The error goes no further than saveFile, which shows the toast for a failure.
  if (!exists) {
    throw new Error("There is no copy of this picture");
  }
  // With no record to ask, both the name and the type are derived from the caption.
  await saveToDownloads(path, toFileName(caption), lookupMimeType(caption));
}

/** Saves a file among the person's own downloads and says how that goes. It does so whatever screen is open. */
export async function saveFile(formatter: MessageFormatter, file: GalleryFile): Promise<void> {
  const { formatMessage } = formatter;
  const reason = formatMessage({ id: "mobile.downloader.android_permission" });
  // A refusal ends here without a toast, before anything is announced or fetched.
  if (!(await askToSave(reason, formatMessage({ id: "mobile.server_upgrade.button" })))) {
    return;
  }
  showToast({ id: "mobile.downloader.android_started" });
  try {
    // The await has to stand inside the try and cover both branches, or a rejection would escape
    // the catch and reach the caller.
    await (file.data ? saveServerFile(formatter, file.caption, file.data) : saveShownPicture(file));
    showToast({ id: "mobile.downloader.android_complete" });
  } catch {
    showToast({ id: "mobile.downloader.android_failed" });
  }
}
