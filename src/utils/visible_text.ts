/** Signs that show nothing, among them those that turn the text around them the other way. */
// biome-ignore lint/suspicious/noControlCharactersInRegex: these are the ones to find
const INVISIBLE = /[\0-\b\v\f\x0e-\x1f\x7f\u202a-\u202e\u2066-\u2069]/g;

/** What other people wrote, without what could change how the rest of a line reads. */
export const toVisibleText = (text: string): string => text.replace(INVISIBLE, "");
