/*
 * Checks how `describeSharedFile` fills a gap in the path from the shared kind, and a gap in the
 * kind from the path.
 */
import { beforeAll, expect, test } from "vitest";
import { loadMediaTypes } from "@/model/files/file_extensions";
import { describeSharedFile } from "@/model/files/shared_files";

beforeAll(loadMediaTypes);

test.each([
  ["/shared/0/report", "application/pdf", { filename: "report.pdf", extension: "pdf" }],
  ["C:\\shared\\tide.table.csv", "text/csv", { filename: "tide.table.csv", extension: "csv" }],
  ["/shared/photo.jpg", "", { filename: "photo.jpg", mimeType: "image/jpeg", type: "" }],
  ["/shared/log", "application/x-unheard-of", { filename: "log.bin", extension: "bin" }],
])("a file shared from %s as %j is known by its name and kind", (path, type, expected) => {
  // A row names just the fields it is about; three of them leave `mimeType` unchecked.
  expect(describeSharedFile(path, type, 2048)).toMatchObject({ ...expected, fullPath: path, size: "2 KB" });
});
