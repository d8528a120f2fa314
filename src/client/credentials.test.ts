/*
 * Runs the real credentials module against stores kept in memory and a fake `request`, so that
 * each test can look at what is stored, what the client knows and which sessions the server was
 * told to end. Calls that aren't awaited still take their turn in the module's queue, and several
 * tests rely on that order. A second page is played by a fresh copy of the modules over the same
 * stores.
 */
import { beforeEach, expect, test, vi } from "vitest";

import {
  endFormerSessions,
  findUser,
  getAppCredentials,
  getCurrentServerUrl,
  leaveSession,
  removeAppCredentials,
  setAppCredentials,
} from "@/client/credentials";
import { ProcessFlags } from "@/client/process_flags";
import { Vadivi4 } from "@/client/vadivi4";
import type { StoredCredentials } from "@/platform/storage/types/credential_store";

/**
 * Hoisted, because the mock factories below run before the rest of this file and need these.
 */
const { kept, former, values, request } = vi.hoisted(() => ({
  kept: new Map<string, StoredCredentials>(),
  former: new Map<string, StoredCredentials>(),
  values: new Map<string, string>(),
  request: vi.fn(),
}));

vi.mock("@/platform/storage/credential_store", () => {
  // Credentials that are replaced or removed are kept by their token until the server has ended
  // their session, which is what `endFormerSessions` works through.
  function moveAside(server: string) {
    const credentials = kept.get(server);
    if (credentials) {
      former.set(credentials.password, credentials);
    }
  }
  return {
    getInternetCredentials: async (server: string) => kept.get(server),
    setInternetCredentials: async (server: string, credentials: StoredCredentials) => {
      moveAside(server);
      kept.set(server, credentials);
    },
    removeInternetCredentials: async (server: string) => {
      moveAside(server);
      kept.delete(server);
    },
    getFormerCredentials: async () => new Map(former),
    forgetFormerCredentials: async (_server: string, key: string) => void former.delete(key),
    getGenericCredentials: async () => kept.get("generic"),
    removeGenericCredentials: async () => void kept.delete("generic"),
  };
});

vi.mock("@/platform/storage/key_value_store", () => ({
  keyValueStore: {
    get: async (key: string) => values.get(key),
    set: async (key: string, value: string) => void values.set(key, value),
    remove: async (key: string) => void values.delete(key),
  },
}));

// Shares its map with the key-value store, so one look at `values` shows the notes as well as the
// stored address.
vi.mock("@/platform/storage/note_store", () => ({
  notes: {
    read: async () => new Map(values),
    write: async (name: string, text: string | undefined) =>
      text === undefined ? void values.delete(name) : void values.set(name, text),
    addListener: () => {},
  },
}));

vi.mock("@/platform/network/http", () => ({ request }));

const SERVER = "https://chat.test";

const answerWith = (status: number, body: string) => async () => ({ status, text: async () => body });

const client = () => [Vadivi4.getUrl(), Vadivi4.userId, Vadivi4.getToken(), ProcessFlags.deviceToken];

/** The sessions that the server was told to end, and whether its answer could clear the browser's cookies. */
const ended = () =>
  request.mock.calls.map(([, { headers, credentials }]) => `${headers.Authorization} ${credentials}`);

beforeEach(() => {
  kept.clear();
  former.clear();
  values.clear();
  // The reset also drops the recorded calls, from which `ended` reads.
  request.mockReset().mockImplementation(answerWith(200, '{"status":"OK"}'));
  // The variables of the credentials module itself live on from test to test. It remembers the
  // tokens it has ended, and asks nothing for them again, so a test that counts requests needs a
  // token this page hasn't ended before.
  Vadivi4.endSession();
  ProcessFlags.deviceToken = undefined;
});

test("a session outlives the process, until it is removed", async () => {
  setAppCredentials("android_rn:1", "u1", "secret", SERVER);
  // Wipes the client while the write is still queued, so that what follows can only come from the
  // store.
  Vadivi4.endSession();
  expect(await getAppCredentials()).toEqual({
    server: SERVER,
    username: "android_rn:1, u1",
    password: "secret",
  });
  expect(client()).toEqual([SERVER, "u1", "secret", "android_rn:1"]);

  const removed = removeAppCredentials();
  // Checked before the removal is awaited: the client has to forget the session at once.
  expect(client().slice(0, 3)).toEqual(["", "", ""]);
  await removed;
  // The empty note stays as the sign of a logout; the credentials are gone even from the former
  // ones, since the server has confirmed the end.
  expect([...kept, ...former, ...values]).toEqual([["session", ""]]);
  // The logout asks at the start and again for the former credentials, but the second time finds
  // the first request by its token.
  expect(ended()).toEqual(["BEARER secret include"]);
  expect(await getAppCredentials()).toBeUndefined();
});

test("what a quick new sign-in stores and sets is not removed with the old session", async () => {
  setAppCredentials("", "ada", "old", SERVER);
  const removed = removeAppCredentials();
  // The removal is still under way and must not clear this address when it completes.
  Vadivi4.setUrl(SERVER);
  setAppCredentials("", "bob", "new", SERVER);
  await removed;
  expect(Vadivi4.getUrl()).toBe(SERVER);
  expect(await getAppCredentials()).toMatchObject({ username: ", bob", password: "new" });
  expect(await getCurrentServerUrl()).toBe(SERVER);
});

/** What another page does, which shares the storage and nothing else. */
async function onOtherPage<Result>(work: (page: typeof import("@/client/credentials")) => Promise<Result>) {
  // The next import gets its own module variables, such as the page's own token, while the hoisted
  // maps stay the same.
  vi.resetModules();
  return work(await import("@/client/credentials"));
}

test("a page whose session has ended leaves the one that holds by now, and ends its own for all", async () => {
  await setAppCredentials("", "ada", "old", SERVER);
  expect(await findUser()).toMatchObject({ isNew: false });
  await onOtherPage((page) => page.setAppCredentials("", "bob", "new", SERVER));
  // This page last saw "old" and now finds "new".
  expect(await findUser()).toEqual({ userId: "bob", isNew: true });
  // The stored token isn't the one this page went by, so the store is left alone and the other
  // user is named.
  expect(await leaveSession()).toBe("bob");
  expect(Vadivi4.getToken()).toBe("");
  // Sent by the other page when it replaced "old". Somebody is signed in by then, so cookies are
  // omitted.
  expect(ended()).toEqual(["BEARER old omit"]);

  await getAppCredentials();
  // After taking over "new" the page's own token is the stored one, so this time the store is
  // emptied.
  expect(await leaveSession()).toBeUndefined();
  expect(await onOtherPage((page) => page.getAppCredentials())).toBeUndefined();
});

test("a logout ends all sessions of the device, also those that it has replaced", async () => {
  await setAppCredentials("", "ada", "first", SERVER);
  await getAppCredentials();
  await onOtherPage((page) => page.setAppCredentials("", "ada", "second", SERVER));
  expect(await findUser()).toEqual({ userId: "ada", isNew: true });
  // The replaced session belongs to the same user, and another page may still go by it, so it is
  // not ended yet.
  expect(ended()).toEqual([]);
  await removeAppCredentials();
  // "first" is the token the client held and goes out at once; "second" follows when the removal
  // has moved it to the former ones.
  expect(ended()).toEqual(["BEARER first include", "BEARER second include"]);
  expect([...kept, ...former]).toEqual([]);
  expect(await findUser()).toMatchObject({ isNew: false });
});

// The first column is both the name of the case and its token, which keeps the requests of the
// cases apart. The last case has the HTTP status 401 but no JSON body, so it doesn't count as the
// word of the chat server.
test.each([
  ["can't be reached", () => Promise.reject(new Error("Network request failed"))],
  ["fails", answerWith(500, '{"status_code":500}')],
  ["stands behind a proxy's page", answerWith(200, "<h1>Sign in to the network</h1>")],
  ["stands behind a proxy's refusal", answerWith(401, "<h1>Sign in to the network</h1>")],
])("a server that %s hears of the logout later", async (token, answer) => {
  await setAppCredentials("", "ada", token, SERVER);
  await getAppCredentials();
  request.mockImplementation(answer);
  await removeAppCredentials();
  expect(former.size).toBe(1);
  // Forgets the failed attempts, so that only the later one is counted. A 401 in the server's own
  // JSON means that the session is over already.
  request.mockReset().mockImplementation(answerWith(401, '{"status_code":401}'));
  await endFormerSessions(SERVER);
  expect(ended()).toEqual([`BEARER ${token} include`]);
  expect(former.size).toBe(0);
});

test("a page that was closed while it signed out has signed out", async () => {
  await setAppCredentials("", "ada", "secret", SERVER);
  // The state after the note of a logout was written, but before the credentials were removed.
  values.set("session", "");
  expect(await getAppCredentials()).toBeUndefined();
  expect(kept.size).toBe(0);
});

test("a session of an earlier version of the app is taken over once", async () => {
  // The old single entry holds device token and user id in one field, token and address in the
  // other, split at the commas.
  kept.set("generic", { username: "android_rn:1,u1", password: `secret,${SERVER}` });
  const moved = await getAppCredentials();
  expect(client()).toEqual([SERVER, "u1", "secret", "android_rn:1"]);
  expect([...kept]).toEqual([[SERVER, { username: "android_rn:1, u1", password: "secret" }]]);
  expect(await getAppCredentials()).toEqual(moved);
});

test.each([
  ["a token that never was one", SERVER, { username: "d, u1", password: "undefined" }],
  ["an old entry without a server", "generic", { username: "d,u1", password: "secret" }],
  ["an old entry with too many parts", "generic", { username: "d,u1", password: `a,b,${SERVER}` }],
])("%s signs nobody in", async (_name, key, credentials) => {
  kept.set(key, credentials);
  // With a stored address the entry of that server is read; without one the old single entry is
  // tried.
  if (key === SERVER) {
    values.set("@currentServerUrl", SERVER);
  }
  expect(await getAppCredentials()).toBeUndefined();
  expect(client()).toEqual(["", "", "", undefined]);
  // An entry that can't be used is left where it is.
  expect(kept.size).toBe(1);
});

test("nothing incomplete is stored", async () => {
  setAppCredentials("d", "", "secret", SERVER);
  expect(await getAppCredentials()).toBeUndefined();
  // The call returns before it touches the device token or the queue.
  expect(ProcessFlags.deviceToken).toBeUndefined();
});
