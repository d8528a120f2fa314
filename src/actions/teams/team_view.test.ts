/*
 * Checks which team selectDefaultTeam makes the current one, or which navigation event it emits
 * when it opens none. Each table row seeds a store, stubs the one request that may be sent, and
 * compares the current team, the events and the requests. A separate test changes the team while
 * that request is still under way.
 */
import { afterEach, expect, test, vi } from "vitest";

import { selectDefaultTeam } from "@/actions/teams/team_view";
import { AppEventEmitter } from "@/model/app_event_emitter";
import { buildTeam, buildTeamMember, keyById, seedState } from "@/state/seed_state";
import { createTestStore, stubServer } from "@/testing/test_store";

const beta = buildTeam({ id: "b", name: "sales", display_name: "beta" });
const alpha = buildTeam({ id: "a", name: "alpha", display_name: "Alpha" });
const NO_TEAMS = "NAVIGATION_NO_TEAMS";
const ERROR_TEAMS = "NAVIGATION_ERROR_TEAMS";

afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

const ASK = "GET /users/me/teams";
const mine = [beta, alpha];

// A row without mine holds no teams, so the choice depends on the server; a row without requests
// expects none to be sent. Where the last team is "c", which isn't held, the display names decide:
// "Alpha" comes before "beta", hence "a".
test.each([
  { title: "the first by name", mine, opens: "a" },
  { title: "the primary one", mine, primary: "Sales", opens: "b" },
  { title: "that of last time", mine, primary: "alpha", last: "b", opens: "b" },
  { title: "another than one that has been left", mine, last: "c", opens: "a" },
  { title: "one that is loaded now", answer: { body: [beta, alpha] }, opens: "a", requests: [ASK] },
  { title: "none, as there is none", answer: { body: [] }, event: NO_TEAMS, requests: [ASK] },
  { title: "none, as the server fails", answer: { status: 500 }, event: ERROR_TEAMS, requests: [ASK] },
  { title: "none, as the server has failed before", hasFailed: true, event: ERROR_TEAMS },
])(
  "opens $title",
  async ({ mine = [], primary, last = "", answer = {}, hasFailed, opens = "", event, requests = [] }) => {
    const asked = stubServer({ [ASK]: answer });
    const emit = vi.spyOn(AppEventEmitter, "emit");
    const { views, ...state } = seedState({
      general: { config: { ExperimentalPrimaryTeam: primary } },
      // A membership may be known before its team is.
      teams: {
        teams: keyById(...mine),
        myMembers: Object.fromEntries(["x", "b", "a"].map((id) => [id, buildTeamMember({ team_id: id })])),
      },
    });
    const team = { ...views.team, lastTeamId: last };
    const store = createTestStore({ ...state, views: { ...views, team } });
    if (hasFailed) {
      // With this status stored, the error event comes without another request.
      store.dispatch({ type: "GET_TEAMS_FAILURE" });
    }
    await store.dispatch(selectDefaultTeam());
    expect(store.getState().entities.teams.currentTeamId).toBe(opens);
    // Other events may pass through the same emitter, so only the navigation ones are compared.
    expect(emit.mock.calls.flat().filter((name) => String(name).startsWith("NAVIGATION"))).toEqual(
      event ? [event] : [],
    );
    expect(asked).toEqual(requests);
  },
);

test("a team that has been opened while they were loaded stays open", async () => {
  const { dispatch, getState } = createTestStore();
  stubServer({
    [ASK]: async () => {
      // Falls between request and answer, whose list would otherwise lead to "Alpha".
      dispatch({ type: "SELECT_TEAM", data: "b" });
      return { body: mine };
    },
  });
  await dispatch(selectDefaultTeam());
  expect(getState().entities.teams.currentTeamId).toBe("b");
});
