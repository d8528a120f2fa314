import { type StyleProp, Text, type ViewStyle } from "react-native";
import { DateText } from "@/components/date_text";
import { SeparatorRow } from "@/components/post_list/separator_row";
import { useTheme } from "@/components/use_theme";
import { changeOpacity } from "@/utils/theme_helpers";

interface DateSeparatorProps {
  /** In milliseconds since the epoch. */
  date: number;
  style?: StyleProp<ViewStyle>;
}

/** Names the day of the posts below it. */
export function DateSeparator({ date, style }: DateSeparatorProps) {
  const { centerChannelColor } = useTheme();
  return (
    <SeparatorRow lineColor={changeOpacity(centerChannelColor, 0.2)} style={[{ marginTop: 8 }, style]}>
      <DateText value={date} weekday="short" day="2-digit" month="short" year="numeric">
        {(text) => (
          <Text
            role="heading"
            aria-level={2}
            style={{ fontSize: 14, fontWeight: "600", color: centerChannelColor }}
          >
            {text}
          </Text>
        )}
      </DateText>
    </SeparatorRow>
  );
}
