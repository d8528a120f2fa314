/*
 * Checks the size at which pictures are drawn and the limit for animations.
 */
import { expect, test } from "vitest";
import { calculateDimensions, isGifTooLarge } from "@/model/files/image_size";

// Inputs give the height first, results the width. The flat 30 by 60 picture grows to 50 by 100,
// but 20 by 200 would need a width of 500 in a room of 300 and stays as it is.
test.each([
  ["too wide", [500, 1000, 300], [300, 150]],
  ["too high for a list", [1000, 100, 300], [35, 350]],
  ["higher than the given room", [1000, 1000, 900, 600], [600, 600]],
  ["high, but not for the given room", [380, 300, 300, 400], [300, 380]],
  ["small", [20, 20, 300], [50, 50]],
  ["flat", [30, 60, 300], [100, 50]],
  ["so flat that it would become too wide", [20, 200, 300], [200, 20]],
  ["without room", [100, 100, 0], [0, 0]],
] as const)("a picture that is %s", (_, [height, width, ...room], [drawnWidth, drawnHeight]) => {
  expect(calculateDimensions(height, width, ...room)).toEqual({ width: drawnWidth, height: drawnHeight });
});

test("a picture of unknown size has none", () => {
  expect(calculateDimensions(0, 100, 300)).toBeUndefined();
});

test("only an animation of too many pixels is too large", () => {
  const gif = { format: "gif", width: 1000, height: 1000 };
  // The limit is 104,857,600 pixels over all frames: 104 frames of a million stay below it, 105
  // exceed it.
  const frames = [104, 105, undefined].map((frame_count) => isGifTooLarge({ ...gif, frame_count }));
  expect(frames).toEqual([false, true, false]);
  expect(isGifTooLarge({ ...gif, format: "png", frame_count: 1000 })).toBe(false);
});
