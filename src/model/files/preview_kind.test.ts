/*
 * Checks how a file's types and server-made preview decide the way it is shown.
 */
import { expect, test } from "vitest";
import { getPreviewKind, hasThumbnail, isReadableText } from "@/model/files/preview_kind";

// A device's own type admits any image or video format, while the server's type must be a listed
// one. Documents are checked first, so a PDF with a preview image still opens as a document.
test.each([
  ["picture", { mime_type: "image/gif; q=1" }],
  ["picture", { mime_type: "image/png", has_preview_image: true }],
  ["other", { mime_type: "image/svg+xml" }],
  ["picture", { type: "image/svg+xml" }],
  ["video", { mime_type: "video/webm" }],
  ["other", { mime_type: "video/quicktime" }],
  ["video", { type: "video/quicktime" }],
  ["document", { type: "text/plain;charset=utf-8" }],
  ["document", { mime_type: "application/pdf", has_preview_image: true }],
  ["other", {}],
])("shows as %s what is known as %j", (kind, file) => {
  expect(getPreviewKind(file)).toBe(kind);
});

test("shows a document's first page in small, if the server has made a picture of it", () => {
  const pdf = { mime_type: "application/pdf" };
  expect([hasThumbnail(pdf), hasThumbnail({ ...pdf, has_preview_image: true })]).toEqual([false, true]);
});

test("leaves long texts to another app", () => {
  // The limit is inclusive: exactly 5 MiB still opens in the app, one byte more doesn't.
  const sizes = [5 * 1024 ** 2, 5 * 1024 ** 2 + 1];
  expect(sizes.map((size) => isReadableText({ mime_type: "text/plain", size }))).toEqual([true, false]);
});
