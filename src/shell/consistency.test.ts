import { setMaxListeners } from "node:events";
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import type { PostRecord, ReactionRecord } from "@/model/types/posts";
import type { App } from "@/testing/test_app";
import { createWorld, loadApps, type Person } from "@/testing/test_world";

/** `SEED=12` plays that one alone and tells what happens. */
const SEED = Number(process.env.SEED);
const SEEDS = SEED
  ? [SEED]
  : Array.from({ length: Number(process.env.SEEDS ?? 200) }, (_, index) => index + 1);
const DEEDS_PER_SEED = 20;
const LONGEST_PAUSE_MS = 6000;

const trace = (text: string) =>
  SEED && process.stdout.write(`${new Date().toISOString().slice(14, 23)} ${text}\n`);

type World = Awaited<ReturnType<typeof createWorld>>;

function pick<Item>({ random }: World, items: readonly Item[]): Item | undefined {
  return items[Math.floor(random() * items.length)];
}

const isSent = (post: PostRecord) => post.id !== post.pending_post_id;

const pickPost = (world: World, { getPosts }: Person) => pick(world, getPosts().filter(isSent));

const pickOwnPost = (world: World, { getPosts, userId }: Person) =>
  pick(
    world,
    getPosts().filter((post) => isSent(post) && post.user_id === userId),
  );

let written: { message: string; root_id: string }[] = [];

function write({ dispatch, app, channelId }: Person, root_id = ""): string {
  const message = `No. ${written.length}`;
  written.push({ message, root_id });
  void dispatch(app.createPost({ channel_id: channelId, message, root_id }));
  return `writes ${message}`;
}

function retryFailed({ getState, dispatch, app, channelId }: Person): string {
  for (const post of Object.values(getState().entities.posts.posts)) {
    const root = getState().entities.posts.posts[post.root_id];
    if (post.failed) {
      // What answers a deleted post can't go out any more.
      dispatch(root?.state === "DELETED" ? app.removePost(post) : app.createPost(post));
    }
  }
  // The screen offers this, too.
  if (getState().views.channel.retryFailed) {
    void dispatch(app.loadPostsIfNecessaryWithRetry(channelId));
  }
  return "tries again what has failed";
}

/** What people do, and what befalls them: each as likely as it stands in the list. */
const deeds: ((world: World, person: Person) => string | undefined)[] = [
  (_world, person) => write(person),
  (_world, person) => write(person),
  (_world, person) => write(person),
  (_world, person) => write(person),
  (world, person) => {
    const post = pickPost(world, person);
    return post && `${write(person, post.root_id || post.id)} in answer to ${post.message}`;
  },
  (world, person) => {
    const post = pickOwnPost(world, person);
    if (post) {
      void person.dispatch(person.app.editPost({ id: post.id, message: `${post.message}!` }));
    }
    return post && `edits ${post.message}`;
  },
  (world, person) => {
    const post = pickOwnPost(world, person);
    if (post) {
      void person.dispatch(person.app.deletePost(post));
    }
    return post && `deletes ${post.message}`;
  },
  (world, person) => {
    const post = pickPost(world, person);
    const emoji = pick(world, ["+1", "heart"]);
    if (post && emoji) {
      void person.dispatch(person.app.addReaction(post.id, emoji));
    }
    return post && `gives ${post.message} a ${emoji}`;
  },
  (world, person) => {
    const reactions = person.getPosts().flatMap(({ id }) => person.getReactions(id));
    const own = pick(
      world,
      reactions.filter((reaction) => reaction.user_id === person.userId),
    );
    if (own) {
      void person.dispatch(person.app.removeReaction(own.post_id, own.emoji_name));
    }
    return own && `takes back a ${own.emoji_name}`;
  },
  ({ server }, { dispatch, app, channelId }) => {
    const other = [...server.store.channels.keys()].find((id) => id !== channelId) ?? "";
    void dispatch(app.handleSelectChannel(other));
    return "goes to the other channel";
  },
  (_world, { dispatch, app, connect }) => {
    void dispatch(app.close(true));
    setTimeout(connect, LONGEST_PAUSE_MS);
    return "leaves the app for a while";
  },
  (_world, { device }) => {
    device.setOnline(false);
    setTimeout(() => device.setOnline(true), LONGEST_PAUSE_MS);
    return "is in a tunnel";
  },
  ({ network }) => {
    network.cutSockets();
    return "and all others lose their connection";
  },
  (_world, person) => retryFailed(person),
];

const isCalm = ({ getState }: Person) =>
  getState().websocket.connected &&
  getState().offline.outbox.length === 0 &&
  !getState().views.channel.retryFailed &&
  Object.values(getState().entities.posts.posts).every((post) => !post.failed);

/** By the end of each round, whatever was under way has been answered or given up. */
async function calmDown({ network, people }: World): Promise<void> {
  network.setTroubled(false);
  for (let round = 0; round < 10; round += 1) {
    await vi.advanceTimersByTimeAsync(31_000);
    if (people.every(isCalm)) {
      return;
    }
    people.forEach(retryFailed);
  }
}

const describePost = ({ message }: Pick<PostRecord, "message">, reactions: readonly ReactionRecord[]) =>
  [message, ...reactions.map(({ user_id, emoji_name }) => `${emoji_name} of ${user_id}`).sort()].join(", ");

function readServer({ store }: World["server"], channelId: string): string[] {
  const posts = store
    .postsOfChannel(channelId)
    .toReversed()
    .map((id) => store.post(id));
  return posts.filter((post) => !post.delete_at).map((post) => describePost(post, post.metadata.reactions));
}

function expectSameAsServer({ server }: World, person: Person, seed: number): void {
  const shown = person.getPosts().map((post) => describePost(post, person.getReactions(post.id)));
  const says = `seed ${seed}, ${person.name}`;
  expect(shown, says).toEqual(readServer(server, person.channelId));
  expect(person.getState().offline.outbox, says).toEqual([]);
}

function expectNothingLostOrDoubled({ server: { store } }: World, seed: number): void {
  const received = [...store.posts.values()]
    .map(({ message }) => message.replaceAll("!", ""))
    .filter((message) => message.startsWith("No."));
  const wanted = written.filter(
    // With a thread, the answers that were still on their way go, too.
    ({ message, root_id }) => received.includes(message) || !store.posts.get(root_id)?.delete_at,
  );
  expect(received.sort(), `seed ${seed}`).toEqual(wanted.map(({ message }) => message).sort());
}

async function play(seed: number): Promise<void> {
  const world = await createWorld(apps, seed, trace);
  const { people, server, network } = world;
  written = [];
  network.setTroubled(true);
  for (let count = 0; count < DEEDS_PER_SEED; count += 1) {
    const person = pick(world, people);
    const deed = person && pick(world, deeds)?.(world, person);
    if (deed) {
      trace(`${person.name} ${deed}`);
    }
    await vi.advanceTimersByTimeAsync(1 + world.random() ** 3 * LONGEST_PAUSE_MS);
  }
  await calmDown(world);

  for (const person of people) {
    expectSameAsServer(world, person, seed);
    await person.goTo([...server.store.channels.keys()].find((id) => id !== person.channelId) ?? "");
    await vi.advanceTimersByTimeAsync(1000);
    expectSameAsServer(world, person, seed);
  }
  expectNothingLostOrDoubled(world, seed);
  for (const person of people) {
    await person.leave();
  }
  vi.clearAllTimers();
}

let apps: App[];

beforeAll(async () => {
  // On a bad network many requests of a session wait at the same time.
  setMaxListeners(0);
  // Without the checks that the state container makes for developers.
  vi.stubEnv("NODE_ENV", "production");
  apps = await loadApps();
  vi.useFakeTimers();
}, 120_000);
afterAll(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.unstubAllEnvs();
});

test("whatever happens on the way, everybody ends up with what the server has", async () => {
  for (const seed of SEEDS) {
    await play(seed);
  }
}, 120_000);
