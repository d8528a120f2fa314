/*
 * Runs team actions against a seeded store and a stubbed server, and checks the state they leave
 * or the requests they send. Each test builds a fresh store, in which the user "me" belongs to
 * teams "a" and "b" and has a channel of "a" on screen.
 */
import { afterEach, expect, test, vi } from "vitest";
import { getTeamMembersByIds } from "@/actions/teams/team_members";
import { selectDefaultTeam } from "@/actions/teams/team_view";
import * as actions from "@/actions/teams/teams";
import { AppEventEmitter } from "@/model/app_event_emitter";
import {
  buildChannel,
  buildChannelMember,
  buildTeam,
  buildTeamMember,
  buildUser,
  keyById,
  seedState,
} from "@/state/seed_state";
import { createTestStore, stubServer } from "@/testing/test_store";
import * as unused from "@/unused/actions/teams";

const first = buildTeam({ id: "a" });
const second = buildTeam({ id: "b" });

/** The user is in both teams and looks at the first. */
const createStore = (serverVersion = "5.18.0") =>
  createTestStore(
    seedState({
      general: { serverVersion },
      users: { currentUserId: "me", profiles: keyById(buildUser({ id: "known" })), statuses: {} },
      teams: {
        currentTeamId: "a",
        teams: keyById(first, second),
        myMembers: { a: buildTeamMember({ team_id: "a" }), b: buildTeamMember({ team_id: "b" }) },
      },
      channels: {
        currentChannelId: "in-a",
        channels: keyById(
          buildChannel({ id: "in-a", team_id: "a" }),
          buildChannel({ id: "in-b", team_id: "b" }),
          buildChannel({ id: "direct", type: "D" }),
        ),
        myMembers: Object.fromEntries(
          ["in-a", "in-b", "direct", "unknown"].map((id) => [id, buildChannelMember({ channel_id: id })]),
        ),
      },
    }),
  );

afterEach(() => vi.unstubAllGlobals());

test("whoever creates a team is in it as its administrator", async () => {
  // The answer holds the team alone, so the membership expected below doesn't come from it.
  stubServer({ "POST /teams": { body: buildTeam({ id: "new" }) } });
  const store = createStore();
  await store.dispatch(unused.createTeam({ name: "new" }));
  const { currentTeamId, teams, myMembers } = store.getState().entities.teams;
  expect([currentTeamId, teams.new?.name]).toEqual(["new", "new"]);
  expect(myMembers.new).toMatchObject({ user_id: "me", roles: "team_admin team_user", msg_count: 0 });
});

test("the way out of a deleted team leads to another one", async () => {
  stubServer({ "DELETE /teams/a": {}, "DELETE /teams/b": {} });
  const store = createStore();
  // Stands in for the part of the app that reacts to the event. With "a" gone from the store, "b"
  // is the one team left to choose.
  const leave = vi.fn(() => store.dispatch(selectDefaultTeam()));
  AppEventEmitter.on("leave_team", leave);
  await store.dispatch(unused.deleteTeam("a"));
  const { teams, channels } = store.getState().entities;
  expect([teams.currentTeamId, channels.currentChannelId]).toEqual(["b", ""]);
  expect(teams.teams).toEqual({ b: second });

  const other = createStore();
  await other.dispatch(unused.deleteTeam("b"));
  // The one call dates from the deletion of "a". Deleting "b" while "a" is current emits nothing,
  // and the open channel stays.
  expect(leave).toHaveBeenCalledTimes(1);
  expect(other.getState().entities.channels.currentChannelId).toBe("in-a");
  AppEventEmitter.off("leave_team", leave);
});

// The two versions lie on either side of the switch and must be compared number by number: as
// plain text, "5.10.0" would sort before "5.9.0".
test.each([
  ["5.10.0", 'POST /teams/c/members {"user_id":"me","team_id":"c"}'],
  ["5.9.0", "POST /teams/members/invite?invite_id=invitation"],
])("a server of version %s is asked to let the user in by %s", async (version, request) => {
  const requests = stubServer({
    "POST /teams/c/members": {},
    "POST /teams/members/invite?invite_id=invitation": {},
    "GET /teams/c": { body: buildTeam({ id: "c" }) },
    "GET /users/me/teams/members": { body: [buildTeamMember({ team_id: "c" })] },
  });
  const store = createStore(version);
  await expect(store.dispatch(actions.joinTeam("invitation", "c"))).resolves.toEqual({ data: true });
  expect(requests[0]).toBe(request);
  const { teams, myMembers } = store.getState().entities.teams;
  // The store began with memberships of "a" and "b". The loaded list names only "c" and replaces
  // them instead of being merged.
  expect([Object.keys(myMembers), teams.c?.id]).toEqual([["c"], "c"]);
  expect(store.getState().requests.teams.joinTeam.status).toBe("success");
});

test("only who leaves a team leaves its channels", async () => {
  stubServer({ "DELETE /teams/a/members/me": {}, "DELETE /teams/a/members/other": {} });
  const store = createStore();
  const getMine = () => Object.keys(store.getState().entities.channels.myMembers);
  await store.dispatch(unused.removeUserFromTeam("a", "other"));
  expect(getMine()).toContain("in-a");
  await store.dispatch(unused.removeUserFromTeam("a", "me"));
  // Only "in-a" goes. The direct channel belongs to no team, and for "unknown" there is a
  // membership but no channel that would tell its team.
  expect(getMine()).toEqual(["in-b", "direct", "unknown"]);
});

test("members come with what is not known of them", async () => {
  const requests = stubServer({ "POST /teams/a/members/ids": { body: [] } });
  await createStore().dispatch(getTeamMembersByIds("a", ["me", "known", "new", "new"]));
  // The people are asked for before the members. A profile is needed only for "new", since "known"
  // is stored and "me" is the current user; statuses are needed for all three. Both lists drop the
  // duplicate, while the last request passes the ids on as given.
  expect(requests).toEqual([
    'POST /users/ids ["new"]',
    'POST /users/status/ids ["me","known","new"]',
    'POST /teams/a/members/ids ["me","known","new","new"]',
  ]);
});

test("the number of all teams comes only with those who ask for it", async () => {
  const query = "GET /teams?page=0&per_page=50&include_total_count=";
  stubServer({
    [`${query}false`]: { body: [first] },
    [`${query}true`]: { body: { teams: [first], total_count: 7 } },
  });
  const store = createStore();
  // Without arguments the query asks for page 0 with 50 teams and no total, and the body is a bare
  // list. With the total the list comes wrapped in an object, and the count goes from 0 to 7.
  await expect(store.dispatch(actions.getTeams())).resolves.toEqual({ data: [first] });
  expect(store.getState().entities.teams.totalCount).toBe(0);
  await store.dispatch(actions.getTeams(0, 50, true));
  expect(store.getState().entities.teams.totalCount).toBe(7);
});
