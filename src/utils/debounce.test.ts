/*
 * Makes three calls 15 ms apart on a fake clock and compares the time and argument of the single
 * run, for both values of `immediate`.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";

import { debounce } from "@/utils/debounce";

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

test.each([
  ["after the burst, with the last arguments", false, [[130, 3]]],
  ["at once, with the first arguments", true, [[0, 1]]],
])("runs once for a burst of calls: %s", (_name, immediate, expected) => {
  const runs: number[][] = [];
  const start = Date.now();
  const run = debounce((value: number) => runs.push([Date.now() - start, value]), 100, immediate);
  run(1);
  vi.advanceTimersByTime(15);
  run(2);
  vi.advanceTimersByTime(15);
  run(3);
  // The third call, at 30 ms, starts the wait of 100 ms again, hence the late run at 130.
  vi.runAllTimers();
  expect(runs).toEqual(expected);
});
