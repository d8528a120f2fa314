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

export function TimeText({ value, timeZone, hour12 = false, style }: TimeTextProps) {
  const { locale } = useFormatter();
  const time =
    timeZone && locale === DEFAULT_LOCALE
      ? formatClockTime(Number(value), timeZone, hour12)
      : formatClock(locale, value, hour12, timeZone);
  return <Text style={style}>{time}</Text>;
}
