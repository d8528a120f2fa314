/** Events of the app's emitter that put a text into an open composer, at its cursor. */
export const INSERT_TO_DRAFT = "insert_to_draft";
export const INSERT_TO_COMMENT = "insert_to_comment";
