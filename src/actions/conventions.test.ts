/*
 * Runs `callServer`, `bindClientFunc` and `logError` against a stubbed server and reads the
 * records that reach the store, whose order is part of what is checked. The client is shared by
 * all tests, so its session is ended after each one.
 */
import { afterEach, expect, test, vi } from "vitest";

import { bindClientFunc, callServer, logError } from "@/actions/conventions";
import { Vadivi4 } from "@/client/vadivi4";
import { buildUser, seedState } from "@/state/seed_state";
import { createTestStore, stubServer } from "@/testing/test_store";

const me = buildUser({ id: "me" });
const signedIn = () => createTestStore(seedState({ users: { currentUserId: "me" } }));

const getTeam = bindClientFunc(Vadivi4.getTeam, { received: "RECEIVED_TEAM", family: "GET_TEAMS" });

afterEach(() => {
  vi.unstubAllGlobals();
  Vadivi4.endSession();
});

test("a call stores its reply, says how it stands and resolves to the reply", async () => {
  stubServer({ "GET /teams/t1": { body: { id: "t1" } } });
  const store = signedIn();
  await expect(store.dispatch(getTeam("t1"))).resolves.toEqual({ data: { id: "t1" } });
  expect(store.records).toEqual([
    { type: "GET_TEAMS_REQUEST" },
    { type: "RECEIVED_TEAM", data: { id: "t1" } },
    { type: "GET_TEAMS_SUCCESS" },
  ]);
});

// The logout comes before the failure record because `callServer` checks for an expired session
// first. That also clears the token, while the other two rows keep it.
test.each([
  ["an expired session signs out", 401, "me", ["LOGOUT_SUCCESS", "GET_TEAMS_FAILURE", "LOG_ERROR"], ""],
  ["nobody is signed in", 401, "", ["GET_TEAMS_FAILURE", "LOG_ERROR"], "token"],
  ["any other refusal", 403, "me", ["GET_TEAMS_FAILURE", "LOG_ERROR"], "token"],
])("a failure becomes the result: %s", async (_name, code, currentUserId, types, token) => {
  // With an id from the server, `logError` has nothing to send and records the error at once, so
  // `LOG_ERROR` is already there when the call resolves.
  const body = { id: "api.x", message: "No", status_code: code };
  stubServer({ "GET /teams/t1": { status: code, body } });
  Vadivi4.setToken("token");
  const store = createTestStore(seedState({ users: { currentUserId } }));
  const { error } = await store.dispatch(getTeam("t1"));
  expect(error).toMatchObject({ message: "No", server_error_id: "api.x" });
  expect(store.types()).toEqual(["GET_TEAMS_REQUEST", ...types]);
  expect(store.getState().errors).toMatchObject([{ displayable: false, error: { message: "No" } }]);
  expect(Vadivi4.getToken()).toBe(token);
});

test("a 401 can mean a wrong password", async () => {
  stubServer({ "GET /users/me": { status: 401, body: { status_code: 401 } } });
  const store = signedIn();
  // The user is signed in, so without `keepsSession` this 401 would sign them out, and without
  // `isSilent` it would be logged.
  await store.dispatch(callServer({ call: Vadivi4.getMe, keepsSession: true, isSilent: true }));
  expect(store.types()).toEqual([]);
});

test("an answer for an ended session is not stored", async () => {
  let answer = (_: { body: unknown }) => {};
  stubServer({
    "GET /users/me": () =>
      new Promise((resolve) => {
        answer = resolve;
      }),
  });
  const store = signedIn();
  const asked = store.dispatch(
    callServer({
      // Turns a failure of the client into a reply, so that `callServer` itself has to notice that
      // the session has ended.
      call: () => Vadivi4.getMe().catch(() => me),
      records: (data) => [{ type: "RECEIVED_ME", data }],
      failureRecords: (error) => [{ type: "SEARCH_POSTS_FAILURE", error }],
    }),
  );
  // Has to come before the answer: the signal taken at the start of the call is then aborted, and
  // neither the reply's records nor those of the failure are stored.
  Vadivi4.endSession();
  answer({ body: me });
  expect((await asked).error).toBeDefined();
  expect(store.types()).toEqual([]);
});

test("the server hears only of failures that it does not know", async () => {
  const requests = stubServer({
    "GET /teams/t1": { status: 500, body: { id: "api.x" } },
    "GET /teams/t2": { status: 500 },
  });
  Vadivi4.setEnableLogging(true);
  const store = signedIn();
  await store.dispatch(getTeam("t1"));
  await store.dispatch(getTeam("t2"));
  // `callServer` doesn't wait for `logError`, which records the second error only after trying to
  // send it.
  await vi.waitFor(() => expect(store.getState().errors).toHaveLength(2));
  expect(requests.filter((request) => request.startsWith("POST /logs"))).toHaveLength(1);
  await store.dispatch(logError(new TypeError("Odd")));
  // Spreading an error copies neither its name nor its message, so this fails unless `logError`
  // adds them by hand.
  expect(store.getState().errors[2]?.error).toMatchObject({ name: "TypeError", message: "Odd" });
  Vadivi4.setEnableLogging(false);
});
