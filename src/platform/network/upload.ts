/*
 * Sends a form with XMLHttpRequest, which tells of upload progress where `fetch` does not. The
 * form is built first, then the exchange runs under the watch of startTransfer, whose signal
 * aborts it.
 */
import { createFormBody } from "./form_body";
import { startTransfer } from "./running_transfers";
import type { Transfer, UploadRequest, UploadResult } from "./types/transfer";

/** The server works on what it has received before it answers. */
const ANSWER_MS = 60_000;

/** Any answer is a result, whatever its status. */
export function upload(request: UploadRequest): Transfer<UploadResult> {
  return startTransfer(request.timeoutMs, async ({ signal, check, stayAlive }) => {
    const body = await createFormBody(request.parts);
    // Building the form takes time, and a cancel meanwhile has no exchange to abort yet.
    check();
    return new Promise<UploadResult>((resolve, reject) => {
      const exchange = new XMLHttpRequest();
      exchange.open("POST", request.url);
      for (const [name, value] of Object.entries(request.headers ?? {})) {
        exchange.setRequestHeader(name, value);
      }
      exchange.upload.onprogress = ({ loaded, total }) => {
        // At 400 of 1000 bytes the usual silence starts again; at 1000 of 1000 the wait for the
        // answer gets 60 seconds.
        stayAlive(loaded < total ? undefined : ANSWER_MS);
        request.onProgress?.(loaded, total);
      };
      exchange.onload = () => resolve({ status: exchange.status, body: exchange.responseText });
      exchange.onerror = () => reject(new Error("Network request failed"));
      // startTransfer puts its own reason first, so a timeout still isn't reported as "cancelled".
      exchange.onabort = () => reject(new Error("cancelled"));
      signal.addEventListener("abort", () => exchange.abort());
      exchange.send(body);
    });
  });
}
