export interface PickedFile {
  /** Where the file layer keeps the file; it outlives a restart. */
  uri: string;
  fileName: string;
  fileSize: number;
  /** The media type, where the picker knows it. */
  type: string;
}

export type PickedMedia = "photo" | "video";
