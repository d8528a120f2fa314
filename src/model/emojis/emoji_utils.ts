import { EmojiIndicesByAlias } from "./emoji_data";

const EMOTICONS: Record<string, string> = {
  slightly_smiling_face: ":) :-)",
  wink: ";) ;-)",
  open_mouth: ":o :-o",
  smirk: ":] :-]",
  smile: ":d :-d",
  laughing: "x-d",
  stuck_out_tongue: ":p :-p",
  rage: ":[ :-[ :@ :-@",
  slightly_frowning_face: ":( :-(",
  cry: ":'( :'-( :’( :’-( :`( :`-( :&#x27;( :&#39;(",
  confused: ":/ :-/",
  confounded: ":s :-s",
  neutral_face: ":| :-|",
  flushed: ":$ :-$",
  mask: ":-x",
  heart: "<3 &lt;3",
  broken_heart: "</3 &lt;/3",
};

const NAME_BY_EMOTICON = new Map(
  Object.entries(EMOTICONS).flatMap(([name, emoticons]) =>
    emoticons.split(" ").map((emoticon) => [emoticon, name]),
  ),
);

const MOST_JUMBO_EMOJIS = 4;
/** Longer lines of emoji look the same among other texts. */
const MOST_CHARACTERS = 1000;

/** The emoji that an emoticon such as ":)" stands for. */
export function getEmoticonName(text: string): string | undefined {
  return NAME_BY_EMOTICON.get(text.toLowerCase());
}

interface EmojiPart {
  emojiName: string;
  literal: string;
}

/** The words of a label that is no markdown, and the emoji among them. */
export function splitAtEmojis(label: string): (string | EmojiPart)[] {
  const parts: (string | EmojiPart)[] = [];
  for (let rest = label; rest !== ""; ) {
    const [code = "", name] = /^:([\w+-]+):(?!\w)/.exec(rest) ?? [];
    const literal = code || /^[^\s*_~?]+/.exec(rest)?.[0] || "";
    const emojiName = name ?? getEmoticonName(literal);
    const part = emojiName ? literal : (/^.[^:;xX<]*/s.exec(rest)?.[0] ?? rest);
    parts.push(emojiName ? { emojiName, literal } : part);
    rest = rest.slice(part.length);
  }
  return parts;
}

interface EmojiOnlyResult {
  isEmojiOnly: boolean;
  shouldRenderJumboEmoji: boolean;
}

/** Only one line counts: the view for such messages draws no line breaks. */
export function hasEmojisOnly(
  message: string,
  customEmojisByName: ReadonlyMap<string, unknown>,
): EmojiOnlyResult {
  const isEmoji = (text: string) => {
    const name = /^:([\w+-]+):$/.exec(text)?.[1];
    if (name === undefined) {
      return getEmoticonName(text) !== undefined;
    }
    return EmojiIndicesByAlias.has(name) || customEmojisByName.has(name);
  };
  const line = message.length > MOST_CHARACTERS ? "" : message.trimEnd();
  // Four blanks in front make a code block.
  const words = /^(?! {4})[^\n\t]+$/.test(line) ? line.replaceAll("::", ": :").trim().split(/\s+/) : [];
  const isEmojiOnly = words.length > 0 && words.every(isEmoji);
  return { isEmojiOnly, shouldRenderJumboEmoji: isEmojiOnly && words.length <= MOST_JUMBO_EMOJIS };
}

interface Names {
  has(name: string): boolean;
}

/** The names between colons in a text that only the server may know. */
export function parseNeededCustomEmojisFromText(
  text: string,
  systemEmojis: Names,
  customEmojisByName: Names,
  missingNames: Names,
): Set<string> {
  const names = new Set([...text.matchAll(/:([\w-]+):/g)].map(([, name = ""]) => name));
  for (const name of names) {
    if (systemEmojis.has(name) || customEmojisByName.has(name) || missingNames.has(name)) {
      names.delete(name);
    }
  }
  return names;
}
