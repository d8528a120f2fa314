import { type AsyncOperation, bindClientFunc, callServer, confirm } from "@/actions/conventions";
import { getProfilesByIds, getStatusesByIds } from "@/actions/people/users";
import { Vadivi4 } from "@/client/vadivi4";
import { General } from "@/model/constants/general";
import { getCurrentUserId } from "@/selectors/common";
import { ChannelTypes } from "@/state/action_types/channels";
import { TeamTypes } from "@/state/action_types/teams";
import { UserTypes } from "@/state/action_types/users";
import type { ActionRecord, Operation } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";

const { RECEIVED_MEMBER_IN_TEAM, RECEIVED_MEMBERS_IN_TEAM } = TeamTypes;
const { TEAMS_CHUNK_SIZE, PROFILE_CHUNK_SIZE } = General;

export const getTeamMembers = bindClientFunc({
  clientFunc: (teamId: string, page?: number, perPage: number = TEAMS_CHUNK_SIZE) =>
    Vadivi4.getTeamMembers(teamId, page, perPage),
  family: "GET_TEAM_MEMBERS",
  received: RECEIVED_MEMBERS_IN_TEAM,
});

export const getTeamMembersForUser = bindClientFunc({
  clientFunc: Vadivi4.getTeamMembersForUser,
  received: TeamTypes.RECEIVED_TEAM_MEMBERS,
});

export const membersMinusGroupMembers = bindClientFunc({
  clientFunc: (teamId: string, groupIds: string[], page?: number, perPage: number = PROFILE_CHUNK_SIZE) =>
    Vadivi4.teamMembersMinusGroupMembers(teamId, groupIds, page ?? 0, perPage),
  received: TeamTypes.RECEIVED_TEAM_MEMBERS_MINUS_GROUP_MEMBERS,
});

/** Starts to load the profiles and statuses that the state lacks. */
function loadUnknownPeople(userIds: string[]): Operation {
  return (dispatch, getState) => {
    const { currentUserId, profiles, statuses } = getState().entities.users;
    const others = [...new Set(userIds)].filter((id) => id !== currentUserId);
    const nameless = others.filter((id) => !profiles[id]);
    const unseen = others.filter((id) => !statuses[id]);
    if (nameless.length > 0) {
      dispatch(getProfilesByIds(nameless));
    }
    if (unseen.length > 0) {
      dispatch(getStatusesByIds(unseen));
    }
  };
}

export const getTeamMember = (teamId: string, userId: string) =>
  callServer({
    call: (dispatch) => {
      dispatch(loadUnknownPeople([userId]));
      return Vadivi4.getTeamMember(teamId, userId);
    },
    records: (member) => [{ type: RECEIVED_MEMBERS_IN_TEAM, data: [member] }],
  });

export const getTeamMembersByIds = (teamId: string, userIds: string[]) =>
  callServer({
    call: (dispatch) => {
      dispatch(loadUnknownPeople(userIds));
      return Vadivi4.getTeamMembersByIds(teamId, userIds);
    },
    records: (data) => [{ type: RECEIVED_MEMBERS_IN_TEAM, data }],
  });

export const addUserToTeam = (teamId: string, userId: string) =>
  callServer({
    call: () => Vadivi4.addToTeam(teamId, userId),
    records: (member) => [
      { type: UserTypes.RECEIVED_PROFILE_IN_TEAM, data: { id: teamId, user_id: userId } },
      { type: RECEIVED_MEMBER_IN_TEAM, data: member },
    ],
  });

export const addUsersToTeam = (teamId: string, userIds: string[]) =>
  callServer({
    call: () => Vadivi4.addUsersToTeam(teamId, userIds),
    records: (members) => [
      {
        type: UserTypes.RECEIVED_PROFILES_LIST_IN_TEAM,
        id: teamId,
        data: members.map((member) => ({ id: member.user_id })),
      },
      { type: RECEIVED_MEMBERS_IN_TEAM, data: members },
    ],
  });

/** Who leaves a team leaves its channels. */
function leaveChannelsOfTeam(state: StoreState, teamId: string): ActionRecord[] {
  const { channels, myMembers } = state.entities.channels;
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
      const member = getState().entities.teams.membersInTeam[teamId]?.[userId];
      return member ? [{ type: RECEIVED_MEMBER_IN_TEAM, data: { ...member, roles } }] : [];
    },
  });

export const updateTeamMemberSchemeRoles = bindClientFunc({
  clientFunc: async (teamId: string, userId: string, isSchemeUser: boolean, isSchemeAdmin: boolean) => {
    await Vadivi4.updateTeamMemberSchemeRoles(teamId, userId, isSchemeUser, isSchemeAdmin);
    return { teamId, userId, isSchemeUser, isSchemeAdmin };
  },
  received: TeamTypes.UPDATED_TEAM_MEMBER_SCHEME_ROLES,
});
