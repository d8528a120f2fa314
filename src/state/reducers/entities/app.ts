import { combineReducers } from "redux";
import type { AppIdState } from "@/model/types/vendor";
import { AppsTypes } from "@/state/action_types/apps";
import { createReducer } from "@/state/reducers/create_reducer";
import { keepEqual } from "@/state/reducers/records";

const NO_IDS: AppIdState["appId"] = [];

const appId = createReducer(NO_IDS, {
  [AppsTypes.RECEIVED_APP_ID]: (state, { data }) => keepEqual(state, data),
});

export const appReducer = combineReducers({ appId });
