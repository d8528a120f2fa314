/*
 * Names the plain records that push and clear an alert.
 */
import { actionTypes } from "@/state/action_types/action_types";

export const AlertTypes = actionTypes({
  records: ["PUSH_ALERT", "CLEAR_ALERT"],
});
