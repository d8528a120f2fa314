/*
 * Checks clock texts at the edges: midnight and noon read as 12 in the twelve-hour form, and
 * Kolkata's half-hour offset carries 22:05 UTC past midnight to 03:35.
 */
import { expect, it } from "vitest";
import { formatClockTime } from "@/model/time/clock_time";

it.each([
  ["2026-01-15T00:30:00Z", "UTC", false, "00:30"],
  ["2026-01-15T00:30:00Z", "UTC", true, "12:30 AM"],
  ["2026-01-15T12:05:00Z", "UTC", true, "12:05 PM"],
  ["2026-07-15T11:05:00Z", "Europe/Berlin", true, "01:05 PM"],
  ["2026-07-15T22:05:00Z", "Asia/Kolkata", false, "03:35"],
])("shows %s in %s (12 hours: %s) as %s", (instant, zone, hour12, expected) => {
  expect(formatClockTime(Date.parse(instant), zone, hour12)).toBe(expected);
});
