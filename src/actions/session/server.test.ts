/*
 * Runs the operations for server and roles against stubbed answers and checks the requests made,
 * the actions dispatched and the state left behind. The client is shared by the tests, so its
 * session is ended after each one, along with fake timers and stubbed globals.
 */
import { afterEach, expect, test, vi } from "vitest";
import { loadRolesIfNeeded } from "@/actions/session/roles";
import * as actions from "@/actions/session/server";
import { Vadivi4 } from "@/client/vadivi4";
import { seedState } from "@/state/seed_state";
import { createTestStore, stubServer } from "@/testing/test_store";

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  Vadivi4.endSession();
});

const failed = { intl: { id: "mobile.server_ping_failed" } };
const refused = { message: "No certificate", status_code: 401 };

// A reply other than OK and a status of 500 both end in the general message, while a 401 comes
// through with its own text.
test.each([
  ["no chat server", { body: { status: "BUSY" } }, failed],
  ["a broken one", { status: 500, body: { status_code: 500 } }, failed],
  ["one that wants more", { status: 401, body: refused }, refused],
])("the ping finds %s", async (_name, answer, expected) => {
  // The ping carries the current time in its query, so the clock stands at 5 to match the stub.
  // Timers stay real.
  vi.useFakeTimers({ now: 5, toFake: ["Date"] });
  stubServer({ "GET /system/ping?time=5": answer });
  const store = createTestStore(seedState({ users: { currentUserId: "me" } }));
  expect((await store.dispatch(actions.getPing())).error).toMatchObject(expected);
  expect(store.types()).toEqual(["PING_REQUEST", "PING_FAILURE"]);
});

// The lookup begins with version 5.3. An older server gets no request, yet the link is still
// recorded, as leading to itself.
test.each([
  ["5.2.0", 0, "https://short.test"],
  ["5.3.0", 1, "https://long.test"],
])("a server of version %s is asked %i times where a link leads", async (version, times, location) => {
  const requests = stubServer({
    "GET /redirect_location?url=https%3A%2F%2Fshort.test": { body: { location: "https://long.test" } },
  });
  const store = createTestStore(seedState({ general: { serverVersion: version } }));
  const result = await store.dispatch(actions.getRedirectLocation("https://short.test"));
  expect(result.data).toEqual({ location });
  expect(requests).toHaveLength(times);
  expect(store.getState().entities.posts.expandedURLs).toEqual({ "https://short.test": location });
});

test("role names wait together until the server's version is known", async () => {
  vi.useFakeTimers();
  const roles = ["team_user", "team_admin"].map((name) => ({ id: name, name, permissions: [] }));
  const requests = stubServer({ "POST /roles/names": { body: roles } });
  const store = createTestStore();
  await store.dispatch(loadRolesIfNeeded(["team_user", ""]));
  await store.dispatch(loadRolesIfNeeded(["team_admin", "team_user"]));
  // Two calls share one timer. After 500 ms it has fired, found no version and set the next, so
  // the count is 1 again without a request.
  expect(vi.getTimerCount()).toBe(1);
  await vi.advanceTimersByTimeAsync(500);
  expect(vi.getTimerCount()).toBe(1);
  expect(requests).toEqual([]);

  await store.dispatch(actions.setServerVersion("5.18.0"));
  await vi.advanceTimersByTimeAsync(1000);
  expect(requests).toEqual(['POST /roles/names ["team_user","team_admin"]']);
  // The timer left over from the waiting has fired as well; it found nothing pending and set no
  // other.
  expect(vi.getTimerCount()).toBe(0);
  await store.dispatch(loadRolesIfNeeded(["team_user"]));
  expect(requests).toHaveLength(1);
});
