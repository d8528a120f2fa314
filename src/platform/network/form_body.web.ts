/*
 * Writes a multipart body by hand as a Blob: each part becomes a list of pieces, and the
 * separators are set around them. The Blob's type carries the boundary, so it must be the one used
 * between the parts.
 */
import { readFile } from "../files/stored_files.web";
import { encodeHeaderURIStringToUTF8 } from "./header_file_name";
import type { UploadPart } from "./types/transfer";

const LINE_END = "\r\n";

async function writePart(part: UploadPart): Promise<BlobPart[]> {
  const disposition = `Content-Disposition: form-data; name="${part.name}"`;
  if ("value" in part) {
    // The second line end makes the empty line that parts headers from content.
    return [disposition, LINE_END, LINE_END, part.value];
  }
  const { path, fileName, type } = part;
  const file = await readFile(path);
  if (!file) {
    throw new Error(`There is no file ${path}`);
  }
  return [
    `${disposition}; filename="${encodeHeaderURIStringToUTF8(fileName)}"`,
    LINE_END,
    `Content-Type: ${type}`,
    LINE_END,
    LINE_END,
    file,
  ];
}

/** A multipart form. The browser's own one writes quotes in a file's name as "%22", and servers leave them so. */
export async function createFormBody(parts: readonly UploadPart[]): Promise<Blob> {
  const boundary = `part-${crypto.getRandomValues(new Uint32Array(4)).join("-")}`;
  // Files are read side by side, yet the results keep the order of the parts. One missing file
  // fails the whole form.
  const written = await Promise.all(parts.map(writePart));
  const lines = written.flatMap((part) => [`--${boundary}`, LINE_END, ...part, LINE_END]);
  return new Blob([...lines, `--${boundary}--`, LINE_END], {
    type: `multipart/form-data; boundary=${boundary}`,
  });
}
