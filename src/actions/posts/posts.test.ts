/*
 * Runs the post actions against a test server and compares what the channel shows with what the
 * server was asked or holds. Messages go through the offline outbox, so most tests write
 * something, steer the next answers by delaying, cutting or refusing them, and wait for the outbox
 * to empty before they look. The helpers share one session and the current channel id. A second
 * client, called the phone, stands for the same person on another device or reads the server's
 * copy.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { handleEvent } from "@/actions/live/live_events";
import { handleNewPost } from "@/actions/live/live_posts";
import * as actions from "@/actions/posts/posts";
import { addReaction, removeReaction } from "@/actions/posts/reactions";
import { getPosts } from "@/actions/posts/received_posts";
import { isPostFlagged } from "@/model/posts/post_utils";
import type { FileInfoRecord } from "@/model/types/files";
import type { PostRecord } from "@/model/types/posts";
import { getPostIdsInChannel } from "@/selectors/posts";
import { startTestTeam } from "@/testing/test_team";
import { createPostImmediately } from "@/unused/actions/posts";
import { DEMO_USER } from "../../../server/seed/demo";

const session = await startTestTeam();
const SENDING = { method: "POST", path: "/posts" } as const;

let channelId = "";
// Set anew for each test, because one of them switches to another channel and the helpers below
// read this variable.
beforeEach(() => {
  channelId = session.getChannel("general").id;
});

/** The posts of the channel, newest first. */
const getShown = () =>
  (getPostIdsInChannel(session.store.getState(), channelId) ?? []).flatMap(
    (id) => session.entities.posts.posts[id] ?? [],
  );
/**
 * Matches a part of the message and takes the newest hit. Without one it fails the test, so
 * callers never get undefined.
 */
const findPost = (message: string): PostRecord =>
  getShown().find((post) => post.message.includes(message)) ?? expect.fail(`"${message}" is not shown`);
/**
 * Resolves once the message is queued, not once it is sent. Tests that need the server's copy must
 * settle first.
 */
const write = (message: string) => session.run(actions.createPost({ channel_id: channelId, message }));
/**
 * Covers only what is in the outbox. Requests that start when an entry ends, such as a reload
 * after a refusal, need a wait of their own.
 */
const settle = () => vi.waitFor(() => expect(session.store.getState().offline.outbox).toEqual([]));
const reload = () => session.run(getPosts(channelId));

interface Course {
  /** The server has the message from an earlier try. */
  isStored?: boolean;
  /**
   * The app's own attempt is cut off and ends in the rollback of createPost, even if the server
   * has the message.
   */
  isAnswerLost?: boolean;
  /**
   * Skips the load before the message is written, so the channel's first page has to merge with a
   * message that is already there.
   */
  isFirstLoad?: boolean;
  /** Some servers leave the pending ids out of pages. */
  hidePendingIds?: boolean;
  /**
   * The arrivals are awaited one after another in just this order.
   */
  order: ("answer" | "event" | "page")[];
}

test.each<[string, Course]>([
  ["its live event comes last", { order: ["answer", "event"] }],
  ["its live event comes first", { isStored: true, order: ["event", "answer"] }],
  ["a page of the channel has it first", { isStored: true, order: ["page", "answer", "event"] }],
  [
    "its live event replaces a lost answer",
    { isStored: true, isAnswerLost: true, order: ["event", "answer"] },
  ],
  ["it had seemed to fail", { isStored: true, isAnswerLost: true, order: ["answer", "event"] }],
  [
    "a page has it under another name",
    { isStored: true, hidePendingIds: true, order: ["page", "answer", "page"] },
  ],
  ["the channel is loaded meanwhile", { isFirstLoad: true, order: ["page", "answer"] }],
  ["the channel is loaded afterwards", { isFirstLoad: true, order: ["answer", "page"] }],
])("a message is shown once when %s", async (_case, { order, ...course }) => {
  if (!course.isFirstLoad) {
    await reload();
  }
  const phone = await session.meet(DEMO_USER);
  await phone.connect();
  // The pending id is given here, so that the phone's copy and the app's carry the same one and
  // can be known as one message.
  const post = { channel_id: channelId, message: "Ahoy", pending_post_id: `${phone.userId}:1` };
  if (course.isStored) {
    await phone.send("POST", "/posts", post);
  }

  await session.server.setQuirks({ hidePendingIds: course.hidePendingIds });
  // Holds the answer back long enough for an event or a page to overtake it.
  await session.server.delayNext(SENDING, 100);
  if (course.isAnswerLost) {
    await session.server.cutNext(SENDING);
  }
  await session.run(actions.createPost(post));
  const steps = {
    answer: settle,
    event: async () => session.store.dispatch(handleEvent(await phone.hear("posted"))),
    page: reload,
  };
  for (const step of order) {
    await steps[step]();
  }

  expect(getShown().filter(({ message }) => message === "Ahoy")).toHaveLength(1);
  // A pending post has its pending id as its id, so a different id shows that the server's copy
  // has taken over.
  expect(findPost("Ahoy").id).not.toBe(post.pending_post_id);
  // Guards against a list that shows the message once only because it has lost the channel's other
  // posts.
  expect(getShown().length).toBeGreaterThan(10);
});

test("what is written offline fails visibly and, tried again, goes out as the newest message", async () => {
  const form = new FormData();
  form.append("files", new Blob(["low tide at six"]), "tides.txt");
  form.append("channel_id", channelId);
  const phone = await session.meet(DEMO_USER);
  const { file_infos: files } = (await phone.send<{ file_infos: FileInfoRecord[] }>("POST", "/files", form))
    .body;

  session.device.setOnline(false);
  // Without a network the request fails, and with no retries allowed the rollback marks the post
  // as failed instead of leaving it queued.
  await session.run(actions.createPost({ channel_id: channelId, message: "Ahoy" }, files));
  session.device.setOnline(true);
  await reload();
  const failed = findPost("Ahoy");
  // The failed post still goes by its pending id, which is what a second try is recognised by.
  expect(failed).toMatchObject({ failed: true, id: failed.pending_post_id });

  const others = await session.server.postAs("tomasokafor", "general", "Meanwhile");
  session.store.dispatch(handleNewPost(others, {}));
  // No files are passed this time: createPost finds them in the store by the post's file ids. The
  // second call returns early, since the first has made the same id a sending one.
  session.run(actions.createPost(failed));
  session.run(actions.createPost(failed));
  await settle();

  expect(
    getShown()
      .map(({ message }) => message)
      .slice(0, 2),
  ).toEqual(["Ahoy", "Meanwhile"]);
  const sent = findPost("Ahoy");
  expect(sent).toMatchObject({ file_ids: files.map(({ id }) => id), pending_post_id: failed.id });
  expect(sent.failed).toBeFalsy();
  // The files were held under the pending id and must be found under the server's id as well.
  expect(session.entities.files.fileIdsByPostId[sent.id]).toEqual(sent.file_ids);
  // The offline attempt never reached the server and the doubled call queued nothing, which leaves
  // one request.
  expect(await session.server.requests(SENDING)).toHaveLength(1);
});

// Only the last id is among the final refusals, after which the rollback removes the post. The
// others keep it, marked as failed.
test.each([
  ["stays for another try", "api.context.limit.app_error", 1],
  ["stays when its thread is gone", "api.post.create_post.root_id.app_error", 1],
  ["goes where only few may write", "api.post.create_post.plaza_read_only", 0],
])("a refused message %s", async (_what, id, left) => {
  await reload();
  await session.server.failNext(SENDING, { status: 400, id });
  await write("Ahoy");
  await settle();
  expect(getShown().filter(({ failed }) => failed)).toHaveLength(left);
  // The error is recorded before the rollback decides about the post, so it is there in all three
  // cases.
  expect(session.store.getState().requests.posts.createPost.error).toMatchObject({ server_error_id: id });
});

test.each([
  ["an open channel", true],
  ["a channel that is still loading", false],
])("messages that fail together stay in order in %s", async (_where, isLoaded) => {
  await (isLoaded && reload());
  const messages = ["One", "Two", "Three", "Four"];
  await session.server.cutNext(SENDING);
  // The first request hangs, so the other three are queued behind it before anything fails.
  await session.server.delayNext(SENDING, 100);
  for (const [index, message] of messages.entries()) {
    // Ids made from the clock could be equal for messages written within one millisecond, and the
    // later one would then be dropped as already sending.
    const pending_post_id = `${session.entities.users.currentUserId}:${index}`;
    await session.run(actions.createPost({ channel_id: channelId, message, pending_post_id }));
  }
  session.device.setOnline(false);
  await settle();
  session.device.setOnline(true);
  await reload();
  const failed = getShown().filter((post) => post.failed);
  // Shown is newest first, hence the reversal. Each failure gives its post a new time and moves
  // the waiting ones behind it: if the first fails at 50 while the next two stand at 20 and 30,
  // they move to 51 and 52.
  expect(failed.map(({ message }) => message).reverse()).toEqual(messages);
});

test("what is done with failed messages holds, whatever the server still has to answer", async () => {
  await reload();
  await session.server.failNext({ ...SENDING, times: 2 });
  await session.server.delayNext({ method: "GET", path: "/channels/*/posts" }, 200);
  // Not awaited yet: this page is asked for before the messages are written and answered late, so
  // it knows nothing of what happens to them.
  const page = reload();
  for (const message of ["Ahoy", "Better not"]) {
    await write(message);
    await settle();
  }
  // Keeps this message under way while the failed one is queued again behind it.
  await session.server.delayNext(SENDING, 400);
  await write("Before it");
  await session.run(actions.createPost(findPost("Ahoy")));
  session.store.dispatch(actions.removePost(findPost("Better not")));
  await page;
  await settle();
  // The message that was tried again must end up above the one written after its first failure.
  const [last, secondLast, ...others] = getShown();
  expect([last, secondLast]).toMatchObject([{ message: "Ahoy" }, { message: "Before it" }]);
  expect(last?.id).not.toBe(last?.pending_post_id);
  expect(others.map(({ message }) => message)).not.toContain("Better not");
});

test("a message that is deleted while it waits is never sent", async () => {
  await reload();
  await session.server.delayNext(SENDING, 100);
  await write("Before it");
  // Once the first request has arrived, the next message is sure to be waiting behind it and can
  // still be taken back.
  await vi.waitFor(async () => expect(await session.server.requests(SENDING)).toHaveLength(1));
  await write("Better not");
  session.store.dispatch(actions.removePost(findPost("Better not")));
  await settle();
  // The queued effect checks whether its post is still being sent, and for a removed one it makes
  // no request.
  expect(await session.server.requests(SENDING)).toMatchObject([{ body: { message: "Before it" } }]);
  expect(getShown().filter(({ message }) => message === "Better not")).toEqual([]);
});

test("who waits for an answer learns whether the message has gone out", async () => {
  await reload();
  const send = () =>
    session.store.dispatch(createPostImmediately({ channel_id: channelId, message: "Ahoy" }));
  await session.server.cutNext(SENDING);
  // The failure comes back as a value; the promise doesn't reject.
  expect(await send()).toEqual({ error: expect.any(Error) });
  expect(getShown()[0]?.message).not.toBe("Ahoy");
  const { data: sent } = await send();
  expect(getShown()[0]).toMatchObject({ id: sent?.id, message: "Ahoy" });
});

test("what is changed here is what the server then holds", async () => {
  await reload();
  await write("Ahoy");
  await settle();
  // Read only after settling, because before that the id would be the pending one, which the
  // server doesn't know.
  const { id } = findPost("Ahoy");
  await session.run(actions.editPost({ id, message: "Land ho" }));
  await session.run(actions.pinPost(id));
  for (const name of ["tada", "heart"]) {
    await session.run(addReaction(id, name));
  }
  await session.run(removeReaction(id, "heart"));
  await session.run(actions.flagPost(id));
  await settle();

  // Asks the server through another client, so that the app's own state can't vouch for itself.
  const phone = await session.meet(DEMO_USER);
  const { metadata, ...stored } = await phone.get<PostRecord>(`/posts/${id}`);
  const { posts, reactions } = session.entities.posts;
  expect(posts[id]).toMatchObject({ message: "Land ho", is_pinned: true });
  expect(stored).toMatchObject({ message: "Land ho", is_pinned: true });
  expect(Object.values(reactions[id] ?? {})).toEqual(metadata?.reactions);
  expect(metadata?.reactions).toMatchObject([{ emoji_name: "tada" }]);
  expect(isPostFlagged(id, session.entities.preferences.myPreferences)).toBe(true);
  expect(await phone.get(`/users/${phone.userId}/posts/flagged`)).toMatchObject({ posts: { [id]: {} } });

  await session.run(actions.deletePost(findPost("Land ho")));
  await settle();
  // Here a stub stays in the post's place, while the server answers 404.
  expect(session.entities.posts.posts[id]?.state).toBe("DELETED");
  expect((await phone.send("GET", `/posts/${id}`)).status).toBe(404);
});

test("what the server refuses changes nothing", async () => {
  await reload();
  const { id } = findPost("Good morning");
  const { posts } = session.entities;
  const refused = [
    actions.editPost({ id, message: "Good night" }),
    actions.pinPost(id),
    actions.unpinPost(id),
    addReaction(id, "tada"),
    removeReaction(id, "wave"),
  ];
  // One refusal for each of the five operations, whatever its path.
  await session.server.failNext({ path: "*", times: refused.length }, { status: 403 });
  for (const operation of refused) {
    expect(await session.store.dispatch<Promise<unknown>>(operation)).toMatchObject({
      error: { status_code: 403 },
    });
  }
  // Compares identity, not content: even an equal copy in the state would fail this.
  expect(session.entities.posts).toBe(posts);
});

test.each([
  ["stays deleted when it was gone already", 404, false, false],
  ["is back, with all that belongs to it, when the server refuses", 403, true, false],
  ["is back also when nothing was left of it here", 403, true, true],
])("a deleted post %s", async (_what, status, isBack, isRemoved) => {
  channelId = session.getChannel("design").id;
  await reload();
  // The list is newest first, so the last is the oldest post shown.
  const root = getShown().at(-1) ?? expect.fail("no posts");
  const getThread = () => ({
    shown: getShown().map((post) => [post.message, post.state === "DELETED", post.file_ids]),
    replies: session.entities.posts.postsInThread[root.id]?.toSorted(),
    reactions: session.entities.posts.reactions[root.id],
    fileIds: session.entities.files.fileIdsByPostId[root.id],
  });
  const before = getThread();
  // Makes sure that the thread has replies and a file to lose, or the comparison at the end would
  // prove little.
  expect(before).toMatchObject({ replies: [{}, {}, {}], fileIds: [{}] });

  await session.server.failNext({ method: "DELETE" }, { status });
  const onRefused = vi.fn();
  await session.run(actions.deletePost(root, onRefused));
  expect(findPost(root.message).state).toBe("DELETED");
  if (isRemoved) {
    // Takes away the stub too, so the rollback has to rebuild the post from the copy that
    // deletePost was given.
    session.store.dispatch(actions.removePost(root));
  }
  await settle();
  expect(onRefused).toHaveBeenCalledTimes(isBack ? 1 : 0);
  if (isBack) {
    // The post itself returns at once, but its replies, reactions and files come with a request
    // that the outbox doesn't cover.
    await vi.waitFor(() => expect(getThread()).toEqual(before));
  } else {
    // Three replies are gone, while the stub of the root still counts.
    expect(getThread()).toMatchObject({ replies: undefined, shown: { length: before.shown.length - 3 } });
  }
});
