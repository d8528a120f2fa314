import { beforeEach, expect, test, vi } from "vitest";

import {
  getAppCredentials,
  getCurrentServerUrl,
  removeAppCredentials,
  setAppCredentials,
} from "@/client/credentials";
import { ProcessFlags } from "@/client/process_flags";
import { Vadivi4 } from "@/client/vadivi4";
import type { StoredCredentials } from "@/platform/storage/types/credential_store";

const { kept, values } = vi.hoisted(() => ({
  kept: new Map<string, StoredCredentials>(),
  values: new Map<string, string>(),
}));

vi.mock("@/platform/storage/credential_store", () => ({
  getInternetCredentials: async (server: string) => kept.get(server),
  setInternetCredentials: async (server: string, credentials: StoredCredentials) =>
    void kept.set(server, credentials),
  removeInternetCredentials: async (server: string) => void kept.delete(server),
  getGenericCredentials: async () => kept.get("generic"),
  removeGenericCredentials: async () => void kept.delete("generic"),
}));

vi.mock("@/platform/storage/key_value_store", () => ({
  keyValueStore: {
    get: async (key: string) => values.get(key),
    set: async (key: string, value: string) => void values.set(key, value),
    remove: async (key: string) => void values.delete(key),
  },
}));

const SERVER = "https://chat.test";

const client = () => [Vadivi4.getUrl(), Vadivi4.userId, Vadivi4.getToken(), ProcessFlags.deviceToken];

beforeEach(() => {
  kept.clear();
  values.clear();
  Vadivi4.endSession();
  ProcessFlags.deviceToken = undefined;
});

test("a session outlives the process, until it is removed", async () => {
  setAppCredentials("android_rn:1", "u1", "secret", SERVER);
  Vadivi4.endSession();
  expect(await getAppCredentials()).toEqual({
    server: SERVER,
    username: "android_rn:1, u1",
    password: "secret",
  });
  expect(client()).toEqual([SERVER, "u1", "secret", "android_rn:1"]);

  const removed = removeAppCredentials();
  expect(client().slice(0, 3)).toEqual(["", "", ""]);
  await removed;
  expect([...kept, ...values]).toEqual([]);
  expect(await getAppCredentials()).toBeUndefined();
});

test("what a quick new sign-in stores and sets is not removed with the old session", async () => {
  setAppCredentials("", "ada", "old", SERVER);
  const removed = removeAppCredentials();
  Vadivi4.setUrl(SERVER);
  setAppCredentials("", "bob", "new", SERVER);
  await removed;
  expect(Vadivi4.getUrl()).toBe(SERVER);
  expect(await getAppCredentials()).toMatchObject({ username: ", bob", password: "new" });
  expect(await getCurrentServerUrl()).toBe(SERVER);
});

test("a page that learns late of a logout leaves the next user signed in", async () => {
  setAppCredentials("", "ada", "old", SERVER);
  await getAppCredentials();
  kept.set(SERVER, { username: ", bob", password: "new" });
  await removeAppCredentials();
  expect(Vadivi4.getUrl()).toBe("");
  expect(await getAppCredentials()).toMatchObject({ username: ", bob" });
});

test("a session of an earlier version of the app is taken over once", async () => {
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
  if (key === SERVER) {
    values.set("@currentServerUrl", SERVER);
  }
  expect(await getAppCredentials()).toBeUndefined();
  expect(client()).toEqual(["", "", "", undefined]);
  expect(kept.size).toBe(1);
});

test("nothing incomplete is stored", async () => {
  setAppCredentials("d", "", "secret", SERVER);
  expect(await getAppCredentials()).toBeUndefined();
  expect(ProcessFlags.deviceToken).toBeUndefined();
});
