/*
 * Checks that the very entry with the least distance comes back, and undefined when there are no
 * entries.
 */
import { expect, it } from "vitest";
import { getNearestPoint } from "@/utils/nearest_point";

it("finds the picture whose size is nearest", () => {
  // The distances are about 332, 22, 353 and 1002.
  const images = [{ width: 16, height: 16 }, { width: 300, height: 140 }, {}, { width: 1200, height: 630 }];
  expect(getNearestPoint({ width: 320, height: 150 }, images, "width", "height")).toBe(images[1]);
  expect(getNearestPoint({ width: 320, height: 150 }, [], "width", "height")).toBeUndefined();
});
