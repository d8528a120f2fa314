/**
 * A piece of a line, beside others. A browser that translates the page puts elements of its own in the place of texts, and
 * React then finds only those again that are alone in their element. Blanks are left as they are.
 */
export const textRun = (text: string) => (text.trim() ? <span>{text}</span> : text);
