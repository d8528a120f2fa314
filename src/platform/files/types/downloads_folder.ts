export interface SaveRequest {
  url: string;
  headers: Record<string, string>;
  /** Of the saved file. */
  name: string;
  /** The media type. */
  type: string;
  /** These two are for the system's notification, where it has one. */
  title: string;
  description: string;
}
