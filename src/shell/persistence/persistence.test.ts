/*
 * Runs the whole store against a simulated device and checks what survives a restart, a second
 * page, a logout or a failing storage. A test dispatches records, moves the fake clock past the
 * save delay, and starts another store on the same device, or on a new device that shares the
 * first one's storage, as a second page would. What is kept travels by two roads: the saved copy,
 * which is written after a delay, and the notes of a user's own work, which are written during the
 * dispatch. Tests that advance the clock before restarting may rely on either, while those that
 * don't show that the notes alone suffice.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from "vitest";
import { createPost, deletePost } from "@/actions/posts/posts";
import { Vadivi4 } from "@/client/vadivi4";
import { AppEventEmitter } from "@/model/app_event_emitter";
import type { PostRecord } from "@/model/types/posts";
import { createAppStore } from "@/shell/create_store";
import { initialState } from "@/state/initial_state";
import { buildChannel, buildPost, buildUser, keyById } from "@/state/seed_state";
import type { ActionRecord } from "@/state/types/actions";
import { createTestDevice } from "@/testing/test_facilities";

beforeEach(() => {
  // The clock stands still unless a test advances it, so a delayed save runs exactly when the test
  // says so. Date is faked along with the timers.
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

type Device = ReturnType<typeof createTestDevice>;

/**
 * Waits for the saved copy to be back and then lets timers of 0 ms and pending promises run. The
 * first save, due after 500 ms, has not happened yet when this returns.
 */
async function start(device: Device = createTestDevice()) {
  const store = createAppStore(device.facilities);
  await store.restored;
  await vi.advanceTimersByTimeAsync(0);
  return { device, store };
}

/**
 * Twice the 500 ms that saveSoon waits, which leaves room for the pauses that a calm save makes
 * between its steps.
 */
const saveDelay = () => vi.advanceTimersByTimeAsync(1000);

/** What a store knows after these records and a restart. */
async function restart(records: ActionRecord[], changeDevice = (_device: Device): unknown => undefined) {
  const { device, store } = await start();
  for (const record of records) {
    store.dispatch(record);
  }
  await saveDelay();
  // Runs between the last save and the next start, so a test can alter what is stored without the
  // first store writing over it at once.
  await changeDevice(device);
  const next = await start(device);
  // Failures are collected by the device rather than thrown, so without this check an error while
  // saving or restoring would pass unnoticed.
  expect(device.failures).toEqual([]);
  return next.store.getState();
}

function loadChannel(channelId: string, ...posts: PostRecord[]): ActionRecord[] {
  const data = {
    order: posts.map(({ id }) => id),
    posts: keyById(...posts.map((post) => ({ ...post, channel_id: channelId }))),
  };
  // Both records share the same data: the first brings in the posts, the second their order in the
  // channel. With no posts given, the channel still gets an empty block.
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

/**
 * The order of the users, channels and drafts matters to later tests: "town" is the channel
 * visited last, and "quiet" is known but not visited. The draft "Hel" is looked for by its text
 * after a logout.
 */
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
  // Bob was loaded into this list before the restart, so the empty set shows that the list is left
  // out of what is kept.
  expect(entities.users.profilesWithoutTeam).toEqual(new Set());
  expect(entities.roles.pending).toEqual(new Set(["system_user"]));
  expect(Object.keys(entities.channels.channels)).toEqual(["town", "quiet"]);
  expect(views.channel.drafts.town?.draft).toBe("Hel");
  expect(views.clientUpgrade.lastUpdateCheck).toBeGreaterThan(0);
  expect(views.post.submittedMenuActions).toEqual({ post: { menu: { text: "One", value: "1" } } });
  expect(errors).toHaveLength(1);

  // From here on the checks are for what must be gone, each set by one of the records above. The
  // login view, which had been given a password, has to equal its initial state.
  expect(entities.typing).toEqual({});
  expect(entities.emojis.nonExistentEmoji).toEqual(new Set());
  expect(views.login).toEqual(initialState.views.login);
  expect(views.channel.loading).toBe(initialState.views.channel.loading);
});

test("a new version starts with who is signed in, where, and what only they have", async () => {
  const update = async ({ facilities: { savedChanges } }: Device) => {
    const { texts } = await savedChanges.read();
    // A string pattern replaces just the first match in each text. No end is passed to replace, so
    // the altered texts take the place of the copy whatever was written before.
    await savedChanges.replace(texts.map((text) => text.replace(`"${initialState.app.version}"`, '"0.9.0"')));
  };
  const unsent = buildPost({ id: "me:1", pending_post_id: "me:1", channel_id: "town", failed: true });
  const records: ActionRecord[] = [
    ...signedIn,
    ...loadChannel("town", buildPost({ id: "old" })),
    { type: "RECEIVED_NEW_POST", data: unsent },
  ];
  const { app, entities, views, errors } = await restart(records, update);
  expect(app).toEqual(initialState.app);
  // Ann was loaded as well, but of the profiles only the user's own outlasts a change of version.
  // In the same way "town" stays as the current channel and "quiet" goes.
  expect(Object.keys(entities.users.profiles)).toEqual(["me"]);
  expect(Object.keys(entities.channels.channels)).toEqual(["town"]);
  expect(entities.channels.currentChannelId).toBe("town");
  expect(views.channel.drafts.town?.draft).toBe("Hel");
  // The loaded post "old" can be fetched again and is dropped, whereas the failed message exists
  // nowhere but here.
  expect(Object.keys(entities.posts.posts)).toEqual(["me:1"]);
  expect(errors).toEqual([]);
});

describe("posts over a restart", () => {
  // Index 0 is the newest with create_at 1000 and index 69 the oldest with 931, so the array is
  // already in the order in which a channel lists its posts.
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
    // Of 70 posts the first 60 stay, that is "0" to "59". The channel "quiet" loses its block
    // altogether, since it was not visited.
    expect(posts.postsInChannel).toEqual({
      town: [{ order: many.slice(0, 60).map(({ id }) => id), recent: true }],
    });
    // The 60 of "town" and the flagged one of "quiet", whose file is kept with it. The post
    // "unused" goes.
    expect(Object.keys(posts.posts)).toHaveLength(61);
    expect(Object.keys(files.files)).toEqual(["file"]);
    // The id "gone" has no post behind it, and yet it stays in the list: the flags are kept as
    // they are, not filtered by what is loaded.
    expect(search.flagged).toEqual(["flagged", "gone"]);
  });

  test("a failed one stays, one that was still being sent does not", async () => {
    const { posts } = (
      await restart([
        ...signedIn,
        ...loadChannel("town", buildPost({ id: "read" })),
        sending(pending("me:1", false)),
        { type: "RECEIVED_POST", data: { ...pending("me:1", true), update_at: 2 } },
        sending(pending("me:2", false)),
        visit("town"),
      ])
    ).entities;
    // Here "me:2" is received without an offline effect, so no sending stands behind it that a
    // restart could turn into a failure. It disappears from the block and from the pending ids.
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
        ...signedIn,
        ...loadChannel("town"),
        ...failing("me:1", "town"),
        ...many.map(sending),
        ...loadChannel("quiet"),
        ...failing("me:2", "quiet"),
        visit("town"),
      ])
    ).entities;
    expect(posts.postsInChannel.town?.[0]?.order[0]).toBe("me:1");
    // The block of "quiet" is dropped like that of any channel not visited, but its failed post
    // must outlive it, as the next check shows.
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
    // The cutoff of 995 is inclusive: post "5" has create_at 1000 - 5 = 995 and stays. Post "50"
    // with 950 goes although it is flagged, so the retention policy outweighs the flag.
    expect(Object.keys(posts.posts)).toEqual(["0", "1", "2", "3", "4", "5"]);
  });
});

// The 2000 profiles make the whole so long that the small changes after it stay below its length.
// This is what makes the later saves append instead of beginning anew.
test("a save writes what has changed, also of many people", async () => {
  const { device, store } = await start();
  const people = Array.from({ length: 2000 }, (_, index) => buildUser({ id: `person ${index}` }));
  store.dispatch({ type: "RECEIVED_PROFILES_LIST", data: people });
  await saveDelay();
  store.dispatch({ type: "ADD_RECENT_EMOJI", emoji: "tada" });
  await saveDelay();

  // The spy still calls the real append, so the change is stored as well and can be read back
  // below.
  const append = vi.spyOn(device.facilities.savedChanges, "append");
  store.dispatch({
    type: "RECEIVED_PROFILES_LIST",
    data: [buildUser({ id: "person 7", nickname: "Seven" })],
  });
  store.dispatch({ type: "typing", data: { id: "town", userId: "ann", now: 1 } });
  await saveDelay();
  const changed = { path: ["entities", "users", "profiles"], values: { "person 7": { nickname: "Seven" } } };
  expect(append).toHaveBeenCalledOnce();
  // Arrays must match in length here, so there is one text with one change in it. The typing
  // record, dispatched just before the save, therefore leaves no trace in the log.
  expect(append.mock.lastCall?.[0].map((text) => JSON.parse(text))).toMatchObject([[changed]]);

  const next = await start(device);
  expect(next.store.getState().entities.users.profiles).toEqual({
    ...keyById(...people),
    "person 7": buildUser({ id: "person 7", nickname: "Seven" }),
  });
});

// Each message takes 120,000 bytes in UTF-8, two for each character, and all 40 take 4.8 million.
// With less than 2,097,152 bytes allowed in a text, at least three are needed.
test("long messages are written in portions that a phone can read back", async () => {
  const { device, store } = await start();
  const messages = Array.from({ length: 40 }, (_, index) =>
    buildPost({ id: `${index}`, create_at: 40 - index, message: "я".repeat(60_000) }),
  );
  for (const record of [...loadChannel("town", ...messages), visit("town")]) {
    store.dispatch(record);
  }
  await saveDelay();
  const { texts } = await device.facilities.savedChanges.read();
  expect(Math.max(...texts.map((text) => Buffer.byteLength(text)))).toBeLessThan(2 ** 21);
  const next = await start(device);
  expect(Object.keys(next.store.getState().entities.posts.posts)).toHaveLength(40);
});

test("a page that is hidden saves at once", async () => {
  const { device, store } = await start();
  store.dispatch({ type: "SET_LAST_UPGRADE_CHECK" });
  device.hide();
  // No time passes here, so the usual 500 ms can't have run out. The save has to come from hiding
  // the page, in the urgent phase, which makes no pauses.
  await vi.advanceTimersByTimeAsync(0);
  const next = await start(device);
  expect(next.store.getState().views.clientUpgrade.lastUpdateCheck).toBeGreaterThan(0);
});

test("the copy does not outgrow the state that it is of", async () => {
  const { device, store } = await start();
  await saveDelay();
  const { length } = device.storage.read();
  for (let time = 0; time < 100; time += 1) {
    store.dispatch({ type: "WEBSOCKET_CLOSED", timestamp: time });
    store.dispatch({ type: "WEBSOCKET_SUCCESS", timestamp: time });
    await saveDelay();
  }
  // Changes are appended until they are longer than the whole, and then a new whole replaces both.
  // The log thus peaks near twice the length of a whole plus one change, which three times the
  // first length leaves room for.
  expect(device.storage.read().length).toBeLessThan(length * 3);
  expect((await start(device)).store.getState().websocket.lastConnectAt).toBe(99);
});

describe("of two open pages", () => {
  const failing = (id: string): ActionRecord => ({
    type: "RECEIVED_NEW_POST",
    data: buildPost({ id, pending_post_id: id, channel_id: "town", failed: true }),
  });

  // The first page saves and is hidden before the second one starts, so the second begins with the
  // same signed-in state and is the page that the user came to last. They share the storage but
  // have separate devices.
  async function openTwo() {
    const first = await start();
    for (const record of signedIn) {
      first.store.dispatch(record);
    }
    await saveDelay();
    first.device.hide();
    return { first, second: await start(createTestDevice(first.device.storage)) };
  }

  // The changes are made on both pages before any time passes, and on different pieces: channel
  // draft, thread draft, emoji and messages. Each is a note of its own, so neither page writes
  // over the other's with an older state.
  test("neither loses what was written on the other", async () => {
    const { first, second } = await openTwo();
    second.store.dispatch({ type: "POST_DRAFT_CHANGED", channelId: "town", draft: "Hello from" });
    second.store.dispatch(failing("me:2"));
    first.store.dispatch({ type: "COMMENT_DRAFT_CHANGED", rootId: "root", draft: "Me, too" });
    first.store.dispatch({ type: "ADD_RECENT_EMOJI", emoji: "tada" });
    first.store.dispatch(failing("me:1"));
    first.device.show();
    await saveDelay();

    for (const { store } of [first, second, await start(createTestDevice(first.device.storage))]) {
      const { views, entities } = store.getState();
      expect(views.channel.drafts.town?.draft).toBe("Hello from");
      expect(views.thread.drafts.root?.draft).toBe("Me, too");
      expect(views.recentEmojis).toEqual(["tada"]);
      // Sorted because the two messages reach the three stores in different orders.
      expect(Object.keys(entities.posts.posts).sort()).toEqual(["me:1", "me:2"]);
    }

    second.store.dispatch({ type: "POST_DRAFT_CHANGED", channelId: "town", draft: "" });
    second.store.dispatch({ type: "POST_REMOVED", data: buildPost({ id: "me:1", channel_id: "town" }) });
    // Nothing is awaited after the dispatches on the second page, so the removal of a note has to
    // reach the first page through its listener at once.
    expect(first.store.getState().views.channel.drafts.town?.draft).toBe("");
    expect(Object.keys(first.store.getState().entities.posts.posts)).toEqual(["me:2"]);
  });

  test("one may take the other for closed and its message for failed, which ends there", async () => {
    const { device, store } = await start();
    signedIn.forEach((record) => void store.dispatch(record));
    await saveDelay();
    const mistaken = createTestDevice(device.storage);
    let mistakes = 0;
    // Reports the other page as gone for the first five calls and then waits forever. Should the
    // pages hand the message back and forth without end, the test fails on the count instead of
    // hanging. It is set before the start because createOwnWork takes the function out of its
    // options when it is called.
    mistaken.facilities.whenNobodyIsAt = async () => {
      mistakes += 1;
      await (mistakes > 5 && new Promise(() => {}));
    };
    const other = await start(mistaken);
    const sending = buildPost({ id: "me:1", pending_post_id: "me:1", channel_id: "town" });
    // An effect that never settles keeps the message in the state of being sent for the whole
    // test.
    const offline = { effect: () => new Promise(() => {}), commit: { type: "do_nothing" } } as const;
    store.dispatch({ type: "RECEIVED_NEW_POST", data: sending, meta: { offline } });
    await saveDelay();
    // One takeover is enough: the second page takes the message in as failed, this comes back to
    // the page that was sending it, and no new work arises from that.
    expect(mistakes).toBe(1);
    for (const { getState } of [store, other.store]) {
      expect(getState().entities.posts.posts).toMatchObject({ "me:1": { failed: true } });
    }
  });

  test("the one that the user came to last saves what is loaded", async () => {
    const { first, second } = await openTwo();
    const load = ({ store }: typeof first, id: string) =>
      store.dispatch({ type: "RECEIVED_CHANNELS", data: [buildChannel({ id })] });
    const getSaved = async () => {
      const { store } = await start(createTestDevice(first.device.storage));
      return Object.keys(store.getState().entities.channels.channels);
    };
    load(second, "second");
    await saveDelay();
    load(first, "first");
    await saveDelay();
    // "first" is missing because its page was hidden when it loaded the channel, and the copy
    // followed the second page.
    expect(await getSaved()).toEqual(["town", "quiet", "second"]);
    first.device.show();
    await saveDelay();
    load(second, "another");
    await saveDelay();
    // Now the copy follows the first page. Its append finds that another page has written since,
    // so it writes its whole state anew, and "second" gives way rather than being merged in.
    expect(await getSaved()).toEqual(["town", "quiet", "first"]);
    // Both are in sight, until one of them is closed.
    first.device.hide();
    // Hands the second page the message that another one was left. It takes the copy over again
    // with all that it has loaded, including "another", which had not been saved while the first
    // page was in charge.
    second.device.receive("left");
    await saveDelay();
    expect(await getSaved()).toEqual(["town", "quiet", "second", "another"]);
  });

  test("one that learns late of the other's logout leaves what is the next user's by now", async () => {
    const { first, second } = await openTwo();
    second.store.dispatch({ type: "LOGOUT_SUCCESS" });
    await saveDelay();
    second.store.dispatch({ type: "RECEIVED_ME", data: buildUser({ id: "next" }) });
    second.store.dispatch({ type: "POST_DRAFT_CHANGED", channelId: "town", draft: "I am new here" });
    await saveDelay();
    // A purge that follows another page's gives the log the end that this page knows of, not a
    // free hand to delete. The next user's copy lies beyond that and must stay.
    first.store.followLogout();
    await saveDelay();
    expect(first.store.getState().entities).toEqual(initialState.entities);
    const { views, entities } = (await start(second.device)).store.getState();
    expect(entities.users.currentUserId).toBe("next");
    expect(views.channel.drafts).toMatchObject({ town: { draft: "I am new here" } });
  });
});

test("what somebody has written waits for their return, until they sign out themselves", async () => {
  const { device, store } = await start();
  // Gives the draft that the user finds on arrival. Advancing by 0 ms is enough, as notes are
  // restored without the save delay.
  const arrive = async (id: string) => {
    store.dispatch({ type: "RECEIVED_ME", data: buildUser({ id }) });
    await vi.advanceTimersByTimeAsync(0);
    return store.getState().views.channel.drafts.town?.draft;
  };
  // LOGOUT_SUCCESS by itself is a session that just ended. With LOGOUT_REQUEST before it the user
  // signs out on purpose, and this alone makes the notes be forgotten.
  const leave = async (...records: ActionRecord[]) => {
    for (const record of [...records, { type: "LOGOUT_SUCCESS" } as const]) {
      store.dispatch(record);
    }
    await saveDelay();
  };
  await arrive("ada");
  store.dispatch({ type: "POST_DRAFT_CHANGED", channelId: "town", draft: "Ada's" });
  await leave();
  // Notes are named by their owner first, so Ada's draft lies in the same storage and is still not
  // given to Bob.
  expect(await arrive("bob")).toBeUndefined();
  store.dispatch({ type: "POST_DRAFT_CHANGED", channelId: "town", draft: "Bob's" });
  await leave({ type: "LOGOUT_REQUEST" });
  expect(device.storage.read()).not.toContain("Bob's");
  // Forgetting Bob's notes goes by the prefix "bob/" and so has not touched hers.
  expect(await arrive("ada")).toBe("Ada's");
});

test("what is written, sent or deleted holds although the page is closed the next moment", async () => {
  const { device, store } = await start();
  for (const record of [...signedIn, ...loadChannel("town", buildPost({ id: "read" }))]) {
    store.dispatch(record);
  }
  await saveDelay();
  // From here on the copy gets no further, so whatever the next page knows of the later changes
  // must come from the notes. The post "read" is in the copy already.
  vi.spyOn(device.facilities.savedChanges, "append").mockReturnValue(new Promise(() => {}));
  const unsent = buildPost({ id: "me:1", pending_post_id: "me:1", channel_id: "town", create_at: 2000 });
  store.dispatch({ type: "RECEIVED_NEW_POST", data: unsent });
  store.dispatch({ type: "RECEIVED_POST", data: { ...unsent, failed: true, update_at: 2 } });
  const onItsWay = { ...unsent, id: "me:2", pending_post_id: "me:2", create_at: 3000 };
  const silence = { effect: () => new Promise(() => {}), commit: () => {} };
  store.dispatch({ type: "RECEIVED_NEW_POST", data: onItsWay, meta: { offline: silence } });
  store.dispatch({ type: "POST_DRAFT_CHANGED", channelId: "town", draft: "Hello" });
  device.hide();
  // Closing ends the work that this page had begun on "me:2", for which another page waits before
  // it takes the message over.
  device.close();

  const next = await start(createTestDevice(device.storage));
  const { entities, views } = next.store.getState();
  expect(entities.posts.postsInChannel.town).toEqual([{ order: ["me:2", "me:1", "read"], recent: true }]);
  // "me:1" had failed before the close. "me:2" was on its way, and since nobody can tell whether
  // it arrived, it comes back as failed too.
  expect([entities.posts.posts["me:1"]?.failed, entities.posts.posts["me:2"]?.failed]).toEqual([true, true]);
  expect(views.channel.drafts.town?.draft).toBe("Hello");

  next.store.dispatch({ type: "POST_REMOVED", data: unsent });
  next.store.dispatch({ type: "POST_REMOVED", data: onItsWay });
  next.store.dispatch({ type: "POST_DRAFT_CHANGED", channelId: "town", draft: "" });
  // Started without advancing the clock after the removals, so the notes have to be gone by then.
  // An emptied draft counts as none and leaves no entry.
  const last = (await start(createTestDevice(device.storage))).store.getState();
  expect(last.entities.posts.postsInChannel.town).toEqual([{ order: ["read"], recent: true }]);
  expect(last.views.channel.drafts).toEqual({});
});

test("what was still being sent comes back behind what had failed before", async () => {
  const { device, store } = await start();
  for (const record of [...signedIn, ...loadChannel("town", buildPost({ id: "read" }))]) {
    store.dispatch(record);
  }
  const sending = vi.spyOn(Vadivi4, "createPost").mockReturnValue(new Promise(() => {}));
  // The clock for the failure starts here, not at the call: "One" fails after 500 ms, while the
  // other calls get a promise that never settles.
  const failure = new Promise<never>((_, reject) => setTimeout(reject, 500, new Error("Out of order")));
  sending.mockReturnValueOnce(failure);
  for (const message of ["One", "Two", "Three"]) {
    // Without this step the faked clock would give all three messages the same time, and their
    // order would prove nothing.
    await vi.advanceTimersByTimeAsync(1);
    store.dispatch(createPost({ channel_id: "town", message }));
  }
  await saveDelay();
  device.close();

  const { entities } = (await start(createTestDevice(device.storage))).store.getState();
  const [block] = entities.posts.postsInChannel.town ?? [];
  const shown = block?.order.map((id) => entities.posts.posts[id]);
  // "One" is kept as a failed message and the other two as work cut short. They come back by
  // different ways and must still end up newest first.
  expect(shown).toMatchObject([{ message: "Three" }, { message: "Two" }, { message: "One" }, { id: "read" }]);
  // The spy sits on an object that the tests of this file share, and afterEach restores just the
  // timers.
  sending.mockRestore();
});

test("a deletion that the server has not heard of is undone by a restart", async () => {
  const { device, store } = await start();
  for (const record of [...signedIn, ...loadChannel("town", buildPost({ id: "read", create_at: 1000 }))]) {
    store.dispatch(record);
  }
  device.setOnline(false);
  store.dispatch(deletePost(store.getState().entities.posts.posts.read ?? expect.fail("not loaded")));
  expect(store.getState().entities.posts.posts.read?.state).toBe("DELETED");
  await saveDelay();
  const { entities, views } = (await start(createTestDevice(device.storage))).store.getState();
  expect(entities.posts.posts.read?.state).toBeUndefined();
  // The time of the last load is set back before the post's create_at of 1000, so that a load of
  // what came since then covers the post again.
  expect(views.channel.lastGetPosts.town?.time).toBeLessThan(1000);
});

test("what can't be read stops neither the app nor the saving", async () => {
  const { device } = await start();
  await saveDelay();
  // No text here is a bare number, so findWhole gives -1 and reading begins at index 0. The lone
  // brace then fails to parse, and restore reports this and goes on with an empty copy.
  await device.facilities.savedChanges.replace(["{"]);
  // The name is made of owner, kind and id, so this note is not read until "me" has signed in
  // below.
  await device.facilities.notes.write("me/channelText/town", "{");
  const { store } = await start(device);
  expect(store.getState().views.root.hydrationComplete).toBe(true);
  store.dispatch({ type: "RECEIVED_ME", data: buildUser({ id: "me" }) });
  await saveDelay();
  // One failure is from the copy and one from the note. After the second, restoring still counts
  // as done, or the draft below would not be saved.
  expect(device.failures).toHaveLength(2);
  store.dispatch({ type: "POST_DRAFT_CHANGED", channelId: "town", draft: "Hello" });
  expect(device.storage.read()).toContain("Hello");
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
  // Brings the clock to 1499 ms after the request, so the restart falls somewhere after the first
  // 499 ms and happens once.
  await saveDelay();
  expect(onRestart).toHaveBeenCalledOnce();
  AppEventEmitter.off("RESTART_APP", onRestart);

  const next = await start(device);
  // The running store and one started anew must agree: the reset reaches the state as well as the
  // copy, and both keep the token, the credentials, the server version and the errors.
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
      ({ facilities: { savedChanges } }) => {
        // Taken before the spy replaces it, so that the delayed version can still call the real
        // one.
        const { append } = savedChanges;
        // The save begins at 500 ms and its append ends at about 1200 ms, while the logout comes
        // at 600 ms. The purge has to wait for it, or the late append would land behind the
        // deletion.
        vi.spyOn(savedChanges, "append").mockImplementationOnce(async (...given) => {
          await new Promise((resolve) => setTimeout(resolve, 700));
          return append(...given);
        });
      },
    ],
    [
      "when the copy can't be deleted at first",
      ({ facilities: { savedChanges } }) => {
        // The purge reports the error and resets the state all the same. The save after it then
        // replaces the old copy, as the rejection applies to the first call alone.
        vi.spyOn(savedChanges, "replace").mockRejectedValueOnce(new Error("Storage is busy"));
      },
    ],
    [
      "when the storage does not answer",
      ({ facilities: { savedChanges } }) => {
        // The purge gives up waiting after 3000 ms and resets the state. The next save does not
        // wait for the hanging deletion and writes over the copy.
        vi.spyOn(savedChanges, "replace").mockReturnValueOnce(new Promise(() => {}));
      },
    ],
  ])("%s", async (_what, disturb) => {
    const { device, store } = await start();
    // The first save writes a whole. Only then does the save of the signed-in state go through
    // append, which the first case delays, and leave replace to the purge, which the other two
    // disturb.
    await saveDelay();
    for (const record of signedIn) {
      store.dispatch(record);
    }
    disturb(device);
    await vi.advanceTimersByTimeAsync(600);
    store.dispatch({ type: "LOGOUT_REQUEST" });
    store.dispatch({ type: "LOGOUT_SUCCESS" });
    // Covers the longest case: 3000 ms of waiting for the storage, then 500 ms until the save that
    // replaces the copy.
    await vi.advanceTimersByTimeAsync(5000);
    expect(device.storage.read()).not.toContain("ann@");
    // The draft is kept as a note apart from the copy, so deleting the copy is not enough: the
    // logout request must have removed the note too.
    expect(device.storage.read()).not.toContain("Hel");
    expect(store.getState().entities).toEqual(initialState.entities);
  });
});
