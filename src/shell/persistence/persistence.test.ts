import { afterEach, beforeEach, describe, expect, test, vi } from "vitest";
import { AppEventEmitter } from "@/model/app_event_emitter";
import type { PostRecord } from "@/model/types/posts";
import { createAppStore } from "@/shell/create_store";
import { initialState } from "@/state/initial_state";
import { buildChannel, buildPost, buildUser, keyById } from "@/state/seed_state";
import type { ActionRecord } from "@/state/types/actions";
import { createTestDevice } from "@/testing/test_facilities";

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

type Device = ReturnType<typeof createTestDevice>;

async function start(device: Device = createTestDevice()) {
  const store = createAppStore(device.facilities);
  await store.restored;
  await vi.advanceTimersByTimeAsync(0);
  return { device, store };
}

const saveDelay = () => vi.advanceTimersByTimeAsync(1000);

/** What a store knows after these records and a restart. */
async function restart(records: ActionRecord[], changeDevice = (_device: Device): unknown => undefined) {
  const { device, store } = await start();
  for (const record of records) {
    store.dispatch(record);
  }
  await saveDelay();
  await changeDevice(device);
  const next = await start(device);
  expect(device.failures).toEqual([]);
  return next.store.getState();
}

function loadChannel(channelId: string, ...posts: PostRecord[]): ActionRecord[] {
  const data = {
    order: posts.map(({ id }) => id),
    posts: keyById(...posts.map((post) => ({ ...post, channel_id: channelId }))),
  };
  return [
    { type: "RECEIVED_POSTS", data },
    { type: "RECEIVED_POSTS_IN_CHANNEL", channelId, data, recent: true },
  ];
}

const visit = (channelId: string): ActionRecord => ({
  type: "SET_LAST_CHANNEL_FOR_TEAM",
  teamId: "team",
  channelId,
});

const signedIn: ActionRecord[] = [
  { type: "RECEIVED_ME", data: buildUser({ id: "me" }) },
  { type: "RECEIVED_PROFILES_LIST_IN_CHANNEL", id: "town", data: [buildUser({ id: "ann" })] },
  { type: "RECEIVED_PROFILES_LIST_WITHOUT_TEAM", data: [buildUser({ id: "bob" })] },
  { type: "RECEIVED_CHANNELS", data: [buildChannel({ id: "town" }), buildChannel({ id: "quiet" })] },
  { type: "SET_PENDING_ROLES", data: ["system_user"] },
  { type: "POST_DRAFT_CHANGED", channelId: "town", draft: "Hel" },
  { type: "LOG_ERROR", displayable: false, error: { message: "Oh" } },
  { type: "SELECT_TEAM", data: "team" },
  visit("town"),
];

test("a restart brings back what the app goes on with, and no passing things", async () => {
  const { entities, views, errors } = await restart([
    ...signedIn,
    { type: "typing", data: { id: "town", userId: "ann", now: 1 } },
    { type: "PASSWORD_CHANGED", password: "secret" },
    { type: "SET_CHANNEL_LOADER", loading: true },
    { type: "CUSTOM_EMOJI_DOES_NOT_EXIST", data: "nope" },
    { type: "SET_LAST_UPGRADE_CHECK" },
    { type: "SUBMIT_ATTACHMENT_MENU_ACTION", postId: "post", data: { menu: { text: "One", value: "1" } } },
  ]);
  expect(entities.users.currentUserId).toBe("me");
  expect(entities.users.profilesInChannel).toEqual({ town: new Set(["ann"]) });
  expect(entities.users.profilesWithoutTeam).toEqual(new Set());
  expect(entities.roles.pending).toEqual(new Set(["system_user"]));
  expect(Object.keys(entities.channels.channels)).toEqual(["town", "quiet"]);
  expect(views.channel.drafts.town?.draft).toBe("Hel");
  expect(views.clientUpgrade.lastUpdateCheck).toBeGreaterThan(0);
  expect(views.post.submittedMenuActions).toEqual({ post: { menu: { text: "One", value: "1" } } });
  expect(errors).toHaveLength(1);

  expect(entities.typing).toEqual({});
  expect(entities.emojis.nonExistentEmoji).toEqual(new Set());
  expect(views.login).toEqual(initialState.views.login);
  expect(views.channel.loading).toBe(initialState.views.channel.loading);
});

test("a new version starts with who is signed in, where, and their drafts", async () => {
  const update = async ({ facilities }: Device) => {
    const text = (await facilities.keyValueStore.get("state/app")) ?? "";
    await facilities.keyValueStore.set("state/app", text.replace(/"version":"[^"]*"/, '"version":"0.9.0"'));
  };
  const records = [...signedIn, ...loadChannel("town", buildPost({ id: "old" }))];
  const { app, entities, views, errors } = await restart(records, update);
  expect(app).toEqual(initialState.app);
  expect(Object.keys(entities.users.profiles)).toEqual(["me"]);
  expect(Object.keys(entities.channels.channels)).toEqual(["town"]);
  expect(entities.channels.currentChannelId).toBe("town");
  expect(views.channel.drafts.town?.draft).toBe("Hel");
  expect(entities.posts.posts).toEqual({});
  expect(errors).toEqual([]);
});

describe("posts over a restart", () => {
  const many = Array.from({ length: 70 }, (_, index) =>
    buildPost({ id: `${index}`, create_at: 1000 - index }),
  );
  const pending = (id: string, failed: boolean) =>
    buildPost({ id, pending_post_id: id, failed, create_at: 2000 });
  const sending = (post: PostRecord): ActionRecord => ({ type: "RECEIVED_NEW_POST", data: post });

  test("the newest of the channels used last stay, and those that the user has flagged", async () => {
    const { posts, files, search } = (
      await restart([
        ...loadChannel("town", ...many),
        ...loadChannel(
          "quiet",
          buildPost({ id: "unused" }),
          buildPost({ id: "flagged", file_ids: ["file"] }),
        ),
        {
          type: "RECEIVED_FILES_FOR_POST",
          postId: "flagged",
          data: [{ id: "file", name: "", extension: "", size: 1, mime_type: "" }],
        },
        { type: "RECEIVED_SEARCH_FLAGGED_POSTS", data: { order: ["flagged", "gone"], posts: {} } },
        visit("town"),
      ])
    ).entities;
    expect(posts.postsInChannel).toEqual({
      town: [{ order: many.slice(0, 60).map(({ id }) => id), recent: true }],
    });
    expect(Object.keys(posts.posts)).toHaveLength(61);
    expect(Object.keys(files.files)).toEqual(["file"]);
    expect(search.flagged).toEqual(["flagged", "gone"]);
  });

  test("a failed one stays, one that was still being sent does not", async () => {
    const { posts } = (
      await restart([
        ...loadChannel("town", buildPost({ id: "read" })),
        sending(pending("me:1", false)),
        { type: "RECEIVED_POST", data: { ...pending("me:1", true), update_at: 2 } },
        sending(pending("me:2", false)),
        visit("town"),
      ])
    ).entities;
    expect(posts.postsInChannel.town).toEqual([{ order: ["me:1", "read"], recent: true }]);
    expect(posts.pendingPostIds).toEqual([]);
  });

  test("one that failed is not forgotten over newer posts or other channels", async () => {
    const failing = (id: string, channel_id: string): ActionRecord[] => [
      sending({ ...pending(id, false), channel_id }),
      { type: "RECEIVED_POST", data: { ...pending(id, true), channel_id, update_at: 2 } },
    ];
    const { posts } = (
      await restart([
        ...loadChannel("town"),
        ...failing("me:1", "town"),
        ...many.map(sending),
        ...loadChannel("quiet"),
        ...failing("me:2", "quiet"),
        visit("town"),
      ])
    ).entities;
    expect(posts.postsInChannel.town?.[0]?.order[0]).toBe("me:1");
    expect(posts.postsInChannel.quiet).toBeUndefined();
    expect(posts.posts).toMatchObject({ "me:1": { failed: true }, "me:2": { failed: true } });
  });

  test("none outlives the time for which the server keeps messages", async () => {
    const { posts } = (
      await restart([
        {
          type: "RECEIVED_DATA_RETENTION_POLICY",
          data: { message_deletion_enabled: true, message_retention_cutoff: 995 },
        },
        ...loadChannel("town", ...many),
        { type: "RECEIVED_SEARCH_FLAGGED_POSTS", data: { order: ["50"], posts: {} } },
        visit("town"),
      ])
    ).entities;
    expect(Object.keys(posts.posts)).toEqual(["0", "1", "2", "3", "4", "5"]);
  });
});

test("a save writes what has changed, also of many people", async () => {
  const { device, store } = await start();
  const people = Array.from({ length: 2000 }, (_, index) => buildUser({ id: `person ${index}` }));
  store.dispatch({ type: "RECEIVED_PROFILES_LIST", data: people });
  await saveDelay();

  const setAll = vi.spyOn(device.facilities.keyValueStore, "setAll");
  store.dispatch({
    type: "RECEIVED_PROFILES_LIST",
    data: [buildUser({ id: "person 7", nickname: "Seven" })],
  });
  store.dispatch({ type: "typing", data: { id: "town", userId: "ann", now: 1 } });
  await saveDelay();
  expect(setAll).toHaveBeenCalledOnce();
  expect([...(setAll.mock.lastCall?.[0].keys() ?? [])]).toEqual([expect.stringContaining("users.profiles")]);

  const next = await start(device);
  expect(next.store.getState().entities.users.profiles).toEqual({
    ...keyById(...people),
    "person 7": buildUser({ id: "person 7", nickname: "Seven" }),
  });
});

test("a page that is hidden saves at once", async () => {
  const { device, store } = await start();
  store.dispatch({ type: "ADD_RECENT_EMOJI", emoji: "tada" });
  device.hide();
  const next = await start(device);
  expect(next.store.getState().views.recentEmojis).toEqual(["tada"]);
});

test("what the user wrote outlives a page that is closed before its storage has answered", async () => {
  const { device, store } = await start();
  for (const record of [...signedIn, ...loadChannel("town", buildPost({ id: "read" }))]) {
    store.dispatch(record);
  }
  await saveDelay();
  const unsent = buildPost({ id: "me:1", pending_post_id: "me:1", channel_id: "town", create_at: 2000 });
  store.dispatch({ type: "RECEIVED_NEW_POST", data: unsent });
  store.dispatch({ type: "RECEIVED_POST", data: { ...unsent, failed: true, update_at: 2 } });
  store.dispatch({ type: "POST_DRAFT_CHANGED", channelId: "town", draft: "Hello" });
  vi.spyOn(device.facilities.keyValueStore, "setAll").mockReturnValueOnce(new Promise(() => {}));
  device.hide();

  const { entities, views } = (await start(device)).store.getState();
  expect(entities.posts.postsInChannel.town).toEqual([{ order: ["me:1", "read"], recent: true }]);
  expect(entities.posts.posts["me:1"]?.failed).toBe(true);
  expect(views.channel.drafts.town?.draft).toBe("Hello");
});

test("a page saves nothing while another one does", async () => {
  const device = createTestDevice();
  let closeOtherPage = () => {};
  device.facilities.becomeOnlyWriter = () =>
    new Promise((resolve) => {
      closeOtherPage = resolve;
    });
  await start(device);
  await saveDelay();
  device.hide();
  expect(await device.facilities.keyValueStore.getKeys("state/")).toEqual([]);
  closeOtherPage();
  await saveDelay();
  expect(await device.facilities.keyValueStore.getKeys("state/")).toContain("state/app");
});

test("a page that learns late of another one's logout leaves the copy, which is the next user's by now", async () => {
  const device = createTestDevice();
  const first = await start(device);
  device.facilities.becomeOnlyWriter = () => new Promise(() => {});
  const second = await start(device);
  second.store.dispatch({ type: "RECEIVED_ME", data: buildUser({ id: "me" }) });
  first.store.dispatch({ type: "RECEIVED_ME", data: buildUser({ id: "next" }) });
  await saveDelay();
  device.receive("logged out");
  await saveDelay();
  expect(second.store.getState().entities.users.currentUserId).toBe("");
  expect((await start(device)).store.getState().entities.users.currentUserId).toBe("next");
});

test("a copy that can't be read does not stop the app", async () => {
  const { device } = await start();
  await saveDelay();
  await device.facilities.keyValueStore.set("state/entities.users", "{");
  const { store } = await start(device);
  expect(store.getState().views.root.hydrationComplete).toBe(true);
  expect(device.failures).toHaveLength(1);
});

test("a fresh start on request forgets what was loaded, and then restarts the app", async () => {
  const { device, store } = await start();
  const onRestart = vi.fn();
  AppEventEmitter.on("RESTART_APP", onRestart);
  const general = {
    deviceToken: "token",
    credentials: { url: "https://chat.test" },
    serverVersion: "5.12.0",
  };
  for (const record of signedIn) {
    store.dispatch(record);
  }
  store.dispatch({ type: "RECEIVED_APP_DEVICE_TOKEN", data: general.deviceToken });
  store.dispatch({ type: "RECEIVED_APP_CREDENTIALS", data: general.credentials });
  store.dispatch({ type: "RECEIVED_SERVER_VERSION", data: general.serverVersion });
  const { errors } = store.getState();
  await saveDelay();

  store.dispatch({ type: "offline_store_purge" });
  await vi.advanceTimersByTimeAsync(499);
  expect(onRestart).not.toHaveBeenCalled();
  await saveDelay();
  expect(onRestart).toHaveBeenCalledOnce();
  AppEventEmitter.off("RESTART_APP", onRestart);

  const next = await start(device);
  for (const state of [store.getState(), next.store.getState()]) {
    expect(state.entities).toEqual({
      ...initialState.entities,
      general: { ...initialState.entities.general, ...general },
    });
    expect(state.errors).toEqual(errors);
    expect(state.views.selectServer.serverUrl).toBe("https://chat.test");
  }
});

describe("after a logout nothing of the user stays on the device", () => {
  test.each<[string, (device: Device) => void]>([
    [
      "while a save is under way",
      ({ facilities: { keyValueStore } }) => {
        const write = keyValueStore.setAll;
        vi.spyOn(keyValueStore, "setAll").mockImplementationOnce(async (values) => {
          await new Promise((resolve) => setTimeout(resolve, 700));
          await write(values);
        });
      },
    ],
    [
      "when the copy can't be deleted",
      ({ facilities: { keyValueStore } }) => {
        vi.spyOn(keyValueStore, "getKeys").mockRejectedValueOnce(new Error("Storage is busy"));
      },
    ],
    [
      "when the storage does not answer",
      ({ facilities: { keyValueStore } }) => {
        vi.spyOn(keyValueStore, "getKeys").mockReturnValueOnce(new Promise(() => {}));
      },
    ],
  ])("%s", async (_what, disturb) => {
    const { device, store } = await start();
    await saveDelay();
    for (const record of signedIn) {
      store.dispatch(record);
    }
    disturb(device);
    await vi.advanceTimersByTimeAsync(600);
    store.dispatch({ type: "LOGOUT_SUCCESS" });
    await vi.advanceTimersByTimeAsync(5000);
    const { keyValueStore } = device.facilities;
    const texts = await keyValueStore.getAll("");
    expect(texts.join()).not.toContain("ann@");
    expect(store.getState().entities).toEqual(initialState.entities);
  });
});
