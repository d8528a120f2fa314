/*
 * Builds the text and block styles of drawn markdown from a theme. Both style getters go through
 * `makeStyleSheetFromTheme`, so a caller hands in the theme and gets a sheet in its colours. Text
 * styles are keyed by role, block styles by the kind of block.
 */
import type { TextStyle, ViewStyle } from "react-native";
import { changeOpacity, fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import type { ThemeRecord } from "@/model/types/preferences";
import { codeFont, codeSpanStyle } from "@/platform/views/code_font";

/** The looks of text, by what the text is or stands in. */
export type TextRole =
  "mention" | "link" | "code" | "codeBlock" | "error" | "emph" | "strong" | "del" | "mention_highlight";

/**
 * A role may be missing, so whoever reads a style from here has to cope with undefined.
 */
export type MarkdownTextStyles = Readonly<Partial<Record<TextRole, TextStyle>>>;

type HeadingLevel = 1 | 2 | 3 | 4 | 5 | 6;

/**
 * The template keys pair a view style with a text style for each level, such as `heading2` with
 * `heading2Text`, so a key can be put together from the level's number.
 */
export type MarkdownBlockStyles = Readonly<
  Partial<
    Record<"adjacentParagraph" | "horizontalRule" | `heading${HeadingLevel}`, ViewStyle> &
      Record<"quoteBlockIcon" | `heading${HeadingLevel}Text`, TextStyle>
  >
>;

export const getCodeFont = (): string => codeFont;

/**
 * In `code` the platform's span style is spread first, so the font, size, background and radius
 * named after it win.
 */
export const getMarkdownTextStyles: (theme: ThemeRecord) => MarkdownTextStyles = makeStyleSheetFromTheme(
  (theme) => ({
    mention: { color: theme.linkColor },
    link: { color: theme.linkColor },
    code: {
      ...codeSpanStyle,
      fontFamily: codeFont,
      fontSize: 13,
      backgroundColor: changeOpacity(theme.centerChannelColor, 0.08),
      borderRadius: 3,
    },
    codeBlock: { fontFamily: codeFont },
    error: { color: theme.errorTextColor },
    emph: { fontStyle: "italic" },
    strong: { fontWeight: "700" },
    del: { textDecorationLine: "line-through" },
    mention_highlight: { backgroundColor: theme.mentionHighlightBg, color: theme.mentionHighlightLink },
  }),
);

const heading = (fontSize: number, lineHeight: number): TextStyle => ({
  fontSize,
  lineHeight,
  fontWeight: "600",
});

/**
 * Levels 1 to 3 stand 12 below what comes before, levels 4 to 6 only 8. Levels 4 to 6 also share
 * size 15 on a line of 20, so the sixth differs from them by its faded colour alone.
 */
export const getMarkdownBlockStyles: (theme: ThemeRecord) => MarkdownBlockStyles = makeStyleSheetFromTheme(
  ({ centerChannelColor }) => ({
    adjacentParagraph: { marginTop: 8 },
    horizontalRule: {
      height: 1,
      marginTop: 12,
      marginBottom: 4,
      backgroundColor: changeOpacity(centerChannelColor, 0.2),
    },
    quoteBlockIcon: { color: changeOpacity(centerChannelColor, 0.4) },
    heading1: { marginTop: 12 },
    heading1Text: heading(20, 28),
    heading2: { marginTop: 12 },
    heading2Text: heading(18, 24),
    heading3: { marginTop: 12 },
    heading3Text: heading(16, 24),
    heading4: { marginTop: 8 },
    heading4Text: heading(15, 20),
    heading5: { marginTop: 8 },
    heading5Text: heading(15, 20),
    heading6: { marginTop: 8 },
    heading6Text: { ...heading(15, 20), color: fadeText(centerChannelColor) },
  }),
);
