import { addConnectivityListener, isConnected, reportNoAnswer, reportServerAnswer } from "./connectivity";

export interface HttpRequestOptions {
  method?: string;
  headers?: Record<string, string>;
  body?: string | FormData | Blob;
  credentials?: RequestCredentials;
  /** With "no-cors" a browser tells of any answer that there is one, but nothing of what it says. */
  mode?: RequestMode;
  /** Wait for the network instead of failing at once. */
  waitsForConnectivity?: boolean;
  /** Seconds for the whole exchange; an upload may take as long as it needs. */
  timeoutIntervalForResource?: number;
  /** Milliseconds; holds over `timeoutIntervalForResource`. */
  timeout?: number;
  /** A name in the system's key chain; browser and phone choose client certificates themselves. */
  certificate?: string;
  signal?: AbortSignal;
}

export interface HttpResponse {
  ok: boolean;
  status: number;
  headers: Headers;
  /** The address that answered in the end, after any redirects. */
  url: string;
  text(): Promise<string>;
}

const DEFAULT_TIMEOUT_S = 30;

/**
 * Answers with the whole body read. Fails with "Network request failed" when there is no answer, and with
 * "cancelled" after the caller's signal.
 */
export async function request(url: string, options: HttpRequestOptions = {}): Promise<HttpResponse> {
  const { method, headers, body, credentials, mode, signal } = options;
  if (signal?.aborted) {
    throw new Error("cancelled");
  }
  const abort = new AbortController();
  const cancel = () => abort.abort();
  signal?.addEventListener("abort", cancel);
  const isUpload = body !== undefined && typeof body !== "string";
  const limit = options.timeout ?? (options.timeoutIntervalForResource ?? DEFAULT_TIMEOUT_S) * 1000;
  const timer = isUpload && !options.timeout ? undefined : setTimeout(() => abort.abort(), limit);
  try {
    if (options.waitsForConnectivity) {
      await waitForConnection(abort.signal);
    }
    const init: RequestInit = {
      method: method?.toUpperCase(),
      headers,
      body,
      credentials,
      mode,
      // What a browser keeps outlives the session.
      cache: "no-store",
      signal: abort.signal,
    };
    const response = await fetch(url, init);
    reportServerAnswer(url);
    const text = await response.text();
    if (abort.signal.aborted) {
      // A phone hands over what has come by then as if it were the whole.
      throw new Error("The answer is not whole");
    }
    return {
      ok: response.ok,
      status: response.status,
      headers: response.headers,
      url: response.url || url,
      text: async () => text,
    };
  } catch (cause) {
    if (signal?.aborted) {
      throw new Error("cancelled", { cause });
    }
    reportNoAnswer();
    throw new Error("Network request failed", { cause });
  } finally {
    clearTimeout(timer);
    signal?.removeEventListener("abort", cancel);
  }
}

function waitForConnection(signal: AbortSignal): Promise<void> {
  if (isConnected()) {
    return Promise.resolve();
  }
  return new Promise((resolve, reject) => {
    const stop = addConnectivityListener((connected) => {
      if (connected) {
        finish(resolve);
      }
    });
    const giveUp = () => finish(() => reject(new Error("No connection")));
    const finish = (end: () => void) => {
      stop();
      signal.removeEventListener("abort", giveUp);
      end();
    };
    signal.addEventListener("abort", giveUp);
  });
}
