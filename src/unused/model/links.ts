// Rules that no screen needs yet.

import { cleanUpUrlable as cleanUpChannelName } from "@/model/channels/channel_utils";

/** Begin and end of a long address; a closing slash is added to every one. */
export function getShortenedURL(url = "", length = 27): string {
  return `${url.length > 35 ? `${url.slice(0, 10)}...${url.slice(14 - length)}` : url}/`;
}

const LETTERS: Record<string, string> = {
  ß: "ss",
  æ: "ae",
  Æ: "AE",
  œ: "oe",
  Œ: "OE",
  ø: "o",
  Ø: "O",
  ł: "l",
  Ł: "L",
  đ: "d",
  Đ: "D",
  ð: "d",
  Ð: "D",
  þ: "th",
  Þ: "Th",
  ı: "i",
};

/** As for the name of a channel, but letters with accents are kept without them. */
export function cleanUpUrlable(displayName: string): string {
  const plainLetters = displayName
    .normalize("NFD")
    .replace(/\p{M}/gu, "")
    .replace(/[^\p{ASCII}]/gu, (letter) => LETTERS[letter] ?? letter);
  return cleanUpChannelName(plainLetters);
}
