import { combineReducers } from "redux";
import type { RoleRecord, RolesState } from "@/model/types/roles";
import { RoleTypes } from "@/state/action_types/roles";
import { UserTypes } from "@/state/action_types/users";
import { createReducer } from "@/state/reducers/create_reducer";
import { keepEqual, withItems, withoutKey } from "@/state/reducers/records";

const NO_ROLES: RolesState["roles"] = {};
const NO_NAMES: RolesState["pending"] = new Set();

const getName = (role: RoleRecord) => role.name;

const roles = createReducer(NO_ROLES, {
  [RoleTypes.RECEIVED_ROLES]: (state, { data = [] }) => withItems(state, data, getName),
  [RoleTypes.RECEIVED_ROLE]: (state, { data }) => (data ? withItems(state, [data], getName) : state),
  [RoleTypes.ROLE_DELETED]: (state, { data }) => (data ? withoutKey(state, data.name) : state),
  [UserTypes.LOGOUT_SUCCESS]: () => NO_ROLES,
});

const pending = createReducer(NO_NAMES, {
  [RoleTypes.SET_PENDING_ROLES]: (state, { data }) => keepEqual(state, new Set(data)),
  [UserTypes.LOGOUT_SUCCESS]: () => NO_NAMES,
});

export const rolesReducer = combineReducers({ roles, pending });
