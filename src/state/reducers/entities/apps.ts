/*
 * Holds what is known of apps: the user's permissions, those of a team's users, and the app lists
 * of teams. Permissions are merged field by field, while the team users' ones are taken as a
 * whole.
 */
import { combineReducers } from "redux";
import type { AppsState, TeamAppListRecord } from "@/model/types/vendor";
import { AppsTypes } from "@/state/action_types/apps";
import { createLastingReducer, createReducer, NOTHING } from "@/state/reducers/create_reducer";
import { readList } from "@/state/reducers/record_pages";
import { keepEqual, withFields, withItems } from "@/state/reducers/records";

const getTeamId = (list: TeamAppListRecord) => list.team_id;

const appsPermission = createLastingReducer<AppsState["appsPermission"]>(NOTHING, {
  [AppsTypes.RECEIVED_APPS_PERMISSION]: (state, { data }) => withFields(state, data),
});

const teamUsersAppPermission = createReducer<AppsState["teamUsersAppPermission"]>(NOTHING, {
  [AppsTypes.RECEIVED_TEAM_USERS_APPS_PERMISSION]: (state, { data }) => keepEqual(state, data),
});

/**
 * Lists are filed under their `team_id`, so a new answer for one team leaves the other teams'
 * lists alone.
 */
const teams = createReducer<AppsState["teams"]>(NOTHING, {
  [AppsTypes.RECEIVED_MY_TEAM_APPLIST]: (state, { data }) => withItems(state, readList(data), getTeamId),
});

export const appsReducer = combineReducers({ appsPermission, teamUsersAppPermission, teams });
