import { deviceOffsetEast } from "@/platform/device/device_offset";
import { deviceTimezone } from "@/platform/device/time_zone";

const formats = new Map<string, Intl.DateTimeFormat>();

/** These write the fifth as "5日" or "5일", never with a zero. */
const HAS_PLAIN_DAYS = /^(?:ja|ko|zh)\b/;

function makeFormat(locale: string, wanted: Intl.DateTimeFormatOptions): Intl.DateTimeFormat {
  const options: Intl.DateTimeFormatOptions =
    wanted.day && HAS_PLAIN_DAYS.test(locale) ? { ...wanted, day: "numeric" } : wanted;
  try {
    return new Intl.DateTimeFormat(locale, options);
  } catch {
    // The zone comes from a user's settings, and the platform may not know it.
    return new Intl.DateTimeFormat(locale, { ...options, timeZone: undefined });
  }
}

/** Making a format takes a hundred times as long as using it, and every post shows a time. Each stays in its zone. */
export function formatDate(
  locale: string,
  value: Date | number,
  { timeZone = deviceTimezone(), ...others }: Intl.DateTimeFormatOptions = {},
): string {
  const options = { ...others, timeZone };
  const key = JSON.stringify([locale, options]);
  const format = formats.get(key) ?? makeFormat(locale, options);
  formats.set(key, format);
  return format.format(value);
}

/*
 * The browser reads its rules for dates when it writes the first one, which takes it longer than drawing a channel.
 * What stands in every channel is simple in English, and does without them.
 */

const isPlainEnglish = (locale: string): boolean => locale === "en";

/** The time on the clock of the zone, or else of the device, as "4:05 PM" or "16:05". */
export function formatClock(
  locale: string,
  value: Date | number,
  hour12: boolean,
  timeZone?: string,
): string {
  if (!isPlainEnglish(locale) || timeZone) {
    const hourCycle = hour12 ? "h12" : "h23";
    return formatDate(locale, value, { hour: "numeric", minute: "numeric", hourCycle, timeZone });
  }
  const atMs = Number(value);
  const local = new Date(atMs + deviceOffsetEast(atMs) * 60_000);
  const hours = local.getUTCHours();
  const minutes = String(local.getUTCMinutes()).padStart(2, "0");
  return hour12
    ? `${hours % 12 || 12}:${minutes} ${hours < 12 ? "AM" : "PM"}`
    : `${String(hours).padStart(2, "0")}:${minutes}`;
}

/** The day by the device's clock, as "Thu, Dec 31, 2026". */
export function formatDay(locale: string, value: Date | number): string {
  // Whoever has made the day from a date of the engine's has it back, even if formats go by another zone.
  const date = new Date(value);
  if (!isPlainEnglish(locale)) {
    const day = Date.UTC(date.getFullYear(), date.getMonth(), date.getDate());
    const form = { weekday: "short", day: "2-digit", month: "short", year: "numeric" } as const;
    return formatDate(locale, day, { ...form, timeZone: "UTC" });
  }
  const [weekday, month, day, year] = date.toDateString().split(" ");
  return `${weekday}, ${month} ${day}, ${year}`;
}
