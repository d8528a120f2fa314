import { writeFile } from "../files/stored_files.web";
import { letScreenMove } from "../views/let_screen_move.web";
import { startTransfer } from "./running_transfers";
import type { DownloadRequest, DownloadResult, Transfer } from "./types/transfer";

export { cancelAllTransfers } from "./running_transfers";
export { upload } from "./upload";

/** For a file whose bytes nobody counts. */
const WHOLE_FILE_MS = 60_000;

/** In bytes. A quick network brings up to two million at a time. */
const LARGE_PIECE = 500_000;

/** Counts the bytes, which takes a good deal longer than to let the browser collect them. */
async function readInPieces(
  { body, headers }: Response,
  onProgress: NonNullable<DownloadRequest["onProgress"]>,
): Promise<Blob> {
  const expected = Number(headers.get("content-length") ?? 0);
  const pieces: BlobPart[] = [];
  let received = 0;
  const reader = body?.getReader();
  for (let piece = await reader?.read(); piece?.value; piece = await reader?.read()) {
    pieces.push(piece.value);
    received += piece.value.length;
    onProgress(received, expected);
    if (piece.value.length >= LARGE_PIECE) {
      await letScreenMove();
    }
  }
  return new Blob(pieces, { type: headers.get("content-type") ?? "" });
}

/** An answer outside 200 to 299 is a failure. */
export function download({
  url,
  toPath,
  headers,
  timeoutMs,
  onProgress,
}: DownloadRequest): Transfer<DownloadResult> {
  return startTransfer(timeoutMs, async ({ signal, check, stayAlive }) => {
    // The copy that the browser would keep beside this one outlives the session.
    const response = await fetch(url, { headers, signal, cache: "no-store" });
    if (!response.ok) {
      throw new Error(`The server answered ${response.status}`);
    }
    const path = typeof toPath === "string" ? toPath : toPath(response.headers);
    stayAlive(onProgress ? undefined : WHOLE_FILE_MS);
    const follow = (received: number, expected: number) => {
      stayAlive();
      onProgress?.(received, expected);
    };
    const file = await (onProgress ? readInPieces(response, follow) : response.blob());
    check();
    await writeFile(path, file);
    return { path, headers: response.headers };
  });
}
