/*
 * Formats a moment as a clock time in the user's language, as a plain string or as a text view.
 */
import { type StyleProp, Text, type TextStyle } from "react-native";
import { formatClock } from "@/i18n/date_format";
import { useFormatter } from "@/i18n/formatter_context";
import { DEFAULT_LOCALE } from "@/i18n/translations";
import { formatClockTime } from "@/model/time/clock_time";

interface TimeTextProps {
  value: Date | number;
  /** The device's unless given. */
  timeZone?: string;
  hour12?: boolean;
  style?: StyleProp<TextStyle>;
}

/**
 * The first formatter needs both a given zone and the default locale; every other case, including
 * a missing zone, goes to the second. Number() turns a Date into its milliseconds.
 */
export const formatTime = (
  locale: string,
  { value, timeZone, hour12 = false }: Omit<TimeTextProps, "style">,
): string =>
  timeZone && locale === DEFAULT_LOCALE
    ? formatClockTime(Number(value), timeZone, hour12)
    : formatClock(locale, value, hour12, timeZone);

export function TimeText({ style, ...time }: TimeTextProps) {
  const { locale } = useFormatter();
  return <Text style={style}>{formatTime(locale, time)}</Text>;
}
