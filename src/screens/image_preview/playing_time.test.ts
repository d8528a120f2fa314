/*
 * Pins that fractions are dropped and that hours appear from 3600 seconds on.
 */
import { expect, test } from "vitest";
import { formatPlayingTime } from "@/screens/image_preview/playing_time";

test.each([
  [59.9, "00:59"],
  [65, "01:05"],
  [3599, "59:59"],
  [3600, "01:00:00"],
])("%d seconds read %s", (time, text) => {
  expect(formatPlayingTime(time)).toBe(text);
});
