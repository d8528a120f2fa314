/*
 * Takes a session through its whole life against a test server: login, second factor, expiry,
 * logout and the reminder that it has ended. The tests share one store and one client, so several
 * of them check what an earlier user or a late answer leaves behind. Faults are set up on the
 * server before the operation that should meet them, and the server's list of requests shows what
 * was really asked.
 */
import { afterEach, expect, test, vi } from "vitest";
import { getProfiles } from "@/actions/people/users";
import { setDeviceToken } from "@/actions/session/app";
import * as actions from "@/actions/session/session";
import { Vadivi4 } from "@/client/vadivi4";
import { getFormatter } from "@/i18n/formatter";
import { scheduleNotification } from "@/platform/notifications/local_notifications";
import { startTestSession } from "@/testing/test_session";
import * as unused from "@/unused/actions/session";
import { authenticatorCode } from "../../../server/passwords";
import { DEMO_MFA_SECRET, DEMO_MFA_USER, DEMO_PASSWORD, DEMO_USER } from "../../../server/seed/demo";

vi.mock("@/platform/notifications/local_notifications", () => ({
  scheduleNotification: vi.fn(async () => {}),
}));

const session = await startTestSession();

const loginState = () => session.store.getState().requests.users.login;

afterEach(() => vi.useRealTimers());

test("a login loads all that the first team needs", async () => {
  // Puts the password into the login view first, so that the check further down shows that a
  // successful login clears it.
  session.store.dispatch(actions.handlePasswordChanged(DEMO_PASSWORD));
  const userId = await session.signIn();

  const { users, teams, preferences, general } = session.entities;
  expect(users.profiles[userId]?.username).toBe(DEMO_USER);
  expect(Object.keys(teams.myMembers)).toEqual(Object.keys(teams.teams));
  expect(Object.values(teams.myMembers).some((member) => member.msg_count > 0)).toBe(true);
  expect(Object.values(preferences.myPreferences)[0]?.user_id).toBe(userId);
  expect(general.credentials.url).toBe(Vadivi4.getUrl());
  expect(loginState().status).toBe("success");
  expect(session.store.getState().views.login.password).toBe("");
  // The roles may arrive after the login has resolved, hence the wait. It also makes sure that
  // their request is in the list read next.
  await vi.waitFor(() => expect(Object.keys(session.entities.roles.roles)).toContain("team_user"));
  const requests = await session.server.requests();
  // Sorted, because the order in which the requests arrive is not what is tested. The list is
  // compared as a whole, so one request too many fails the test just as a missing one does.
  expect(requests.map(({ method, path }) => `${method} ${path}`).sort()).toEqual([
    "GET /config/client",
    "GET /config/client",
    "GET /system/ping",
    "GET /users/me/preferences",
    "GET /users/me/teams",
    "GET /users/me/teams/apps",
    "GET /users/me/teams/members",
    "GET /users/me/teams/unread",
    "POST /roles/names",
    "POST /users/login",
  ]);
});

test("a team with an address book has it loaded, sorted as the user likes it", async () => {
  await session.server.setQuirks({ offerAddressBook: true });
  await session.signIn();
  // The order matters here: the settings must be asked for first, as the query for the contacts
  // carries the user's choice of sorting.
  const [settings, contacts] = await session.server.requests({ path: "/users/me/contacts*" });
  expect(settings?.path).toBe("/users/me/contacts/settings");
  expect(contacts?.query).toEqual({ group_by_org: "0", sort_by: "ln" });
});

// A wrong password and an unknown name give the same error id, so the answer doesn't tell whether
// an account exists.
test.each([
  ["a wrong password", DEMO_USER, "wrong", "store.sql_user.get_for_login.app_error"],
  ["an unknown name", "nobody", DEMO_PASSWORD, "store.sql_user.get_for_login.app_error"],
  ["no second factor", DEMO_MFA_USER, DEMO_PASSWORD, "mfa.validate_token.authenticate.app_error"],
])("%s signs nobody in", async (_name, username, password, id) => {
  await session.connect();
  session.store.dispatch(actions.handlePasswordChanged(password));
  const { error } = await session.store.dispatch(actions.login(username, password));
  expect(error).toMatchObject({ server_error_id: id });
  expect(loginState()).toEqual({ status: "failure", error });
  expect(session.entities.users.currentUserId).toBe("");
  // The screen for the second factor sends it again.
  expect(session.store.getState().views.login.password).toBe(password);
});

test("the second factor signs in", async () => {
  await session.connect();
  expect(await session.run(unused.checkMfa(DEMO_MFA_USER))).toBe(true);
  await session.run(actions.login(DEMO_MFA_USER, DEMO_PASSWORD, authenticatorCode(DEMO_MFA_SECRET)));
  expect(session.entities.users.currentUserId).not.toBe("");
});

// Not every load counts alike: without the team memberships the login fails, while it succeeds
// without the preferences.
test.each([
  ["/users/me/teams/members", "failure"],
  ["/users/me/preferences", "success"],
])("when the server fails at %s the login ends in %s", async (path, status) => {
  await session.connect();
  await session.server.failNext({ path });
  await session.store.dispatch(actions.login(DEMO_USER, DEMO_PASSWORD));
  expect(loginState().status).toBe(status);
});

test("a login that is left for another server blocks none there", async () => {
  await session.connect();
  const login = session.store.dispatch(actions.login(DEMO_USER, DEMO_PASSWORD));
  // The address changes while the login is still under way. Its caller gets an error, but the
  // state ends as a failure without one, so nothing of it shows at the new server, and no token is
  // kept.
  Vadivi4.setUrl("http://other.test");
  expect((await login).error).toBeDefined();
  expect(loginState()).toEqual({ status: "failure", error: null });
  expect(Vadivi4.getToken()).toBe("");
});

test("a session that has expired ends here as well", async () => {
  await session.signIn();
  // Shows that the session works before it expires; otherwise the empty values at the end would
  // prove nothing.
  await session.run(actions.loadMe());
  expect(session.entities.users.currentUserId).not.toBe("");
  await session.server.expireSessions();
  await session.run(actions.loadMe());
  expect([session.entities.users.currentUserId, Vadivi4.getToken()]).toEqual(["", ""]);
});

const LOGGING_OUT = { path: "/users/logout" };

// Signing out must not depend on the server: the request may be answered, cut off or held back for
// a minute, and the user's data has to be gone in each case.
test.each([
  ["answers", async () => {}],
  ["can't be reached", () => session.server.cutNext(LOGGING_OUT)],
  ["doesn't answer", () => session.server.delayNext(LOGGING_OUT, 60_000)],
])(
  "after a logout to which the server %s, nothing of the user is left for the next",
  async (_what, disturb) => {
    const first = await session.signIn();
    // Keeps the request for profiles under way during the logout. Its answer belongs to the first
    // user, so it must end in an error and add no profile to those of the second.
    await session.server.delayNext({ path: "/users" }, 200);
    const late = session.store.dispatch(getProfiles());
    await disturb();
    // Two logouts at the same time, as after a double press, must share one request, which is
    // counted below.
    await Promise.all([session.run(actions.logout()), session.run(actions.logout())]);
    await session.store.whenPurged();

    const second = await session.signIn("tomasokafor");
    expect((await late).error).toBeDefined();
    expect(Object.keys(session.entities.users.profiles)).toEqual([second]);
    expect(second).not.toBe(first);
    expect(await session.server.requests(LOGGING_OUT)).toHaveLength(1);
    expect(session.store.getState().errors).toEqual([]);
  },
);

test.each([
  ["android_rn:1", 1],
  ["", 0],
])("with the device token %j, %i reminders tell that the session has ended", async (deviceToken, count) => {
  await session.run(setDeviceToken(deviceToken));
  const userId = await session.signIn();
  vi.mocked(scheduleNotification).mockClear();
  // Fakes setTimeout alone, so that the delay before the reminder can be skipped. Real timers
  // return before the session is fetched from the server.
  vi.useFakeTimers({ toFake: ["setTimeout"] });
  session.store.dispatch(actions.scheduleExpiredNotification(getFormatter("en")));
  vi.advanceTimersByTime(10_000);
  vi.useRealTimers();
  if (count > 0) {
    await vi.waitFor(() => expect(scheduleNotification).toHaveBeenCalled());
  }
  const [own] = await Vadivi4.getSessions(userId);
  // Flattening the calls leaves one list of arguments. For a count of 0 the expected list is
  // empty, so without a device token a single reminder would fail the test; otherwise the date
  // must be the one at which the server lets the session expire.
  expect(vi.mocked(scheduleNotification).mock.calls.flat()).toEqual(
    Array(count).fill({
      message: "Session Expired: Please log in to continue receiving notifications.",
      userInfo: { localNotification: true },
      fireDate: own?.expires_at,
    }),
  );
});

// The timer is set in the first session and fires in the second. Somebody is signed in again by
// then, so the operation can't go by that alone: it has to notice that its own session is over.
test("a session that has ended is looked up for no reminder", async () => {
  await session.run(setDeviceToken("android_rn:1"));
  await session.signIn();
  vi.useFakeTimers({ toFake: ["setTimeout"] });
  session.store.dispatch(actions.scheduleExpiredNotification(getFormatter("en")));
  await session.run(actions.logout());
  await session.store.whenPurged();
  await session.signIn();
  vi.advanceTimersByTime(10_000);
  vi.useRealTimers();
  // One more exchange with the server gives a lookup started by the timer the chance to arrive
  // before the requests are read.
  await session.run(actions.loadMe());
  expect(await session.server.requests({ path: "/users/*/sessions" })).toEqual([]);
});
