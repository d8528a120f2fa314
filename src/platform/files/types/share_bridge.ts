/** A text, or a file with its media type, which may be empty. */
export type SharedItem = { text: string } | { path: string; type: string };
