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

interface KeyWord extends MentionKey {
  pattern: RegExp;
}

const wordsByKeys = new WeakMap<readonly MentionKey[], KeyWord[]>();

/** To make such a pattern takes a phone ten times as long as to read a message, so it is made once for all of them. */
function getKeyWords(keys: readonly MentionKey[]): KeyWord[] {
  const words =
    wordsByKeys.get(keys) ?? keys.filter(isWord).map((key) => ({ ...key, pattern: makePattern(key) }));
  wordsByKeys.set(keys, words);
  return words;
}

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
  const words = getKeyWords(mentionKeys);
  const visit = (node: Node): Node[] => {
    if (isParent(node)) {
      return [{ ...node, children: node.children.flatMap(visit) }];
    }
    if (node.type === "atMention" && words.some((word) => isMentioned(node.mentionName, word))) {
      return [highlight(node)];
    }
    return words.reduce<Node[]>(
      (parts, { pattern }) =>
        parts.flatMap((part) => (part.type === "text" ? highlightText(part, pattern) : [part])),
      [node],
    );
  };
  return words.length > 0 ? { type: "document", children: document.children.flatMap(visit) } : document;
}
