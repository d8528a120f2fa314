/*
 * Asks the server for teams, memberships and unread counts and turns the answers into actions for
 * the store, by way of `callServer` or `bindClientFunc`. Joining a team builds on the loaders
 * here: once the server has taken the user in, the unread counts, the team and the memberships are
 * loaded again. Selecting a team just makes an action out of its id.
 */
import { type AsyncOperation, bindClientFunc, callServer, toOperation } from "@/actions/conventions";
import { loadRolesOf } from "@/actions/session/roles";
import type { TeamsWithCount } from "@/client/routes/teams";
import { Vadivi4 } from "@/client/vadivi4";
import { General } from "@/model/constants/general";
import type { TeamRecord, TeamUnreadRecord } from "@/model/types/teams";
import { getCurrentTeamId, getCurrentUserId, getTeamMemberships } from "@/selectors/common";
import { isCompatibleWithJoinViewTeamPermissions } from "@/selectors/general";
import { TeamTypes } from "@/state/action_types/teams";
import type { StoreState } from "@/state/types/store";

const { RECEIVED_TEAM, RECEIVED_TEAMS_LIST } = TeamTypes;
const { TEAMS_CHUNK_SIZE } = General;

export const getMyTeams = bindClientFunc(Vadivi4.getMyTeams, {
  family: "MY_TEAMS",
  received: RECEIVED_TEAMS_LIST,
});

/** What the badges of the other teams show together. The counts of the current team follow from its channels. */
function countElsewhere(state: StoreState): string {
  const others = Object.values(getTeamMemberships(state)).filter(
    ({ team_id }) => team_id !== getCurrentTeamId(state),
  );
  const mentions = others.reduce((sum, { mention_count }) => sum + mention_count, 0);
  // One text holds both totals, so that two states can be compared with `===`. Other teams with 2,
  // 3 and 0 mentions and 4, 0 and 1 messages give "5 in 2".
  return `${mentions} in ${others.filter(({ msg_count }) => msg_count > 0).length}`;
}

/** An answer can't tell whether it includes what has been counted since the question, so the server is asked again. */
export const getMyTeamUnreads = (): AsyncOperation<TeamUnreadRecord[]> => async (dispatch) => {
  // Stays true when `records` is never reached, so that such a result is returned as it is and not
  // asked for again.
  let isCertain = true;
  const result = await dispatch(
    callServer({
      call: Vadivi4.getMyTeamUnreads,
      records(data, getState, asked) {
        // If a first mention comes in for another team meanwhile, "0 in 0" has become "1 in 1".
        // The answer is then dropped, as storing it could undo that count.
        isCertain = countElsewhere(asked) === countElsewhere(getState());
        return isCertain ? [{ type: TeamTypes.RECEIVED_MY_TEAM_UNREADS, data }] : [];
      },
    }),
  );
  return isCertain ? result : dispatch(getMyTeamUnreads());
};

export const getMyTeamMembers = () =>
  callServer({
    call: async (dispatch) => {
      const members = await Vadivi4.getMyTeamMembers();
      // Not awaited: the members are handed on without waiting for their roles.
      dispatch(loadRolesOf(members));
      return members;
    },
    records: (data) => [{ type: TeamTypes.RECEIVED_MY_TEAM_MEMBERS, data }],
  });

export const selectTeam = ({ id }: Pick<TeamRecord, "id">) =>
  toOperation({ type: TeamTypes.SELECT_TEAM, data: id });

export const getTeam = bindClientFunc(Vadivi4.getTeam, { received: RECEIVED_TEAM });
export const getTeamStats = bindClientFunc(Vadivi4.getTeamStats, { received: TeamTypes.RECEIVED_TEAM_STATS });

export function getTeams(page?: number, perPage?: number, includeTotal?: false): AsyncOperation<TeamRecord[]>;
export function getTeams(page: number, perPage: number, includeTotal: true): AsyncOperation<TeamsWithCount>;
export function getTeams(
  page = 0,
  perPage: number = TEAMS_CHUNK_SIZE,
  includeTotal = false,
): AsyncOperation<unknown> {
  return callServer<TeamRecord[] | TeamsWithCount>({
    call: () =>
      includeTotal ? Vadivi4.getTeams(page, perPage, true) : Vadivi4.getTeams(page, perPage, false),
    family: "GET_TEAMS",
    // The shape of the answer decides, not `includeTotal`: a bare list gives one action, an object
    // with `teams` and `total_count` gives two.
    records: (answer) =>
      Array.isArray(answer)
        ? [{ type: RECEIVED_TEAMS_LIST, data: answer }]
        : [
            { type: RECEIVED_TEAMS_LIST, data: answer.teams },
            { type: TeamTypes.RECEIVED_TOTAL_TEAM_COUNT, data: answer.total_count },
          ],
  });
}

/** Servers that let people choose among open teams take no invitation. */
export const joinTeam = (inviteId: string, teamId: string): AsyncOperation =>
  callServer({
    call: async (dispatch, getState) => {
      const state = getState();
      // Must come first and be awaited: if it fails, nothing below is loaded.
      await (isCompatibleWithJoinViewTeamPermissions(state)
        ? Vadivi4.addToTeam(teamId, getCurrentUserId(state))
        : Vadivi4.joinTeam(inviteId));
      // Not awaited, since it may take several rounds; the join waits only for the team and the
      // memberships.
      dispatch(getMyTeamUnreads());
      await Promise.all([dispatch(getTeam(teamId)), dispatch(getMyTeamMembers())]);
      return true as const;
    },
    family: "JOIN_TEAM",
  });
