/*
 * Combines seven independent slices of settings and facts about the app and its server.
 * Credentials and configuration are merged field by field into what is held, while the other
 * slices take the received value whole. No slice reads another, so the actions may come in any
 * order.
 */
import { combineReducers } from "redux";
import type { DataRetentionPolicy, GeneralState, ServerConfig } from "@/model/types/general";
import { GeneralTypes } from "@/state/action_types/general";
import { createLastingReducer, createReducer, NOTHING } from "@/state/reducers/create_reducer";
import { withFields } from "@/state/reducers/records";

const appState = createLastingReducer(false, {
  [GeneralTypes.RECEIVED_APP_STATE]: (_state, { data }) => data,
});

const credentials = createReducer<GeneralState["credentials"]>(NOTHING, {
  [GeneralTypes.RECEIVED_APP_CREDENTIALS]: (state, { data }) => withFields(state, data),
});

const config = createReducer<ServerConfig>(NOTHING, {
  // A change of the configuration may bring only the keys that changed.
  [GeneralTypes.CLIENT_CONFIG_RECEIVED]: (state, { data }) => withFields(state, data),
  // A merge cannot take keys away, so the reset goes back to the same empty object that the slice
  // starts with.
  [GeneralTypes.CLIENT_CONFIG_RESET]: () => NOTHING,
});

/**
 * The policy is replaced whole, so a field missing from the new one does not linger.
 */
const dataRetentionPolicy = createReducer<DataRetentionPolicy>(NOTHING, {
  [GeneralTypes.RECEIVED_DATA_RETENTION_POLICY]: (_state, { data }) => data,
});

const deviceToken = createLastingReducer("", {
  [GeneralTypes.RECEIVED_APP_DEVICE_TOKEN]: (_state, { data }) => data,
});

const serverVersion = createReducer("", {
  [GeneralTypes.RECEIVED_SERVER_VERSION]: (_state, { data }) => data,
});

/**
 * A new list replaces the held one, and a zone that it lacks is gone.
 */
const timezones = createReducer<string[]>([], {
  [GeneralTypes.SUPPORTED_TIMEZONES_RECEIVED]: (_state, { data }) => data,
});

export const generalReducer = combineReducers({
  appState,
  credentials,
  config,
  dataRetentionPolicy,
  deviceToken,
  serverVersion,
  timezones,
});
