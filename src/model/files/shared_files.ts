import { getExtensionFromMime, getFormattedFileSize, lookupMimeType } from "@/model/files/file_utils";

/** A file that another app shares. */
export interface SharedFile {
  extension: string;
  filename: string;
  fullPath: string;
  mimeType: string;
  /** As shown to people, not in bytes. */
  size: string;
  /** As the other app calls it; may be empty. */
  type: string;
}

/** What can be told of a file by its place and the kind that it was shared as. */
export function describeSharedFile(fullPath: string, type: string, byteSize: number): SharedFile {
  const name = fullPath.replace(/^.*[/\\]/s, "");
  const derived = name.includes(".") ? undefined : getExtensionFromMime(type) || "bin";
  const filename = derived ? `${name}.${derived}` : name;
  return {
    extension: derived ?? name.slice(name.lastIndexOf(".") + 1),
    filename,
    fullPath,
    mimeType: type || lookupMimeType(filename.toLowerCase()),
    size: getFormattedFileSize({ size: byteSize }),
    type,
  };
}
