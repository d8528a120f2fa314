interface TypedFile {
  /** As the server calls it. */
  mime_type?: string;
  /** As this device calls a file of its own. */
  type?: string;
  has_preview_image?: boolean;
}

export type PreviewKind = "picture" | "video" | "document" | "other";

/** Those that open in the system's document viewer or as plain text. */
export const SUPPORTED_DOCS_FORMAT: readonly string[] = [
  "application/json",
  "application/msword",
  "application/pdf",
  "application/rtf",
  "application/vnd.ms-excel",
  "application/vnd.ms-powerpoint",
  "application/vnd.openxmlformats-officedocument.wordprocessingml.document",
  "application/vnd.openxmlformats-officedocument.presentationml.presentation",
  "application/vnd.openxmlformats-officedocument.spreadsheetml.sheet",
  "application/x-x509-ca-cert",
  "application/xml",
  "text/csv",
  "text/plain",
];

const PLAYABLE_TYPES = ["video/3gpp", "video/x-matroska", "video/mp4", "video/webm"];
const TEXT_TYPES = ["application/json", "application/x-x509-ca-cert", "text/plain"];

/** The screen that shows texts would stand still over a larger one. */
const MOST_TEXT_BYTES = 5 * 1024 * 1024;

export const getMediaType = (file: TypedFile): string =>
  (file.mime_type || file.type || "").replace(/;.*/s, "");

export const isGif = (file: TypedFile): boolean => getMediaType(file) === "image/gif";
export const isDocument = (file: TypedFile): boolean => SUPPORTED_DOCS_FORMAT.includes(getMediaType(file));
export const isVideo = (file: TypedFile): boolean => PLAYABLE_TYPES.includes(getMediaType(file));

/** How a file is shown in full. Of its own files a device tries to draw and play every format. */
export function getPreviewKind(file: TypedFile): PreviewKind {
  const isPlayed = isVideo(file) || file.type?.startsWith("video/");
  const isPicture = file.has_preview_image || isGif(file) || file.type?.startsWith("image/");
  return isDocument(file) ? "document" : isPlayed ? "video" : isPicture ? "picture" : "other";
}

/** In small, anything is shown as the picture that the server has made of it. */
export const hasThumbnail = (file: TypedFile): boolean =>
  file.has_preview_image || getPreviewKind(file) === "picture";

/** Whether a document opens in the app itself. */
export const isReadableText = (file: TypedFile & { size: number }): boolean =>
  TEXT_TYPES.includes(getMediaType(file)) && file.size <= MOST_TEXT_BYTES;
