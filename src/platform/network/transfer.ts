import { createDownloadResumable } from "expo-file-system/legacy";

import { move, remove } from "../files/file_system";
import { uriOf } from "../files/native_paths";
import { startTransfer } from "./running_transfers";
import type { DownloadRequest, DownloadResult, Transfer } from "./types/transfer";

export { cancelAllTransfers } from "./running_transfers";
export { upload } from "./upload";

const TEXT = /^(text\/|application\/(json|javascript|xml)\b)/i;

/** An answer outside 200 to 299 is a failure. */
export function download(request: DownloadRequest): Transfer<DownloadResult> {
  return startTransfer(request.timeoutMs, async ({ signal, check, stayAlive }) => {
    const partial = `${request.toPath}.part`;
    const { headers } = request;
    const task = createDownloadResumable(request.url, uriOf(partial), { headers }, (progress) => {
      stayAlive();
      request.onProgress?.(progress.totalBytesWritten, Math.max(0, progress.totalBytesExpectedToWrite));
    });
    signal.addEventListener("abort", () => task.cancelAsync());
    try {
      const answer = await task.downloadAsync();
      check();
      if (!answer || answer.status < 200 || answer.status > 299) {
        throw new Error(`The server answered ${answer?.status}`);
      }
      await move(partial, request.toPath);
      const answerHeaders = new Headers(answer.headers);
      const isText = TEXT.test(answerHeaders.get("content-type") ?? "");
      return { path: request.toPath, headers: answerHeaders, isText };
    } catch (error) {
      await remove(partial);
      throw error;
    }
  });
}
