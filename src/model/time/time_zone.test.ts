/*
 * Checks zone offsets and the choice between a user's automatic and manual zone. Faked timers fix
 * the present for calls that pass no time, and are undone after each test so that the next one has
 * the real clock.
 */
import { afterEach, expect, it, vi } from "vitest";
import { getDeviceUtcOffset, getUserCurrentTimezone, getUtcOffsetForTimeZone } from "@/model/time/time_zone";

afterEach(() => {
  vi.useRealTimers();
});

it("gives a zone's minutes east of UTC at any second, and the device's for an unknown zone", () => {
  // At 59.999 seconds past the minute, an offset worked out from clock fields without their
  // seconds would miss the whole minutes expected here.
  vi.useFakeTimers({ now: Date.UTC(2026, 0, 15, 12, 0, 59, 999) });
  expect(getUtcOffsetForTimeZone("Asia/Kolkata")).toBe(330);
  expect(getUtcOffsetForTimeZone("America/New_York")).toBe(-300);
  // New York is on daylight time in July, so the time passed in must win over the faked January.
  expect(getUtcOffsetForTimeZone("America/New_York", Date.UTC(2026, 6, 15))).toBe(-240);
  expect(getUtcOffsetForTimeZone("Mars/Olympus_Mons")).toBe(getDeviceUtcOffset());
});

it("follows the device's zone only while the user lets it", () => {
  const zones = { automaticTimezone: "Europe/Paris", manualTimezone: "Asia/Tokyo" };
  expect(getUserCurrentTimezone({ ...zones, useAutomaticTimezone: "true" })).toBe("Europe/Paris");
  expect(getUserCurrentTimezone({ ...zones, useAutomaticTimezone: "false" })).toBe("Asia/Tokyo");
  expect(getUserCurrentTimezone(undefined)).toBeUndefined();
});
