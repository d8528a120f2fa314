export const MAX_CONTENT_HEIGHT = 100;
export const MAX_FILE_COUNT = 50;
export const DEFAULT_MAX_MESSAGE_LENGTH = 4000;

/** A message that is nothing but this reacts to the latest post with the emoji of that name. */
export const IS_REACTION_REGEX = /(^\+:([^:\s]*):)$/i;
