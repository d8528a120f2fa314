/*
 * Downloads into a numbered file in a directory of its own and moves it to its destination only
 * after a good answer, so nothing half written appears there. startTransfer supplies the
 * cancelling and the limit on silence, which each progress call sets back. After a failure the
 * partial file is removed.
 */
import { createDownloadResumable, moveAsync } from "expo-file-system/legacy";

import { cacheDirectory, makeDirectory, remove } from "../files/file_system";
import { uriOf } from "../files/native_paths";
import { startTransfer } from "./running_transfers";
import type { DownloadRequest, DownloadResult, Transfer } from "./types/transfer";

export { cancelAllTransfers } from "./running_transfers";
export { upload } from "./upload";

const PARTIAL_DIRECTORY = `${cacheDirectory}/Partial`;

/** What was still on its way when the app was last closed will never be whole. */
async function removeLeftovers(): Promise<void> {
  await remove(PARTIAL_DIRECTORY);
  await makeDirectory(PARTIAL_DIRECTORY);
}

/**
 * Shared by all downloads: the first starts the clean-up and later ones await the same promise, so
 * the directory isn't emptied under a running download.
 */
let ready: Promise<void> | undefined;
let started = 0;

/** An answer outside 200 to 299 is a failure. */
export function download({
  url,
  toPath,
  headers,
  timeoutMs,
  onProgress,
}: DownloadRequest): Transfer<DownloadResult> {
  return startTransfer(timeoutMs, async ({ signal, check, stayAlive }) => {
    ready ??= removeLeftovers();
    await ready;
    // The abort listener isn't set yet, so a cancel during the clean-up has to be noticed here.
    check();
    started += 1;
    // Numbers start at 1 again with each launch, so an old file could otherwise have the same
    // path.
    const partial = `${PARTIAL_DIRECTORY}/${started}`;
    const task = createDownloadResumable(url, uriOf(partial), { headers }, (progress) => {
      stayAlive();
      // An unknown size comes as a negative number and is told as 0.
      onProgress?.(progress.totalBytesWritten, Math.max(0, progress.totalBytesExpectedToWrite));
    });
    signal.addEventListener("abort", () => task.cancelAsync());
    try {
      const answer = await task.downloadAsync();
      // A cancelled task can resolve without an answer; this throws the real reason before the
      // status is looked at.
      check();
      if (!answer || answer.status < 200 || answer.status > 299) {
        throw new Error(`The server answered ${answer?.status}`);
      }
      const answerHeaders = new Headers(answer.headers);
      // The function may throw to refuse the file, which then goes the way of any other failure.
      const path = typeof toPath === "string" ? toPath : toPath(answerHeaders);
      await moveAsync({ from: uriOf(partial), to: uriOf(path) });
      return { path, headers: answerHeaders };
    } catch (error) {
      await remove(partial);
      throw error;
    } finally {
      // Nothing else takes the task's listener away.
      await task.cancelAsync();
    }
  });
}
