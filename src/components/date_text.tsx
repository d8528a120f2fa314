import { Text } from "react-native";
import { formatDate } from "@/i18n/date_format";
import { useFormatter } from "@/i18n/formatter_context";

interface DateTextProps extends Intl.DateTimeFormatOptions {
  value: Date | number;
}

/** A date in the user's language, by default in its short form. */
export function DateText({ value, ...options }: DateTextProps) {
  const { locale } = useFormatter();
  return <Text>{formatDate(locale, value, options)}</Text>;
}
