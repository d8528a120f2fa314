/*
 * Covers what file_utils derives from a file's name, type and size: upload data, extensions, names
 * for local copies, kinds and size texts.
 */
import { beforeAll, expect, test } from "vitest";
import { loadMediaTypes } from "./file_extensions";
import {
  buildFileUploadData,
  getAllowedServerMaxFileSize,
  getExtensionFromContentDisposition,
  getExtensionFromMime,
  getFileType,
  getFormattedFileSize,
  getLocalFilePathFromFile,
  getStoredName,
  lookupMimeType,
} from "./file_utils";

// Until the table is loaded, findType and findExtension find nothing, and lookupMimeType would
// answer application/octet-stream for every name.
beforeAll(loadMediaTypes);

// Without a dot the whole name counts as the extension, as for README. Only HEIC pictures are
// renamed.
test.each([
  [{ fileName: "IMG_1.HEIC" }, { name: "IMG_1.jpg", extension: "JPG", type: "image/jpeg" }],
  [{ name: "Report.PDF" }, { name: "Report.PDF", extension: "PDF", type: "application/pdf" }],
  [{ path: "README" }, { name: "README", extension: "README", type: "application/octet-stream" }],
])("prepares %j for its upload", (picked, expected) => {
  expect(buildFileUploadData({ uri: "/picked", ...picked })).toEqual({ uri: "/picked", ...expected });
});

test("takes the last type that lists an extension, and nothing for built-in names", () => {
  expect(["a.mp4", "a.MP3", "png", "a.constructor"].map(lookupMimeType)).toEqual([
    "video/mp4",
    "audio/mpeg",
    "image/png",
    "application/octet-stream",
  ]);
});

test("finds the extension that a server's answer names", () => {
  expect(["image/png; q=1", " IMAGE/JPEG", "no/type", undefined, 5].map(getExtensionFromMime)).toEqual([
    "png",
    "jpg",
    false,
    false,
    false,
  ]);
  // The match is greedy up to the last dot, so "a.b.PNG" gives png. The second header isn't
  // inline, and no type lists zzz.
  const headers = [
    'inline;filename="a.b.PNG"; filename*=x',
    'attachment;filename="a.png";',
    'inline;filename="a.zzz";',
  ];
  expect(headers.map(getExtensionFromContentDisposition)).toEqual(["png", undefined, undefined]);
});

// Stored names keep percent codes, while local paths decode them first and turn each run of blanks
// into one hyphen. A malformed code leaves the caption undecoded. Of the long name, 98 two-byte
// letters and the 4 bytes of ".pdf" fill the limit of 200 bytes, which doesn't count the id.
test.each([
  ["my%20file  v2.pdf", "f1-my%20file  v2.pdf", "f1-my-file-v2.pdf"],
  ["../..\\%2E%2E%2Fpasswd", "f1-..-..-%2E%2E%2Fpasswd", "f1-..-..-..-passwd"],
  ["100%.pdf", "f1-100%.pdf", "f1-100%.pdf"],
  ["gpj\u202e.exe", "f1-gpj.exe", "f1-gpj.exe"],
  [`${"é".repeat(300)}.pdf`, `f1-${"é".repeat(98)}.pdf`, `f1-${"é".repeat(98)}.pdf`],
])("keeps a file called %s in its folder", (caption, stored, other) => {
  const file = { caption, data: { id: "f1" } };
  expect(getStoredName(file)).toBe(stored);
  expect(getLocalFilePathFromFile("/d", file)).toBe(`/d/${other}`);
});

// A unit applies only above its own size, so exactly 1024 bytes stay in B. Fractions are cut off,
// not rounded.
test.each([
  [1024, "1024 B"],
  [1025, "1 KB"],
  [1024 ** 3, "1024 MB"],
  [1.5 * 1024 ** 3, "1 GB"],
])("shows %d bytes as %s", (size, text) => {
  expect(getFormattedFileSize({ size })).toBe(text);
});

test("tells kinds of files apart", () => {
  expect(["PNG", "json", "docx", "zip", ""].map((extension) => getFileType({ extension }))).toEqual([
    "image",
    "code",
    "word",
    "other",
    "other",
  ]);
});

// An empty setting counts as none; a given one is a string of decimal digits.
test("allows 50 MiB unless the server says otherwise", () => {
  expect(
    [undefined, { MaxFileSize: "" }, { MaxFileSize: "104857600" }].map(getAllowedServerMaxFileSize),
  ).toEqual([52428800, 52428800, 104857600]);
});
