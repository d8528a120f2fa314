/** A piece of a line, beside others. */
export const textRun = (text: string) => text;
