import { toCharacters } from "@/model/emojis/emoji_data";
import { isParent, type Node } from "@/model/markdown/node";

/** What a line has room for: the words without their looks, and nothing of lists, quotes, tables and blocks of code. */
export function getPlainWords(node: Node): string {
  switch (node.type) {
    case "document":
    case "paragraph":
    case "heading":
    case "emph":
    case "strong":
    case "del":
    case "link":
    case "image":
    case "mention_highlight":
      return node.children.map(getPlainWords).join("");
    case "text":
    case "code":
      return node.literal;
    case "atMention":
      return `@${node.mentionName}`;
    case "channelLink":
      return `~${node.channelName}`;
    case "hashtag":
      return `#${node.hashtag}`;
    default:
      return "";
  }
}

const BLOCKS: readonly string[] = ["document", "blockQuote", "list", "item", "table", "table_row"];

/** Everything that a message says, for those who hear it or read it outside the app. */
export function getAllWords(node: Node): string {
  if (isParent(node)) {
    return node.children.map(getAllWords).join(BLOCKS.includes(node.type) ? " " : "");
  }
  if (node.type === "softBreak" || node.type === "hardBreak") {
    return " ";
  }
  if (node.type === "emoji") {
    return toCharacters(node.emojiName) ?? node.literal;
  }
  return "literal" in node ? node.literal : getPlainWords(node);
}
