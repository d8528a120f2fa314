/*
 * Files scheme records by id. Created, patched and fetched schemes share one handler, which wraps
 * the single record in a list so that it takes the same path as a whole list does.
 */
import { combineReducers } from "redux";
import type { SchemeRecord, SchemesState } from "@/model/types/roles";
import { SchemeTypes } from "@/state/action_types/schemes";
import { createReducer, NOTHING } from "@/state/reducers/create_reducer";
import { withItems, withoutKey } from "@/state/reducers/records";

type Schemes = SchemesState["schemes"];

const getId = (scheme: SchemeRecord) => scheme.id;

const receiveScheme = (state: Schemes, { data }: { data: SchemeRecord }) => withItems(state, [data], getId);

const schemes = createReducer<Schemes>(NOTHING, {
  [SchemeTypes.CREATED_SCHEME]: receiveScheme,
  [SchemeTypes.PATCHED_SCHEME]: receiveScheme,
  [SchemeTypes.RECEIVED_SCHEME]: receiveScheme,
  [SchemeTypes.RECEIVED_SCHEMES]: (state, { data }) => withItems(state, data, getId),
  // A deletion carries the id as schemeId rather than a record, so getId has no part in it.
  [SchemeTypes.DELETED_SCHEME]: (state, { data }) => withoutKey(state, data.schemeId),
});

export const schemesReducer = combineReducers({ schemes });
