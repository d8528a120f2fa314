import { type AsyncOperation, bindClientFunc, callServer } from "@/actions/conventions";
import { Vadivi4 } from "@/client/vadivi4";
import type { WebSocketMessage } from "@/client/websocket_client";
import type { AppsPermissionMap } from "@/model/types/vendor";
import { AppsTypes } from "@/state/action_types/apps";
import { batchActions } from "@/state/batch_actions";

export const getMyTeamAppList = bindClientFunc({
  clientFunc: Vadivi4.getMyTeamAppList,
  family: "MY_TEAM_APPLIST",
  received: AppsTypes.RECEIVED_MY_TEAM_APPLIST,
});

/** What the current user may use in a team, by default the current one. */
export const loadTeamUserApp = (teamId?: string) =>
  callServer({
    call: (_dispatch, getState) => {
      const { users, teams } = getState().entities;
      return Vadivi4.getTeamUserApp(users.currentUserId, teamId || teams.currentTeamId);
    },
    family: "APPS_PERMISSION",
    records: (data) => [{ type: AppsTypes.RECEIVED_APPS_PERMISSION, data }],
    keepsSession: true,
  });

export const loadTeamUsersApp = (teamId: string) =>
  callServer({
    call: (_dispatch, getState) => Vadivi4.getTeamUsersApp(getState().entities.users.currentUserId, teamId),
    family: "TEAM_USERS_APPS_PERMISSION",
    records: (data) => [{ type: AppsTypes.RECEIVED_TEAM_USERS_APPS_PERMISSION, data }],
    keepsSession: true,
  });

/** Takes the permissions that the server has pushed. */
export function updateAppListStateInStore(
  _teamId: string,
  _userId: string,
  message: Pick<WebSocketMessage, "data">,
): AsyncOperation<AppsPermissionMap> {
  return async (dispatch) => {
    const data: AppsPermissionMap = JSON.parse(`${message.data.applist}`);
    dispatch(
      batchActions([
        { type: AppsTypes.RECEIVED_APPS_PERMISSION, data },
        { type: AppsTypes.APPS_PERMISSION_SUCCESS },
      ]),
    );
    return { data };
  };
}
