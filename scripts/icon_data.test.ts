/*
 * Fails when the glyph file on disk differs in any character from what `makeIconData` returns now.
 */
import { readFileSync } from "node:fs";
import { expect, it } from "vitest";
import { ICON_DATA, makeIconData } from "./icon_data";

it("the app carries the icons that it names, and no others", () => {
  expect(readFileSync(ICON_DATA, "utf8"), "run `npx tsx scripts/make_icon_data.ts`").toBe(makeIconData());
});
