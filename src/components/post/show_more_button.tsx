/*
 * Draws a button between two thin rules, which offers either to unfold a text or to fold it again.
 * It does not remember which: the owner passes showMore and changes it in response to onPress.
 * When there is more to show, a fade in the colour of the background also covers the end of the
 * text above.
 */
import { Text, View } from "react-native";
import { LocalizedText } from "@/components/localized_text";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { Touchable } from "@/components/touchable";
import { useTheme } from "@/components/use_theme";
import { t } from "@/i18n/message";
import { Fade } from "@/platform/views/fade";

interface ShowMoreButtonProps {
  onPress: () => void;
  /** Otherwise it offers to show less. */
  showMore?: boolean;
  /** The row behind it is highlighted. */
  highlight?: boolean;
}

/** How much of the background covers the text, from the top of the fade to its end. */
const PLAIN_FADE = [0, 0.75, 1] as const;
/**
 * Ends at 0.5, the opacity that the post row gives its highlighted background in the same theme
 * colour; a full 1 would end in a stronger colour than the row has.
 */
const HIGHLIGHTED_FADE = [0, 0.15, 0.5] as const;

/** Stands under a text that was cut off, or under one that can be folded again. */
export function ShowMoreButton({ onPress, showMore = true, highlight = false }: ShowMoreButtonProps) {
  const theme = useTheme();
  const styles = getStyles(theme);
  const background = highlight ? theme.mentionHighlightBg : theme.centerChannelBg;
  // Each opacity belongs to the location of the same index in the fade. In a plain row the cover
  // is 0 at the top, 0.75 at 70 percent of the height and 1 at the bottom.
  const [top, middle, end] = highlight ? HIGHLIGHTED_FADE : PLAIN_FADE;
  return (
    <View>
      {showMore && (
        <Fade
          colors={[
            changeOpacity(background, top),
            changeOpacity(background, middle),
            changeOpacity(background, end),
          ]}
          locations={[0, 0.7, 1]}
          style={styles.fade}
        />
      )}
      <View style={[styles.bar, showMore ? styles.raised : styles.lowered]}>
        <View style={styles.rule} />
        <Touchable onPress={onPress} style={styles.button}>
          <Text style={styles.sign} aria-hidden>
            {showMore ? "+" : "-"}
          </Text>
          <LocalizedText
            id={showMore ? t("post_info.message.show_more") : t("post_info.message.show_less")}
            style={styles.text}
          />
        </Touchable>
        <View style={styles.rule} />
      </View>
    </View>
  );
}

/**
 * The fade is 50 high and starts 50 above this component, so it lies over the text before it, and
 * without pointer events it lets touches through to that text.
 */
const getStyles = makeStyleSheetFromTheme(({ centerChannelBg, centerChannelColor, linkColor }) => {
  const line = changeOpacity(centerChannelColor, 0.2);
  return {
    fade: { position: "absolute", left: 0, right: 0, top: -50, height: 50, pointerEvents: "none" },
    bar: { flexDirection: "row", alignItems: "center" },
    raised: { top: -7.5 },
    lowered: { top: 10 },
    rule: { flex: 1, height: 1, backgroundColor: line },
    button: {
      flexDirection: "row",
      alignItems: "center",
      gap: 6,
      height: 37,
      paddingHorizontal: 12,
      borderWidth: 1,
      borderColor: line,
      borderRadius: 4,
      backgroundColor: centerChannelBg,
    },
    sign: { fontSize: 16, fontWeight: "600", color: linkColor },
    text: { fontSize: 13, fontWeight: "600", color: linkColor },
  };
});
