/*
 * Keeps alerts as a stack with the newest in front: a push prepends, a clear drops the front one,
 * and an empty stack stays as it is.
 */
import { combineReducers } from "redux";
import type { AlertsState } from "@/model/types/admin";
import { AlertTypes } from "@/state/action_types/alerts";
import { createReducer } from "@/state/reducers/create_reducer";

const alertStack = createReducer<AlertsState["alertStack"]>([], {
  [AlertTypes.PUSH_ALERT]: (state, { data }) => [data, ...state],
  [AlertTypes.CLEAR_ALERT]: (state) => (state.length > 0 ? state.slice(1) : state),
});

export const alertsReducer = combineReducers({ alertStack });
