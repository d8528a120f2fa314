import { escapeRegex } from "@/model/links/url_utils";
import { isParent, type Node, type NodeOf } from "@/model/markdown/node";

/** Something that users want to be told of when it is written. */
export interface MentionKey {
  key: string;
  caseSensitive?: boolean;
}

const LETTER = "[\\p{L}\\p{N}_]";

/** A key of signs alone would be found in every message. */
const isWord = ({ key }: MentionKey): boolean => /[\p{L}\p{N}]/u.test(key);

const makePattern = ({ key, caseSensitive }: MentionKey): RegExp =>
  new RegExp(`(?<!${LETTER})(${escapeRegex(key)})(?!${LETTER})`, caseSensitive ? "u" : "iu");

const highlight = (node: Node): Node => ({ type: "mention_highlight", children: [node] });

function highlightText(text: NodeOf<"text">, pattern: RegExp): Node[] {
  const parts = text.literal.split(pattern);
  return parts.flatMap((literal, place): Node[] => {
    const part: Node = { type: "text", literal };
    const isKey = place % 2 === 1;
    return isKey ? [highlight(part)] : literal ? [part] : [];
  });
}

function isMentioned(mentionName: string, { key, caseSensitive }: MentionKey): boolean {
  // A name may end in a full stop, but so may a sentence.
  const names = [mentionName, mentionName.replace(/[._-]+$/, "")].map((name) => `@${name}`);
  return caseSensitive ? names.includes(key) : names.some((name) => name.toLowerCase() === key.toLowerCase());
}

/** Marks what is written for the user. */
export function highlightMentions(
  document: NodeOf<"document">,
  mentionKeys: readonly MentionKey[],
): NodeOf<"document"> {
  const keys = mentionKeys.filter(isWord);
  const patterns = keys.map(makePattern);
  const visit = (node: Node): Node[] => {
    if (isParent(node)) {
      return [{ ...node, children: node.children.flatMap(visit) }];
    }
    if (node.type === "atMention" && keys.some((key) => isMentioned(node.mentionName, key))) {
      return [highlight(node)];
    }
    return patterns.reduce<Node[]>(
      (parts, pattern) =>
        parts.flatMap((part) => (part.type === "text" ? highlightText(part, pattern) : [part])),
      [node],
    );
  };
  return keys.length > 0 ? { type: "document", children: document.children.flatMap(visit) } : document;
}
