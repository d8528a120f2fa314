/*
 * Holds teams, the user's own memberships with unread counters, the members of each team and the
 * statistics. Teams and members are made whole before they are stored, and an own membership is
 * first merged with the one already held. Several actions reach more than one slice: a deleted
 * team is removed from teams, myMembers, membersInTeam and stats, each by its own handler, so a
 * new slice filed by team needs such a handler too.
 */
import { combineReducers } from "redux";
import type { MyTeamMemberRecord, TeamMemberRecord, TeamRecord, TeamsState } from "@/model/types/teams";
import { ChannelTypes } from "@/state/action_types/channels";
import { SchemeTypes } from "@/state/action_types/schemes";
import { TeamTypes } from "@/state/action_types/teams";
import { createLastingReducer, createReducer, NOTHING } from "@/state/reducers/create_reducer";
import { withMembers, withoutMember, withSchemeRoles } from "@/state/reducers/memberships";
import { withDisplayName } from "@/state/reducers/names";
import {
  getOwn,
  updateEntry,
  withEntry,
  withItems,
  withOnlyItems,
  withoutKey,
  withoutKeys,
} from "@/state/reducers/records";
import { makeWhole } from "@/state/reducers/whole_records";

type Teams = TeamsState["teams"];
type MyMembers = TeamsState["myMembers"];
type MembersInTeam = TeamsState["membersInTeam"];

const getId = (team: TeamRecord) => team.id;
const getTeamId = (member: TeamMemberRecord) => member.team_id;
const readMember = (member: TeamMemberRecord) => makeWhole("teamMember", member);

/** Also for a change of the name alone, which may hold signs that turn the text around it. */
const readTeam = (team: TeamRecord) => withDisplayName(makeWhole("team", team));

const receiveTeams = (state: Teams, { data }: { data: TeamRecord[] }) =>
  withItems(state, data.map(readTeam), getId);
/**
 * Goes through the list version, so a single team is read and filed in just the same way.
 */
const receiveTeam = (state: Teams, { data }: { data: TeamRecord }) => receiveTeams(state, { data: [data] });

const teams = createReducer<Teams>(NOTHING, {
  [TeamTypes.RECEIVED_TEAMS_LIST]: receiveTeams,
  [SchemeTypes.RECEIVED_SCHEME_TEAMS]: receiveTeams,
  // The payload is a record of teams; its keys are dropped and the teams are filed by their own
  // ids.
  [TeamTypes.RECEIVED_TEAMS]: (state, { data }) => receiveTeams(state, { data: Object.values(data) }),
  [TeamTypes.CREATED_TEAM]: receiveTeam,
  [TeamTypes.UPDATED_TEAM]: receiveTeam,
  [TeamTypes.PATCHED_TEAM]: receiveTeam,
  [TeamTypes.RECEIVED_TEAM]: receiveTeam,
  [TeamTypes.RECEIVED_TEAM_DELETED]: (state, { data }) => withoutKey(state, data.id),
  // Only the scheme changes here, so the held team is copied without being read anew.
  [TeamTypes.UPDATED_TEAM_SCHEME]: (state, { data: { teamId, schemeId } }) =>
    updateEntry(state, teamId, (team) => ({ ...team, scheme_id: schemeId })),
});

/** The server sends a membership without its counters, which come by themselves. */
function withCounters(held: MyTeamMemberRecord | undefined, received: TeamMemberRecord): MyTeamMemberRecord {
  // The order of the spreads matters: received fields win, while counters that the received
  // membership lacks survive from the held one. A held count of 4 is still 4 after a reload, and a
  // team not held before gets 0.
  return makeWhole("myTeamMember", { ...held, ...received });
}

/**
 * Drops the user's memberships in teams that arrive with a deletion time. The team records stay,
 * since the teams slice handles the same list without this filter.
 */
function withoutDeletedTeams(state: MyMembers, received: TeamRecord[]): MyMembers {
  return withoutKeys(state, received.filter((team) => team.delete_at > 0).map(getId));
}

type Counter = "msg_count" | "mention_count";

/**
 * Adds a signed amount to one counter and stops at zero, because the counts held here can lag
 * behind: 4 with an amount of -6 gives 0, not -2. The other counter is copied unchanged.
 */
function count(state: MyMembers, teamId: string | undefined, counter: Counter, amount: number): MyMembers {
  return updateEntry(state, teamId ?? "", (member) => ({
    ...member,
    [counter]: Math.max(member[counter] + amount, 0),
  }));
}

const myMembers = createReducer<MyMembers>(NOTHING, {
  // A membership that has ended is not taken in. One that holds is merged with the held record, so
  // its counters are kept.
  [TeamTypes.RECEIVED_MY_TEAM_MEMBER]: (state, { data }) =>
    data.delete_at ? state : withEntry(state, data.team_id, withCounters(getOwn(state, data.team_id), data)),
  // The list is taken as complete: teams missing from it are dropped. Ended memberships are
  // filtered out first and so count as missing. Counters are looked up in the old state before it
  // is replaced, which is why those of the remaining teams carry over.
  [TeamTypes.RECEIVED_MY_TEAM_MEMBERS]: (state, { data }) => {
    const active = data.filter((member) => !member.delete_at);
    return withOnlyItems(
      state,
      active.map((member) => withCounters(getOwn(state, member.team_id), member)),
      getTeamId,
    );
  },
  [TeamTypes.RECEIVED_TEAMS_LIST]: (state, { data }) => withoutDeletedTeams(state, data),
  [TeamTypes.RECEIVED_TEAMS]: (state, { data }) => withoutDeletedTeams(state, Object.values(data)),
  // These counts replace the held ones instead of adding to them, and negative ones become 0. The
  // unread record may come before its membership; team_id is therefore set explicitly, so that
  // even a record built from nothing can be filed.
  [TeamTypes.RECEIVED_MY_TEAM_UNREADS]: (state, { data }) =>
    withItems(
      state,
      data.map(({ team_id, msg_count, mention_count }) =>
        makeWhole("myTeamMember", {
          ...getOwn(state, team_id),
          team_id,
          msg_count: Math.max(msg_count, 0),
          mention_count: Math.max(mention_count, 0),
        }),
      ),
      getTeamId,
    ),
  // When only mentions are to be counted, the message count stays put; mentions have a handler of
  // their own below.
  [ChannelTypes.INCREMENT_UNREAD_MSG_COUNT]: (state, { data: { teamId, amount, onlyMentions } }) =>
    onlyMentions ? state : count(state, teamId, "msg_count", amount),
  // The absolute value makes the sign of the amount irrelevant: 3 and -3 both lower the count by
  // 3.
  [ChannelTypes.DECREMENT_UNREAD_MSG_COUNT]: (state, { data: { teamId, amount } }) =>
    count(state, teamId, "msg_count", -Math.abs(amount)),
  [ChannelTypes.INCREMENT_UNREAD_MENTION_COUNT]: (state, { data: { teamId, amount } }) =>
    count(state, teamId, "mention_count", amount),
  [ChannelTypes.DECREMENT_UNREAD_MENTION_COUNT]: (state, { data: { teamId, amount } }) =>
    count(state, teamId, "mention_count", -amount),
  // Leaving can be announced without a team, and then nothing is removed.
  [TeamTypes.LEAVE_TEAM]: (state, { data }) => (data ? withoutKey(state, data.id) : state),
  [TeamTypes.RECEIVED_TEAM_DELETED]: (state, { data }) => withoutKey(state, data.id),
});

/**
 * Filed by team first and by user id within it, so that one member can be replaced or removed
 * without touching other teams.
 */
const membersInTeam = createReducer<MembersInTeam>(NOTHING, {
  [TeamTypes.RECEIVED_MEMBER_IN_TEAM]: (state, { data }) => withMembers(state, [readMember(data)], getTeamId),
  // A missing list counts as an empty one. Unlike the handler below, this files each member under
  // the team it names itself, so one list may span several teams.
  [TeamTypes.RECEIVED_TEAM_MEMBERS]: (state, { data = [] }) =>
    withMembers(state, data.map(readMember), getTeamId),
  // All are members of the one team that was asked about.
  [TeamTypes.RECEIVED_MEMBERS_IN_TEAM]: (state, { data = [] }) =>
    withMembers(state, data.map(readMember), () => data[0]?.team_id ?? ""),
  // Takes out one user of one team; the deletion of a team below takes out the whole entry.
  [TeamTypes.REMOVE_MEMBER_FROM_TEAM]: (state, { data }) => withoutMember(state, data.team_id, data.user_id),
  [TeamTypes.RECEIVED_TEAM_DELETED]: (state, { data }) => withoutKey(state, data.id),
  [TeamTypes.UPDATED_TEAM_MEMBER_SCHEME_ROLES]: (state, { data }) =>
    withSchemeRoles(state, data.teamId, data),
});

const stats = createReducer<TeamsState["stats"]>(NOTHING, {
  // The statistics of a team are replaced whole by each answer.
  [TeamTypes.RECEIVED_TEAM_STATS]: (state, { data }) => withEntry(state, data.team_id, data),
  [TeamTypes.RECEIVED_TEAM_DELETED]: (state, { data }) => withoutKey(state, data.id),
});

const currentTeamId = createReducer("", {
  [TeamTypes.SELECT_TEAM]: (_state, { data }) => data,
});

const groupsAssociatedToTeam = createLastingReducer<TeamsState["groupsAssociatedToTeam"]>(NOTHING, {});

const totalCount = createLastingReducer(0, {
  [TeamTypes.RECEIVED_TOTAL_TEAM_COUNT]: (_state, { data }) => data,
});

export const teamsReducer = combineReducers({
  currentTeamId,
  teams,
  myMembers,
  membersInTeam,
  stats,
  groupsAssociatedToTeam,
  totalCount,
});
