/** A file as the server knows it. */
export interface FileInfoRecord {
  id: string;
  name: string;
  extension: string;
  /** In bytes. */
  size: number;
  mime_type: string;
  has_preview_image?: boolean;
  create_at?: number;
  user_id?: string;
  post_id?: string;
  width?: number;
  height?: number;
  /** The device's own id of the upload that the server answered for. */
  clientId?: string;
  /** Where this device had the file that it sent. It may be gone since. */
  localPath?: string;
}

/** One page of the screen that shows files in full. */
export interface GalleryFile {
  /** Also the name under which the file is kept and saved. */
  caption: string;
  /** Where the picture is that the page shows; absent for anything but pictures. */
  source?: { uri: string };
  dimensions?: { width: number; height: number };
  /** Absent for a picture that stands in a text and is no file of the server. */
  data?: FileInfoRecord;
}

export interface FilesState {
  files: Record<string, FileInfoRecord>;
  fileIdsByPostId: Record<string, string[]>;
  /** Null until a link has been asked for. */
  filePublicLink: { link: string } | null;
}
