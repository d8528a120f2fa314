/*
 * Draws a pill-shaped button over the top of a list and leaves it to the parent when it is there
 * and what a press does.
 */
import { Pressable } from "react-native";
import { LocalizedText } from "@/components/localized_text";
import { makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { VectorIcon } from "@/components/vector_icon/vector_icon";

/** Floats over the list while the unread channels are further up. */
export function UnreadIndicator({ onPress }: { onPress: () => void }) {
  const styles = getStyles(useTheme());
  // The pill is only 25 high, but the slop of 10 on each side makes it 45 high for the finger.
  return (
    <Pressable accessibilityRole="button" onPress={onPress} hitSlop={10} style={styles.pill}>
      <LocalizedText id="sidebar.unreads" defaultMessage="More unreads" style={styles.text} />
      <VectorIcon type="ion" name="md-arrow-round-up" size={14} style={styles.arrow} />
    </Pressable>
  );
}

/**
 * Being absolute, the pill takes no room from the list. Its radius of 15 is more than half its
 * height, so the ends come out fully round.
 */
const getStyles = makeStyleSheetFromTheme(({ mentionBg, mentionColor }) => ({
  pill: {
    position: "absolute",
    top: 9,
    left: 20,
    right: 20,
    height: 25,
    borderRadius: 15,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "center",
    gap: 6,
    backgroundColor: mentionBg,
    boxShadow: "0 1px 4px rgba(0, 0, 0, 0.25)",
  },
  text: { fontSize: 14, color: mentionColor },
  arrow: { color: mentionColor },
}));
