/*
 * Parses a message made up of emojis and renders it with its own views for emojis, paragraphs and
 * the edited mark. The mark is added to the parsed tree before rendering, so it takes its place
 * inside the text.
 */
import { Text, type TextStyle } from "react-native";
import { EmojiImage } from "@/components/emoji_image/emoji_image";
import { EditedIndicator } from "@/components/markdown/edited_indicator";
import { renderMarkdown } from "@/components/markdown/markdown_renderer";
import { markEdited } from "@/model/markdown/message_tree";
import { parse } from "@/model/markdown/parser";

const JUMBO: TextStyle = { fontSize: 40, lineHeight: 50 };

interface EmojiOnlyMessageProps {
  value: string;
  shouldRenderJumboEmoji: boolean;
  isEdited: boolean;
  baseTextStyle: TextStyle;
}

export function EmojiOnlyMessage({
  value,
  shouldRenderJumboEmoji,
  isEdited,
  baseTextStyle,
}: EmojiOnlyMessageProps) {
  // `JUMBO` is spread last so that its font size and line height replace those of the base style.
  const textStyle = shouldRenderJumboEmoji ? { ...baseTextStyle, ...JUMBO } : baseTextStyle;
  const tree = parse(value);
  return renderMarkdown(isEdited ? markEdited(tree) : tree, {
    emoji: ({ emojiName, literal }) => (
      <EmojiImage emojiName={emojiName} literal={literal} textStyle={textStyle} />
    ),
    paragraph: (_node, { children }) => <Text style={textStyle}>{children}</Text>,
    // Uses the base style and not `textStyle`, so the mark keeps its normal size beside jumbo
    // emojis.
    editedIndicator: () => <EditedIndicator baseTextStyle={baseTextStyle} isInParagraph />,
  });
}
