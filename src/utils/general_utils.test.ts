/*
 * Checks the throttle on a fake clock, the capitals of a title, and the choice of the nearest
 * size.
 */
import { afterEach, expect, it, vi } from "vitest";
import { getNearestPoint, throttle, toTitleCase } from "@/utils/general_utils";

afterEach(() => {
  vi.useRealTimers();
});

it("runs a throttled function at once and once more when the wait is over", () => {
  vi.useFakeTimers();
  const start = performance.now();
  const runs: string[] = [];
  const save = throttle((name: string) => runs.push(`${name} ${performance.now() - start}`), 1000, "draft");
  save();
  vi.advanceTimersByTime(100);
  save();
  vi.advanceTimersByTime(100);
  // The calls at 100 and 200 ms each replace the timer with one that still ends at 1000, so a
  // single late run is left.
  save();
  vi.advanceTimersByTime(5000);
  expect(runs).toEqual(["draft 0", "draft 1000"]);
});

it("writes each word with a capital", () => {
  expect(toTitleCase("out of OFFICE")).toBe("Out Of Office");
});

it("finds the picture whose size is nearest", () => {
  // An entry without measures counts as 0 by 0, about 353 away, while 300 by 140 is only about 22
  // away.
  const images = [{ width: 16, height: 16 }, { width: 300, height: 140 }, {}, { width: 1200, height: 630 }];
  expect(getNearestPoint({ width: 320, height: 150 }, images, "width", "height")).toBe(images[1]);
  expect(getNearestPoint({ width: 320, height: 150 }, [], "width", "height")).toBeUndefined();
});
