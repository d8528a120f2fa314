import { Files } from "@/model/constants/files";
import { findExtension, findType } from "@/model/files/file_extensions";
import type { FileInfoRecord } from "@/model/types/files";
import { compareText } from "@/utils/collation";
import { toVisibleText } from "@/utils/visible_text";

export interface FileUploadData {
  uri: string;
  name: string;
  type: string;
  extension: string;
}

interface PickedFile {
  uri: string;
  fileName?: string;
  name?: string;
  path?: string;
}

/** What the place of a file's copy depends on. */
interface NamedFile {
  caption: string;
  data: Pick<FileInfoRecord, "id">;
}

const UNKNOWN_TYPE = "application/octet-stream";
const DEFAULT_MAX_FILE_SIZE = 50 * 1024 * 1024;

export type FileKind =
  "image" | "code" | "pdf" | "video" | "audio" | "spreadsheet" | "word" | "presentation" | "patch" | "other";

const KINDS: [FileKind, readonly string[]][] = [
  ["image", Files.IMAGE_TYPES],
  ["code", Files.CODE_TYPES],
  ["pdf", Files.PDF_TYPES],
  ["video", Files.VIDEO_TYPES],
  ["audio", Files.AUDIO_TYPES],
  ["spreadsheet", Files.SPREADSHEET_TYPES],
  ["word", Files.WORD_TYPES],
  ["presentation", Files.PRESENTATION_TYPES],
  ["patch", Files.PATCH_TYPES],
];

const SIZE_UNITS = [
  ["TB", 1024 ** 4],
  ["GB", 1024 ** 3],
  ["MB", 1024 ** 2],
  ["KB", 1024],
] as const;

const afterLastDot = (name: string): string => name.slice(name.lastIndexOf(".") + 1);

export function lookupMimeType(fileName: string): string {
  return findType(afterLastDot(fileName).toLowerCase()) ?? UNKNOWN_TYPE;
}

/** The files of some phones' cameras are sent under the name of the kind of picture that all can show. */
export function buildFileUploadData({ uri, fileName, name, path }: PickedFile): FileUploadData {
  const givenName = fileName || name || path || uri;
  const extension = afterLastDot(givenName);
  if (/heic/i.test(extension)) {
    return { uri, name: givenName.replace(/heic/i, "jpg"), type: "image/jpeg", extension: "JPG" };
  }
  return { uri, name: givenName, type: lookupMimeType(givenName), extension };
}

export function getExtensionFromMime(type: unknown): string | false {
  const name = typeof type === "string" ? /^\s*([^;\s]*)/.exec(type)?.[1] : undefined;
  return findExtension(name?.toLowerCase() ?? "") ?? false;
}

export function getExtensionFromContentDisposition(header: string | null | undefined): string | undefined {
  const extension = /inline;filename=".*\.([a-z]+)";/i.exec(header ?? "")?.[1]?.toLowerCase();
  return extension && findType(extension) ? extension : undefined;
}

function decode(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    // A file may well be called "100%.pdf".
    return text;
  }
}

/** File systems take 255 bytes, and an id may stand before the name. */
const MOST_NAME_BYTES = 200;

const bytesOf = (letters: string[]): number => new TextEncoder().encode(letters.join("")).length;

/** The name of a file as it can stand in any directory. The end is kept, which says what the file is. */
export function toFileName(name: string): string {
  const letters = [...toVisibleText(name).replace(/[/\\\p{Cc}\p{Cs}]/gu, "-")].slice(-MOST_NAME_BYTES);
  while (bytesOf(letters) > MOST_NAME_BYTES) {
    letters.shift();
  }
  return letters.join("");
}

/** What a picture is called that is known by its address alone. */
export function toPictureName(url: string): string {
  const name = toVisibleText(url.replace(/\?.*/s, "").replace(/.*\//s, ""));
  return name.includes(".") ? name : `${name}.png`;
}

/** The name of a file's own copy, which no other file has. */
export const getStoredName = ({ caption, data }: NamedFile): string => `${data.id}-${toFileName(caption)}`;

/** The place of a copy whose name holds no blanks. */
export const getLocalFilePathFromFile = (directory: string, { caption, data }: NamedFile): string =>
  `${directory}/${data.id}-${toFileName(decode(caption).replace(/\s+/g, "-"))}`;

export function getAllowedServerMaxFileSize(config: { MaxFileSize?: string } | undefined): number {
  return config?.MaxFileSize ? Number.parseInt(config.MaxFileSize, 10) : DEFAULT_MAX_FILE_SIZE;
}

export function getFileType(file: Pick<FileInfoRecord, "extension"> | undefined): FileKind {
  const extension = file?.extension?.toLowerCase() ?? "";
  return KINDS.find(([, extensions]) => extensions.includes(extension))?.[0] ?? "other";
}

export function getFormattedFileSize({ size }: { size: number }): string {
  const unit = SIZE_UNITS.find(([, bytes]) => size > bytes);
  return unit ? `${Math.floor(size / unit[1])} ${unit[0]}` : `${size} B`;
}

/** Sorts the list itself: never hand it one from the state. */
export function sortFileInfos(files: FileInfoRecord[] = [], locale = "en"): FileInfoRecord[] {
  return files.sort((a, b) => (a.create_at ?? 0) - (b.create_at ?? 0) || compareText(locale, a.name, b.name));
}
