/*
 * Checks order, access and badges of teams against one shared state, where a guest is in "ten" and
 * "two" and "ten" is current. Single cases derive their own state from it through seedState.
 */
import { expect, it } from "vitest";
import {
  getChannelDrawerBadgeCount,
  getJoinableTeamIds,
  getMySortedTeamIds,
  makeGetBadgeCountForTeamId,
} from "@/selectors/teams";
import { buildTeam, buildTeamMember, buildUser, keyById, seedState } from "@/state/seed_state";

/**
 * Compared as plain text, "Site 10" would come before "site 2". "gone" is deleted and must not be
 * offered in any case.
 */
const teams = keyById(
  buildTeam({ id: "ten", display_name: "Site 10" }),
  buildTeam({ id: "two", display_name: "site 2" }),
  buildTeam({ id: "open" }),
  buildTeam({ id: "closed", allow_open_invite: false }),
  buildTeam({ id: "gone", delete_at: 5 }),
);

const state = seedState({
  users: { currentUserId: "me", profiles: keyById(buildUser({ id: "me", roles: "guest" })) },
  teams: {
    teams,
    currentTeamId: "ten",
    myMembers: {
      ten: buildTeamMember({ team_id: "ten", msg_count: 9, mention_count: 4 }),
      two: buildTeamMember({ team_id: "two", msg_count: 10 }),
    },
  },
});

it("orders my teams by name, numbers as numbers, also for a locale that is none", () => {
  const ids = getMySortedTeamIds(state, "en");
  expect(ids).toEqual(["two", "ten"]);
  // Checks for the same array, not just equal ids: neither another locale nor a copied teams
  // object may produce a new one if the order is unchanged.
  expect(getMySortedTeamIds(state, "en_US!")).toBe(ids);
  expect(getMySortedTeamIds(seedState({ teams: { teams: { ...teams } } }, state), "en")).toBe(ids);
});

// On 4.0.0 the permission has no effect and the open invitation decides. On 5.10.0 each permission
// opens only its own kind of team.
it.each([
  ["4.0.0", "join_private_teams", ["open"]],
  ["5.10.0", "join_public_teams", ["open"]],
  ["5.10.0", "join_private_teams", ["closed"]],
  ["5.10.0", "create_team", []],
])("offers on a server %s with the permission %s the teams %j", (serverVersion, permission, expected) => {
  const roles = { guest: { id: "1", name: "guest", permissions: [permission] } };
  expect(getJoinableTeamIds(seedState({ general: { serverVersion }, roles: { roles } }, state))).toEqual(
    expected,
  );
});

it("counts mentions, or says that there is something unread", () => {
  const getBadgeCount = makeGetBadgeCountForTeamId();
  // "ten" has 4 mentions, "two" has 10 messages without a mention, and "open" has no membership.
  expect(["ten", "two", "open"].map((id) => getBadgeCount(state, id))).toEqual([4, -1, 0]);
  // The current team is left out, so first only "two" counts and then only "ten".
  expect(getChannelDrawerBadgeCount(state)).toBe(-1);
  expect(getChannelDrawerBadgeCount(seedState({ teams: { currentTeamId: "two" } }, state))).toBe(4);
});
