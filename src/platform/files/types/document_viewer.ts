export interface DocumentRequest {
  path: string;
  name: string;
  /** The media type. */
  type: string;
}

/** Where the person finds the document now; a frame is left to the app to show. */
export type OpenedDocument = { place: "viewer" } | { place: "downloads" } | { place: "frame"; uri: string };
