import { combineReducers } from "redux";
import type { DataRetentionPolicy, GeneralState, ServerConfig } from "@/model/types/general";
import { GeneralTypes } from "@/state/action_types/general";
import { UserTypes } from "@/state/action_types/users";
import { createReducer } from "@/state/reducers/create_reducer";
import { withFields } from "@/state/reducers/records";

const NO_CREDENTIALS: GeneralState["credentials"] = {};
const NO_CONFIG: ServerConfig = {};
const NO_POLICY: DataRetentionPolicy = {};
const NO_ZONES: string[] = [];

const appState = createReducer(false, {
  [GeneralTypes.RECEIVED_APP_STATE]: (_state, { data }) => data,
});

const credentials = createReducer(NO_CREDENTIALS, {
  [GeneralTypes.RECEIVED_APP_CREDENTIALS]: (state, { data }) => withFields(state, data),
  [UserTypes.LOGOUT_SUCCESS]: () => NO_CREDENTIALS,
});

const config = createReducer(NO_CONFIG, {
  // A change of the configuration may bring only the keys that changed.
  [GeneralTypes.CLIENT_CONFIG_RECEIVED]: (state, { data }) => withFields(state, data),
  [GeneralTypes.CLIENT_CONFIG_RESET]: () => NO_CONFIG,
  [UserTypes.LOGOUT_SUCCESS]: () => NO_CONFIG,
});

const dataRetentionPolicy = createReducer(NO_POLICY, {
  [GeneralTypes.RECEIVED_DATA_RETENTION_POLICY]: (_state, { data }) => data,
  [UserTypes.LOGOUT_SUCCESS]: () => NO_POLICY,
});

const deviceToken = createReducer("", {
  [GeneralTypes.RECEIVED_APP_DEVICE_TOKEN]: (_state, { data }) => data,
});

const serverVersion = createReducer("", {
  [GeneralTypes.RECEIVED_SERVER_VERSION]: (_state, { data }) => data,
  [UserTypes.LOGOUT_SUCCESS]: () => "",
});

const timezones = createReducer(NO_ZONES, {
  [GeneralTypes.SUPPORTED_TIMEZONES_RECEIVED]: (_state, { data }) => data,
  [UserTypes.LOGOUT_SUCCESS]: () => NO_ZONES,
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
