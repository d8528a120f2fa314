export interface Transfer<Result> {
  /** Fails with the message "cancelled" after `cancel`. */
  result: Promise<Result>;
  cancel(): void;
}

export interface DownloadRequest {
  url: string;
  /** Holds the file only once it is whole. It may depend on what the server says of the file; a failure refuses it. */
  toPath: string | ((headers: Headers) => string);
  headers?: Record<string, string>;
  /** The longest silence of the server in milliseconds, 10 seconds unless given. */
  timeoutMs?: number;
  /** The expected size is 0 where the server does not tell it. */
  onProgress?: (received: number, expected: number) => void;
}

export interface DownloadResult {
  path: string;
  headers: Headers;
}

export type UploadPart =
  { name: string; value: string } | { name: string; path: string; fileName: string; type: string };

export interface UploadRequest {
  url: string;
  headers?: Record<string, string>;
  /** Sent in this order as a multipart form; the content type is set here, with its boundary. */
  parts: UploadPart[];
  /** The longest silence of the server in milliseconds, 10 seconds unless given. */
  timeoutMs?: number;
  onProgress?: (sent: number, total: number) => void;
}

export interface UploadResult {
  status: number;
  body: string;
}
