/*
 * Checks that offsets follow the device's zone after a journey and return to the first values at
 * home, by faking the clock and the zone that Intl reports.
 */
import { afterEach, expect, test, vi } from "vitest";
import { deviceOffsetEast } from "./device_offset.ts";

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test("a phone that travels has its offset, though the engine's dates stay in the zone of the start", () => {
  const winter = Date.UTC(2027, 0, 15);
  const summer = Date.UTC(2027, 6, 15);
  const offsets = () => [winter, summer].map(deviceOffsetEast);
  const atHome = offsets();
  // getTimezoneOffset counts minutes behind UTC, hence the minus.
  expect(atHome).toEqual([winter, summer].map((time) => -new Date(time).getTimezoneOffset()));
  const home = Intl.DateTimeFormat().resolvedOptions();
  const look = vi.spyOn(Intl.DateTimeFormat.prototype, "resolvedOptions");
  vi.useFakeTimers({ now: Date.now() + 60_000 });
  look.mockReturnValue({ ...home, timeZone: "America/New_York" });
  // New York is five hours behind UTC in January, four in July.
  expect(offsets()).toEqual([-300, -240]);
  vi.setSystemTime(Date.now() + 60_000);
  look.mockReturnValue(home);
  expect(offsets()).toEqual(atHome);
});
