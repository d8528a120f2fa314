export interface SharedItem {
  /** The media type; exactly "text/plain" marks a text. */
  type: string;
  /** The text, or the path of the file. */
  value: string;
}
