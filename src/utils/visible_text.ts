/** No server takes longer messages; whoever sends one wants to see the app freeze. */
export const MOST_CHARACTERS = 65_536;
/** Nor longer names. */
const MOST_NAME_CHARACTERS = 128;

/** Signs that show nothing, among them those that turn the text around them the other way. */
// biome-ignore lint/suspicious/noControlCharactersInRegex: these are the ones to find
const INVISIBLE = /[\0-\b\v\f\x0e-\x1f\x7f\u202a-\u202e\u2066-\u2069]/g;
/** Accents are set one upon the other, and a heap of them covers the lines above. */
const HEAP_OF_MARKS = /(\p{Mn}{4})\p{Mn}+/gu;

/** What other people wrote, without what could change how the rest of a line reads. */
export const toVisibleText = (text: string): string =>
  text.replace(INVISIBLE, "").replace(HEAP_OF_MARKS, "$1");

/** At the end of what has been cut off. */
export const HALF_A_SIGN = /[\ud800-\udbff]$/;

export const cutOff = (text: string, mostCharacters: number): string =>
  text.length > mostCharacters ? `${text.slice(0, mostCharacters - 1).replace(HALF_A_SIGN, "")}…` : text;

const PLAIN_NAME = /^ *[!-~][ -~]*$/;
const SOMETHING_TO_SEE = /[^\p{C}\p{M}\p{Z}\u115f\u1160\u3164\uffa0]/u;

/** A name that keeps to its place in a line. It is empty when there is nothing to see of it. */
export function toName(text: string): string {
  const name = cutOff(text, MOST_NAME_CHARACTERS);
  if (PLAIN_NAME.test(name)) {
    return name;
  }
  return SOMETHING_TO_SEE.test(name) ? toVisibleText(name.replace(/\s+/g, " ")) : "";
}
