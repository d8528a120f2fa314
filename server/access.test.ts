/*
 * Checks over HTTP and WebSocket what the demo server allows to signed-in users, to visitors and
 * to pages of other origins. One server runs for the whole file. Before the tests, two users sign
 * in, and the ids of the team, channels, posts and users are gathered in `ids`, from which the
 * request table fills its placeholders. The tests share the server's state, so a profile or
 * channel that one of them changes stays changed for those after it.
 */
import { once } from "node:events";
import { afterAll, beforeAll, describe, expect, test, vi } from "vitest";
import { WebSocket } from "ws";
import type { ChannelRecord } from "@/model/types/channels";
import type { PostList } from "@/model/types/posts";
import type { TeamRecord } from "@/model/types/teams";
import { authenticatorCode } from "./passwords";
import { DEMO_MFA_SECRET, DEMO_MFA_USER, DEMO_PASSWORD } from "./seed/demo";
import { type RunningServer, startServer } from "./start";
import { TestClient } from "./test_client";

let server: RunningServer;
let mara: TestClient;
let hana: TestClient;
const ids: Record<string, string> = {};

beforeAll(async () => {
  // Port 0 lets the system pick a free port, so tests have to take the address from `server.url`.
  // The app's origin is one of those that the test of origins expects to be accepted.
  server = await startServer({ port: 0, appOrigin: "http://localhost:8081" });
  mara = await TestClient.signIn(server.url, "maralindqvist", DEMO_PASSWORD);
  hana = await TestClient.signIn(server.url, "hanakubik", DEMO_PASSWORD);
  const [team] = await mara.get<[TeamRecord]>("/users/me/teams");
  ids.team = team.id;
  // Channel ids are stored under the channel's name, so `{general}` in a request below becomes the
  // id of that channel. The team's list is merged in afterwards.
  for (const { name, id } of await mara.get<ChannelRecord[]>(`/users/me/teams/${team.id}/channels`)) {
    ids[name] = id;
  }
  for (const { name, id } of await mara.get<ChannelRecord[]>(`/teams/${team.id}/channels`)) {
    ids[name] = id;
  }
  for (const [key, channel] of [
    ["secretPost", "release-crew"],
    ["leilasPost", "general"],
  ] as const) {
    // Mara reads these posts, since Hana may not see the private channel. The id kept is the last
    // in `order`, from a page of up to 200 posts.
    const { order } = await mara.get<PostList>(`/channels/${ids[channel]}/posts?page=0&per_page=200`);
    ids[key] = order.at(-1) ?? "";
  }
  ids.mara = mara.userId;
  ids.hana = hana.userId;
});

afterAll(() => server.close());

// "release-crew" is private and Hana is no member; "data-questions" is public, and she has not joined it.
test.each([
  ["GET", "/channels/{release-crew}", undefined, 403],
  ["GET", "/channels/{release-crew}/posts", undefined, 403],
  ["GET", "/users?in_channel={release-crew}", undefined, 403],
  ["GET", "/posts/{secretPost}/thread", undefined, 403],
  ["GET", "/posts/{secretPost}/reactions", undefined, 403],
  ["POST", "/channels/{release-crew}/members", { user_id: "{hana}" }, 403],
  ["POST", "/posts", { channel_id: "{release-crew}", message: "Hello?" }, 403],
  ["GET", "/channels/{data-questions}/posts", undefined, 200],
  ["POST", "/posts", { channel_id: "{data-questions}", message: "Hello?" }, 403],
  ["PUT", "/posts/{leilasPost}/patch", { message: "I said so" }, 403],
  ["DELETE", "/posts/{leilasPost}", undefined, 403],
  ["GET", "/users/{mara}/preferences", undefined, 403],
  ["GET", "/users//preferences", undefined, 403],
  ["PUT", "/users/{mara}/status", { status: "away" }, 403],
  ["PUT", "/users/{hana}/patch", { roles: "system_admin" }, 200],
  ["DELETE", "/channels/{general}", undefined, 400],
  ["POST", "/posts", { channel_id: "{general}" }, 400],
  ["POST", "/posts", { channel_id: "{general}", message: 7 }, 400],
  ["POST", "/posts", { channel_id: "{general}", message: "x", root_id: "gone" }, 400],
  ["POST", "/posts", { channel_id: "{general}", message: "x", props: { attachments: [null] } }, 400],
  ["POST", "/users/ids", { not: "a list" }, 400],
  ["GET", "/posts/nothing", undefined, 404],
  ["GET", "/jobs", undefined, 501],
])("%s %s %j answers Hana with %i", async (method, path, body, expected) => {
  // A name that isn't in `ids` becomes "?", so a misspelt placeholder leads to a wrong request and
  // not to an exception. The pattern allows hyphens because channel names have them.
  const fill = (text: string) => text.replace(/\{([\w-]+)\}/g, (_, name: string) => ids[name] ?? "?");
  // The trip through JSON copies the body and fills strings at any depth, while other values, such
  // as the message 7, stay as they are. Requests without a body keep `undefined`.
  const filled =
    body && JSON.parse(JSON.stringify(body, (_, value) => (typeof value === "string" ? fill(value) : value)));
  const answer = await hana.send<{ status_code?: number }>(method, fill(path), filled);
  expect(answer.status).toBe(expected);
  // An error repeats its HTTP status in the body, and a successful answer has no such field.
  expect(answer.body.status_code).toBe(expected === 200 ? undefined : expected);
});

test("nobody gets more rights by sending a whole profile", async () => {
  await hana.send("PUT", "/users/me/patch", { id: mara.userId, roles: "system_admin", position: "Tester" });
  // The table above shows that asking for another role is answered with 200, so the status alone
  // proves nothing. Reading the profile back shows that `position` was taken while `id` and
  // `roles` were not.
  expect(await hana.get("/users/me")).toMatchObject({
    id: hana.userId,
    roles: "system_user",
    position: "Tester",
  });
});

test("nobody writes under another name", async () => {
  const props = {
    from_webhook: "true",
    override_username: "Mara",
    override_icon_url: "https://a.test",
    tide: 1,
  };
  // Hana posts in a channel that she made herself, so membership doesn't get in the way of what is
  // tested.
  const { id } = await hana.createChannel("masks");
  // `toEqual` allows no further keys: the three props that would disguise the author must be gone,
  // and the unrelated one must remain.
  expect((await hana.say(id, "It is me", { props })).props).toEqual({ tide: 1 });
});

test.each([
  ["nobody", "x", "", "store.sql_user.get_for_login.app_error"],
  ["hanakubik", "x", "", "store.sql_user.get_for_login.app_error"],
  [DEMO_MFA_USER, DEMO_PASSWORD, "000000", "mfa.validate_token.authenticate.app_error"],
  [DEMO_MFA_USER, DEMO_PASSWORD, authenticatorCode(DEMO_MFA_SECRET), undefined],
])("signing in as %s with %s and the code '%s'", async (login_id, password, token, id) => {
  // A new client carries no session from the earlier tests. The first two rows expect the same
  // error id, so the answer doesn't tell an unknown name from a wrong password.
  const { status, body } = await new TestClient(server.url).send<{ id: string }>("POST", "/users/login", {
    login_id,
    password,
    token,
  });
  expect(status).toBe(id ? 401 : 200);
  if (id) {
    expect(body.id).toBe(id);
  }
});

test("a browser's cookie alone reads, but writes only with the token that other sites can't read", async () => {
  const login = await fetch(`${server.url}/api/v4/users/login`, {
    method: "POST",
    body: JSON.stringify({ login_id: "hanakubik", password: DEMO_PASSWORD }),
  });
  // A Cookie header takes only name=value, so attributes such as Path are cut off at the first
  // semicolon.
  const cookies = login.headers.getSetCookie().map((cookie) => cookie.split(";")[0] ?? "");
  // This cookie's value has to come back in the X-CSRF-Token header. A browser attaches cookies by
  // itself but not such a header, which is what tells the page's own requests from others.
  const csrfToken = cookies.find((cookie) => cookie.startsWith("VEVIRI="))?.slice("VEVIRI=".length) ?? "";
  const send = async (method: string, headers: Record<string, string>) => {
    // `fetch` refuses a GET with a body. The POST merely looks up an empty list of ids, so the
    // three calls differ in method and headers, not in what they leave behind.
    const body = method === "GET" ? undefined : "[]";
    const path = method === "GET" ? "/users/me" : "/users/ids";
    const options = { method, body, headers: { Cookie: cookies.join("; "), ...headers } };
    return (await fetch(`${server.url}/api/v4${path}`, options)).status;
  };
  expect(await send("GET", {})).toBe(200);
  expect(await send("POST", {})).toBe(403);
  expect(await send("POST", { "X-CSRF-Token": csrfToken })).toBe(200);
});

test("pages of other origins get no credentials, neither to ask with nor to listen", async () => {
  const login = await fetch(`${server.url}/api/v4/users/login`, {
    method: "POST",
    body: JSON.stringify({ login_id: "hanakubik", password: DEMO_PASSWORD }),
  });
  const Cookie = login.headers.getSetCookie()[0]?.split(";")[0] ?? "";
  const origins: [string, boolean][] = [
    [server.url, true],
    ["http://localhost:8081", true],
    ["http://localhost:9999", false],
    ["https://evil.test", false],
  ];
  for (const [origin, isOwn] of origins) {
    const answer = await fetch(`${server.url}/api/v4/system/ping`, { headers: { Origin: origin } });
    const { headers } = answer;
    // The origin stands on both sides so that a failure shows which one it was.
    expect([origin, headers.get("Access-Control-Allow-Credentials") === "true"]).toEqual([origin, isOwn]);
    // Browsers don't accept "*" for a request with credentials, so other origins can read public
    // answers only.
    expect(headers.get("Access-Control-Allow-Origin")).toBe(isOwn ? origin : "*");

    const socket = new WebSocket(`${server.url.replace("http", "ws")}/api/v4/websocket`, {
      headers: { Cookie, Origin: origin },
    });
    // The socket opens for foreign origins as well. The difference shows in the reply to the first
    // request.
    await once(socket, "open");
    socket.send(JSON.stringify({ action: "get_statuses", seq: 1, data: {} }));
    const replies: Record<string, unknown>[] = [];
    // Listening after sending loses nothing, because no event can arrive before this synchronous
    // stretch of code has ended.
    socket.on("message", (message) => replies.push(JSON.parse(message.toString())));
    await vi.waitFor(() => expect(replies).toContainEqual(expect.objectContaining({ seq_reply: 1 })));
    // The same cookie goes with each origin, so an error here comes from the origin and not from a
    // missing session.
    expect([origin, replies.some(({ error }) => error !== undefined)]).toEqual([origin, !isOwn]);
    socket.terminate();
  }
});

test("wrong passwords are slowed down, whether the name exists or not", async () => {
  const visitor = new TestClient(server.url);
  // The second name starts at 401 again although the same visitor has just met 429, so the limit
  // doesn't hold for the visitor as a whole.
  for (const login_id of ["ottowexler", "somebody"]) {
    const statuses = [];
    // After five wrong passwords even the right one gets 429, so going on guessing wouldn't reveal
    // it. Both names must give the same row of answers.
    for (const password of ["1", "2", "3", "4", "5", DEMO_PASSWORD]) {
      statuses.push((await visitor.send("POST", "/users/login", { login_id, password })).status);
    }
    expect([login_id, ...statuses]).toEqual([login_id, 401, 401, 401, 401, 401, 429]);
  }
});

describe("single sign-on", () => {
  async function begin() {
    // If `fetch` followed the redirect, the cookie and the Location of this first answer would be
    // lost. The form at that location holds the state that belongs to the cookie.
    const start = await fetch(`${server.url}/oauth/gitlab/mobile_login`, { redirect: "manual" });
    const cookie = start.headers.getSetCookie()[0]?.split(";")[0] ?? "";
    const form = await (await fetch(server.url + start.headers.get("Location"))).text();
    return { cookie, state: /name="state" value="(\w+)"/.exec(form)?.[1] ?? "" };
  }

  // `fields` is spread last, so a case can replace the correct password with a wrong one.
  const finish = (Cookie: string, fields: Record<string, string>) =>
    fetch(`${server.url}/signup/gitlab/complete`, {
      method: "POST",
      headers: { Cookie },
      body: new URLSearchParams({ username: "hanakubik", password: DEMO_PASSWORD, ...fields }),
    });

  test("ends with a session, kept from scripts", async () => {
    const { cookie, state } = await begin();
    const [session = ""] = (await finish(cookie, { state })).headers.getSetCookie();
    expect(session).toContain("HttpOnly");
    const visitor = new TestClient(server.url);
    // The token is taken from the cookie and given to a client that never signed in, which proves
    // that the cookie holds a working session.
    visitor.token = /^CVAUTHTOKEN=([^;]+)/.exec(session)?.[1] ?? "";
    expect(await visitor.get("/users/me")).toMatchObject({ username: "hanakubik" });
  });

  test("ends with a reason, and without a session", async () => {
    const { cookie, state } = await begin();
    // A second attempt supplies a state that the server did issue, but with another cookie. The
    // last case thus fails because the two don't belong together, not because the state is
    // unknown.
    const other = await begin();
    const cases: [string, Record<string, string>][] = [
      [cookie, { state, password: "wrong" }],
      [cookie, { state, cancelled: "1" }],
      ["", { state }],
      [cookie, { state: other.state }],
    ];
    for (const [cookies, fields] of cases) {
      const answer = await finish(cookies, fields);
      expect(await answer.json()).toMatchObject({ status_code: 401, message: expect.any(String) });
      // A refused sign-on must set no cookie at all, not even an empty one.
      expect(answer.headers.getSetCookie()).toEqual([]);
    }
  });
});
