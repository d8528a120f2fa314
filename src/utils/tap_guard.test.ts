import { afterEach, expect, it, vi } from "vitest";
import { preventDoubleTap } from "@/utils/tap_guard";

afterEach(() => {
  vi.useRealTimers();
});

it("drops the taps that follow one too soon, each guard for itself", () => {
  vi.useFakeTimers();
  const taps: string[] = [];
  const open = preventDoubleTap((name: string) => taps.push(name));
  const slow = preventDoubleTap((name: string) => taps.push(name), 4000);
  open("first");
  slow("slow");
  vi.advanceTimersByTime(749);
  open("dropped");
  vi.advanceTimersByTime(1);
  open("second");
  slow("dropped");
  expect(taps).toEqual(["first", "slow", "second"]);
});
