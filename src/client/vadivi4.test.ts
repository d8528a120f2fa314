import { createServer, type IncomingMessage, type ServerResponse } from "node:http";
import type { AddressInfo } from "node:net";
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from "vitest";

import { Vadivi4 } from "@/client/vadivi4";
import "@/client/transport";

type Answer = (request: IncomingMessage, response: ServerResponse) => void;

const json =
  (body: unknown, status = 200, headers: Record<string, string> = {}): Answer =>
  (_request, response) => {
    response.writeHead(status, headers).end(JSON.stringify(body));
  };

let answer: Answer;
let seen: { method?: string; url?: string; headers: IncomingMessage["headers"]; body: string };
let serverUrl: string;

const server = createServer(async (request, response) => {
  let body = "";
  for await (const chunk of request) {
    body += chunk;
  }
  seen = { method: request.method, url: request.url, headers: request.headers, body };
  answer(request, response);
});

beforeAll(async () => {
  await new Promise<void>((resolve) => server.listen(0, "127.0.0.1", resolve));
  serverUrl = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
});
afterAll(() => server.close());

beforeEach(() => {
  Vadivi4.endSession();
  Vadivi4.setUrl(serverUrl);
  answer = json({});
});
afterEach(() => vi.unstubAllGlobals());

test("signs in with the token of the reply and sends it from then on", async () => {
  answer = json({ id: "u1" }, 200, { Token: "t1", "X-Cluster-Id": "c1" });
  await expect(Vadivi4.login("ada", "secret", "", "android_rn:x")).resolves.toEqual({ id: "u1" });
  expect(JSON.parse(seen.body)).toEqual({
    device_id: "android_rn:x",
    login_id: "ada",
    password: "secret",
    token: "",
  });
  expect(seen.headers.authorization).toBeUndefined();
  expect(Vadivi4.clusterId).toBe("c1");

  answer = json({ status: "OK" });
  Vadivi4.setCSRF("csrf");
  const { savePreferences, getMe, logout } = Vadivi4;
  await savePreferences("u1", []);
  expect(seen.headers).toMatchObject({ authorization: "BEARER t1", "x-csrf-token": "csrf" });
  await getMe();
  expect(seen.headers["x-csrf-token"]).toBeUndefined();
  await logout();
  expect(Vadivi4.getToken()).toBe("");
});

test.each<[string, () => Promise<unknown>, string, unknown?]>([
  ["default page", () => Vadivi4.getProfiles(), "GET /users?page=0&per_page=60"],
  ["options win", () => Vadivi4.getProfiles(0, 60, { page: 3 }), "GET /users?page=3&per_page=60"],
  ["only what is set", () => Vadivi4.createUser({}, "", "inv"), "POST /users?iid=inv", {}],
  [
    "empty, yet sent",
    () => Vadivi4.addToTeamFromInvite("", "i"),
    "POST /teams/members/invite?token=&invite_id=i",
  ],
  [
    "false, yet sent",
    () => Vadivi4.getChannelByName("t", "c"),
    "GET /teams/t/channels/name/c?include_deleted=false",
  ],
  [
    "user first",
    () => Vadivi4.addToChannel("u", "c"),
    "POST /channels/c/members",
    { user_id: "u", channel_id: "c", post_root_id: "" },
  ],
  ["team first", () => Vadivi4.getUserPresence("t", "u"), "GET /teams/t/presence/u"],
  [
    "no code without activation",
    () => Vadivi4.updateUserMfa("u", false, "123"),
    "PUT /users/u/mfa",
    { activate: false },
  ],
  [
    "no sort before 4.7",
    () => Vadivi4.getProfilesInChannel("c", 0, 60, "x"),
    "GET /users?in_channel=c&page=0&per_page=60",
  ],
  [
    "a name that looks like a route",
    () => Vadivi4.getTeamByName("a/b?c#d%e f"),
    "GET /teams/name/a%2Fb%3Fc%23d%25e%20f",
  ],
  [
    "an encoded action",
    () => Vadivi4.doPostAction("p", "a/é"),
    "POST /posts/p/actions/a%2F%C3%A9",
    { selected_option: "" },
  ],
  [
    "a body with a deletion",
    () => Vadivi4.deleteVoiceMailById("u", "t", "v"),
    "DELETE /users/u/voicemails/v",
    { team: "t" },
  ],
  [
    "a key as it came",
    () => Vadivi4.getOutsideContacts("u", "a%2Fb=="),
    "GET /users/u/contacts/outside?last_key=a%2Fb==",
  ],
  [
    "filters that are off",
    () => Vadivi4.getContactCommHistory("c", "01/02/2030", "", "", 1, 0, false),
    "GET /users/me/contacts/c/commhistory?start_date=01%2F02%2F2030&show_chats=1",
  ],
])("writes the request: %s", async (_name, run, expected, body) => {
  await run();
  expect(`${seen.method} ${seen.url}`).toBe(expected.replace(" ", " /api/v4"));
  expect(seen.body && JSON.parse(seen.body)).toEqual(body ?? "");
});

test("refuses a name that would climb out of its route", async () => {
  const send = vi.fn();
  vi.stubGlobal("fetch", send);
  await expect(Vadivi4.getUserByUsername("..")).rejects.toMatchObject({ url: expect.stringContaining("..") });
  expect(send).not.toHaveBeenCalled();
});

test.each<[string, Answer, object]>([
  [
    "the server's refusal, by its own status code",
    json({ id: "api.x", message: "No", status_code: 401 }, 400),
    { message: "No", server_error_id: "api.x", status_code: 401 },
  ],
  [
    "a gateway's page, even about a certificate",
    (_, response) => response.writeHead(502).end("<p>SSL certificate expired</p>"),
    { message: "Received invalid response from the server.", status_code: undefined },
  ],
  [
    "a missing client certificate",
    (_, response) => response.writeHead(400).end("No required SSL certificate was sent"),
    { message: expect.stringContaining("client certificate"), status_code: 401 },
  ],
  [
    "no answer at all",
    (request) => request.socket.destroy(),
    { intl: { id: "mobile.request.invalid_response", defaultMessage: expect.any(String) } },
  ],
])("fails with %s", async (_name, failure, fields) => {
  answer = failure;
  const error = await Vadivi4.getTeam("secretteam").catch((thrown) => thrown);
  expect(error).toMatchObject({ ...fields, url: `${serverUrl}/api/v4/teams/secretteam` });
  expect(error.stack).toContain("/api/v4/teams/<filtered>");
  expect(JSON.parse(JSON.stringify(error)).message).toBe(error.message);
});

test("an answer that comes after the session's end fails and changes nothing", async () => {
  Vadivi4.setToken("old");
  const asked = new Promise<() => void>((resolve) => {
    answer = (request, response) =>
      resolve(() => json([{ id: "private" }], 200, { Token: "revived" })(request, response));
  });
  const late = Vadivi4.getMyTeams();
  const answerNow = await asked;
  Vadivi4.endSession();
  answerNow();
  await expect(late).rejects.toMatchObject({ message: "Received invalid response from the server." });
  expect([Vadivi4.getToken(), Vadivi4.getUrl(), Vadivi4.userId]).toEqual(["", "", ""]);
});

test("the session goes to its own server only and is taken from there only", async () => {
  answer = json({}, 200, { Token: "foreign" });
  Vadivi4.setUrl("http://127.0.0.1");
  Vadivi4.setToken("mine");
  await Vadivi4.getTranslations(`${serverUrl}/en.json`);
  expect(seen.headers.authorization).toBeUndefined();
  expect(Vadivi4.getToken()).toBe("mine");
  Vadivi4.setUrl(serverUrl);
  await Vadivi4.ping();
  expect(seen.headers.authorization).toBeUndefined();
});

test("learns the server's version from a ping that no cache has answered", async () => {
  answer = json({ status: "OK" }, 200, { "x-version-id": "5.12.0" });
  await Vadivi4.ping();
  answer = json({ status: "OK" }, 200, { "X-Version-Id": "4.0.0", "cache-control": "public" });
  await Vadivi4.ping();
  expect(Vadivi4.getServerVersion()).toBe("5.12.0");
});

test.each([
  ["http://chat.test", "https://chat.test/api/v4/users/me", "https://chat.test"],
  ["http://chat.test", "https://elsewhere.test/api/v4/users/me", "http://chat.test"],
  ["http://chat.test/path", "https://chat.test/path/api/v4/users/me", "http://chat.test/path"],
])("%s redirected to %s is %s from then on", async (from, to, expected) => {
  const moved = {
    ok: true,
    status: 200,
    headers: new Headers(),
    url: to,
    text: async () => "{}",
  };
  vi.stubGlobal("fetch", async () => moved);
  Vadivi4.setUrl(from);
  Vadivi4.setToken("mine");
  await Vadivi4.getMe();
  expect(Vadivi4.getUrl()).toBe(expected);
});
