import { afterEach, beforeEach, expect, test, vi } from "vitest";
import * as actions from "@/actions/people/account";
import type { UserTimezone } from "@/model/types/users";
import { getCurrentUser } from "@/selectors/common";
import { getUserTimezone } from "@/selectors/users";
import { buildUser, keyById, seedState } from "@/state/seed_state";
import { startTestSession } from "@/testing/test_session";
import { createTestStore, stubServer } from "@/testing/test_store";
import * as unused from "@/unused/actions/account";

const session = await startTestSession();

let me: string;

beforeEach(async () => {
  me = await session.signIn();
});
afterEach(() => vi.unstubAllGlobals());

const user = () => getCurrentUser(session.store.getState());

test("the profile screen hears how saving went", async () => {
  const saved = vi.fn();
  const refused = vi.fn();
  await session.run(actions.updateUser({ nickname: "Captain" }, saved, refused));
  expect(user()?.nickname).toBe("Captain");
  expect(saved).toHaveBeenCalledExactlyOnceWith(user());

  await session.server.failNext({ method: "PUT" }, { status: 401, id: "api.name_taken", message: "Taken" });
  const { error } = await session.store.dispatch(
    actions.updateUser({ username: "otto" }, undefined, refused),
  );
  expect(error?.message).toBe("Taken");
  expect(refused).toHaveBeenCalledWith(expect.objectContaining({ id: "api.name_taken", message: "Taken" }));
  // Here a 401 doesn't mean that the session has ended.
  expect(user()?.id).toBe(me);
});

test("a notification setting that is still on its way to the server is kept by a form, and gives way to a choice", async () => {
  const stored = user()?.notify_props ?? expect.fail("none");
  session.store.dispatch(actions.saveNotifyProps({ mention_keys: "anchor", push: "none" }));
  session.store.dispatch(actions.saveNotifyProps({ ...stored, email: "false" }, stored));
  session.store.dispatch(actions.saveNotifyProps({ push: stored.push }));
  const expected = { ...stored, mention_keys: "anchor", email: "false" };
  await vi.waitFor(() => expect(user()?.notify_props).toMatchObject(expected));
});

test("what the user changes in their record goes out one after the other", async () => {
  const timezone = zone("false", "");
  const answers: (() => void)[] = [];
  const answer = () =>
    new Promise<object>((resolve) => answers.push(() => resolve({ body: buildUser({ id: "me" }) })));
  const requests = stubServer({ "PUT /users/me/patch": answer, "DELETE /users/me/image": answer });
  const store = createTestStore(
    seedState({ users: { currentUserId: "me", profiles: { me: buildUser({ id: "me" }) } } }),
  );
  const changes = [
    actions.saveNotifyProps({ push: "none" }),
    actions.updateMe({ timezone }),
    actions.removeProfileImage("me"),
  ].map((change) => store.dispatch<Promise<unknown>>(change));
  for (const [index, change] of changes.entries()) {
    await vi.waitFor(() => expect(answers).toHaveLength(index + 1));
    answers[index]?.();
    await change;
  }
  expect(requests).toEqual([
    expect.stringContaining('"push":"none"'),
    `PUT /users/me/patch ${JSON.stringify({ timezone })}`,
    "DELETE /users/me/image",
  ]);
});

test("replies that have ended with another status can be switched on again", async () => {
  const replies = { auto_responder_active: "true", auto_responder_message: "At sea" } as const;
  const isSaved = () => vi.waitFor(() => expect(user()?.notify_props).toMatchObject(replies));
  const saves = () => session.server.requests({ method: "PUT", path: "/users/me/patch" });
  session.store.dispatch(actions.saveNotifyProps(replies));
  await isSaved();
  const { length } = await saves();
  session.store.dispatch(actions.saveNotifyProps(replies, { ...replies, auto_responder_active: "false" }));
  await vi.waitFor(async () => expect(await saves()).toHaveLength(length + 1));
});

const zone = (useAutomaticTimezone: "true" | "false", automaticTimezone: string): UserTimezone => ({
  useAutomaticTimezone,
  automaticTimezone,
  manualTimezone: "Asia/Manila",
});

test.each([
  ["an automatic zone follows the device", zone("true", "Europe/Oslo"), "Asia/Tokyo"],
  ["one that follows already is left alone", zone("true", "Asia/Tokyo"), undefined],
  ["so is one that was chosen", zone("false", "Europe/Oslo"), undefined],
])("%s", async (_name, timezone, followed) => {
  await session.run(actions.updateMe({ timezone }));
  await session.store.dispatch(actions.autoUpdateTimezone("Asia/Tokyo"));
  const { updateMe } = session.store.getState().requests.users;
  expect(updateMe.status).toBe(followed ? "started" : "success");
  const expected = followed ? zone("true", followed) : timezone;
  await vi.waitFor(() => expect(user()?.timezone).toEqual(expected));
});

test("who never chose a zone has an automatic one", () => {
  expect(getUserTimezone(session.store.getState(), "unknown")).toEqual({
    useAutomaticTimezone: true,
    automaticTimezone: "",
    manualTimezone: "",
  });
});

test("only accepted terms are remembered", async () => {
  await session.run(actions.updateMyTermsOfServiceStatus("t1", false));
  expect(user()?.terms_of_service_id).not.toBe("t1");
  await session.run(actions.updateMyTermsOfServiceStatus("t1", true));
  expect(user()?.terms_of_service_id).toBe("t1");
});

test("the text of a new access token reaches only the caller", async () => {
  const token = { id: "t1", user_id: "me", is_active: true, token: "secret" };
  stubServer({ "POST /users/me/tokens": { body: token } });
  const store = createTestStore(seedState({ users: { currentUserId: "me" } }));
  expect(await store.dispatch(unused.createUserAccessToken("me", "for scripts"))).toEqual({ data: token });
  expect(store.types()).toEqual(["RECEIVED_USER_ACCESS_TOKEN", "RECEIVED_MY_USER_ACCESS_TOKEN"]);
  expect(JSON.stringify(store.records)).not.toContain("secret");
});

test.each([
  [true, 0],
  [false, expect.any(Number)],
])("an account that is active (%s) was deleted at %s", async (active, deletedAt) => {
  stubServer({ "PUT /users/ann/active": {} });
  const profiles = keyById(buildUser({ id: "ann", delete_at: 7 }));
  const store = createTestStore(seedState({ users: { profiles } }));
  await store.dispatch(unused.updateUserActive("ann", active));
  await store.dispatch(unused.updateUserActive("unknown", active));
  const held = store.getState().entities.users.profiles;
  expect(held).toEqual({ ann: { ...profiles.ann, delete_at: deletedAt } });
  expect(held.ann?.delete_at).not.toBe(7);
});
