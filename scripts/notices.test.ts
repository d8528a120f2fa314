/*
 * Runs `writeNotices` on three module paths, with the licences that are really installed.
 */
import { expect, test } from "vitest";
import { writeNotices } from "./notices";

test("names a package with its licence, which may be that of the project to which it belongs", () => {
  const notices = writeNotices([
    "/src/shell/entry.tsx",
    "/node_modules/react/index.js",
    "/node_modules/react-native-web/node_modules/@react-native/normalize-colors/index.js",
  ]);
  // Packages with the same licence text share one block, their names joined by commas.
  expect(notices).toMatch(/^@react-native\/normalize-colors, react\n\nMIT License\n\nCopyright \(c\) Meta/m);
  // Of a nested path, only the innermost package counts.
  expect(notices).not.toContain("react-native-web");
});
