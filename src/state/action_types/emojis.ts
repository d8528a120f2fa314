/*
 * Names plain records for custom emojis: received, deleted, cleared, or found not to exist.
 */
import { actionTypes } from "@/state/action_types/action_types";

export const EmojiTypes = actionTypes({
  records: [
    "CLEAR_CUSTOM_EMOJIS",
    "RECEIVED_CUSTOM_EMOJI",
    "RECEIVED_CUSTOM_EMOJIS",
    "DELETED_CUSTOM_EMOJI",
    "CUSTOM_EMOJI_DOES_NOT_EXIST",
  ],
});
