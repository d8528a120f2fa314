import type { WrittenText } from "@/platform/views/types/live_text_input";
import type { TextRange } from "@/utils/live_text";

export const AT_MENTION_REGEX = /\B(@([^@\r\n\s]*))$/;
export const AT_MENTION_SEARCH_REGEX = /\bfrom:\s*(\S*)$/i;
export const CHANNEL_MENTION_REGEX = /\B(~([^~\r\n]*))$/;
export const CHANNEL_MENTION_SEARCH_REGEX = /\b(?:in|channel):\s*(\S*)$/i;
export const DATE_MENTION_SEARCH_REGEX = /\b(?:on|before|after):\s*(\S*)$/i;
export const EMOJI_REGEX = /(^|\s|^\+|^-)(:([^:\s]*))$/;
export const SLASH_REGEX = /^\/([a-zA-Z-]*)$/;

/** A part of the text that calls for suggestions. */
export interface Trigger extends TextRange {
  text: string;
  /** What to look for. */
  term: string;
}

/** Tells whether what stands before the cursor calls for suggestions of one kind. */
export type MatchTrigger = (written: WrittenText) => Trigger | undefined;

/** The trigger is all that the pattern finds, and its last group the term. */
const matchBeforeCursor =
  (pattern: RegExp): MatchTrigger =>
  ({ text, cursor }) => {
    const match = pattern.exec(text.slice(0, cursor));
    return match ? { start: match.index, end: cursor, text: match[0], term: match.at(-1) ?? "" } : undefined;
  };

/** The case of letters means nothing in people's names. */
const inLowerCase =
  (match: MatchTrigger): MatchTrigger =>
  (written) => {
    const trigger = match(written);
    return trigger && { ...trigger, term: trigger.term.toLowerCase() };
  };

export const matchAtMention = inLowerCase(matchBeforeCursor(AT_MENTION_REGEX));
export const matchAtMentionInSearch = inLowerCase(matchBeforeCursor(AT_MENTION_SEARCH_REGEX));

const matchTilde = matchBeforeCursor(CHANNEL_MENTION_REGEX);

/** Two tildes strike a text through. */
export const matchChannelMention: MatchTrigger = (written) => {
  const trigger = matchTilde(written);
  return trigger && written.text[trigger.start - 1] === "~" ? undefined : trigger;
};
export const matchChannelMentionInSearch = matchBeforeCursor(CHANNEL_MENTION_SEARCH_REGEX);
export const matchDateMentionInSearch = matchBeforeCursor(DATE_MENTION_SEARCH_REGEX);

/** A colon after a letter belongs to the text. A sign that begins the text belongs to the colon after it. */
export const matchEmoji: MatchTrigger = ({ text, cursor }) => {
  const [, before = "", written = "", term] = EMOJI_REGEX.exec(text.slice(0, cursor)) ?? [];
  const trigger = before.trim() + written;
  return term === undefined
    ? undefined
    : { start: cursor - trigger.length, end: cursor, text: trigger, term };
};

/** A command is the whole text, wherever the cursor is in it. */
export const matchSlash: MatchTrigger = ({ text }) => {
  const term = SLASH_REGEX.exec(text)?.[1];
  return term === undefined ? undefined : { start: 0, end: text.length, text, term };
};
