/*
 * Describes the posts reducer by its results: actions are folded into a state, and the posts, the
 * channel's blocks, the threads and the other slices are compared with what is expected. Small
 * builders make posts named after their time and the pairs of actions that a loaded page brings.
 * The groups follow a post through its life: sent from here, placed in the channel's history, then
 * edited, deleted or removed. The last tests cover threads, message history, unchanged state and
 * logout.
 */
import { describe, expect, test } from "vitest";
import type { PostBlock, PostRecord, PostsState } from "@/model/types/posts";
import { postsReducer } from "@/state/reducers/entities/posts";
import { buildPost } from "@/state/seed_state";
import type { ActionRecord } from "@/state/types/actions";

const CHANNEL = "town";
/**
 * Serves both as the id of the post while it is unsent and as the pending_post_id by which the
 * server's copy refers to it.
 */
const PENDING = "me:400";

/**
 * Both times are equal unless the fields say otherwise, so a copy made with the same time is no
 * newer than the held one.
 */
const post = (id: string, createAt: number, fields?: Partial<PostRecord>) =>
  buildPost({ id, create_at: createAt, update_at: createAt, channel_id: CHANNEL, ...fields });

/** A page of posts named after the time they were created at. */
function page(...times: (number | PostRecord)[]) {
  // Numbers are a short form: page(300, 200) holds the posts "300" and "200" in that order.
  // Arguments are given newest first, as in a channel's order.
  const posts = times.map((time) => (typeof time === "number" ? post(`${time}`, time) : time));
  return {
    order: posts.map(({ id }) => id),
    posts: Object.fromEntries(posts.map((item) => [item.id, item])),
  };
}

type Page = ReturnType<typeof page>;

const received = (data: Page): ActionRecord => ({ type: "RECEIVED_POSTS", data });

/**
 * The posts themselves come first, then the action that places their ids in the channel, both with
 * the same page. The flag tells whether the page reaches up to the newest post.
 */
const loaded = (data: Page, recent = true): ActionRecord[] => [
  received(data),
  { type: "RECEIVED_POSTS_IN_CHANNEL", channelId: CHANNEL, data, recent },
];
/**
 * The anchor is the held post that the page comes before in time, so the ids end up behind it in
 * the order.
 */
const before = (data: Page, beforePostId: string): ActionRecord[] => [
  received(data),
  { type: "RECEIVED_POSTS_BEFORE", channelId: CHANNEL, data, beforePostId },
];
/**
 * The page may reach into a newer block that is already held, which is how a gap gets closed.
 */
const after = (data: Page, afterPostId: string): ActionRecord[] => [
  received(data),
  { type: "RECEIVED_POSTS_AFTER", channelId: CHANNEL, data, afterPostId },
];
/**
 * Has neither an anchor nor a flag, as an update concerns whatever came after the posts held.
 */
const since = (data: Page): ActionRecord[] => [
  received(data),
  { type: "RECEIVED_POSTS_SINCE", channelId: CHANNEL, data },
];
/**
 * A live event, which may come from anybody.
 */
const arrived = (data: PostRecord): ActionRecord => ({ type: "RECEIVED_NEW_POST", data });
/**
 * The answer to a request, or a changed copy of a post.
 */
const answered = (data: PostRecord): ActionRecord => ({ type: "RECEIVED_POST", data });

function fold(records: ActionRecord[], state?: PostsState): PostsState {
  // Without records and without a state, reduce gives undefined, and the reducer is then asked for
  // its initial state.
  return (
    records.reduce<PostsState | undefined>(postsReducer, state) ?? postsReducer(state, { type: "do_nothing" })
  );
}

const recent = (...order: string[]): PostBlock => ({ order, recent: true });
const older = (...order: string[]): PostBlock => ({ order, recent: false });

/**
 * The same post in three forms: as shown before the server knows it, as stored under its real id
 * with a later time, and as marked failed. The failed copy is newer by 1, as otherwise it would be
 * ignored.
 */
const shown = post(PENDING, 400, { pending_post_id: PENDING });
const stored = post("real", 405, { pending_post_id: PENDING });
const failed = { ...shown, update_at: 401, failed: true };

describe("a post sent from here", () => {
  const start = loaded(page(300, 200));

  // Columns are the title, the actions after the post is shown, the expected order and the ids
  // still pending. While pending, the post stays ahead of a newer 500; once failed it is no longer
  // pending and 500 goes before it. A failed copy of age 399 is older than the held 400 and
  // changes nothing.
  test.each<[string, ActionRecord[], string[], string[]]>([
    ["is shown at once", [], [PENDING, "300", "200"], [PENDING]],
    [
      "is replaced in its place",
      [arrived(post("500", 500)), answered(stored)],
      ["500", "real", "300", "200"],
      [],
    ],
    [
      "is replaced once when its live event comes first",
      [arrived(stored), answered(stored)],
      ["real", "300", "200"],
      [],
    ],
    [
      "is replaced once when a loaded page has it first",
      [...loaded(page(stored, 300, 200)), answered(stored)],
      ["real", "300", "200"],
      [],
    ],
    [
      "is replaced once when an update has it first",
      [...since(page(stored)), answered(stored)],
      ["real", "300", "200"],
      [],
    ],
    [
      "survives a page that does not have it yet",
      loaded(page(350, 300, 200)),
      [PENDING, "350", "300", "200"],
      [PENDING],
    ],
    ["stays last while others write", [arrived(post("500", 500))], [PENDING, "500", "300", "200"], [PENDING]],
    [
      "keeps its place when it failed",
      [answered(failed), arrived(post("500", 500))],
      ["500", PENDING, "300", "200"],
      [],
    ],
    [
      "is not given up when an older copy comes that failed",
      [answered({ ...failed, update_at: 399 })],
      [PENDING, "300", "200"],
      [PENDING],
    ],
    ["goes when it was refused", [{ type: "POST_REMOVED", data: shown }], ["300", "200"], []],
  ])("%s", (_what, records, order, pending) => {
    const state = fold([...start, arrived(shown), ...records]);
    // Comparing the whole list also proves that there is one block and that the id is not listed
    // twice.
    expect(state.postsInChannel[CHANNEL]).toEqual([recent(...order)]);
    // The table must hold just the posts in the order, so nothing stays behind under the temporary
    // id. Sorting makes the order of the keys irrelevant.
    expect(Object.keys(state.posts).sort()).toEqual([...order].sort());
    expect(state.pendingPostIds).toEqual(pending);
  });

  test("gives way to nobody else's post, nor does any other", () => {
    const reply = post("reply", 390, { root_id: "300" });
    const state = fold([...start, arrived(reply), arrived(shown)]);
    // Another user's post names in turn the unsent post, a reply and a loaded post as the one it
    // replaces. Each claim comes as a live event, as an answer and within a page, which makes nine
    // actions for the same id.
    const hostile = [PENDING, "reply", "200"].flatMap((pending_post_id) => {
      const sent = post("sent", 100, { user_id: "eve", root_id: "300", pending_post_id });
      return [arrived(sent), answered(sent), received(page(sent))];
    });
    const after = fold(hostile, state);
    // Allows for the added post but demands that the earlier ones are unchanged.
    expect(after.posts).toMatchObject(state.posts);
    // The other user's post is taken in as an ordinary one: created at 100, it comes last, and it
    // is listed once in spite of the repeats.
    expect(after.postsInChannel[CHANNEL]).toEqual([recent(PENDING, "reply", "300", "200", "sent")]);
    expect(after.postsInThread).toEqual({ "300": ["reply", "sent"] });
    expect(after.pendingPostIds).toEqual([PENDING]);
  });

  test("that failed is not lost behind a gap when much was missed meanwhile", () => {
    // The page 900 to 800 does not reach down to 300, so the older block is given up. The failed
    // post exists only here and could not be loaded again, so it moves into the new block.
    const state = fold([...start, arrived(shown), answered(failed), ...loaded(page(900, 800))]);
    expect(state.postsInChannel[CHANNEL]).toEqual([recent("900", "800", PENDING)]);
  });
});

describe("a channel's history", () => {
  // An undefined result means never loaded, an empty list means loaded and found empty. In the
  // overlap row, 85 to 70 and 100 to 80 share the time from 85 to 80 and become one block, while
  // 60 to 50 lies below 70 and stays apart. In the gap row the live 900 is newer than the page and
  // is kept, but 200 and 100 go, as what lies between them and 800 is unknown.
  test.each<[string, ActionRecord[], PostBlock[] | undefined]>([
    ["is unknown until it is loaded", [arrived(post("500", 500))], undefined],
    ["is empty when the server has none", loaded(page()), []],
    ["starts with the first post", [...loaded(page()), arrived(post("500", 500))], [recent("500")]],
    [
      "takes no new post into an older stretch",
      [...loaded(page(200), false), arrived(post("500", 500))],
      [older("200")],
    ],
    [
      "joins stretches that overlap",
      [...loaded(page(60, 50), false), ...loaded(page(85, 70), false), ...loaded(page(100, 90, 80))],
      [recent("100", "90", "85", "80", "70"), older("60", "50")],
    ],
    [
      "joins stretches that meet at one moment",
      [...loaded(page(post("a", 80), 70), false), ...loaded(page(100, post("b", 80)))],
      [recent("100", "b", "a", "70")],
    ],
    [
      "joins stretches although a post was sent later than it was written",
      [
        ...loaded(page(300)),
        arrived(shown),
        arrived(post("500", 500)),
        answered({ ...stored, create_at: 600, update_at: 600 }),
        ...loaded(page({ ...stored, create_at: 600, update_at: 600 }), false),
      ],
      [recent("real", "500", "300")],
    ],
    [
      "ends at a gap, also at one that a live post has come over",
      [...loaded(page(200, 100)), arrived(post("900", 900)), ...loaded(page(850, 800))],
      [recent("900", "850", "800")],
    ],
    [
      "grows by an older page",
      [...loaded(page(300, 200)), ...before(page(100), "200")],
      [recent("300", "200", "100")],
    ],
    [
      "grows by a newer page until the gap is closed",
      [...loaded(page(300)), ...loaded(page(100), false), ...after(page(300, 200), "100")],
      [recent("300", "200", "100")],
    ],
    [
      "ignores what is older than the loaded stretch",
      [...loaded(page(300, 200)), ...since(page(500, 300, 100))],
      [recent("500", "300", "200")],
    ],
    [
      "keeps an unsent post first in an update",
      [...loaded(page(300)), arrived(shown), ...since(page(500))],
      [recent(PENDING, "500", "300")],
    ],
    [
      "joins a reloaded page although an old failed post comes first",
      [
        ...loaded(page(900, 800)),
        arrived(shown),
        answered(failed),
        ...since(page(950)),
        ...loaded(page(960, 950, 900)),
      ],
      [recent("960", "950", "900", "800", PENDING)],
    ],
    [
      "leaves out a post that was deleted before it was ever held",
      loaded(page(300, post("gone", 250, { delete_at: 260 }), 200)),
      [recent("300", "200")],
    ],
  ])("%s", (_what, records, blocks) => {
    // The order of the blocks counts as well: the newest comes first.
    expect(fold(records).postsInChannel[CHANNEL]).toEqual(blocks);
  });
});

describe("a post that is held", () => {
  const reply = post("reply", 210, { root_id: "200" });
  // The root has a file and reactions so that a stub can be seen to lose them. Its reply at 210
  // stands between 300 and 200.
  const start = fold([
    ...loaded(page(300, reply, post("200", 200, { file_ids: ["file"], has_reactions: true }))),
  ]);
  // What a deleted post is left with; its id and its times stay.
  const stub = { state: "DELETED", file_ids: [], has_reactions: false };

  // Only a greater update_at lets a copy in: 201 replaces the held 200, while 200 and 100 leave
  // the message as it was.
  test.each<[string, Partial<PostRecord>, string]>([
    ["an older copy", { update_at: 100, message: "old" }, ""],
    ["a copy of the same age", { update_at: 200, message: "same" }, ""],
    ["a newer copy", { update_at: 201, message: "new" }, "new"],
  ])("meets %s", (_what, fields, message) => {
    expect(fold([answered(post("200", 200, fields))], start).posts["200"]?.message).toBe(message);
  });

  test("leaves a stub and loses its replies when it is deleted here", () => {
    // The action's copy has neither file nor reactions, so the expected stub does not depend on
    // them.
    const state = fold([{ type: "POST_DELETED", data: post("200", 200) }], start);
    expect(state.posts).toEqual({
      "300": post("300", 300),
      "200": post("200", 200, stub as Partial<PostRecord>),
    });
    // The stub keeps its place in the channel, while the reply leaves the order, the posts and the
    // thread.
    expect(state.postsInChannel[CHANNEL]).toEqual([recent("300", "200")]);
    expect(state.postsInThread).toEqual({});
  });

  test("keeps what the user answers to it when it is deleted, and takes no more of what others do", () => {
    // The user's own unsent reply to the post that gets deleted.
    const mine = { ...shown, root_id: "200" };
    const deleted: ActionRecord = { type: "POST_DELETED", data: post("200", 200) };
    const others = post("late", 500, { root_id: "200" });
    // The result must not depend on whether the user answered before or after the deletion. In
    // both orders the other user's reply comes last, when the root is already a stub.
    for (const records of [
      [arrived(mine), deleted, arrived(others)],
      [deleted, arrived(mine), arrived(others)],
    ]) {
      const state = fold(records, start);
      expect(state.postsInChannel[CHANNEL]).toEqual([recent(PENDING, "300", "200")]);
      // The late reply is missing here too, so it is refused altogether and not just left out of
      // the lists.
      expect(Object.keys(state.posts).sort()).toEqual(["200", "300", PENDING]);
      expect(state.postsInThread).toEqual({ "200": [PENDING] });
    }
  });

  test("leaves a stub and keeps its replies when the server reports it deleted", () => {
    // Here the deletion comes as a newer copy with delete_at set. The post becomes a stub in the
    // same way, but unlike with POST_DELETED its replies stay.
    const state = fold([answered(post("200", 200, { update_at: 250, delete_at: 250 }))], start);
    expect(state.posts["200"]).toMatchObject(stub);
    expect(state.posts.reply).toEqual(reply);
  });

  test("takes its replies along when it is removed", () => {
    // Unlike a deletion, a removal leaves no stub, so the root and its reply both vanish from the
    // order.
    const state = fold([{ type: "POST_REMOVED", data: post("200", 200) }], start);
    expect(Object.keys(state.posts)).toEqual(["300"]);
    expect(state.postsInChannel[CHANNEL]).toEqual([recent("300")]);
    const emptied = fold([{ type: "POST_REMOVED", data: post("300", 300) }], state);
    // Once the last post goes, the empty block goes with it, yet the channel stays known as
    // loaded.
    expect(emptied.postsInChannel).toEqual({ [CHANNEL]: [] });
  });

  // Columns are whether archived channels are shown, how many posts are left and whether the
  // channel's lists remain. The 3 are the posts "300", "reply" and "200".
  test.each<[boolean, number, boolean]>([
    [false, 0, false],
    [true, 3, true],
  ])(
    "when its channel is left and archived channels are shown: %s",
    (viewArchivedChannels, posts, isLoaded) => {
      const state = fold([{ type: "LEAVE_CHANNEL", data: { id: CHANNEL, viewArchivedChannels } }], start);
      expect(Object.keys(state.posts)).toHaveLength(posts);
      expect(CHANNEL in state.postsInChannel).toBe(isLoaded);
      expect("200" in state.postsInThread).toBe(isLoaded);
    },
  );
});

test("a post's reactions, files, emojis and link previews live in slices of their own", () => {
  // The same reaction is sent twice below and must be held once, as its key is made of the user
  // and the emoji.
  const heart = { user_id: "me", post_id: "300", emoji_name: "heart" };
  const images = { "https://a/b.png": { width: 1, height: 1 } };
  const preview = { title: "A page" };
  const metadata = {
    images,
    emojis: [],
    files: [],
    reactions: [heart, heart, { ...heart, emoji_name: "tada" }],
    embeds: [
      { type: "opengraph", url: "https://a", data: preview },
      { type: "image", url: "https://a/b.png" },
    ],
  };
  const state = fold(loaded(page(post("300", 300, { metadata }))));
  // Reactions, emojis and files are taken out, and the link preview loses its data but keeps its
  // url, which leads to the entry in openGraph. Images stay with the post.
  expect(state.posts["300"]?.metadata).toEqual({
    images,
    embeds: [
      { type: "opengraph", url: "https://a" },
      { type: "image", url: "https://a/b.png" },
    ],
  });
  expect(state.openGraph).toEqual({ "https://a": preview });
  expect(Object.keys(state.reactions["300"] ?? {})).toEqual(["me-heart", "me-tada"]);

  // A copy that says nothing about reactions leaves them alone, down to the same object. An
  // explicitly empty list clears them. The times 301 and 302 make each copy newer than the held
  // post, as it would be ignored otherwise.
  const silent = fold([answered(post("300", 300, { update_at: 301 }))], state);
  expect(silent.reactions).toBe(state.reactions);
  const cleared = fold([answered(post("300", 300, { update_at: 302, metadata: { reactions: [] } }))], state);
  expect(cleared.reactions).toEqual({ "300": {} });
});

test("the replies of a thread are listed once, in order of arrival", () => {
  // All replies share one time, so only the order of arrival can decide their places.
  const reply = (id: string, fields?: Partial<PostRecord>) => post(id, 1, { root_id: "root", ...fields });
  // The page also has the root and a post outside the thread, neither of which may be listed as a
  // reply.
  const thread = page(post("root", 1), reply("first"), reply("third"), post("other", 1));
  const start = fold([arrived(reply("first")), arrived(reply(PENDING, { pending_post_id: PENDING }))]);
  const state = fold(
    [
      arrived(reply("second")),
      arrived(reply("real", { pending_post_id: PENDING })),
      answered(reply("real", { pending_post_id: PENDING })),
      received(thread),
      { type: "RECEIVED_POSTS_IN_THREAD", rootId: "root", data: thread },
    ],
    start,
  );
  // The unsent reply came before "second", but its stored copy is listed after it: the temporary
  // id is dropped and the real one is added at the end. The answer and the page then repeat known
  // ids, and only "third" is new.
  expect(state.postsInThread).toEqual({ root: ["first", "second", "real", "third"] });
  // A deleted reply remains in the thread as a stub, so the list is the same object. A removed one
  // leaves it, and 4 become 3.
  expect(fold([{ type: "POST_DELETED", data: reply("second") }], state).postsInThread).toBe(
    state.postsInThread,
  );
  expect(fold([{ type: "POST_REMOVED", data: reply("second") }], state).postsInThread.root).toHaveLength(3);
});

test("sent messages can be called back, the newest hundred of them", () => {
  // The messages are "0" to "100", one more than are kept, so "0" falls out and "1" becomes the
  // first.
  const said = Array.from(
    { length: 101 },
    (_, index): ActionRecord => ({ type: "ADD_MESSAGE_INTO_HISTORY", data: `${index}` }),
  );
  const full = fold(said).messagesHistory;
  expect(full.messages).toHaveLength(100);
  expect(full.messages[0]).toBe("1");
  // An index of 100 lies one past the last message, where nothing has been called back yet. Posts
  // and comments have an index each.
  expect(full.index).toEqual({ post: 100, comment: 100 });

  const move = (direction: "BACK" | "FORWARD", times: number) =>
    Array.from(
      { length: times },
      (): ActionRecord => ({ type: `MOVE_HISTORY_INDEX_${direction}`, data: "post" }),
    );
  // Going back 102 steps from 100 stops at 0, and the index for comments does not move.
  expect(fold([...said, ...move("BACK", 102)]).messagesHistory.index).toEqual({ post: 0, comment: 100 });
  // One step back gives 99, and three steps forward stop at 100.
  expect(fold([...said, ...move("BACK", 1), ...move("FORWARD", 3)]).messagesHistory.index.post).toBe(100);
});

test("a record that brings nothing new returns the very same state", () => {
  const full = page(
    300,
    post("200", 200, { metadata: { reactions: [{ user_id: "me", post_id: "200", emoji_name: "heart" }] } }),
  );
  // Each record repeats something known or names something that is not held. Since listeners
  // compare by reference, a new object with equal contents would count as a change.
  const records: ActionRecord[] = [
    ...loaded(full),
    ...since(page(300)),
    arrived(post("300", 300)),
    { type: "REACTION_DELETED", data: { user_id: "me", post_id: "200", emoji_name: "tada" } },
    { type: "POST_DELETED", data: post("unknown", 1) },
    { type: "POST_REMOVED", data: post("unknown", 1) },
    { type: "LEAVE_CHANNEL", data: { id: "unknown" } },
    { type: "MOVE_HISTORY_INDEX_FORWARD", data: "post" },
  ];
  // The index is reset beforehand, so the step forward among the records starts from the end and
  // has nowhere to go.
  const state = fold([...loaded(full), { type: "RESET_HISTORY_INDEX", data: "post" }]);
  for (const record of records) {
    // Every record is applied to the same state, not to the result of the one before, and its type
    // is shown if the check fails.
    expect(postsReducer(state, record), record.type).toBe(state);
  }
});

test("a logout leaves nothing of what was read or written", () => {
  const state = fold([
    ...loaded(page(300)),
    { type: "ADD_MESSAGE_INTO_HISTORY", data: "secret" },
    { type: "REDIRECT_LOCATION_FAILURE", data: { url: "https://a" } },
    { type: "RECEIVED_POST_SELECTED", data: "300" },
    { type: "LOGOUT_SUCCESS" },
  ]);
  const fresh = fold([]);
  // Only the expanded links outlive the logout. A redirect that could not be resolved is held as
  // the url pointing to itself.
  expect(state).toEqual({ ...fresh, expandedURLs: { "https://a": "https://a" } });
});
