import { combineReducers } from "redux";
import type { AppsState, TeamAppListRecord } from "@/model/types/vendor";
import { AppsTypes } from "@/state/action_types/apps";
import { UserTypes } from "@/state/action_types/users";
import { createReducer } from "@/state/reducers/create_reducer";
import { readList } from "@/state/reducers/record_pages";
import { keepEqual, withFields, withItems } from "@/state/reducers/records";

const NO_PERMISSIONS: AppsState["appsPermission"] = {};
const NO_MEMBER_PERMISSIONS: AppsState["teamUsersAppPermission"] = {};
const NO_TEAMS: AppsState["teams"] = {};

const getTeamId = (list: TeamAppListRecord) => list.team_id;

const appsPermission = createReducer(NO_PERMISSIONS, {
  [AppsTypes.RECEIVED_APPS_PERMISSION]: (state, { data }) => withFields(state, data),
});

const teamUsersAppPermission = createReducer(NO_MEMBER_PERMISSIONS, {
  [AppsTypes.RECEIVED_TEAM_USERS_APPS_PERMISSION]: (state, { data }) => keepEqual(state, data),
  [UserTypes.LOGOUT_SUCCESS]: () => NO_MEMBER_PERMISSIONS,
});

const teams = createReducer(NO_TEAMS, {
  [AppsTypes.RECEIVED_MY_TEAM_APPLIST]: (state, { data }) => withItems(state, readList(data), getTeamId),
  [UserTypes.LOGOUT_SUCCESS]: () => NO_TEAMS,
});

export const appsReducer = combineReducers({ appsPermission, teamUsersAppPermission, teams });
