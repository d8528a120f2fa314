/*
 * Names plain records for one bot account and for several.
 */
import { actionTypes } from "@/state/action_types/action_types";

export const BotTypes = actionTypes({
  records: ["RECEIVED_BOT_ACCOUNTS", "RECEIVED_BOT_ACCOUNT"],
});
