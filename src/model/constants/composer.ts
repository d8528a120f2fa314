/** Events of the app's emitter that put a text into an open composer, at its cursor. */
export const INSERT_TO_DRAFT = "insert_to_draft";
export const INSERT_TO_COMMENT = "insert_to_comment";

/** Asks the open composers to put what they hold into the state. */
export const SAVE_DRAFTS = "save_drafts";

export const MAX_CONTENT_HEIGHT = 100;
export const MAX_FILE_COUNT = 50;
export const DEFAULT_MAX_MESSAGE_LENGTH = 4000;

/** A message that is nothing but this reacts to the latest post with the emoji of that name. */
export const IS_REACTION_REGEX = /(^\+:([^:\s]*):)$/i;
