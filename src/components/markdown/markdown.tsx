/*
 * Turns a message into React elements. Markdown reads the text into a tree by the dialect from the
 * store, cuts it where mostWork asks for that, adds the edited mark and hands the tree to
 * renderMarkdown with a table of renderers. makeRenderers builds that table, one function for a
 * type of node, around the styles and switches of this message. A renderer gets the node and a
 * Drawing, which holds the children already drawn, the nodes around it and whether it comes first.
 */
import type { ReactNode } from "react";
import { StyleSheet, Text, type TextStyle, View } from "react-native";
import { EmojiImage } from "@/components/emoji_image/emoji_image";
import { AtMention } from "@/components/markdown/at_mention";
import { ChannelLink, type ChannelMentions } from "@/components/markdown/channel_link";
import { EditedIndicator } from "@/components/markdown/edited_indicator";
import { Hashtag } from "@/components/markdown/hashtag";
import { MarkdownBlockQuote } from "@/components/markdown/markdown_block_quote";
import { MarkdownCodeBlock } from "@/components/markdown/markdown_code_block";
import { MarkdownImage } from "@/components/markdown/markdown_image";
import { MarkdownLink } from "@/components/markdown/markdown_link";
import { getBulletWidth, MarkdownListItem } from "@/components/markdown/markdown_list_item";
import {
  type Drawing,
  isInside,
  type Renderers,
  renderMarkdown,
} from "@/components/markdown/markdown_renderer";
import {
  getMarkdownBlockStyles,
  getMarkdownTextStyles,
  type MarkdownBlockStyles,
  type MarkdownTextStyles,
  type TextRole,
} from "@/components/markdown/markdown_styles";
import { MarkdownTable } from "@/components/markdown/markdown_table";
import { MarkdownTableCell } from "@/components/markdown/markdown_table_cell";
import { MarkdownTableImage } from "@/components/markdown/markdown_table_image";
import { MarkdownTableRow } from "@/components/markdown/markdown_table_row";
import { useSelector } from "@/components/store_hooks";
import { useTheme } from "@/components/use_theme";
import { getBeginning } from "@/model/markdown/beginning";
import { markEdited, readMessage } from "@/model/markdown/message_tree";
import { getPlainWords } from "@/model/markdown/plain_words";
import type { PostMetadata } from "@/model/types/posts";
import { BuildConfig } from "@/platform/build_config";
import { getMarkdownDialect } from "@/selectors/markdown";

interface MarkdownProps {
  value: string;
  /** What every text starts from. */
  baseTextStyle?: TextStyle;
  /** The theme's unless given. */
  textStyles?: MarkdownTextStyles;
  blockStyles?: MarkdownBlockStyles;
  /** The channels that the post names, by name. */
  channelMentions?: ChannelMentions;
  /** What the server knows of the pictures, by their addresses. */
  imagesMetadata?: PostMetadata["images"];
  /** Pictures have less room in a reply. */
  isReplyPost?: boolean;
  isEdited?: boolean;
  /** Draws no more than its beginning, which takes so much work. */
  mostWork?: number;
  disableAtMentions?: boolean;
  disableChannelLink?: boolean;
  disableHashtags?: boolean;
  /** Takes the place of the profile. */
  onMentionPress?: () => void;
}

/**
 * What the renderers need, with both sets of styles filled in. The props left out here are used up
 * before anything is drawn.
 */
interface Look extends Omit<MarkdownProps, "value" | "isEdited" | "mostWork"> {
  textStyles: MarkdownTextStyles;
  blockStyles: MarkdownBlockStyles;
}

/**
 * The levels that have styles of their own in blockStyles.
 */
const HEADING_LEVELS = [1, 2, 3, 4, 5, 6] as const;
/** A screen has a heading, and a list of messages one for each day. */
const HEADINGS_ABOVE = 2;
const LINE_END = "\n";

/** The full form of an address, for a build that shows all links alike. */
function normalizeAddress(text: string): string {
  const address = text.replace(/^www\./i, "www.");
  return URL.canParse(address) ? new URL(address).href : address;
}

/** Blocks keep a distance from what stands above them, but less within an item of a list. */
const block = (element: ReactNode, { first, context }: Drawing): ReactNode =>
  first ? (
    element
  ) : (
    <View style={context.at(-1)?.type === "item" ? styles.close : styles.adjacent}>{element}</View>
  );

/** A frame needs some air even below the author's name. */
const framed = (element: ReactNode, drawing: Drawing): ReactNode =>
  drawing.first ? <View style={styles.close}>{element}</View> : block(element, drawing);

/**
 * In context the nearest node stands last: at(-1) is the parent, and slice(-2) gives the
 * grandparent and the parent.
 */
function makeRenderers(look: Look): Renderers {
  const { baseTextStyle, textStyles, blockStyles } = look;

  // Sets no base style, because a Text inside another Text takes over what it doesn't set itself.
  const span =
    (role: TextRole) =>
    (_node: object, { children }: Drawing) => <Text style={textStyles[role]}>{children}</Text>;
  // Takes its distance as a text style, without the View that block puts around other elements. An
  // HTML block is drawn by it too.
  const paragraph = (children: ReactNode, { first }: Drawing) => (
    <Text style={[baseTextStyle, !first && blockStyles.adjacentParagraph]}>{children}</Text>
  );
  const getHeadingStyle = (level: number) => {
    // A level outside the six, such as 7, gets the styles of level 6.
    const known = HEADING_LEVELS.find((each) => each === level) ?? 6;
    return { box: blockStyles[`heading${known}`], text: blockStyles[`heading${known}Text`] };
  };
  /** An emoji is as large as the letters around it. */
  const getFontSize = ({ context }: Drawing) => {
    // An image can't inherit a font size as text does, so it is worked out here: from the heading
    // around the emoji, else from the base style, else 15. A heading whose style sets no size
    // falls through to the base style as well.
    const heading = context.find((node) => node.type === "heading");
    return (heading && getHeadingStyle(heading.level).text?.fontSize) ?? baseTextStyle?.fontSize ?? 15;
  };

  return {
    // Text outside a link is never normalized, whatever the build says.
    text: ({ literal }, drawing) =>
      BuildConfig.ExperimentalNormalizeMarkdownLinks && isInside(drawing, "link")
        ? normalizeAddress(literal)
        : literal,
    emph: span("emph"),
    strong: span("strong"),
    del: span("del"),
    mention_highlight: span("mention_highlight"),
    code: ({ literal }) => <Text style={textStyles.code}>{literal}</Text>,
    // A link with nothing inside draws nothing, since there would be nothing to press.
    link: (link, { children }) =>
      children && (
        <MarkdownLink href={link.href} words={getPlainWords(link)} style={textStyles.link}>
          {children}
        </MarkdownLink>
      ),
    // In a table cell the picture's description is drawn as the children of MarkdownTableImage.
    // Elsewhere the picture is a block with its own distance, and its description is flattened to
    // plain words for the label.
    image: ({ src, linkDestination, children }, drawing) =>
      isInside(drawing, "table") ? (
        <MarkdownTableImage source={src} textStyle={textStyles.link}>
          {drawing.children}
        </MarkdownTableImage>
      ) : (
        block(
          <MarkdownImage
            source={src}
            linkDestination={linkDestination}
            label={children.map(getPlainWords).join("")}
            imagesMetadata={look.imagesMetadata}
            isReplyPost={look.isReplyPost ?? false}
          />,
          drawing,
        )
      ),
    // Inside a highlight the mention gets no style of its own, so the colours of the highlight
    // stay visible.
    atMention: ({ mentionName }, drawing) =>
      look.disableAtMentions ? (
        `@${mentionName}`
      ) : (
        <AtMention
          mentionName={mentionName}
          mentionStyle={isInside(drawing, "mention_highlight") ? undefined : textStyles.mention}
          onMentionPress={look.onMentionPress}
        />
      ),
    channelLink: ({ channelName }) =>
      look.disableChannelLink ? (
        `~${channelName}`
      ) : (
        <ChannelLink
          channelName={channelName}
          channelMentions={look.channelMentions}
          linkStyle={textStyles.link}
        />
      ),
    hashtag: ({ hashtag }) =>
      look.disableHashtags ? `#${hashtag}` : <Hashtag hashtag={hashtag} linkStyle={textStyles.link} />,
    emoji: ({ emojiName, literal }, drawing) => (
      <EmojiImage emojiName={emojiName} literal={literal} textStyle={{ fontSize: getFontSize(drawing) }} />
    ),
    // An empty paragraph draws nothing, so it leaves no gap either.
    paragraph: (_node, drawing) => drawing.children && paragraph(drawing.children, drawing),
    // Level 1 is announced as 3, below the two headings above the message. Level 5 would come to 7
    // and is held at 6, the deepest that there is.
    heading: ({ level }, { children, first }) => {
      const { box, text } = getHeadingStyle(level);
      return (
        <Text
          role="heading"
          aria-level={Math.min(level + HEADINGS_ABOVE, 6)}
          style={[baseTextStyle, text, !first && box]}
        >
          {children}
        </Text>
      );
    },
    // One newline at the end is dropped. Otherwise "a\nb\n" would split into three lines in
    // MarkdownCodeBlock, the last of them empty.
    codeBlock: ({ literal, language }, drawing) =>
      framed(
        <MarkdownCodeBlock
          content={literal.replace(/\n$/, "")}
          language={language}
          textStyle={textStyles.codeBlock}
        />,
        drawing,
      ),
    blockQuote: (node, drawing) =>
      block(
        <MarkdownBlockQuote continue={node.continue} iconStyle={blockStyles.quoteBlockIcon}>
          {drawing.children}
        </MarkdownBlockQuote>,
        drawing,
      ),
    list: (_node, drawing) => block(<View role="list">{drawing.children}</View>, drawing),
    item: (item, { children, context, first }) => {
      // findLast gives the innermost list, the one that the item belongs to; find would give the
      // outermost of nested lists.
      const list = context.findLast((node) => node.type === "list");
      // The defaults hold for an item that has no list around it.
      const { isOrdered = false, start = 1, tight = true, children: items = [] } = list ?? {};
      // The level counts the lists around the item, so one in a list within a list has level 2.
      // The bullet width depends on values of the list alone, which gives its items the same
      // indent. In a tight list an item stands 4 below the one before, in a loose one 8, and the
      // first has no distance.
      return (
        <MarkdownListItem
          ordered={isOrdered}
          index={item.index}
          continue={item.continue}
          level={context.filter((node) => node.type === "list").length}
          bulletWidth={getBulletWidth(isOrdered, start, items.length)}
          bulletStyle={baseTextStyle}
          style={!first && (tight ? styles.close : styles.adjacent)}
        >
          {children}
        </MarkdownListItem>
      );
    },
    hardBreak: () => LINE_END,
    // A single line break in the source stays a break on the screen, just like a hard one.
    softBreak: () => LINE_END,
    thematicBreak: () => <View style={blockStyles.horizontalRule} />,
    // HTML isn't interpreted: its source is shown as a paragraph.
    htmlBlock: ({ literal }, drawing) => paragraph(literal.trimEnd(), drawing),
    table: ({ numColumns }, drawing) =>
      framed(<MarkdownTable numColumns={numColumns} rows={drawing.parts} />, drawing),
    // The last row is found by identity, so the row and the children of its table must be the same
    // objects; a copied node would never match.
    table_row: (row, { children, context }) => (
      <MarkdownTableRow isLastRow={context.at(-1)?.children.at(-1) === row}>{children}</MarkdownTableRow>
    ),
    // The header is the first row of the table, and the last cell is compared by identity as well.
    table_cell: (cell, { children, context }) => {
      const [table, row] = context.slice(-2);
      return (
        <MarkdownTableCell
          align={cell.align}
          isLastCell={row?.children.at(-1) === cell}
          isHeader={table?.children[0] === row}
          textStyle={baseTextStyle}
        >
          {children}
        </MarkdownTableCell>
      );
    },
    editedIndicator: (_node, { context }) => (
      <EditedIndicator baseTextStyle={baseTextStyle} isInParagraph={context.at(-1)?.type === "paragraph"} />
    ),
  };
}

/** Draws a text in the markdown of chats. */
export function Markdown({
  value,
  isEdited = false,
  mostWork,
  textStyles,
  blockStyles,
  ...look
}: MarkdownProps) {
  const theme = useTheme();
  const dialect = useSelector(getMarkdownDialect);
  const whole = readMessage(value, dialect);
  // Cutting comes before marking. The other way round, the cut could take the edited mark away
  // with the end of the text.
  const tree = mostWork === undefined ? whole : getBeginning(whole, mostWork);
  // Given styles replace those of the theme as a whole set; the two aren't merged.
  const renderers = makeRenderers({
    ...look,
    textStyles: textStyles ?? getMarkdownTextStyles(theme),
    blockStyles: blockStyles ?? getMarkdownBlockStyles(theme),
  });
  return renderMarkdown(isEdited ? markEdited(tree) : tree, renderers);
}

const styles = StyleSheet.create({
  adjacent: { marginTop: 8 },
  close: { marginTop: 4 },
});
