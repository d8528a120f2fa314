/*
 * Names the plain records that log, dismiss, clear and restore errors.
 */
import { actionTypes } from "@/state/action_types/action_types";

export const ErrorTypes = actionTypes({
  records: ["DISMISS_ERROR", "LOG_ERROR", "CLEAR_ERRORS", "RESTORE_ERRORS"],
});
