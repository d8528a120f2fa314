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

/** Making a format takes a hundred times as long as using it, and every post shows a time. */
export function formatDate(
  locale: string,
  value: Date | number,
  options: Intl.DateTimeFormatOptions = {},
): string {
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
  const date = new Date(value);
  const hours = date.getHours();
  const minutes = String(date.getMinutes()).padStart(2, "0");
  return hour12
    ? `${hours % 12 || 12}:${minutes} ${hours < 12 ? "AM" : "PM"}`
    : `${String(hours).padStart(2, "0")}:${minutes}`;
}

/** The day by the device's clock, as "Thu, Dec 31, 2026". */
export function formatDay(locale: string, value: Date | number): string {
  if (!isPlainEnglish(locale)) {
    return formatDate(locale, value, { weekday: "short", day: "2-digit", month: "short", year: "numeric" });
  }
  const [weekday, month, day, year] = new Date(value).toDateString().split(" ");
  return `${weekday}, ${month} ${day}, ${year}`;
}
