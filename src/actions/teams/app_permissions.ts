/*
 * Binds the client's request for the team app list to the action that stores it.
 */
import { bindClientFunc } from "@/actions/conventions";
import { Vadivi4 } from "@/client/vadivi4";
import { AppsTypes } from "@/state/action_types/apps";

export const getMyTeamAppList = bindClientFunc(Vadivi4.getMyTeamAppList, {
  family: "MY_TEAM_APPLIST",
  received: AppsTypes.RECEIVED_MY_TEAM_APPLIST,
});
