/*
 * Checks which addresses come back, and in what form. Capitals, a leading space or a line break
 * must not hide `javascript:`, since URL parsing removes them.
 */
import { expect, test } from "vitest";

import { safeUrl } from "./safe_url";

test.each([
  ["https://example.com/a b", "https://example.com/a%20b"],
  ["mailto:a@example.com", "mailto:a@example.com"],
  ["JavaScript:alert(1)", undefined],
  [" java\nscript:alert(1)", undefined],
  ["data:text/html,x", undefined],
  ["file:///etc/passwd", undefined],
  ["intent://x#Intent;end", undefined],
  ["no address", undefined],
])("%j opens %j", (url, opened) => {
  expect(safeUrl(url)?.href).toBe(opened);
});
