/*
 * Files role records by name and keeps a separate set under pending. A role action that comes
 * without data leaves the held roles alone, since its handler falls back to an empty list or
 * returns the state it was given.
 */
import { combineReducers } from "redux";
import type { RoleRecord, RolesState } from "@/model/types/roles";
import { RoleTypes } from "@/state/action_types/roles";
import { createReducer, NOTHING } from "@/state/reducers/create_reducer";
import { keepEqual, withItems, withoutKey } from "@/state/reducers/records";

const getName = (role: RoleRecord) => role.name;

const roles = createReducer<RolesState["roles"]>(NOTHING, {
  [RoleTypes.RECEIVED_ROLES]: (state, { data = [] }) => withItems(state, data, getName),
  [RoleTypes.RECEIVED_ROLE]: (state, { data }) => (data ? withItems(state, [data], getName) : state),
  [RoleTypes.ROLE_DELETED]: (state, { data }) => (data ? withoutKey(state, data.name) : state),
});

const pending = createReducer<RolesState["pending"]>(new Set(), {
  // The new set replaces the held one as a whole, so nothing is added up over several actions, and
  // missing data gives an empty set.
  [RoleTypes.SET_PENDING_ROLES]: (state, { data }) => keepEqual(state, new Set(data)),
});

export const rolesReducer = combineReducers({ roles, pending });
