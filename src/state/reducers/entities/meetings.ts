import { combineReducers } from "redux";
import { MeetingTypes } from "@/state/action_types/meetings";
import { UserTypes } from "@/state/action_types/users";
import { createReducer } from "@/state/reducers/create_reducer";
import { keepEqual } from "@/state/reducers/records";

const NOTHING: Record<string, unknown> = {};

const meetingsToken = createReducer(NOTHING, {
  [MeetingTypes.RECEIVED_MEETINGS_TOKEN]: (state, { data }) => keepEqual(state, data),
  [UserTypes.LOGOUT_SUCCESS]: () => NOTHING,
});

const meetingsStatus = createReducer(NOTHING, {
  [MeetingTypes.RECEIVED_MEETINGS_STATUS]: (state, { data }) => keepEqual(state, data),
  [UserTypes.LOGOUT_SUCCESS]: () => NOTHING,
});

const meetingsHistory = createReducer(NOTHING, {
  [MeetingTypes.RECEIVED_MEETINGS_HISTORY]: (state, { data }) => keepEqual(state, data),
  [UserTypes.LOGOUT_SUCCESS]: () => NOTHING,
});

export const meetingsReducer = combineReducers({ meetingsToken, meetingsStatus, meetingsHistory });
