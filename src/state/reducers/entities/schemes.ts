import { combineReducers } from "redux";
import type { SchemeRecord, SchemesState } from "@/model/types/roles";
import { SchemeTypes } from "@/state/action_types/schemes";
import { UserTypes } from "@/state/action_types/users";
import { createReducer } from "@/state/reducers/create_reducer";
import { withItems, withoutKey } from "@/state/reducers/records";

type Schemes = SchemesState["schemes"];

const NO_SCHEMES: Schemes = {};

const getId = (scheme: SchemeRecord) => scheme.id;

const receiveScheme = (state: Schemes, { data }: { data: SchemeRecord }) => withItems(state, [data], getId);

const schemes = createReducer(NO_SCHEMES, {
  [SchemeTypes.CREATED_SCHEME]: receiveScheme,
  [SchemeTypes.PATCHED_SCHEME]: receiveScheme,
  [SchemeTypes.RECEIVED_SCHEME]: receiveScheme,
  [SchemeTypes.RECEIVED_SCHEMES]: (state, { data }) => withItems(state, data, getId),
  [SchemeTypes.DELETED_SCHEME]: (state, { data }) => withoutKey(state, data.schemeId),
  [UserTypes.LOGOUT_SUCCESS]: () => NO_SCHEMES,
});

export const schemesReducer = combineReducers({ schemes });
