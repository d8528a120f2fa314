/*
 * Draws a narrow line with a thumb tack, a flag or both, and beside them one text for that state.
 * It keeps no state: the flags and the style of the text column come from the caller, and icons
 * and text share the link colour of the theme.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { LocalizedText } from "@/components/localized_text";
import { useTheme } from "@/components/use_theme";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { t } from "@/i18n/message";

interface PostPreHeaderProps {
  isConsecutive: boolean;
  isFlagged: boolean;
  isPinned: boolean;
  rightColumnStyle: StyleProp<ViewStyle>;
}

/** Says above a post that it is pinned or flagged. */
export function PostPreHeader({ isConsecutive, isFlagged, isPinned, rightColumnStyle }: PostPreHeaderProps) {
  const { linkColor: color } = useTheme();
  if (!isFlagged && !isPinned) {
    return null;
  }
  // Matters only for a pinned post. One that is merely flagged gets the pinned_flagged id here,
  // but the text below is chosen by isPinned and ignores it.
  const pinnedId = isFlagged
    ? t("mobile.post_pre_header.pinned_flagged")
    : t("mobile.post_pre_header.pinned");
  return (
    <View style={[styles.line, isConsecutive && styles.consecutive]}>
      <View style={styles.icons}>
        {isPinned && <VectorIcon type="fontawesome" name="thumb-tack" size={11} style={{ color }} />}
        {isFlagged && <VectorIcon type="fontawesome" name="flag" size={11} style={{ color }} />}
      </View>
      <View style={rightColumnStyle}>
        <LocalizedText
          id={isPinned ? pinnedId : t("mobile.post_pre_header.flagged")}
          style={[styles.text, { color }]}
        />
      </View>
    </View>
  );
}

/**
 * The icons take 35 plus a margin of 9, which makes 44, the width of the picture column in the
 * post row, so this text lines up with the post's.
 */
const styles = StyleSheet.create({
  line: { flexDirection: "row", alignItems: "center", height: 15 },
  consecutive: { marginBottom: 3 },
  icons: { flexDirection: "row", justifyContent: "flex-end", gap: 5, width: 35, marginRight: 9 },
  text: { fontSize: 13, lineHeight: 15 },
});
