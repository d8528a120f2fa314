/*
 * Reads the body of a multipart form into parts that callers look up by field name. The boundary
 * comes from the content type, the body is cut at it, and each part is split into its headers and
 * its bytes. Parsing is done once, before the lookups are handed out, and several parts may share
 * one name.
 */
import { badRequest } from "./api_error";

export interface FormFile {
  name: string;
  type: string;
  content: Buffer;
}

export interface Form {
  values(name: string): string[];
  files(name: string): FormFile[];
}

const HEADER_END = "\r\n\r\n";
const MEDIA_TYPE = /^content-type:\s*([\w.+-]+\/[\w.+-]+(?:;[ -~]*)?)\s*$/im;

/**
 * Parts keep the order of the body, and a name that no part has gives an empty list.
 */
export function parseForm(body: Buffer, contentType: string): Form {
  const [, quoted, plain] = /boundary=(?:"([^"]+)"|([^;]+))/i.exec(contentType) ?? [];
  const boundary = quoted ?? plain?.trim();
  if (!boundary) {
    throw badRequest("A form with parts was expected.");
  }
  const parts = splitParts(body, boundary).map(readPart);
  const named = (name: string) => parts.filter((part) => part.field === name);
  return {
    values: (name) => named(name).map((part) => part.content.toString("utf8")),
    files: (name) =>
      named(name).flatMap(({ fileName, type, content }) => {
        // A part without a file name is a plain field, so it is left out here.
        return fileName === undefined ? [] : [{ name: fileName, type, content }];
      }),
  };
}

function splitParts(body: Buffer, boundary: string): Buffer[] {
  const parts: Buffer[] = [];
  const opening = Buffer.from(`--${boundary}`);
  const delimiter = Buffer.from(`\r\n--${boundary}`);
  let start = body.indexOf(opening);
  while (start >= 0) {
    // The rest of the boundary line is skipped. After the closing boundary no further delimiter
    // follows, so `end` becomes -1 and the loop stops.
    start = body.indexOf("\r\n", start + 2);
    const end = start < 0 ? -1 : body.indexOf(delimiter, start);
    if (end < 0) {
      break;
    }
    // The content starts behind the line break, two bytes long, and ends before the one that
    // belongs to the delimiter.
    parts.push(body.subarray(start + 2, end));
    start = end + 2;
  }
  return parts;
}

function readPart(part: Buffer) {
  const headerEnd = part.indexOf(HEADER_END);
  const headers = part.subarray(0, Math.max(0, headerEnd)).toString("utf8");
  // The semicolon before `name` keeps `filename="..."` from being taken for the field's name.
  const field = /;\s*name="([^"]*)"/i.exec(headers)?.[1] ?? "";
  const type = MEDIA_TYPE.exec(headers)?.[1] ?? "application/octet-stream";
  return {
    field,
    fileName: readFileName(headers),
    type,
    content: part.subarray(headerEnd + HEADER_END.length),
  };
}

/** `filename*` is exact; `filename` is what some clients make of it. Clients percent-encode either. */
function readFileName(headers: string): string | undefined {
  const exact = /filename\*=(?:"?utf-8''([^";\r\n]+))/i.exec(headers)?.[1];
  const name = exact ?? /filename="([^"]*)"/i.exec(headers)?.[1];
  if (name === undefined) {
    return undefined;
  }
  // A name such as "100%.png" is no valid percent-encoding and makes the decoder throw, so it is
  // used as it came.
  try {
    return decodeURIComponent(name);
  } catch {
    return name;
  }
}
