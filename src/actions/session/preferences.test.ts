/*
 * Follows preferences through the store, the queue of unsent changes and a test server: while the
 * device is offline, while a load is under way, and after a refusal. One session serves the whole
 * file and signs in anew before each test; assertions read the store directly, after waiting for
 * the outbox to empty where the server must have heard first.
 */
import { beforeEach, expect, test, vi } from "vitest";

import { deletePreferences, getMyPreferences, savePreferences } from "@/actions/session/preferences";
import { get } from "@/selectors/preferences";
import { startTestSession } from "@/testing/test_session";

const session = await startTestSession();

let userId: string;

beforeEach(async () => {
  userId = await session.signIn();
});

const theme = (value: string) => ({ user_id: userId, category: "theme", name: "", value });
const held = () => get(session.store.getState(), "theme", "", "none");

/** Resolves once the server has heard of every change, or refused it. */
const whenSent = () => vi.waitFor(() => expect(session.store.getState().offline.outbox).toEqual([]));

test("a preference holds at once and reaches the server later", async () => {
  session.device.setOnline(false);
  await session.run(savePreferences(userId, [theme("blue")]));
  expect(held()).toBe("blue");
  session.device.setOnline(true);
  await whenSent();
  await session.run(getMyPreferences());
  expect(held()).toBe("blue");

  await session.run(deletePreferences(userId, [theme("")]));
  expect(held()).toBe("none");
  await whenSent();
  await session.run(getMyPreferences());
  expect(held()).toBe("none");
});

test("what is chosen while the preferences are on their way stays", async () => {
  await session.run(savePreferences(userId, [theme("blue"), { ...theme("9"), name: "size" }]));
  await whenSent();
  // Holds up the save of red for 200 ms, so that it can still be unsettled when the load begins;
  // the deletion follows during the load. The loaded list may still name the old values, blue and
  // 9, and must not undo either change.
  await session.server.delayNext({ method: "PUT", path: "/users/*/preferences" }, 200);
  await session.run(savePreferences(userId, [theme("red")]));
  const load = session.run(getMyPreferences());
  await session.run(deletePreferences(userId, [{ ...theme(""), name: "size" }]));
  await load;
  expect(held()).toBe("red");
  expect(get(session.store.getState(), "theme", "size", "none")).toBe("none");
});

// The changes are wrapped in functions because theme reads userId, which beforeEach sets after
// this table has been built. The deletion also names a preference without a value, for which the
// rollback must not make up a record.
test.each([
  ["save", () => savePreferences(userId, [theme("red")])],
  ["deletion", () => deletePreferences(userId, [theme(""), { ...theme(""), name: "never saved" }])],
])("after a refused %s the server's value is back", async (_name, change) => {
  await session.run(savePreferences(userId, [theme("blue")]));
  await whenSent();
  const before = session.entities.preferences.myPreferences;
  await session.server.failNext({ path: "/users/*/preferences*" }, { status: 403 });
  await session.run(change());
  expect(held()).not.toBe("blue");
  await vi.waitFor(() => expect(held()).toBe("blue"));
  expect(session.entities.preferences.myPreferences).toEqual(before);
});
