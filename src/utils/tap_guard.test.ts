import { afterEach, expect, it, vi } from "vitest";
import { countInput } from "@/platform/views/inputs";
import { preventDoubleTap } from "@/utils/tap_guard";

afterEach(() => {
  vi.useRealTimers();
});

it("drops the second tap of a double tap, and with a pause every tap that follows too soon", () => {
  vi.useFakeTimers();
  const taps: string[] = [];
  const open = preventDoubleTap((name: string) => taps.push(name));
  const order = preventDoubleTap((name: string) => taps.push(name), 4000);
  const tap = (button: (name: string) => void, name: string) => {
    countInput();
    button(name);
  };
  tap(open, "first");
  tap(open, "dropped");
  vi.advanceTimersByTime(749);
  tap(open, "dropped");
  vi.advanceTimersByTime(1);
  tap(open, "second");
  tap(order, "order");
  tap(open, "after another button");
  tap(open, "dropped");
  vi.advanceTimersByTime(3999);
  tap(order, "dropped");
  expect(taps).toEqual(["first", "second", "order", "after another button"]);
});
