import type { ReactNode } from "react";
import { type StyleProp, Text, type TextStyle } from "react-native";
import { formatDate } from "@/i18n/date_format";
import { useFormatter } from "@/i18n/formatter_context";

interface DateTextProps extends Intl.DateTimeFormatOptions {
  value: Date | number;
  style?: StyleProp<TextStyle>;
  /** Draws the formatted date in place of a plain text. */
  children?: (date: string) => ReactNode;
}

/** A date in the user's language, by default in its short form. */
export function DateText({ value, style, children, ...options }: DateTextProps) {
  const date = formatDate(useFormatter().locale, value, options);
  return children ? children(date) : <Text style={style}>{date}</Text>;
}
