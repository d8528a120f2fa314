import { combineReducers } from "redux";
import type { BotRecord, BotsState } from "@/model/types/roles";
import { BotTypes } from "@/state/action_types/bots";
import { UserTypes } from "@/state/action_types/users";
import { createReducer } from "@/state/reducers/create_reducer";
import { withItems } from "@/state/reducers/records";

const NO_BOTS: BotsState["accounts"] = {};

const getUserId = (bot: BotRecord) => bot.user_id;

const accounts = createReducer(NO_BOTS, {
  [BotTypes.RECEIVED_BOT_ACCOUNTS]: (state, { data }) => withItems(state, data, getUserId),
  [BotTypes.RECEIVED_BOT_ACCOUNT]: (state, { data }) => withItems(state, [data], getUserId),
  [UserTypes.LOGOUT_SUCCESS]: () => NO_BOTS,
});

export const botsReducer = combineReducers({ accounts });
