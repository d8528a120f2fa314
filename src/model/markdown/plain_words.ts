import type { Node } from "@/model/markdown/node";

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
