/*
 * Plays random sessions of several devices against a server on a bad network, then checks that
 * each device shows what the server has. A seed decides the course, so a failure can be played
 * again. Each session goes through phases: random deeds with troubles, hasty writing by one
 * person, a calm in which everything settles, a hurry after cut connections, a restart among busy
 * others, and calls that come at a bad moment. Along the way the deeds note what was written,
 * drafted and read in variables of the module, and the checks compare the apps and the server with
 * these notes.
 */
import { setMaxListeners } from "node:events";
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { isChannelMuted } from "@/model/channels/channel_utils";
import type { ChannelMemberRecord, ChannelRecord } from "@/model/types/channels";
import type { PostRecord, ReactionRecord } from "@/model/types/posts";
import type { PreferenceRecord } from "@/model/types/preferences";
import type { UserRecord } from "@/model/types/users";
import { initialState } from "@/state/initial_state";
import type { App } from "@/testing/test_app";
import { setUpDevices } from "@/testing/test_devices";
import { createWorld, loadApps, type Person } from "@/testing/test_world";
import { joinChannel } from "../../server/memberships";
import { publishPost } from "../../server/posting";

/** `SEED=12` plays that one alone and tells what happens. */
const SEED = Number(process.env.SEED);
/**
 * Without `SEED` the number is NaN, which counts as false, so seeds 1 to 30 are played, or as many
 * as `SEEDS` says.
 */
const SEEDS = SEED
  ? [SEED]
  : Array.from({ length: Number(process.env.SEEDS ?? 30) }, (_, index) => index + 1);
const DEEDS_PER_SEED = 20;
const LONGEST_PAUSE_MS = 6000;
const LONGEST_LEAD_MS = 5 * 60_000;

/**
 * Prints only when a single seed is played. The slice cuts minutes, seconds and milliseconds out
 * of the ISO time, such as 12:34.567.
 */
const trace = (text: string) =>
  SEED && process.stdout.write(`${new Date().toISOString().slice(14, 23)} ${text}\n`);

type World = Awaited<ReturnType<typeof createWorld>>;

/**
 * Draws from the world's own random source, as each draw must be repeatable by seed. An empty list
 * gives undefined, so callers must be ready for that.
 */
function pick<Item>({ random }: World, items: readonly Item[]): Item | undefined {
  return items[Math.floor(random() * items.length)];
}

/**
 * Until the server has answered, a post goes by its pending id; afterwards it has one of its own.
 */
const isSent = (post: PostRecord) => post.id !== post.pending_post_id;

/**
 * Only sent posts, as the server must know the id that an edit, a reaction or an answer refers to.
 */
const pickPost = (world: World, { getPosts }: Person) => pick(world, getPosts().filter(isSent));

const pickOwnPost = (world: World, { getPosts, userId }: Person) =>
  pick(
    world,
    getPosts().filter((post) => isSent(post) && post.user_id === userId),
  );

interface Written {
  message: string;
  root_id: string;
  user_id: string;
  /** The app has ended, or its user has signed out, before the message could go out. */
  isGivenUp: boolean;
}

let written: Written[] = [];
/** By device and channel, what has been left in the composer. */
let drafts = new Map<string, string>();
/** By device and channel, how many messages the user had read when they left it. */
let readCounts = new Map<string, number>();
/**
 * Whether some post of this session is dated ahead, for which the calm then has to last longer.
 */
let isTimeWrong = false;

function write({ dispatch, app, channelId, userId }: Person, root_id = ""): string {
  // The running number makes each message of a session unique, so the checks can recognize it by
  // its text.
  const message = `No. ${written.length}`;
  written.push({ message, root_id, user_id: userId, isGivenUp: false });
  // Nobody waits for the answer: the next deed may come while this one is still under way, which
  // is what the test is after.
  void dispatch(app.createPost({ channel_id: channelId, message, root_id }));
  return `writes ${message}`;
}

const findOtherChannel = ({ server }: World, { channelId }: Person) =>
  [...server.store.channels.keys()].find((id) => id !== channelId) ?? "";

/**
 * The index of the device, a blank and the channel, as in "0 town". Other code here splits or
 * matches at the blank.
 */
const findPlace = ({ people }: World, person: Person) => `${people.indexOf(person)} ${person.channelId}`;

function leaveChannel(world: World, person: Person): string {
  const { channelId } = person;
  const place = findPlace(world, person);
  void person.dispatch(person.app.handleSelectChannel(findOtherChannel(world, person)));
  // Read after the dispatch, so it includes whatever that has changed at once. The count may grow
  // later but must not fall below this.
  readCounts.set(place, person.getState().entities.channels.myMembers[channelId]?.msg_count ?? 0);
  return "goes to the other channel";
}

/** What is still under way ends with the app; what has failed only with the session. */
function giveUpUnsent({ getState, userId }: Person, isFailed: boolean): void {
  // With `isFailed` all unsent posts are taken, without it only those that haven't failed, since
  // failed ones are expected to outlive a restart.
  const unsent = Object.values(getState().entities.posts.posts).filter(
    (post) => !isSent(post) && (isFailed || !post.failed),
  );
  for (const item of written) {
    // Once given up, a message stays so: `||=` doesn't set it back when a later call finds nothing
    // unsent.
    item.isGivenUp ||= item.user_id === userId && unsent.some(({ message }) => message === item.message);
  }
}

/**
 * After signing out, nothing of the user may be left in the state, in the queue of unsent changes
 * or in the storage of the device.
 */
function expectNothingOf(userId: string, { getState, readStorage }: Person): void {
  expect(getState().entities).toEqual(initialState.entities);
  expect(getState().offline.outbox).toEqual([]);
  expect(readStorage()).not.toContain(userId);
}

function retryFailed({ server }: World, { getState, dispatch, app, channelId }: Person): string {
  for (const post of Object.values(getState().entities.posts.posts).filter(({ failed }) => failed)) {
    // What answers a deleted post can't go out any more.
    const isLate = server.store.posts.get(post.root_id)?.delete_at;
    dispatch(isLate ? app.removePost(post) : app.createPost(post));
  }
  // The screen offers this, too.
  if (getState().views.channel.retryFailed) {
    void dispatch(app.loadPostsIfNecessaryWithRetry(channelId));
  }
  return "tries again what has failed";
}

function deleteFailed({ getState, dispatch, app, userId }: Person): string {
  // Takes the first failed post only. If there is none, the comparison below is with undefined and
  // marks nothing as given up.
  const failed = Object.values(getState().entities.posts.posts).find((post) => post.failed);
  if (failed) {
    dispatch(app.removePost(failed));
  }
  for (const item of written) {
    item.isGivenUp ||= item.user_id === userId && item.message === failed?.message;
  }
  return `deletes the unsent ${failed?.message}`;
}

function findChannel({ server }: World, name: string): ChannelRecord {
  // `expect.fail` throws, so the function has no empty result and callers needn't check for one.
  return server.store.findChannelByName([...server.store.teams.keys()][0] ?? "", name) ?? expect.fail(name);
}

/** In the name of somebody who has no device here, or has others. */
function writeElsewhere(world: World, channelId: string): string {
  const { server } = world;
  const memberIds = [...server.store.channelMembers.inRow(channelId).keys()];
  // The person called and the author are drawn separately, so somebody may well call themselves.
  const { username = "" } = server.store.users.get(pick(world, memberIds) ?? "") ?? {};
  const message = pick(world, ["Anybody here?", `Are you there, @${username}?`]) ?? "";
  publishPost(server, { channelId, userId: pick(world, memberIds) ?? "", message });
  return `and all others miss "${message}" in ${server.store.channel(channelId).name}`;
}

/** In the name of an integration that has the time wrong. */
function writeAhead({ server, random }: World, { channelId, userId }: Person): string {
  // Up to five minutes ahead. The flag set next makes `calmDown` wait until the clock has passed
  // any such time.
  const createAt = Date.now() + Math.ceil(random() * LONGEST_LEAD_MS);
  isTimeWrong = true;
  publishPost(server, {
    channelId,
    userId,
    message: "Backup done",
    props: { from_webhook: "true" },
    createAt,
  });
  return `and a backup is said to be done at ${new Date(createAt).toISOString()}`;
}

/** What people do with their channels and their profiles. */
const changes: ((world: World, person: Person) => string)[] = [
  ({ random }, { dispatch, app, channelId }) => {
    // A random number makes each header another one, so an outdated header can't pass for the
    // latest when the app is compared with the server.
    const header = `About ${random()}`;
    void dispatch(app.patchChannel(channelId, { header }));
    return `heads the channel "${header}"`;
  },
  ({ random }, { dispatch, app }) => {
    const nickname = `Captain ${random()}`;
    void dispatch(app.updateUser({ nickname }));
    return `is now called ${nickname}`;
  },
  (_world, { getState, dispatch, app, channelId, userId }) => {
    const isMuted = isChannelMuted(getState().entities.channels.myMembers[channelId]);
    const mark_unread = isMuted ? "all" : "mention";
    void dispatch(app.updateChannelNotifyProps(userId, channelId, { mark_unread }));
    return isMuted ? "wants to hear of the channel" : "mutes the channel";
  },
  (world, { getState, dispatch, app, userId }) => {
    // Here the app itself asks to join or leave. With the cabin below, it is the server that takes
    // the user in, and the app has to hear of it.
    const lounge = findChannel(world, "lounge");
    if (getState().entities.channels.myMembers[lounge.id]) {
      void dispatch(app.leaveChannel(lounge));
      return "leaves the lounge";
    }
    void dispatch(app.joinChannel(userId, lounge.team_id, lounge.id));
    return "joins the lounge";
  },
  (world, { getState, dispatch, app, userId }) => {
    const { id } = findChannel(world, "cabin");
    const [ownerId = ""] = world.server.store.users.keys();
    if (getState().entities.channels.myMembers[id]) {
      void dispatch(app.leaveChannel(findChannel(world, "cabin")));
      return "leaves the cabin";
    }
    joinChannel(world.server, id, userId, ownerId);
    return "is taken into the cabin";
  },
  (world) => writeElsewhere(world, findChannel(world, "lounge").id),
  (world, { userId }) => {
    const { channels, channelMembers } = world.server.store;
    // Channels that aren't of type "O" and have the user as a member; the lounge takes over when
    // there is none.
    const ids = [...channels.values()].filter(
      ({ type, id }) => type !== "O" && channelMembers.get(id, userId),
    );
    return writeElsewhere(world, pick(world, ids)?.id ?? findChannel(world, "lounge").id);
  },
];

/**
 * Undefined means that there was nothing to do it with, such as no post to edit; `play` then
 * traces nothing and goes on.
 */
type Deed = (world: World, person: Person) => string | undefined | Promise<string>;

/** What people do, and what befalls them: each as likely as it stands in the list. */
const deeds: Deed[] = [
  ...changes,
  (_world, person) => write(person),
  (_world, person) => write(person),
  (_world, person) => write(person),
  (_world, person) => write(person),
  (world, person) => {
    const post = pickPost(world, person);
    // Answers hang on the root of a thread, so answering an answer uses its `root_id`, and
    // answering a root uses its own id.
    return post && `${write(person, post.root_id || post.id)} in answer to ${post.message}`;
  },
  ({ server }, person) => {
    const [firstId = ""] = server.store.postsOfChannel(person.channelId);
    return `${write(person, firstId)} in answer to the first post of all`;
  },
  (world, person) => {
    const post = pickOwnPost(world, person);
    if (post) {
      // The edit appends an exclamation mark, which `expectNothingLostOrDoubled` takes off again
      // to find the message under its first wording.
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
    const post = pickPost(world, person);
    if (post) {
      void person.dispatch(post.is_pinned ? person.app.unpinPost(post.id) : person.app.pinPost(post.id));
    }
    return post && `${post.is_pinned ? "unpins" : "pins"} ${post.message}`;
  },
  (world, person) => {
    const reactions = person.getPosts().flatMap(({ id }) => person.getReactions(id));
    // One of the user's own, as a reaction is taken back by the person who gave it.
    const own = pick(
      world,
      reactions.filter((reaction) => reaction.user_id === person.userId),
    );
    if (own) {
      void person.dispatch(person.app.removeReaction(own.post_id, own.emoji_name));
    }
    return own && `takes back a ${own.emoji_name}`;
  },
  leaveChannel,
  writeAhead,
  (_world, { dispatch, app, connect }) => {
    void dispatch(app.close(true));
    // The pause is counted on the fake clock, so other deeds fall into the time in which this
    // device is away.
    setTimeout(connect, LONGEST_PAUSE_MS);
    return "leaves the app for a while";
  },
  (_world, { setOnline }) => {
    setOnline(false);
    setTimeout(() => setOnline(true), LONGEST_PAUSE_MS);
    return "is in a tunnel";
  },
  (world, person) => {
    const post = pickPost(world, person);
    if (post) {
      void person.dispatch(person.app.flagPost(post.id));
    }
    return post && `flags ${post.message}`;
  },
  (world, person) => {
    const text = pick(world, ["", "Dear all", "By the way"]) ?? "";
    person.dispatch(person.app.handlePostDraftChanged(person.channelId, text));
    // Noted by device, since a draft is compared with what was typed on that very device. An empty
    // text stands for a cleared composer.
    drafts.set(findPlace(world, person), text);
    return `leaves "${text}" in the composer`;
  },
  (world, person) => {
    const post = pickPost(world, person);
    if (post) {
      void person.dispatch(person.app.loadThreadIfNecessary(post.root_id || post.id));
    }
    return post && `opens the thread of ${post.message}`;
  },
  ({ network }, person) =>
    network.calmly(async () => {
      // Must come before the restart, while the state still shows what is under way. Failed posts
      // aren't given up here, unlike at signing out.
      giveUpUnsent(person, false);
      await person.restart();
      return "starts the app again";
    }),
  ({ network, people, server }, person) =>
    network.calmly(async () => {
      // Kept now, because `person` stands for somebody else after the next sign-in, while the
      // checks and the text are about the one who left.
      const { userId } = person;
      const isAbsent = ({ id }: UserRecord) => people.every((other) => other.userId !== id);
      const next = [...server.store.users.values()].find(isAbsent);
      giveUpUnsent(person, true);
      // The blank at the end belongs to the match: without it, device 1 would also take the notes
      // of a device 10.
      const device = `${people.indexOf(person)} `;
      // Drafts and read counts of this device go with the session, or the next user would be
      // measured by them.
      drafts = new Map([...drafts].filter(([place]) => !place.startsWith(device)));
      readCounts = new Map([...readCounts].filter(([place]) => !place.startsWith(device)));
      await person.signOut();
      expectNothingOf(userId, person);
      if (next) {
        await person.signIn(next);
      }
      return `has taken the place of ${userId}`;
    }),
  ({ network }) => {
    network.cutSockets();
    return "and all others lose their connection";
  },
  ({ network }) => {
    network.silenceSockets();
    return "and all others hear nothing any more";
  },
  (_world, { lookAway, lookBack }) => {
    lookAway();
    setTimeout(lookBack, LONGEST_PAUSE_MS);
    return "looks away for a while";
  },
  retryFailed,
];

/**
 * Calm means connected, nothing queued, no loading that failed and no failed post: nothing is left
 * that would still change the state by being tried again.
 */
const isCalm = ({ getState }: Person) =>
  getState().websocket.connected &&
  getState().offline.outbox.length === 0 &&
  !getState().views.channel.retryFailed &&
  Object.values(getState().entities.posts.posts).every((post) => !post.failed);

/** Until the apps have noticed that their connection is dead. */
const LONGEST_SILENCE_MS = 2 * 60_000;

/** By the end of each round, whatever was under way has been answered or given up. */
async function calmDown(world: World): Promise<void> {
  const { network, people } = world;
  // Comes first, as new troubles would keep the apps from ever settling.
  network.setTroubled(false);
  if (isTimeWrong) {
    // What is unread is told by the times of posts. Once they are right again, the next connection has it counted anew.
    await vi.advanceTimersByTimeAsync(LONGEST_LEAD_MS);
    network.cutSockets();
  }
  await vi.advanceTimersByTimeAsync(LONGEST_SILENCE_MS);
  // Ten rounds at most, so a device that doesn't settle can't hang the test; the comparisons that
  // follow would then show the difference. Between rounds, everybody tries again what has failed.
  for (let round = 0; round < 10; round += 1) {
    await vi.advanceTimersByTimeAsync(31_000);
    if (people.every(isCalm)) {
      return;
    }
    for (const person of people) {
      retryFailed(world, person);
    }
  }
}

/** What somebody does who can't wait for an answer. */
const hastyDeeds: Deed[] = [
  (_world, person) => write(person),
  (_world, person) => write(person),
  (_world, { dispatch, app, channelId }) => {
    void dispatch(app.refreshChannelWithRetry(channelId));
    return "refreshes the channel";
  },
  retryFailed,
  retryFailed,
  (_world, person) => deleteFailed(person),
];

async function writeHastily(world: World): Promise<void> {
  // One person does all of these deeds, so that sending, trying again and deleting get in each
  // other's way on the same device.
  const person = pick(world, world.people) ?? expect.fail("nobody");
  for (let count = 0; count < DEEDS_PER_SEED; count += 1) {
    // The deed is done while the text for `trace` is put together, so it happens even when nothing
    // is printed.
    trace(`${person.name} ${await pick(world, hastyDeeds)?.(world, person)}`);
    await vi.advanceTimersByTimeAsync(1 + world.random() * 1000);
  }
}

function actHastily(world: World, people: readonly Person[]): void {
  const person = pick(world, people);
  if (person) {
    // About half of the time it is one of the changes; the other half is shared equally between
    // writing and leaving the channel. None of these is waited for.
    const deed = world.random() < 0.5 ? pick(world, changes) : undefined;
    const isWriter = world.random() < 0.5;
    const text = deed?.(world, person) ?? (isWriter ? write(person) : leaveChannel(world, person));
    trace(`${person.name} ${text}`);
  }
}

/** Goes on where a connection may have died without anybody noticing. */
async function hurry(world: World): Promise<void> {
  world.network.cutSockets();
  for (let count = 0; count < DEEDS_PER_SEED; count += 1) {
    // Twenty deeds at 300 milliseconds each take six seconds, and they begin right after the
    // connections were cut, so some fall into the time before they stand again.
    actHastily(world, world.people);
    await vi.advanceTimersByTimeAsync(300);
  }
  await vi.advanceTimersByTimeAsync(31_000);
}

/** Starts an app while the others go on: of what they do before its connection stands no event tells. */
async function startAmongOthers(world: World): Promise<Person> {
  const person = pick(world, world.people) ?? expect.fail("nobody");
  const others = world.people.filter((other) => other !== person);
  for (let count = 0; count < DEEDS_PER_SEED; count += 1) {
    // The deeds of the others are set for 0, 50 and so on up to 950 milliseconds, and are timed
    // before the restart begins so that they overlap with it.
    setTimeout(() => actHastily(world, others), count * 50);
  }
  trace(`${person.name} starts the app again`);
  await person.restart();
  await vi.advanceTimersByTimeAsync(31_000);
  return person;
}

/**
 * Leaves a channel in which there is a call that no device of the user's has heard of, or in which one comes before the
 * server has heard of what was read there. It must wait for them.
 */
async function missCall(world: World, person: Person, seed: number, isHeard: boolean): Promise<void> {
  const { server, network, people } = world;
  const { userId, channelId } = person;
  // All devices of the user, as reading on one of them counts for the others. Each must be in the
  // channel, and later leave it, for the mention to be left unread.
  const devices = people.filter((other) => other.userId === userId);
  for (const device of devices) {
    await device.goTo(channelId);
  }
  await vi.advanceTimersByTimeAsync(1000);
  const authorId = [...server.store.users.keys()].find((id) => id !== userId) ?? "";
  const publish = (message: string) => publishPost(server, { channelId, userId: authorId, message });
  // Names the user, so it must end as exactly one mention.
  const call = () => publish(`Are you there, @${server.store.user(userId).username}?`);
  // There are two ways to go wrong. With `isHeard`, requests are held up, so that the devices
  // leave before the server knows that "Good morning" was read, and the call comes after that.
  // Otherwise the sockets fall silent before the call, and the devices leave without knowing of
  // it.
  if (isHeard) {
    network.holdRequests(1000);
    publish("Good morning");
    await vi.advanceTimersByTimeAsync(200);
  } else {
    network.silenceSockets();
    call();
  }
  for (const device of devices) {
    await device.goTo(findOtherChannel(world, device));
  }
  // The call comes once everybody has left, and before the held requests are let go: the late
  // report of what was read must not cover it.
  if (isHeard) {
    call();
    await vi.advanceTimersByTimeAsync(1000);
    network.holdRequests(0);
  }
  await vi.advanceTimersByTimeAsync(LONGEST_SILENCE_MS);
  const counts = devices.map(({ getState }) => getState().entities.channels.myMembers[channelId]);
  const says = `seed ${seed}, ${person.name}`;
  // The server and each device must agree on 1. A 0 would mean that leaving has marked the call as
  // read, though nobody saw it.
  for (const member of [server.store.channelMembers.get(channelId, userId), ...counts]) {
    expect(member?.mention_count, says).toBe(1);
  }
}

/**
 * Puts what matters about a post into one line, so a difference is easy to read. The reactions are
 * sorted, as their order may differ between app and server.
 */
const describePost = ({ message, is_pinned }: PostRecord, reactions: readonly ReactionRecord[]) =>
  [
    message,
    ...(is_pinned ? ["pinned"] : []),
    ...reactions.map(({ user_id, emoji_name }) => `${emoji_name} of ${user_id}`).sort(),
  ].join(", ");

function readServer({ store }: World["server"], channelId: string): string[] {
  // Turned round to put the newest first, as the app lists its posts; deleted ones are left out.
  const posts = store
    .postsOfChannel(channelId)
    .toReversed()
    .map((id) => store.post(id));
  return posts.filter((post) => !post.delete_at).map((post) => describePost(post, post.metadata.reactions));
}

const getFlagged = (preferences: Iterable<PreferenceRecord>) =>
  [...preferences].flatMap(({ category, name }) => (category === "flagged_post" ? name : [])).sort();

async function expectSameAsServer(world: World, person: Person, seed: number): Promise<void> {
  const { server } = world;
  const { channelId, userId, getState } = person;
  const { offline, entities, views } = getState();
  const says = `seed ${seed}, ${person.name}`;
  const shown = person.getPosts().map((post) => describePost(post, person.getReactions(post.id)));
  // Guards the next check, which compares as many posts as the app shows: an empty list would
  // match the server's without proving anything.
  expect(shown.length, says).toBeGreaterThan(50);
  // The app needn't have loaded the oldest posts, but those that it shows must be the newest ones
  // without a gap.
  expect(shown, says).toEqual(readServer(server, channelId).slice(0, shown.length));
  expect(offline.outbox, says).toEqual([]);
  // A draft that isn't there and an empty one count as the same, both in the app and in the notes.
  expect(views.channel.drafts[channelId]?.draft ?? "", says).toBe(drafts.get(findPlace(world, person)) ?? "");
  expect(getFlagged(Object.values(entities.preferences.myPreferences)), says).toEqual(
    getFlagged(server.store.preferences.inRow(userId).values()),
  );

  // Roots that have answers and aren't deleted themselves.
  const isThread = (id: string) => server.store.repliesTo(id).length > 0 && !server.store.post(id).delete_at;
  for (const rootId of server.store.postsOfChannel(channelId).filter(isThread)) {
    const thread = [rootId, ...server.store.repliesTo(rootId)].map((id) => server.store.post(id));
    const messages = thread.filter((post) => !post.delete_at).map(({ message }) => message);
    const opened = await person.openThread(rootId);
    expect(
      opened.map(({ message }) => message),
      says,
    ).toEqual(messages.reverse());
  }
}

/** Of a channel that the user is in: what it is about, and how many messages there are and are unread. */
function describeChannel(channel?: ChannelRecord, member?: ChannelMemberRecord) {
  // A channel that the user isn't in gives undefined on both sides, so a membership that only one
  // of them has shows up as a difference.
  if (!channel || !member) {
    return undefined;
  }
  const { team_id, name, header, total_msg_count } = channel;
  const isMuted = member.notify_props?.mark_unread === "mention";
  // With 10 messages of which 7 are read this is 3, or 0 if the channel is muted. The mentions are
  // kept either way.
  const unread = isMuted ? 0 : total_msg_count - member.msg_count;
  return { team_id, name, header, total_msg_count, isMuted, unread, mentions: member.mention_count };
}

function expectSameChannels(
  { server: { store } }: World,
  { getState, userId, name }: Person,
  seed: number,
): void {
  const { channels, teams } = getState().entities;
  const ids = [...store.channels.keys()];
  // Goes by the server's ids on both sides, so the two lists match entry by entry.
  const here = ids.map((id) => describeChannel(channels.channels[id], channels.myMembers[id]));
  const findMember = (id: string) => {
    const member = store.channelMembers.get(id, userId);
    const { is_untold, read_count = 0, mention_count = 0 } = channels.myMembers[id] ?? {};
    // What was read while the server couldn't be told, and is followed by more, it never learns of.
    return member && is_untold && read_count > member.msg_count
      ? { ...member, msg_count: read_count, mention_count }
      : member;
  };
  const onServer = ids.map((id) => describeChannel(store.channel(id), findMember(id)));
  // The sums of a team are checked against its channels; those without a `team_id` aren't part of
  // them.
  const inTeam = onServer.filter((channel) => channel?.team_id);
  const [team] = Object.values(teams.myMembers);
  const counts = { unread: team?.msg_count, mentions: team?.mention_count };
  expect({ channels: here, ...counts }, `seed ${seed}, ${name}`).toEqual({
    channels: onServer,
    unread: inTeam.reduce((sum, channel) => sum + (channel?.unread ?? 0), 0),
    mentions: inTeam.reduce((sum, channel) => sum + (channel?.mentions ?? 0), 0),
  });
}

/** Whether or not the server could be told. */
function expectReadToStayRead({ people }: World, person: Person, seed: number): void {
  const { myMembers } = person.getState().entities.channels;
  for (const [place, count] of readCounts) {
    // Undoes `findPlace`. The notes are of all devices, so those of others are passed over.
    const [device, channelId = ""] = place.split(" ");
    if (people[Number(device)] === person) {
      // At least as many, since the user may have been back since and read more.
      expect(myMembers[channelId]?.msg_count, `seed ${seed}, ${person.name}`).toBeGreaterThanOrEqual(count);
    }
  }
}

function expectSamePeople({ server: { store } }: World, { getState, name }: Person, seed: number): void {
  // Goes by the people whom the app has loaded, since it needn't know everybody; but of those it
  // must have the current nickname.
  const people = Object.values(getState().entities.users.profiles);
  const here = people.map(({ nickname }) => nickname);
  expect(here, `seed ${seed}, ${name}`).toEqual(people.map(({ id }) => store.user(id).nickname));
}

function expectNothingLostOrDoubled({ server: { store } }: World, seed: number): void {
  // Exclamation marks come from edits, of which there can be several, so all are taken off.
  const describe = ({ message, user_id }: Pick<PostRecord, "message" | "user_id">) =>
    `${message.replaceAll("!", "")} by ${user_id}`;
  // Keeps to the numbered messages, as calls and backups were published on the server directly and
  // aren't in the notes.
  const received = [...store.posts.values()].map(describe).filter((text) => text.startsWith("No."));
  // A message that was given up, or whose thread is gone, may have arrived or not: it is expected
  // if it is there. Any other must be there. One that arrived twice is twice among the received
  // but once among the wanted, and fails the comparison.
  const wanted = written.filter(
    // With a thread, the answers that were still on their way go, too.
    (item) =>
      received.includes(describe(item)) || !(item.isGivenUp || store.posts.get(item.root_id)?.delete_at),
  );
  expect(received.sort(), `seed ${seed}`).toEqual(wanted.map(describe).sort());
}

async function play(seed: number): Promise<void> {
  const world = await createWorld(apps, seed, { trace });
  const { people, network } = world;
  // The notes belong to one session, so they start empty with each seed.
  written = [];
  drafts = new Map();
  readCounts = new Map();
  isTimeWrong = false;
  network.setTroubled(true);
  for (let count = 0; count < DEEDS_PER_SEED; count += 1) {
    const person = pick(world, people);
    const deed = person && (await pick(world, deeds)?.(world, person));
    if (deed) {
      trace(`${person.name} ${deed}`);
    }
    // The third power makes short pauses likely and long ones rare: a draw of 0.5 gives 751
    // milliseconds, and the longest is about six seconds.
    await vi.advanceTimersByTimeAsync(1 + world.random() ** 3 * LONGEST_PAUSE_MS);
  }
  const compare = async (person: Person) => {
    expectSameChannels(world, person, seed);
    expectReadToStayRead(world, person, seed);
    expectSamePeople(world, person, seed);
    await expectSameAsServer(world, person, seed);
  };
  await writeHastily(world);
  // The comparisons need this calm: while requests are under way, a difference from the server
  // would prove nothing.
  await calmDown(world);
  for (const person of people) {
    await compare(person);
  }
  await hurry(world);
  for (const person of people) {
    await compare(person);
    // The other channel must be right, too, and the drafts left there must still be found.
    await person.goTo(findOtherChannel(world, person));
    await vi.advanceTimersByTimeAsync(1000);
    await expectSameAsServer(world, person, seed);
  }
  const starter = await startAmongOthers(world);
  await compare(starter);
  await missCall(world, starter, seed, true);
  await missCall(world, starter, seed, false);
  // Comes last, when all phases have written their messages.
  expectNothingLostOrDoubled(world, seed);
  for (const person of people) {
    await person.leave();
  }
  // Deeds leave timers behind that would otherwise go off in the session of the next seed.
  vi.clearAllTimers();
}

/**
 * Loaded once and shared by the sessions, as each of them builds its own world from these.
 */
let apps: App[];

beforeAll(async () => {
  // On a bad network many requests of a session wait at the same time.
  setMaxListeners(0);
  // Without the checks that the state container makes for developers.
  vi.stubEnv("NODE_ENV", "production");
  // The environment has to be set before the apps' code is loaded, and the clock is replaced only
  // after that.
  apps = await loadApps();
  vi.useFakeTimers();
  setUpDevices();
}, 600_000);
afterAll(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.unstubAllEnvs();
});

test("whatever happens on the way, everybody ends up with what the server has", async () => {
  // One after the other, since the sessions share the fake clock and the notes.
  for (const seed of SEEDS) {
    await play(seed);
  }
}, 600_000);
