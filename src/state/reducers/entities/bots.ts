/*
 * Files bot accounts under the id of their user. A single account is wrapped in a list, so that it
 * takes the same way into the state as many do.
 */
import { combineReducers } from "redux";
import type { BotRecord, BotsState } from "@/model/types/roles";
import { BotTypes } from "@/state/action_types/bots";
import { createReducer, NOTHING } from "@/state/reducers/create_reducer";
import { withItems } from "@/state/reducers/records";

const getUserId = (bot: BotRecord) => bot.user_id;

const accounts = createReducer<BotsState["accounts"]>(NOTHING, {
  [BotTypes.RECEIVED_BOT_ACCOUNTS]: (state, { data }) => withItems(state, data, getUserId),
  [BotTypes.RECEIVED_BOT_ACCOUNT]: (state, { data }) => withItems(state, [data], getUserId),
});

export const botsReducer = combineReducers({ accounts });
