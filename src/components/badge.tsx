import { Text, View, type ViewStyle } from "react-native";
import { makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";

interface BadgeProps {
  /** Above 0 a number, below 0 a dot, at 0 nothing. */
  count: number;
  /** Its place. */
  style: ViewStyle;
}

/** A count on top of the button or row that it belongs to, which takes its taps. */
export function Badge({ count, style }: BadgeProps) {
  const styles = getStyles(useTheme());
  if (count === 0) {
    return null;
  }
  const room = (count > 9 ? 5 : 0) + (count > 99 ? 5 : 0);
  return (
    <View style={[styles.badge, { paddingHorizontal: room }, style]} pointerEvents="none">
      {count < 0 ? <View style={styles.dot} /> : <Text style={styles.count}>{count}</Text>}
    </View>
  );
}

const getStyles = makeStyleSheetFromTheme(({ mentionBg, mentionColor, sidebarHeaderBg }) => ({
  badge: {
    position: "absolute",
    minWidth: 20,
    height: 20,
    borderWidth: 1,
    borderRadius: 10,
    borderColor: sidebarHeaderBg,
    alignItems: "center",
    justifyContent: "center",
    backgroundColor: mentionBg,
  },
  dot: { width: 4, height: 4, borderRadius: 4, backgroundColor: mentionColor },
  count: {
    minWidth: 12,
    fontSize: 10,
    lineHeight: 12,
    textAlign: "center",
    fontVariant: ["tabular-nums"],
    color: mentionColor,
  },
}));
