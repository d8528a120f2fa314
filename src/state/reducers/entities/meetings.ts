/*
 * Holds the token, the status and the history of meetings in three slices of the same shape. Each
 * passes the held and the received value through keepEqual.
 */
import { combineReducers } from "redux";
import { MeetingTypes } from "@/state/action_types/meetings";
import { createReducer, NOTHING } from "@/state/reducers/create_reducer";
import { keepEqual } from "@/state/reducers/records";

/**
 * The values are typed as unknown, so a reader has to check a field before using it.
 */
const meetingsToken = createReducer<Record<string, unknown>>(NOTHING, {
  [MeetingTypes.RECEIVED_MEETINGS_TOKEN]: (state, { data }) => keepEqual(state, data),
});

const meetingsStatus = createReducer<Record<string, unknown>>(NOTHING, {
  [MeetingTypes.RECEIVED_MEETINGS_STATUS]: (state, { data }) => keepEqual(state, data),
});

const meetingsHistory = createReducer<Record<string, unknown>>(NOTHING, {
  [MeetingTypes.RECEIVED_MEETINGS_HISTORY]: (state, { data }) => keepEqual(state, data),
});

export const meetingsReducer = combineReducers({ meetingsToken, meetingsStatus, meetingsHistory });
