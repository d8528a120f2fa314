/*
 * Reads the pictures and files that come with the demo and hands them out, either as parsed
 * pictures or in the form of an uploaded file. Both ways go through one cache, so a file is read
 * from disk once per process.
 */
import { readFileSync } from "node:fs";
import { extname } from "node:path";
import type { FormFile } from "../multipart";
import { type Picture, parsePicture } from "../pictures";

/**
 * The keys are in lower case and are compared as they stand, so "A.PNG" would count as unknown.
 */
const TYPES: Record<string, string> = {
  ".csv": "text/csv",
  ".docx": "application/vnd.openxmlformats-officedocument.wordprocessingml.document",
  ".md": "text/markdown",
  ".patch": "text/x-patch",
  ".pdf": "application/pdf",
  ".png": "image/png",
  ".pptx": "application/vnd.openxmlformats-officedocument.presentationml.presentation",
  ".txt": "text/plain",
  ".wav": "audio/wav",
  ".webm": "video/webm",
  ".zip": "application/zip",
};

const contents = new Map<string, Buffer>();

function readOnce(path: string): Buffer {
  // The path is taken relative to this module, so the directory from which the server is started
  // doesn't matter. A missing file throws before anything is cached.
  const content = contents.get(path) ?? readFileSync(new URL(path, import.meta.url));
  contents.set(path, content);
  return content;
}

/**
 * Takes the name without its extension, unlike loadFile.
 */
export function loadPicture(name: string): Picture {
  const picture = parsePicture(readOnce(`pictures/${name}.png`));
  if (!picture) {
    throw new Error(`"${name}" is not a picture.`);
  }
  return picture;
}

const SILHOUETTES = 6;

/** For people who have chosen no picture: always the same one for the same person. */
export function pictureOfSomebody(userId: string): Picture {
  // Only the first character counts: "a" has code 97, and 97 % 6 is 1, which gives "somebody_1".
  return loadPicture(`somebody_${userId.charCodeAt(0) % SILHOUETTES}`);
}

export function loadFile(name: string): FormFile {
  const type = TYPES[extname(name)] ?? "application/octet-stream";
  // Videos lie beside the pictures. Everything else, unknown types included, is looked for in the
  // other folder.
  const folder = type.startsWith("image") || type.startsWith("video") ? "pictures" : "files";
  return { name, type, content: readOnce(`${folder}/${name}`) };
}
