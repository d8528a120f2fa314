/*
 * Checks what the loaders of people write to the store, and when they ask the server at all. A
 * fresh sign-in before each test gives the user's id to compare with.
 */
import { beforeEach, expect, test } from "vitest";
import { searchChannelsTemp } from "@/actions/channels/channels";
import * as actions from "@/actions/people/users";
import { setServerVersion } from "@/actions/session/server";
import { getCurrentUser } from "@/selectors/common";
import { startTestSession } from "@/testing/test_session";
import * as unused from "@/unused/actions/people";

const session = await startTestSession();

let me: string;

beforeEach(async () => {
  me = await session.signIn();
});

test("lists say who is where, and leave the user's own record alone", async () => {
  const [team = ""] = Object.keys(session.entities.teams.teams);
  const own = getCurrentUser(session.store.getState());
  expect(own?.notify_props).toBeDefined();

  // Searching for the user's own name finds the user, whose id must land in the team although the
  // record that came with it is dropped.
  await session.run(actions.searchProfiles(own?.username ?? "", { team_id: team }));
  expect([...(session.entities.users.profilesInTeam[team] ?? [])]).toEqual([me]);
  await session.run(actions.getProfilesInTeam(team));
  expect(session.entities.users.profilesInTeam[team]?.size).toBeGreaterThan(1);
  const [{ id: channelId } = { id: "" }] = await session.run(searchChannelsTemp(team, "data-questions"));
  await session.run(actions.autocompleteUsers(own?.username ?? "", team, channelId));
  expect([...(session.entities.users.profilesNotInChannel[channelId] ?? [])]).toEqual([me]);
  await session.run(unused.getProfilesWithoutTeam());

  // Compares by identity: even an equal copy in place of the own record would fail here.
  expect(getCurrentUser(session.store.getState())).toBe(own);
});

test.each([
  ["5.13.0", 0],
  ["5.14.0", 1],
])("a server of version %s is asked %i times who has changed", async (version, times) => {
  await session.run(setServerVersion(version));
  // Below 5.14 the operation resolves without a request. From 5.14 on it sends the time, which
  // arrives in the query as the string "5".
  await session.store.dispatch(actions.checkForModifiedUsers(5));
  const requests = await session.server.requests({ path: "/users/ids" });
  expect(requests.map(({ query }) => query)).toEqual(Array(times).fill({ since: "5" }));
});
