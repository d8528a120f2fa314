/*
 * Checks how the user's own memberships and their unread counts survive reloads, departures and
 * deleted teams, and under which team a list of members is filed. The table cases all start from
 * the same three actions and add one more.
 */
import { expect, test } from "vitest";
import type { TeamsState } from "@/model/types/teams";
import { teamsReducer } from "@/state/reducers/entities/teams";
import { buildTeam, buildTeamMember } from "@/state/seed_state";
import type { ActionRecord } from "@/state/types/actions";

/**
 * A delete_at of zero stands for a membership that still holds; any other value marks it as ended.
 */
const member = (team_id: string, delete_at = 0) => ({
  team_id,
  user_id: "me",
  roles: "team_user",
  delete_at,
});

/**
 * Sets up teams a and b. The mention count of -2 is raised to 0 on the way in, so a starts at 4
 * and 0, while b, which gets no unread record, starts at 0 and 0.
 */
const before: ActionRecord[] = [
  { type: "RECEIVED_TEAMS_LIST", data: [buildTeam({ id: "a" }), buildTeam({ id: "b" })] },
  { type: "RECEIVED_MY_TEAM_MEMBERS", data: [member("a"), member("b")] },
  { type: "RECEIVED_MY_TEAM_UNREADS", data: [{ team_id: "a", msg_count: 4, mention_count: -2 }] },
];

const counts = ({ myMembers }: TeamsState) =>
  Object.fromEntries(
    Object.values(myMembers).map(({ team_id, msg_count, mention_count }) => [
      team_id,
      [msg_count, mention_count],
    ]),
  );

test.each<[string, ActionRecord, Record<string, number[]>]>([
  [
    "a reload keeps the counts and drops teams left meanwhile",
    { type: "RECEIVED_MY_TEAM_MEMBERS", data: [member("a"), member("c")] },
    { a: [4, 0], c: [0, 0] },
  ],
  [
    "an ended membership is none",
    { type: "RECEIVED_MY_TEAM_MEMBERS", data: [member("a"), member("b", 9)] },
    { a: [4, 0] },
  ],
  [
    "a membership that ended is not taken in",
    { type: "RECEIVED_MY_TEAM_MEMBER", data: member("c", 9) },
    { a: [4, 0], b: [0, 0] },
  ],
  [
    "a deleted team has no members",
    { type: "RECEIVED_TEAMS_LIST", data: [buildTeam({ id: "a", delete_at: 9 })] },
    { b: [0, 0] },
  ],
  ["leaving a team that was never loaded changes nothing", { type: "LEAVE_TEAM" }, { a: [4, 0], b: [0, 0] }],
])("%s", (_title, record, expected) => {
  const state = [...before, record].reduce(teamsReducer, teamsReducer(undefined, { type: "do_nothing" }));
  expect(counts(state)).toEqual(expected);
  // The teams themselves outlast every case: even a team that arrives as deleted stays in the
  // record, and only the membership goes.
  expect(Object.keys(state.teams)).toEqual(["a", "b"]);
});

test("the members of one team are filed under it, whatever they say", () => {
  // The second member names no team, yet both land under a, because the first member's team is
  // used for the whole list.
  const { membersInTeam } = teamsReducer(undefined, {
    type: "RECEIVED_MEMBERS_IN_TEAM",
    data: [buildTeamMember({ team_id: "a" }), buildTeamMember({ team_id: "", user_id: "other" })],
  });
  expect(Object.keys(membersInTeam)).toEqual(["a"]);
  expect(Object.keys(membersInTeam.a ?? {})).toEqual(["me", "other"]);
});
