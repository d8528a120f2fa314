/*
 * Plays taps on two guards, one with a pause of its own, on a fake clock. Each tap calls
 * `countInput` first, because a guard compares input counts to tell whether something else was
 * tapped in between.
 */
import { afterEach, expect, it, vi } from "vitest";
import { countInput } from "@/platform/views/inputs";
import { createGuard } from "@/utils/tap_guard";

afterEach(() => {
  vi.useRealTimers();
});

it("drops the second tap of a double tap, and with a pause every tap that follows too soon", () => {
  vi.useFakeTimers();
  const taps: string[] = [];
  const open = createGuard();
  const order = createGuard(4000);
  const tap = (isMeant: () => boolean, name: string) => {
    countInput();
    if (isMeant()) {
      taps.push(name);
    }
  };
  tap(open, "first");
  tap(open, "dropped");
  vi.advanceTimersByTime(749);
  tap(open, "dropped");
  // A dropped tap doesn't extend the window, so it ends 750 ms after the first tap.
  vi.advanceTimersByTime(1);
  tap(open, "second");
  tap(order, "order");
  // The tap on `order` came in between, so this one passes within the window.
  tap(open, "after another button");
  tap(open, "dropped");
  vi.advanceTimersByTime(3999);
  // With a pause, other taps in between don't help: 3999 ms is still too soon.
  tap(order, "dropped");
  expect(taps).toEqual(["first", "second", "order", "after another button"]);
});
