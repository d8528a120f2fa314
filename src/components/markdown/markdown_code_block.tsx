/*
 * Shows a short preview of a code block with line numbers, the name of the language and a count of
 * the lines left out. The content is split once, and the numbers, the visible lines and the count
 * are derived from that split. A tap and a long press work with the full content, hidden lines
 * included.
 */
import { Text, type TextStyle, View } from "react-native";
import { LocalizedText } from "@/components/localized_text";
import { useScreen } from "@/components/navigator/use_screen";
import { showCopySheet } from "@/components/show_copy_sheet";
import { changeOpacity, fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { Touchable } from "@/components/touchable";
import { useTheme } from "@/components/use_theme";
import { getDisplayNameForLanguage } from "@/model/markdown/languages";
import { codeLineStyle } from "@/platform/views/code_font";
import { useTapGuard } from "@/utils/tap_guard";

/**
 * With a limit of one digit, the numbers fit into their narrow column; a limit of 10 or more would
 * need a wider one.
 */
const MOST_LINES = 4;

interface MarkdownCodeBlockProps {
  content: string;
  language?: string;
  textStyle?: TextStyle;
}

/** The first lines of some code. A tap shows it whole. */
export function MarkdownCodeBlock({ content, language = "", textStyle }: MarkdownCodeBlockProps) {
  const { push } = useScreen();
  const styles = getStyles(useTheme());
  // Empty content still gives one empty line, so the block never collapses.
  const lines = content.split("\n");
  const shown = lines.slice(0, MOST_LINES);
  // For 10 lines, 4 are shown and 6 are counted as hidden. For 3 lines the count is 0 and the note
  // below is left out.
  const hiddenCount = lines.length - shown.length;
  const languageName = getDisplayNameForLanguage(language);

  const open = useTapGuard(() =>
    push({
      screen: "Code",
      title: languageName
        ? { id: "mobile.routes.code", values: { language: languageName } }
        : { id: "mobile.routes.code.noLanguage" },
      passProps: { content },
    }),
  );
  // The numbers are a single text and the lines are separate ones, so both must keep the same
  // height. That is why a long line is cut off instead of wrapped, and why an empty one is drawn
  // as a blank. codeLineStyle comes last in the line's styles and wins over textStyle.
  return (
    <Touchable
      onPress={open}
      onLongPress={() => showCopySheet({ id: "mobile.markdown.code.copy_code" }, content)}
      style={styles.block}
      pressedStyle={styles.pressed}
    >
      <View style={styles.numbers} aria-hidden>
        <Text style={styles.number}>{shown.map((_line, place) => place + 1).join("\n")}</Text>
      </View>
      <View style={styles.code}>
        {shown.map((line, place) => (
          <View key={place} style={styles.row}>
            <Text numberOfLines={1} style={[styles.line, textStyle, codeLineStyle]}>
              {line || " "}
            </Text>
            {place === 0 && languageName !== "" && <Text style={styles.language}>{languageName}</Text>}
          </View>
        ))}
        {hiddenCount > 0 && (
          <LocalizedText
            id="mobile.markdown.code.plusMoreLines"
            values={{ count: hiddenCount }}
            style={styles.more}
          />
        )}
      </View>
    </Touchable>
  );
}

const getStyles = makeStyleSheetFromTheme((theme) => {
  const { centerChannelColor, sidebarHeaderBg, sidebarHeaderTextColor } = theme;
  // Shared by the numbers and the code: with different line heights the numbers would drift away
  // from their lines.
  const line = { fontSize: 12, lineHeight: 18 };
  // The negative margins of language, -4 and -8, cancel the padding of code, so the label reaches
  // the edge of the block. The block's hidden overflow then clips it to the rounded corner.
  return {
    block: {
      flexDirection: "row",
      alignSelf: "stretch",
      borderWidth: 1,
      borderColor: changeOpacity(centerChannelColor, 0.15),
      borderRadius: 4,
      overflow: "hidden",
    },
    pressed: { backgroundColor: changeOpacity(centerChannelColor, 0.05) },
    numbers: {
      width: 21,
      paddingVertical: 4,
      alignItems: "center",
      borderRightWidth: 1,
      borderRightColor: changeOpacity(centerChannelColor, 0.15),
      backgroundColor: changeOpacity(centerChannelColor, 0.05),
    },
    // What isn't code stays out of a selection.
    number: { ...line, color: changeOpacity(centerChannelColor, 0.5), userSelect: "none" },
    code: { flex: 1, minWidth: 0, paddingVertical: 4, paddingHorizontal: 8 },
    row: { flexDirection: "row" },
    line: { ...line, flex: 1, color: changeOpacity(centerChannelColor, 0.8) },
    more: { ...line, marginTop: 2, color: fadeText(centerChannelColor) },
    /** In the corner of the block, and the first line ends before it. */
    language: {
      ...line,
      marginTop: -4,
      marginRight: -8,
      marginLeft: 8,
      paddingHorizontal: 6,
      borderBottomLeftRadius: 4,
      color: sidebarHeaderTextColor,
      backgroundColor: sidebarHeaderBg,
      userSelect: "none",
    },
  };
});
