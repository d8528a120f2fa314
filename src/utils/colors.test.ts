/*
 * Checks that each readable form of color takes the new opacity, while unreadable text comes back
 * unchanged.
 */
import { expect, it } from "vitest";
import { blendColors, changeOpacity } from "@/utils/colors";

it.each([
  ["#1c58d9", "rgba(28,88,217,0.5)"],
  ["#fff", "rgba(255,255,255,0.5)"],
  ["rgba(29, 41, 70, 0.9)", "rgba(29,41,70,0.5)"],
  ["no color", "no color"],
])("gives %s at half opacity", (color, expected) => {
  expect(changeOpacity(color, 0.5)).toBe(expected);
});

it("mixes two colors", () => {
  // Each channel is 0 + 255 × 0.2 = 51.
  expect(blendColors("#000000", "#ffffff", 0.2)).toBe("rgba(51,51,51,1)");
});
