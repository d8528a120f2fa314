/*
 * Names the records of five families, of which all but LOGIN have a matching RECEIVED_ record
 * beside them.
 */
import { actionTypes } from "@/state/action_types/action_types";

export const AppsTypes = actionTypes({
  families: ["APPS_PERMISSION", "TEAM_USERS_APPS_PERMISSION", "APP_ID", "LOGIN", "MY_TEAM_APPLIST"],
  records: [
    "RECEIVED_APPS_PERMISSION",
    "RECEIVED_TEAM_USERS_APPS_PERMISSION",
    "RECEIVED_APP_ID",
    "UPDATE_MAIN_STATE",
    "RECEIVED_MY_TEAM_APPLIST",
  ],
});
