export interface FileEntry {
  path: string;
  /** In bytes. */
  size: number;
}
