/*
 * Compares the handwritten English forms with what `Intl` gives, pins some German and Japanese
 * ones, and moves the device between time zones.
 */
import { afterEach, expect, test, vi } from "vitest";
import { formatClock, formatDate, formatDay } from "@/i18n/date_format";

afterEach(() => {
  // The last test replaces the clock and the zone, which would otherwise leak into later tests.
  vi.useRealTimers();
  vi.unstubAllEnvs();
});

/**
 * `Intl` can put a narrow no-break space before AM and PM, where the handwritten form has a plain
 * one.
 */
const withPlainBlanks = (text: string) => text.replaceAll("\u202f", " ");

test.each([0, 9, 12, 15, 23])("English needs no help from the platform to say the same at %i:05", (hour) => {
  // Month and day vary with the hour: 23 gives December 24, 0 gives January 1.
  const date = new Date(2026, hour % 12, 1 + hour, hour, 5);
  const clock = { hour: "numeric", minute: "numeric" } as const;
  const day = { weekday: "short", day: "2-digit", month: "short", year: "numeric" } as const;
  expect([formatClock("en", date, true), formatClock("en", date, false), formatDay("en", date)]).toEqual(
    [
      formatDate("en", date, { ...clock, hourCycle: "h12" }),
      formatDate("en", date, { ...clock, hourCycle: "h23" }),
      formatDate("en", date, day),
    ].map(withPlainBlanks),
  );
});

test("other languages have their own forms", () => {
  const date = new Date(2026, 11, 31, 16, 5);
  expect([formatClock("de", date, false), formatDay("de", date)]).toEqual(["16:05", "Do., 31. Dez. 2026"]);
  expect(formatDay("ja", new Date(2027, 0, 5))).toBe("2027年1月5日(火)");
  expect(formatClock("ja", Date.UTC(2026, 11, 31, 7, 5), true, "Asia/Tokyo")).toBe("午後4:05");
});

// Berlin comes twice, so an offset or format kept from the zone before would show. 12:05 UTC is
// 14:05 there in summer and 17:35 in Kolkata.
test.each(["en", "de", "ja"])("times in %s follow a device that travels", (locale) => {
  const moment = Date.UTC(2026, 6, 1, 12, 5);
  const zones = ["Europe/Berlin", "Asia/Kolkata", "Europe/Berlin"];
  const shown = zones.map((zone, index) => {
    vi.useFakeTimers({ now: moment + index * 60_000 });
    vi.stubEnv("TZ", zone);
    return formatClock(locale, moment, false);
  });
  expect(shown).toEqual(["14:05", "17:35", "14:05"]);
});
