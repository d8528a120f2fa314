import type { StateInline } from "markdown-it";
import { EmojiIndicesByAlias } from "@/model/emojis/emoji_data";
import { getEmoticonName } from "@/model/emojis/emoji_utils";
import type { Node } from "@/model/markdown/node";

export interface ParserOptions {
  /** Whether an address in the text becomes a link. */
  urlFilter(url: string): boolean;
  /** Without the "#". */
  minimumHashtagLength: number;
}

/** A piece of a line that means something in a chat. */
interface Entity {
  node: Node;
  /** How many characters it takes, from the scanned place on. */
  length: number;
  /** How many of the characters before that place belong to it, too. */
  lead?: number;
}

/** `at` is where a character stands that may begin an entity, or mark one. */
type Scan = (text: string, at: number, options: ParserOptions) => Entity | undefined;

/** Every pattern looks at no more than so many characters, lest a hostile text be read again at each of its signs. */
/** Names in letters, and not the next word behind one in a script that is written without blanks. */
const MENTION =
  /@[\p{sc=Latin}\p{sc=Greek}\p{sc=Cyrillic}\d][\p{sc=Latin}\p{sc=Greek}\p{sc=Cyrillic}\p{M}\w.-]{0,127}/iuy;
const CHANNEL = /~[a-z\d][\w-]{0,127}/iy;
const HASHTAG = /#(\p{L}[\p{L}\p{M}\p{N}_.-]{0,254}[\p{L}\p{M}\p{N}])/uy;
const EMOJI = /:([\w+-]{1,64}):/y;
const WORD = /\S{2,16}/y;
/** Ends at the signs of scripts that put no blank after an address. */
const ADDRESS = /[^\s<\p{Cc}\u3000-\u303f\uff00-\uffef]{1,2048}/uy;
const BRACKETED_ADDRESS = /<[a-z][a-z\d+.-]{1,31}:[^\s<>]{0,2048}>/iy;
const DOMAIN = /@[a-z\d][a-z\d-]{0,62}(?:\.[a-z\d-]{1,63}){1,8}/iy;

const SCHEME = /[a-z][a-z\d+.-]{0,31}$/i;
const MAILBOX = /[a-z\d][\w.%+-]{0,63}$/i;

function match(pattern: RegExp, text: string, at: number): RegExpExecArray | null {
  pattern.lastIndex = at;
  return pattern.exec(text);
}

/** Scripts without blanks put names and addresses right behind other words. */
const isInsideWord = (text: string, at: number): boolean => /[a-z\d]/i.test(text.charAt(at - 1));

const isWordStart = (text: string, at: number): boolean => at === 0 || /[\s(]/.test(text.charAt(at - 1));

/** Names may end in an underscore, unless it closes the emphasis that opened before the name. */
const withoutClosingMark = (name: string, text: string, at: number): string =>
  text.charAt(at - 1) === "_" ? name.replace(/_+$/, "") : name;

/** What ends a sentence, a bracket or an emphasis after an address isn't part of it. */
function trimAddress(address: string): string {
  let end = address.length;
  let open = address.split("(").length - address.split(")").length;
  while (end > 0) {
    const last = address.charAt(end - 1);
    if (last === ")" && open < 0) {
      open += 1;
    } else if (!"?!.,:;*_~'\"]".includes(last)) {
      break;
    }
    end -= 1;
  }
  return address.slice(0, end);
}

function link(text: string, href: string, lead = 0): Entity {
  return {
    node: { type: "link", href, children: [{ type: "text", literal: text }] },
    length: text.length - lead,
    lead,
  };
}

/** "www." begins an address that has no scheme. */
const scanBareAddress: Scan = (text, at, { urlFilter }) => {
  if (!isWordStart(text, at) || !/^www\.[^\s.]/i.test(text.slice(at, at + 5))) {
    return undefined;
  }
  const address = trimAddress(match(ADDRESS, text, at)?.[0] ?? "");
  return urlFilter(address) ? link(address, `http://${address}`) : undefined;
};

/** Schemes that need no slashes. */
const PLAIN_SCHEMES = ["mailto", "tel"];

/** Found at its colon, since any letter may begin a scheme. */
const scanAddress: Scan = (text, at, { urlFilter }) => {
  const scheme = SCHEME.exec(text.slice(Math.max(at - 32, 0), at))?.[0];
  const separator = text.startsWith("://", at) ? "://" : ":";
  if (!scheme || (separator === ":" && !PLAIN_SCHEMES.includes(scheme))) {
    return undefined;
  }
  const rest = trimAddress(match(ADDRESS, text, at)?.[0] ?? "");
  const address = scheme + rest;
  return rest.length > separator.length && urlFilter(address)
    ? link(address, address, scheme.length)
    : undefined;
};

/** The library makes a link of every address in angle brackets. */
const scanRefusedAddress: Scan = (text, at, { urlFilter }) => {
  const literal = match(BRACKETED_ADDRESS, text, at)?.[0];
  return literal && !urlFilter(literal.slice(1, -1))
    ? { node: { type: "text", literal }, length: literal.length }
    : undefined;
};

const scanMailAddress: Scan = (text, at, { urlFilter }) => {
  const mailbox = MAILBOX.exec(text.slice(Math.max(at - 64, 0), at))?.[0];
  const domain = mailbox && match(DOMAIN, text, at)?.[0];
  const address = `${mailbox}${domain}`;
  return domain && urlFilter(`mailto:${address}`)
    ? link(address, `mailto:${address}`, mailbox.length)
    : undefined;
};

const scanMention: Scan = (text, at, options) => {
  if (isInsideWord(text, at)) {
    return scanMailAddress(text, at, options);
  }
  const found = match(MENTION, text, at)?.[0];
  const mentionName = found && withoutClosingMark(found.slice(1), text, at);
  return mentionName
    ? { node: { type: "atMention", mentionName }, length: mentionName.length + 1 }
    : undefined;
};

const scanChannel: Scan = (text, at) => {
  const found = isInsideWord(text, at) ? undefined : match(CHANNEL, text, at)?.[0];
  const channelName = found && withoutClosingMark(found.slice(1), text, at);
  return channelName
    ? { node: { type: "channelLink", channelName }, length: channelName.length + 1 }
    : undefined;
};

const scanHashtag: Scan = (text, at, { minimumHashtagLength }) => {
  const hashtag = /[\p{L}\p{N}/&#]$/u.test(text.slice(Math.max(at - 2, 0), at))
    ? undefined
    : match(HASHTAG, text, at)?.[1];
  return hashtag && [...hashtag].length >= minimumHashtagLength
    ? { node: { type: "hashtag", hashtag }, length: hashtag.length + 1 }
    : undefined;
};

/** A time such as "12:30:45" names no emoji. */
const isEmojiName = (name: string): boolean => EmojiIndicesByAlias.has(name) || /[a-z]/i.test(name);

const scanEmoticon: Scan = (text, at) => {
  const word = isWordStart(text, at) ? match(WORD, text, at)?.[0] : undefined;
  const literal = word && [word, word.replace(/[.,!?)]+$/, "")].find(getEmoticonName);
  const emojiName = literal && getEmoticonName(literal);
  return emojiName ? { node: { type: "emoji", emojiName, literal }, length: literal.length } : undefined;
};

const scanEmoji: Scan = (text, at) => {
  const [literal, emojiName] = match(EMOJI, text, at) ?? [];
  return literal && emojiName && isEmojiName(emojiName)
    ? { node: { type: "emoji", emojiName, literal }, length: literal.length }
    : undefined;
};

const scans = new Map<string, Scan[]>([
  ["@", [scanMention]],
  ["~", [scanChannel]],
  ["#", [scanHashtag]],
  [":", [scanEmoji, scanEmoticon, scanAddress]],
  [";", [scanEmoticon]],
  ["<", [scanEmoticon, scanRefusedAddress]],
  ["x", [scanEmoticon]],
  ["X", [scanEmoticon]],
  ["w", [scanBareAddress]],
  ["W", [scanBareAddress]],
]);

function fits({ node, lead = 0 }: Entity, { pending, linkLevel }: StateInline): boolean {
  // A tap on the text of a link belongs to the link.
  const isAllowed = linkLevel === 0 || node.type === "emoji";
  return isAllowed && lead <= pending.length;
}

export function findEntity(state: StateInline, options: ParserOptions): Entity | undefined {
  const text = state.src.slice(0, state.posMax);
  for (const scan of scans.get(text.charAt(state.pos)) ?? []) {
    const entity = scan(text, state.pos, options);
    if (entity && fits(entity, state)) {
      return entity;
    }
  }
  return undefined;
}

/**
 * Ordinary text, up to the next character that may mean something. A word that begins like "www." or ";)" is left to
 * be looked at from its start. An underscore inside a word is only that.
 */
export const PLAIN_TEXT =
  /(?:[^\s(!#&*:<@[\\\]_`~]+|(?:[^\S\n]|\()(?!www\.|;|x-)|(?<=[a-z\d])_+(?=[a-z\d]))+/iy;
