/*
 * Holds the list of app ids; each received list goes through `keepEqual` together with the held
 * one, which decides what the state becomes.
 */
import { combineReducers } from "redux";
import type { AppIdState } from "@/model/types/vendor";
import { AppsTypes } from "@/state/action_types/apps";
import { createLastingReducer } from "@/state/reducers/create_reducer";
import { keepEqual } from "@/state/reducers/records";

const appId = createLastingReducer<AppIdState["appId"]>([], {
  [AppsTypes.RECEIVED_APP_ID]: (state, { data }) => keepEqual(state, data),
});

export const appReducer = combineReducers({ appId });
