export interface PickedFile {
  /** Where the file layer keeps the file; it outlives a restart. */
  uri: string;
  fileName: string;
  fileSize: number;
  /** The media type, where the picker knows it. */
  type: string;
}

export type PickedMedia = "photo" | "video";

/** What the camera has taken while the system had ended the app, and what it was taken for. */
export interface LeftPicture {
  file: PickedFile;
  purpose: string;
}
