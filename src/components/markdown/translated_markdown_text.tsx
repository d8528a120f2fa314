/*
 * Formats a catalogue message, parses the result as markdown and draws it with a small set of
 * rules. The values are filled in before parsing, so markup in the finished text counts wherever
 * it came from. A node type without a rule here falls back to the renderer's default, its literal
 * or its children.
 */
import { Text, type TextStyle } from "react-native";
import { AtMention } from "@/components/markdown/at_mention";
import { MarkdownLink } from "@/components/markdown/markdown_link";
import { type Drawing, renderMarkdown } from "@/components/markdown/markdown_renderer";
import { getMarkdownTextStyles, type MarkdownTextStyles } from "@/components/markdown/markdown_styles";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { useFormatter } from "@/i18n/formatter_context";
import type { MessageDescriptor, MessageValues } from "@/i18n/message";
import { parse } from "@/model/markdown/parser";

interface TranslatedMarkdownTextProps extends MessageDescriptor {
  values?: MessageValues;
  /** In place of its own look. */
  style?: TextStyle;
  /** Only the look of mentions is taken from here. */
  textStyles?: MarkdownTextStyles;
}

/** A text of the catalogue with emphasis, links and mentions in it. */
export function TranslatedMarkdownText({ values, style, ...props }: TranslatedMarkdownTextProps) {
  const theme = useTheme();
  const { formatMessage } = useFormatter();
  const textStyles = getMarkdownTextStyles(theme);
  // Makes the rule for one role. Children arrive already drawn, so emphasis inside strong text
  // becomes a text within a text and shows both looks.
  const span =
    (role: "emph" | "strong" | "del") =>
    (_node: object, { children }: Drawing) => <Text style={textStyles[role]}>{children}</Text>;
  return renderMarkdown(parse(formatMessage(props, values)), {
    emph: span("emph"),
    strong: span("strong"),
    del: span("del"),
    code: ({ literal }) => <Text style={textStyles.code}>{literal}</Text>,
    // One leading `!` is dropped before the link is used: `!/help` leads to `/help`.
    link: ({ href }, { children }) => (
      <MarkdownLink href={href.replace(/^!/, "")} style={textStyles.link}>
        {children}
      </MarkdownLink>
    ),
    hardBreak: () => "\n",
    // Starts a new line just as a hard break does, so single line ends in the message are kept.
    softBreak: () => "\n",
    // The two looks are not merged: a `style` without a colour gets none from here.
    paragraph: (_node, { children }) => <Text style={style ?? getStyles(theme).text}>{children}</Text>,
    // This reads the caller's `textStyles`, not the local one, so without that prop the mention is
    // given no style.
    atMention: ({ mentionName }) => (
      <AtMention mentionName={mentionName} mentionStyle={props.textStyles?.mention} />
    ),
  });
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  text: { fontSize: 15, lineHeight: 22, color: changeOpacity(centerChannelColor, 0.8) },
}));
