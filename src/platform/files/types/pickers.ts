export interface PickedFile {
  /** Where the file layer keeps the file; it outlives a restart. */
  uri: string;
  path: string;
  fileName: string;
  fileSize: number;
  type: string;
}

export type PickAnswer = PickedFile | "cancelled" | "denied";

export interface PickRequest {
  mediaType: "photo" | "video" | "mixed";
  /** A larger file is reported, so that its size can be refused, but not kept. */
  maxFileSize?: number;
}
