/*
 * Names the preference records; DELETED_PREFERENCES stands apart from the three that
 * DELETE_PREFERENCES expands to.
 */
import { actionTypes } from "@/state/action_types/action_types";

export const PreferenceTypes = actionTypes({
  families: ["MY_PREFERENCES", "SAVE_PREFERENCES", "DELETE_PREFERENCES"],
  records: ["RECEIVED_PREFERENCES", "RECEIVED_ALL_PREFERENCES", "DELETED_PREFERENCES"],
});
