import { setTimeout } from "node:timers/promises";
import { beforeEach, expect, test, vi } from "vitest";
import { loadPostsIfNecessaryWithRetry, loadThreadIfNecessary } from "@/actions/posts/channel_posts";
import { increasePostVisibility } from "@/actions/posts/older_posts";
import { createPost, deletePost } from "@/actions/posts/posts";
import { getPosts } from "@/actions/posts/received_posts";
import type { PostRecord } from "@/model/types/posts";
import { getPostIdsInChannel, makeGetPostsForThread } from "@/selectors/posts";
import { startTestTeam } from "@/testing/test_team";

const session = await startTestTeam();
const getPostsForThread = makeGetPostsForThread();

type Author = Awaited<ReturnType<typeof session.meet>>;
let author: Author;
let channelId = "";
let root: PostRecord;

const write = async (message: string, root_id = "") =>
  (await author.send<PostRecord>("POST", "/posts", { channel_id: channelId, message, root_id })).body;
const connect = (timestamp: number) => session.store.dispatch({ type: "WEBSOCKET_SUCCESS", timestamp });
const disconnect = () => session.store.dispatch({ type: "WEBSOCKET_CLOSED", timestamp: 1 });
const open = (rootId = root.id) => session.store.dispatch(loadThreadIfNecessary(rootId));
const read = () =>
  getPostsForThread(session.store.getState(), { rootId: root.id })
    .filter(({ state }) => state !== "DELETED")
    .map(({ message }) => message);
const countLoads = async () => (await session.server.requests({ path: `/posts/${root.id}/thread` })).length;

beforeEach(async () => {
  channelId = session.getChannel("general").id;
  author = await session.meet();
  root = await write("Who comes along?");
  for (const message of ["I do", "Me, too"]) {
    await write(message, root.id);
  }
  // Now the channel's newest page ends before the first answers.
  for (let count = 0; count < 60; count += 1) {
    await write(`${count}`);
  }
  connect(1000);
});

test("a thread of which its channel has brought one answer is loaded whole, and only once", async () => {
  await write("Wait for me", root.id);
  await session.run(getPosts(channelId));
  expect(read()).toEqual(["Wait for me", "Who comes along?"]);
  await open();
  expect(read()).toEqual(["Wait for me", "Me, too", "I do", "Who comes along?"]);
  await open();
  expect(await countLoads()).toBe(1);
});

test("a thread without answers counts as loaded, too", async () => {
  root = await write("Anybody?");
  await open();
  await open();
  expect(await countLoads()).toBe(1);
});

test("what happened to a thread while nobody listened shows when it is opened again", async () => {
  await open();
  disconnect();
  const [answer] = Object.values(session.entities.posts.posts).filter(({ message }) => message === "I do");
  await author.send("DELETE", `/posts/${answer?.id}`);
  await write("Wait for me", root.id);
  connect(2000);
  await open();
  expect(read()).toEqual(["Wait for me", "Me, too", "Who comes along?"]);

  disconnect();
  await author.send("DELETE", `/posts/${root.id}`);
  await open();
  expect(read()).toEqual([]);
});

test("what a connection has kept back that died unnoticed comes when the channel is opened again", async () => {
  const openChannel = () => session.store.dispatch(loadPostsIfNecessaryWithRetry(channelId));
  await openChannel();
  const unheard = await write("Can you hear me?");
  await session.run(createPost({ channel_id: channelId, message: "Is anybody there?" }));
  await openChannel();
  expect(getPostIdsInChannel(session.store.getState(), channelId)).toContain(unheard.id);
});

test("a channel is read back past a message that could not be sent", async () => {
  await session.run(getPosts(channelId));
  session.device.setOnline(false);
  await session.run(createPost({ channel_id: channelId, message: "Is anybody out there?" }));
  const hasFailed = () => Object.values(session.entities.posts.posts).some(({ failed }) => failed);
  await vi.waitFor(() => expect(hasFailed()).toBe(true));
  // The server's times run ahead when many messages come at once.
  await setTimeout(100);
  for (let count = 0; count < 60; count += 1) {
    await write(`And ${count}`);
  }
  await session.run(getPosts(channelId));
  const getIds = () => getPostIdsInChannel(session.store.getState(), channelId) ?? [];
  const oldest = getIds().at(-1) ?? "";
  expect(session.entities.posts.posts[oldest]?.failed).toBe(true);
  await session.store.dispatch(increasePostVisibility(channelId, oldest));
  expect(getIds().indexOf(oldest)).toBe(60);
  expect(getIds().length).toBeGreaterThan(120);
});

test("what was deleted before much else was written is gone for whoever reads back", async () => {
  const mistake = await write("Wrong channel");
  const greeting = await write("Good night");
  await session.run(getPosts(channelId));
  await author.send("DELETE", `/posts/${mistake.id}`);
  for (let count = 0; count < 60; count += 1) {
    await write(`And ${count}`);
  }
  await session.run(getPosts(channelId));
  const getIds = () => getPostIdsInChannel(session.store.getState(), channelId) ?? [];
  await session.store.dispatch(increasePostVisibility(channelId, getIds().at(-1)));
  expect(getIds()).toContain(greeting.id);
  expect(getIds()).not.toContain(mistake.id);
});

test("a thread that is held besides has no place among the newest posts, whatever these are", async () => {
  await open();
  await session.run(getPosts(channelId));
  const isPlaced = () => getPostIdsInChannel(session.store.getState(), channelId)?.includes(root.id);
  expect(isPlaced()).toBe(false);
  const question = await write("Tea?");
  await session.run(getPosts(channelId));
  await session.server.delayNext({ method: "DELETE" }, 60_000);
  await session.run(deletePost(question));
  await write("Yes, please", question.id);
  await session.run(getPosts(channelId));
  expect(isPlaced()).toBe(false);
});
