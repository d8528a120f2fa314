import { invalidResponse, readAnswer } from "@/client/client_error";
import { getDownloadHeaders } from "@/client/download_headers";
import { type CacheDirectory, deleteFileCache } from "@/client/file_cache";
import { Vadivi4 } from "@/client/vadivi4";
import { buildFileUploadData, lookupMimeType } from "@/model/files/file_utils";
import type { FileInfoRecord } from "@/model/types/files";
import { makeDirectory } from "@/platform/files/file_system";
import type { PickedFile } from "@/platform/files/types/pickers";
import { download, upload } from "@/platform/network/transfer";
import type { Transfer, UploadResult } from "@/platform/network/types/transfer";
import type { DraftFile } from "@/state/types/views";

type TellProgress = (moved: number, total: number) => void;

interface Running<Result> {
  transfer: Transfer<Result>;
  /** From 0 to 100; 0 as long as the whole size is unknown. */
  progress: number;
}

/**
 * Transfers that belong to no screen: they go on when it closes, and whoever comes back finds them. Each has a key, such
 * as the place of the file.
 */
function createTransferRegistry<Result>() {
  const running = new Map<string, Running<Result>>();
  const listeners = new Set<() => void>();
  const tell = () => {
    for (const listener of [...listeners]) {
      listener();
    }
  };
  return {
    /** Joins the transfer that is under way for the key, or begins one. */
    async run(key: string, begin: (onProgress: TellProgress) => Transfer<Result>): Promise<Result> {
      const earlier = running.get(key);
      if (earlier) {
        return earlier.transfer.result;
      }
      const transfer = begin((moved, total) => {
        running.set(key, { transfer, progress: total > 0 ? (100 * moved) / total : 0 });
        tell();
      });
      running.set(key, { transfer, progress: 0 });
      tell();
      try {
        return await transfer.result;
      } finally {
        running.delete(key);
        tell();
      }
    },
    /** Those who wait for the transfer learn that it was "cancelled". */
    cancel: (key: string): void => running.get(key)?.transfer.cancel(),
    /** Nothing while no transfer is under way. */
    getProgress: (key: string): number | undefined => running.get(key)?.progress,
    subscribe(listener: () => void): () => void {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
  };
}

/** Whoever has cancelled a transfer need not be told that it failed. */
export const isCancelled = (error: unknown): boolean =>
  error instanceof Error && error.message === "cancelled";

/** As browsers and phones put it that there is no room left. */
export const isStorageFull = (error: unknown): boolean =>
  error instanceof Error && /QuotaExceeded|ENOSPC|No space left/.test(`${error.name} ${error.message}`);

export const downloads = createTransferRegistry<unknown>();

/** Brings a file of the server to a place on this device, which holds it once it is whole. */
export async function downloadFile(fileId: string, directory: CacheDirectory, path: string): Promise<void> {
  const url = Vadivi4.getFileUrl(fileId);
  const toPath = (headers: Headers) => {
    // The server names each file that it sends. A page without a name is that of a proxy.
    if (/^text\/html/i.test(headers.get("content-type") ?? "") && !headers.get("content-disposition")) {
      throw invalidResponse(Vadivi4.url, url);
    }
    return path;
  };
  const fetchFile = async () => {
    await makeDirectory(directory);
    await downloads.run(path, (onProgress) =>
      download({ url, toPath, headers: getDownloadHeaders(url), onProgress }),
    );
  };
  try {
    await fetchFile();
  } catch (error) {
    if (!isStorageFull(error)) {
      throw error;
    }
    // What was fetched before can be fetched again.
    await deleteFileCache();
    await fetchFile();
  }
}

/** Makes a picture of this device that of the user. */
export async function uploadProfilePicture(userId: string, picture: PickedFile): Promise<void> {
  const { uri: path, name: fileName, type } = buildFileUploadData(picture);
  const url = `${Vadivi4.getUserRoute(userId)}/image`;
  const answer = await upload({
    url,
    headers: { ...getDownloadHeaders(url), "X-CSRF-Token": Vadivi4.csrf },
    parts: [{ name: "image", path, fileName, type }],
  }).result;
  readAnswer(Vadivi4.url, url, answer);
}

/** By the id that the device has given the file. */
export const uploads = createTransferRegistry<UploadResult>();

/** Brings a file of this device to the server, for a post in the channel. */
export async function uploadFile(channelId: string, file: DraftFile): Promise<FileInfoRecord> {
  const { clientId, localPath: path, name: fileName } = file;
  const url = Vadivi4.getFilesRoute();
  const answer = await uploads.run(clientId, (onProgress) =>
    upload({
      url,
      headers: { ...getDownloadHeaders(url), "X-CSRF-Token": Vadivi4.csrf },
      parts: [
        { name: "channel_id", value: channelId },
        { name: "client_ids", value: clientId },
        { name: "files", path, fileName, type: lookupMimeType(fileName) },
      ],
      onProgress,
    }),
  );
  const [info] = readAnswer(Vadivi4.url, url, answer)?.file_infos ?? [];
  if (!info) {
    throw invalidResponse(Vadivi4.url, url);
  }
  return info;
}
