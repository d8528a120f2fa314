import { writeFile } from "../files/stored_files.web";
import { startTransfer } from "./running_transfers";
import type { DownloadRequest, DownloadResult, Transfer } from "./types/transfer";

export { cancelAllTransfers } from "./running_transfers";
export { upload } from "./upload";

const TEXT = /^(text\/|application\/(json|javascript|xml)\b)/i;

/** An answer outside 200 to 299 is a failure. */
export function download(request: DownloadRequest): Transfer<DownloadResult> {
  return startTransfer(request.timeoutMs, async ({ signal, check, stayAlive }) => {
    const response = await fetch(request.url, { headers: request.headers, signal });
    if (!response.ok) {
      throw new Error(`The server answered ${response.status}`);
    }
    const type = response.headers.get("content-type") ?? "";
    const expected = Number(response.headers.get("content-length") ?? 0);
    const chunks: BlobPart[] = [];
    let received = 0;
    const reader = response.body?.getReader();
    for (let piece = await reader?.read(); piece?.value; piece = await reader?.read()) {
      chunks.push(piece.value);
      received += piece.value.length;
      stayAlive();
      request.onProgress?.(received, expected);
    }
    check();
    await writeFile(request.toPath, new Blob(chunks, { type }));
    return { path: request.toPath, headers: response.headers, isText: TEXT.test(type) };
  });
}
