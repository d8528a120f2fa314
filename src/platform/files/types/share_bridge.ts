export interface SharedItem {
  /** The media type; exactly "text/plain" marks a text. */
  type: string;
  /** The text, or the path of the file. */
  value: string;
}

export interface SharedFile {
  extension: string;
  filename: string;
  fullPath: string;
  mimeType: string;
  /** As shown to people, not in bytes. */
  size: string;
  type: string;
}

export interface SharePayload {
  channelId?: string;
  currentUserId: string;
  files: SharedFile[];
  token: string;
  url: string;
  value: string;
}
