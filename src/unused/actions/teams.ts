// Operations of the server's that no screen offers yet.

import { type AsyncOperation, bindClientFunc, callServer, confirm } from "@/actions/conventions";
import { loadMissingPeople } from "@/actions/people/missing_people";
import { loadRolesIfNeeded } from "@/actions/session/roles";
import { Vadivi4 } from "@/client/vadivi4";
import type { WebSocketMessage } from "@/client/websocket_client";
import { AppEventEmitter } from "@/model/app_event_emitter";
import { General } from "@/model/constants/general";
import type { TeamRecord } from "@/model/types/teams";
import type { AppsPermissionMap } from "@/model/types/vendor";
import { getCurrentTeamId, getCurrentUserId } from "@/selectors/common";
import { AppsTypes } from "@/state/action_types/apps";
import { ChannelTypes } from "@/state/action_types/channels";
import { TeamTypes } from "@/state/action_types/teams";
import { UserTypes } from "@/state/action_types/users";
import { batchActions } from "@/state/batch_actions";
import type { ActionRecord } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";

/** What the current user may use in a team, by default the current one. */
export const loadTeamUserApp = (teamId?: string) =>
  callServer({
    call: (_dispatch, getState) => {
      const { users, teams } = getState().entities;
      // Both ids are read when the call runs, not when the operation is made, so a switch of team
      // in between counts. With || in place of ??, an empty team id also falls back to the current
      // team.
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
    // applist arrives as JSON text inside the message, such as '{"contacts":true}', and the
    // template makes it a string for JSON.parse. Text that does not parse rejects the operation
    // before anything is dispatched.
    const data: AppsPermissionMap = JSON.parse(`${message.data.applist}`);
    // The second record bears the name of loadTeamUserApp's family, so pushed permissions are
    // reported like a load that succeeded.
    dispatch(
      batchActions([
        { type: AppsTypes.RECEIVED_APPS_PERMISSION, data },
        { type: AppsTypes.APPS_PERMISSION_SUCCESS },
      ]),
    );
    return { data };
  };
}

export const getTeamMembers = bindClientFunc(
  (teamId: string, page?: number, perPage: number = General.TEAMS_CHUNK_SIZE) =>
    Vadivi4.getTeamMembers(teamId, page, perPage),
  { family: "GET_TEAM_MEMBERS", received: TeamTypes.RECEIVED_MEMBERS_IN_TEAM },
);

export const getTeamMembersForUser = bindClientFunc(Vadivi4.getTeamMembersForUser, {
  received: TeamTypes.RECEIVED_TEAM_MEMBERS,
});

/**
 * page stands before perPage and may be left out; it then goes out as 0, whereas getTeamMembers
 * passes undefined on.
 */
export const membersMinusGroupMembers = bindClientFunc(
  (teamId: string, groupIds: string[], page?: number, perPage: number = General.PROFILE_CHUNK_SIZE) =>
    Vadivi4.teamMembersMinusGroupMembers(teamId, groupIds, page ?? 0, perPage),
  { received: TeamTypes.RECEIVED_TEAM_MEMBERS_MINUS_GROUP_MEMBERS },
);

export const getTeamMember = (teamId: string, userId: string) =>
  callServer({
    call: (dispatch) => {
      // Not awaited: the member request neither waits for the person's profile nor takes the
      // outcome of that load into its result.
      dispatch(loadMissingPeople({ ids: [userId] }));
      return Vadivi4.getTeamMember(teamId, userId);
    },
    records: (member) => [{ type: TeamTypes.RECEIVED_MEMBERS_IN_TEAM, data: [member] }],
  });

export const addUserToTeam = (teamId: string, userId: string) =>
  callServer({
    call: () => Vadivi4.addToTeam(teamId, userId),
    records: (member) => [
      { type: UserTypes.RECEIVED_PROFILE_IN_TEAM, data: { id: teamId, user_id: userId } },
      { type: TeamTypes.RECEIVED_MEMBER_IN_TEAM, data: member },
    ],
  });

export const addUsersToTeam = (teamId: string, userIds: string[]) =>
  callServer({
    call: () => Vadivi4.addUsersToTeam(teamId, userIds),
    // For the profile list the members are cut down to ids: user_id "u1" and "u2" become { id:
    // "u1" } and { id: "u2" }. The members themselves follow whole in the second record.
    records: (members) => [
      {
        type: UserTypes.RECEIVED_PROFILES_LIST_IN_TEAM,
        id: teamId,
        data: members.map((member) => ({ id: member.user_id })),
      },
      { type: TeamTypes.RECEIVED_MEMBERS_IN_TEAM, data: members },
    ],
  });

/** Who leaves a team leaves its channels. */
function leaveChannelsOfTeam(state: StoreState, teamId: string): ActionRecord[] {
  const { channels, myMembers } = state.entities.channels;
  // Goes by the user's own memberships. With c1 in team t1, c2 in t2 and c3 missing from channels,
  // leaving t1 gives one record, for c1: the optional chaining makes an unknown channel count as
  // not of this team.
  return Object.keys(myMembers).flatMap((id) => {
    const channel = channels[id];
    if (channel?.team_id !== teamId) {
      return [];
    }
    return [{ type: ChannelTypes.LEAVE_CHANNEL, data: { ...channel, user_id: getCurrentUserId(state) } }];
  });
}

/** What else ends when the user leaves a team follows from the live event. */
export const removeUserFromTeam = (teamId: string, userId: string): AsyncOperation =>
  callServer({
    call: () => confirm(Vadivi4.removeFromTeam(teamId, userId)),
    // Reads the state after the server has confirmed but before these records are applied, while
    // the user's memberships are still there to list. Removing somebody else touches no channels
    // of the current user.
    records: (_, getState) => {
      const state = getState();
      return [
        { type: UserTypes.RECEIVED_PROFILE_NOT_IN_TEAM, data: { id: teamId, user_id: userId } },
        { type: TeamTypes.REMOVE_MEMBER_FROM_TEAM, data: { team_id: teamId, user_id: userId } },
        ...(userId === getCurrentUserId(state) ? leaveChannelsOfTeam(state, teamId) : []),
      ];
    },
  });

export const updateTeamMemberRoles = (teamId: string, userId: string, roles: string): AsyncOperation =>
  callServer({
    call: () => confirm(Vadivi4.updateTeamMemberRoles(teamId, userId, roles)),
    records: (_, getState) => {
      // The new roles are laid over the member already held, so a team or member that is not in
      // the store yields no record, though the server has made the change. roles replaces the
      // whole string and adds nothing to the old one.
      const member = getState().entities.teams.membersInTeam[teamId]?.[userId];
      return member ? [{ type: TeamTypes.RECEIVED_MEMBER_IN_TEAM, data: { ...member, roles } }] : [];
    },
  });

export const updateTeamMemberSchemeRoles = bindClientFunc(
  async (teamId: string, userId: string, isSchemeUser: boolean, isSchemeAdmin: boolean) => {
    // The reply is dropped and the arguments are returned in its place, to give the record
    // something to carry. A rejected request throws at the await, so a failed change is not
    // recorded.
    await Vadivi4.updateTeamMemberSchemeRoles(teamId, userId, isSchemeUser, isSchemeAdmin);
    return { teamId, userId, isSchemeUser, isSchemeAdmin };
  },
  { received: TeamTypes.UPDATED_TEAM_MEMBER_SCHEME_ROLES },
);

export const getTeamByName = bindClientFunc(Vadivi4.getTeamByName, { received: TeamTypes.RECEIVED_TEAM });

const findTeams = { family: "GET_TEAMS", received: TeamTypes.RECEIVED_TEAMS_LIST } as const;

export const searchTeams = bindClientFunc(Vadivi4.searchTeams, findTeams);
export const getTeamsForUser = bindClientFunc(Vadivi4.getTeamsForUser, findTeams);

export const checkIfTeamExists = bindClientFunc(
  async (teamName: string) => (await Vadivi4.checkIfTeamExists(teamName)).exists,
);

/** The new team is the current one from then on. */
export const createTeam = (team: Partial<TeamRecord>) =>
  callServer({
    call: async (dispatch) => {
      const created = await Vadivi4.createTeam(team);
      // Loads the roles that the membership below names. It starts only once the team exists and
      // is not awaited, so it does not hold up the result.
      dispatch(loadRolesIfNeeded([General.TEAM_ADMIN_ROLE, General.TEAM_USER_ROLE]));
      return created;
    },
    // The membership is put together here from the new team's id and the current user; both roles
    // go into one string, parted by a space. SELECT_TEAM comes last, so that team and membership
    // are recorded before the team becomes current.
    records: (created, getState) => [
      { type: TeamTypes.CREATED_TEAM, data: created },
      {
        type: TeamTypes.RECEIVED_MY_TEAM_MEMBER,
        data: {
          team_id: created.id,
          user_id: getCurrentUserId(getState()),
          roles: `${General.TEAM_ADMIN_ROLE} ${General.TEAM_USER_ROLE}`,
          delete_at: 0,
        },
      },
      { type: TeamTypes.SELECT_TEAM, data: created.id },
    ],
  });

export const updateTeam = bindClientFunc(Vadivi4.updateTeam, { received: TeamTypes.UPDATED_TEAM });
export const patchTeam = bindClientFunc(Vadivi4.patchTeam, { received: TeamTypes.PATCHED_TEAM });
export const setTeamIcon = bindClientFunc(Vadivi4.setTeamIcon);
export const removeTeamIcon = bindClientFunc(Vadivi4.removeTeamIcon);

/**
 * Answers with its arguments in the same way as updateTeamMemberSchemeRoles.
 */
export const updateTeamScheme = bindClientFunc(
  async (teamId: string, schemeId: string) => {
    await Vadivi4.updateTeamScheme(teamId, schemeId);
    return { teamId, schemeId };
  },
  { received: TeamTypes.UPDATED_TEAM_SCHEME },
);

export function deleteTeam(teamId: string): AsyncOperation {
  return async (dispatch, getState) => {
    // A function, because it is asked twice: when the records are built, and again after a
    // successful deletion, when the user may have moved on to another team.
    const isCurrent = () => getCurrentTeamId(getState()) === teamId;
    const result = await dispatch(
      callServer({
        call: () => confirm(Vadivi4.deleteTeam(teamId)),
        // For the current team the chosen channel is cleared first, so that no channel of the
        // deleted team stays selected.
        records: () => [
          ...(isCurrent() ? [{ type: ChannelTypes.SELECT_CHANNEL, data: "" }] : []),
          { type: TeamTypes.RECEIVED_TEAM_DELETED, data: { id: teamId } },
        ],
      }),
    );
    // Whoever listens looks for another team at once and must no longer find this one.
    if (result.data && isCurrent()) {
      AppEventEmitter.emit("leave_team");
    }
    // A failed deletion skips the event and comes back here with its error.
    return result;
  };
}

export const getTeamInviteInfo = bindClientFunc(Vadivi4.getTeamInviteInfo, { family: "TEAM_INVITE_INFO" });
export const addUserToTeamFromInvite = bindClientFunc(Vadivi4.addToTeamFromInvite, {
  family: "ADD_TO_TEAM_FROM_INVITE",
});
export const sendEmailInvitesToTeam = bindClientFunc(Vadivi4.sendEmailInvitesToTeam);
export const invalidateAllEmailInvites = bindClientFunc(Vadivi4.invalidateAllEmailInvites);
