/*
 * Drives the throttle on a fake clock: calls at 0, 100 and 200 ms give one run at 0 and a single
 * delayed one at 1000.
 */
import { afterEach, expect, it, vi } from "vitest";
import { throttle } from "@/unused/utils/throttle";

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
  save();
  vi.advanceTimersByTime(5000);
  expect(runs).toEqual(["draft 0", "draft 1000"]);
});
