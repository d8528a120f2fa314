/*
 * Formats a timestamp as a day in the reader's locale and shows it as a second-level heading
 * within a separator row. Line and text share one theme colour, the line at an opacity of 0.2, so
 * that the day stands out from it.
 */
import { Text } from "react-native";
import { SeparatorRow } from "@/components/post_list/separator_row";
import { changeOpacity } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { formatDay } from "@/i18n/date_format";
import { useFormatter } from "@/i18n/formatter_context";

interface DateSeparatorProps {
  /** In milliseconds since the epoch. */
  date: number;
}

/** Names the day of the posts below it. */
export function DateSeparator({ date }: DateSeparatorProps) {
  const { centerChannelColor } = useTheme();
  const { locale } = useFormatter();
  return (
    <SeparatorRow lineColor={changeOpacity(centerChannelColor, 0.2)} style={{ marginTop: 8 }}>
      <Text
        role="heading"
        aria-level={2}
        style={{ fontSize: 14, fontWeight: "600", color: centerChannelColor }}
      >
        {formatDay(locale, date)}
      </Text>
    </SeparatorRow>
  );
}
