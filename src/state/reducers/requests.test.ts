/*
 * Checks the status and error that `requestsReducer` keeps for single requests, and which parts of
 * its state are replaced or stay the very same object. Records are applied in order to a state
 * that the reducer builds itself, so a test needs to name only the records it is about.
 */
import { describe, expect, test } from "vitest";
import { requestsReducer } from "@/state/reducers/requests";
import type { ActionRecord } from "@/state/types/actions";

/**
 * An undefined state gets past the reducer's filter on types, so even an unknown type makes it
 * build the initial state.
 */
const reduce = (...records: ActionRecord[]) =>
  records.reduce(requestsReducer, requestsReducer(undefined, { type: "do_nothing" }));

const error = { message: "no" };

describe("a request", () => {
  const timestamp = 1;
  // The cases hold a title, the records to apply and the state that `users.login` must end in.
  test.each<[string, ActionRecord[], { status: string; error: unknown }]>([
    [
      "keeps its last error while it runs again",
      [{ type: "LOGIN_FAILURE", error }, { type: "LOGIN_REQUEST" }],
      { status: "started", error },
    ],
    [
      "forgets the error when it succeeds",
      [{ type: "LOGIN_FAILURE", error }, { type: "LOGIN_SUCCESS" }],
      { status: "success", error: null },
    ],
    ["may fail without a start or a reason", [{ type: "LOGIN_FAILURE" }], { status: "failure", error: null }],
    [
      "starts anew after a logout",
      [{ type: "LOGIN_FAILURE", error }, { type: "LOGOUT_SUCCESS" }],
      { status: "not_started", error: null },
    ],
  ])("%s", (_name, records, expected) => {
    expect(reduce(...records).users.login).toEqual(expected);
  });

  test("of the live connection counts its failures until it is open or closed", () => {
    // The error is the running count itself, so after three failures the state holds 3.
    const failures: ActionRecord[] = [1, 2, 3].map((count) => ({
      type: "WEBSOCKET_FAILURE",
      timestamp,
      error: count,
    }));
    // Starting again changes the status alone, which is why the 3 is still there.
    const { websocket } = reduce(...failures, { type: "WEBSOCKET_REQUEST" }).general;
    expect(websocket).toEqual({ status: "started", error: 3 });
    // `WEBSOCKET_CLOSED` is the reset of this request, so the count goes too.
    const closed = reduce(...failures, { type: "WEBSOCKET_CLOSED", timestamp }).general.websocket;
    expect(closed).toEqual({ status: "not_started", error: null });
  });
});

test("every record of a request replaces its state, and no other's", () => {
  const first = reduce({ type: "UPDATE_ME_FAILURE", error });
  // The same failure is sent twice: the contents are equal, so only a comparison by identity shows
  // that the state was replaced.
  const second = requestsReducer(first, { type: "UPDATE_ME_FAILURE", error });
  expect(second.users.updateMe).not.toBe(first.users.updateMe);
  expect(second.users.login).toBe(first.users.login);
  expect(second.channels).toBe(first.channels);

  const plugins = requestsReducer(first, { type: "GET_PLUGIN_STATUSES_REQUEST" });
  expect(plugins.admin.getPluginStatuses.status).toBe("started");
  expect(plugins.admin.getPlugins).toBe(first.admin.getPlugins);
});

test("clearing the search puts its four requests back", () => {
  const { search } = reduce(
    { type: "SEARCH_POSTS_SUCCESS" },
    { type: "SEARCH_FLAGGED_POSTS_REQUEST" },
    { type: "REMOVE_SEARCH_POSTS" },
  );
  // Two of the four had moved on before the clearing. The comparison also fails if `search` gains
  // or loses a request.
  expect(Object.values(search).map(({ status }) => status)).toEqual(Array(4).fill("not_started"));
});

const refusal = { message: "Too large", url: "/files", status_code: 413 };

// `new Error()` has no message of its own, so `Object.assign` makes one that a spread copies; a
// message given to the constructor would not be enumerable and would get lost. The `intl` key must
// be there, even as undefined, since its presence marks a failed server call.
test.each([
  ["a failed server call", Object.assign(new Error(), { ...refusal, intl: undefined }), refusal],
  ["any other exception", new TypeError("No network"), "TypeError: No network"],
  ["a text", "cancelled", "cancelled"],
])("an upload keeps %s in a form that can be stored", (_name, thrown, stored) => {
  const { uploadFiles } = reduce({
    type: "UPLOAD_FILES_FAILURE",
    channelId: "c1",
    rootId: "",
    clientIds: [],
    error: thrown,
  }).files;
  expect(uploadFiles).toEqual({ status: "failure", error: stored });
  // `toEqual` doesn't compare the types of objects, so this is checked apart.
  expect(uploadFiles.error).not.toBeInstanceOf(Error);
});
