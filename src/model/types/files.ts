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
}

export interface FilesState {
  files: Record<string, FileInfoRecord>;
  fileIdsByPostId: Record<string, string[]>;
  /** Null until a link has been asked for. */
  filePublicLink: { link: string } | null;
}
