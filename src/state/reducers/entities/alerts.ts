import { combineReducers } from "redux";
import type { AlertsState } from "@/model/types/admin";
import { AlertTypes } from "@/state/action_types/alerts";
import { UserTypes } from "@/state/action_types/users";
import { createReducer } from "@/state/reducers/create_reducer";

const NO_ALERTS: AlertsState["alertStack"] = [];

const alertStack = createReducer(NO_ALERTS, {
  [AlertTypes.PUSH_ALERT]: (state, { data }) => [data, ...state],
  [AlertTypes.CLEAR_ALERT]: (state) => (state.length > 0 ? state.slice(1) : state),
  [UserTypes.LOGOUT_SUCCESS]: () => NO_ALERTS,
});

export const alertsReducer = combineReducers({ alertStack });
