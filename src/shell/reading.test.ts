/*
 * Plays random stories of one user reading on two devices while somebody else writes, and compares
 * the real apps and server with a small model. The model holds, for two channels, the messages and
 * how many were read, and for each device where it stands and where its line of new messages
 * belongs. Each action is carried out on the app and in the model alike. Once time has settled,
 * check compares unread counts and lines, and a failure names the seed and the steps that led to
 * it.
 */
import { setMaxListeners } from "node:events";
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { getLiveConnection } from "@/selectors/general";
import { getAllPosts, getPostIdsInChannel } from "@/selectors/posts";
import type { App } from "@/testing/test_app";
import { setUpDevices } from "@/testing/test_devices";
import { createWorld, loadApps, type Person } from "@/testing/test_world";
import { publishPost } from "../../server/posting";

/** `SEED=12` plays that one alone. */
const SEED = Number(process.env.SEED);
/**
 * Without SEED the number is NaN, which is falsy, and the seeds from 1 up to SEEDS are played, or
 * up to 30 by default.
 */
const SEEDS = SEED
  ? [SEED]
  : Array.from({ length: Number(process.env.SEEDS ?? 30) }, (_, index) => index + 1);
const STEPS = 40;

/** Until all devices and the server have heard of a step. */
const SETTLE_MS = 3000;

/** What others write while the test runs, and how much of it the user has read. */
interface Talk {
  /**
   * In the order of writing, so that read and line can serve as positions in it. A call is a
   * message that names the user.
   */
  messages: { id: string; isCall: boolean }[];
  /**
   * With 5 messages and a read of 3, the last two are unread.
   */
  read: number;
}

/** Where a device is, and what it should show. */
interface Place {
  /**
   * The same object as in talks, so what one device reads counts for the other at once.
   */
  talk: Talk;
  /** So many of the messages stand above the line of new ones. */
  line: number;
  isLooking: boolean;
  /** How many messages it has, while it is without a connection. */
  held?: number;
}

/** Somebody reads on two devices. */
async function play(seed: number): Promise<void> {
  // The choices below draw on this generator, which is what lets a seed repeat its story.
  const { random, server, network, people } = await createWorld(apps, seed);
  const { store } = server;
  const nobody = () => expect.fail("nobody");
  // The desk and the phone belong to the same user: the counts on both are compared with what the
  // server holds for the desk's user.
  const [desk = nobody(), author = nobody(), phone = nobody()] = people;
  const devices = { desk, phone };
  const [firstId = "", secondId = "", thirdId = ""] = store.channels.keys();
  // The third channel gets no talk, as it merely gives the desk somewhere to be at the start.
  const talks = new Map([firstId, secondId].map((id): [string, Talk] => [id, { messages: [], read: 0 }]));
  const places = new Map<Person, Place>();
  const getTalk = (channelId: string) => talks.get(channelId) ?? expect.fail(channelId);
  const getPlace = (device: Person) => places.get(device) ?? expect.fail("nowhere");

  /** The user has come to the end. A line that nobody looks at follows. */
  function readUp(talk: Talk): void {
    // Without news no line moves. With 4 messages of which 2 were read, a connected device that
    // looks away from this talk gets its line moved to 4. One that is being looked at keeps its
    // line, and one without a connection catches up in comeBack.
    const hasNews = talk.read < talk.messages.length;
    talk.read = talk.messages.length;
    for (const place of places.values()) {
      if (hasNews && place.talk === talk && !place.isLooking && place.held === undefined) {
        place.line = talk.read;
      }
    }
  }

  function receive(channelId: string): void {
    const talk = getTalk(channelId);
    const isCall = random() < 0.3;
    const message = isCall ? `Are you there, @${store.user(desk.userId).username}?` : "Anybody here?";
    const { id } = publishPost(server, { channelId, userId: author.userId, message });
    talk.messages.push({ id, isCall });
    // Whoever has the end of this channel on screen sees the message as it arrives. That takes a
    // look, a connection and a list scrolled down, all three.
    const seeing = [...places].filter(
      ([device, place]) =>
        place.talk === talk && place.isLooking && place.held === undefined && device.isAtEnd,
    );
    // The message is already in the list, so length - 1 is the count before it. When the fifth
    // arrives, a line at 4 means that there was none and moves on to 5, while a line at 2 stays
    // above the third message.
    for (const [, place] of seeing) {
      // Where there is no line, none comes up.
      place.line += place.line === talk.messages.length - 1 ? 1 : 0;
    }
    if (seeing.length > 0) {
      readUp(talk);
    }
  }

  // Scrolling up reads nothing; coming to the end reads the whole talk for both devices.
  function scroll(device: Person, toEnd: boolean): void {
    device.scroll(toEnd);
    if (toEnd) {
      readUp(getPlace(device).talk);
    }
  }

  /** Whoever opens a channel reads what it has, wherever the list begins. */
  async function open(device: Person, channelId: string): Promise<void> {
    await device.goTo(channelId);
    const talk = getTalk(channelId);
    // The line takes the old value of read, so this has to come before readUp. With 4 of 6
    // messages read it stands above the fifth.
    places.set(device, { talk, line: talk.read, isLooking: true });
    readUp(talk);
  }

  /** What comes in before that is there belongs to it. */
  async function openSlowly(device: Person, channelId: string): Promise<void> {
    const talk = getTalk(channelId);
    // Taken before the message comes in, because the other device may see that message at once and
    // move read past it. The line belongs above it here even so.
    const line = talk.read;
    network.holdRequests(1000);
    await device.goTo(channelId);
    receive(channelId);
    await vi.advanceTimersByTimeAsync(1000);
    network.holdRequests(0);
    places.set(device, { talk, line, isLooking: true });
    readUp(talk);
  }

  function disconnect(device: Person): void {
    void device.dispatch(device.app.close(true));
    const place = getPlace(device);
    // From now on the device is expected to know just these messages, and check leaves its counts
    // aside.
    place.held = place.talk.messages.length;
  }

  function lookAway(device: Person): void {
    device.lookAway();
    const place = getPlace(device);
    place.isLooking = false;
    // At the end there is nothing new, so the line goes below the last message and whatever comes
    // later appears under it. Further up, the line stays where it was.
    place.line = device.isAtEnd ? place.talk.messages.length : place.line;
  }

  function comeBack(device: Person): void {
    const place = getPlace(device);
    // A line at 3 with 5 messages held was already showing and stays. A line at 5 with 5 held was
    // none: if the other device has read 7 of 8 by now, it moves to 7, above the eighth.
    if (place.held !== undefined) {
      device.connect();
      // The line stands above what has been missed, but not above what was read elsewhere.
      place.line = place.line < place.held ? place.line : Math.max(place.line, place.talk.read);
      place.held = undefined;
    }
    if (!place.isLooking) {
      device.lookBack();
      place.isLooking = true;
    }
    // Doesn't move the list. A device that was left at its end now reads what has come in since,
    // and one further up reads nothing.
    scroll(device, device.isAtEnd);
  }

  async function act(device: Person): Promise<string> {
    const { isLooking, held, talk } = getPlace(device);
    // A device that is away or cut off can do nothing but return, so no other action has to deal
    // with that case.
    if (!isLooking || held !== undefined) {
      comeBack(device);
      return "is back";
    }
    // One draw decides: half of the time the device scrolls, a tenth each goes to losing the
    // connection, looking away and both together, and the remaining fifth to changing the channel.
    const kind = random();
    if (kind < 0.5) {
      scroll(device, !device.isAtEnd);
      return device.isAtEnd ? "comes to the end" : "reads further up";
    }
    if (kind < 0.6) {
      disconnect(device);
      return "is in a tunnel";
    }
    if (kind < 0.7) {
      lookAway(device);
      return "looks away";
    }
    if (kind < 0.8) {
      lookAway(device);
      disconnect(device);
      return "sleeps";
    }
    // Leaves some channels read to the end and others not, so that both kinds are met again later.
    scroll(device, random() < 0.7);
    const nextId = talk === getTalk(firstId) ? secondId : firstId;
    const next = getTalk(nextId);
    const state = device.getState();
    // True if the posts of the next channel were loaded during the connection that is still alive.
    // A channel that has not been loaded has no entry and counts as not current.
    const isCurrent = state.views.channel.lastGetPosts[nextId]?.connectedAt === getLiveConnection(state);
    // The slow way needs posts that still have to be requested, and a channel without unread
    // messages, so that the line can come from the late message alone.
    if (!isCurrent && next.read === next.messages.length) {
      await openSlowly(device, nextId);
      return "goes elsewhere, where one more comes in";
    }
    await open(device, nextId);
    if (isCurrent && random() < 0.5) {
      lookAway(device);
      return "goes elsewhere, and looks away at once";
    }
    return "goes elsewhere";
  }

  // The server counts what was read, so unread is the difference: a total of 12 with a msg_count
  // of 10 makes 2. A missing member counts as having read nothing.
  const countUnread = (total = 0, { msg_count = 0, mention_count = 0 } = {}) => ({
    messages: total - msg_count,
    calls: mention_count,
  });

  function findFirstNew({ getState, channelId }: Person): string | undefined {
    const state = getState();
    const lineTime = state.views.channel.lastChannelViewTime[channelId] ?? 0;
    // The ids run from the newest post to the oldest, so the last match is the earliest post after
    // the line. Posts by others than the author, such as notices of the system, are passed over.
    return getPostIdsInChannel(state, channelId)?.findLast((id) => {
      const post = getAllPosts(state)[id];
      return post?.user_id === author.userId && post.create_at > lineTime;
    });
  }

  function check(story: string): void {
    for (const [channelId, { messages, read }] of talks) {
      const unread = messages.slice(read);
      const expected = { messages: unread.length, calls: unread.filter(({ isCall }) => isCall).length };
      const { total_msg_count } = store.channel(channelId);
      const member = store.channelMembers.get(channelId, desk.userId);
      expect(countUnread(total_msg_count, member), `${story}: at the server`).toEqual(expected);
      for (const [name, device] of Object.entries(devices)) {
        const { channels, myMembers } = device.getState().entities.channels;
        const shown = countUnread(channels[channelId]?.total_msg_count, myMembers[channelId]);
        // While a device is cut off, both sides are the same number and the comparison holds. Its
        // counts matter again once it is back.
        expect(getPlace(device).held ?? shown, `${story}: at the ${name}`).toEqual(
          getPlace(device).held ?? expected,
        );
      }
    }
    for (const [name, device] of Object.entries(devices)) {
      const { talk, line, held = talk.messages.length } = getPlace(device);
      // A line at or past the end of what the device holds gives undefined, meaning that no line
      // is expected. With 4 messages held, 3 points at the fourth and 4 at none.
      const firstNew = talk.messages.slice(0, held)[line]?.id;
      expect(findFirstNew(device), `${story}: line ${line} at the ${name}`).toBe(firstNew);
    }
  }

  // The desk has yet to load the posts of the second channel.
  await desk.goTo(thirdId);
  await phone.goTo(secondId);
  await vi.advanceTimersByTimeAsync(SETTLE_MS);
  await open(desk, firstId);
  await open(phone, firstId);
  await vi.advanceTimersByTimeAsync(SETTLE_MS);
  let story = `seed ${seed}`;
  for (let step = 0; step < STEPS; step += 1) {
    if (random() < 0.5) {
      const channelId = random() < 0.7 ? firstId : secondId;
      receive(channelId);
      story += `, one more in ${store.channel(channelId).name}`;
    } else {
      const name = random() < 0.6 ? "desk" : "phone";
      story += `, the ${name} ${await act(devices[name])}`;
    }
    // Both devices and the server must have heard of the step before they can be compared, as the
    // model changes at once.
    await vi.advanceTimersByTimeAsync(SETTLE_MS);
    check(story);
  }
  for (const person of people) {
    await person.leave();
  }
  // What is still scheduled would otherwise go off in the world of the next seed.
  vi.clearAllTimers();
}

let apps: App[];

beforeAll(async () => {
  // Zero lifts the limit above which Node.js warns of a leak.
  setMaxListeners(0);
  // Without the checks that the state container makes for developers.
  vi.stubEnv("NODE_ENV", "production");
  // Loaded after NODE_ENV is set, as modules may read it while they load, and before the clock is
  // replaced, so that loading runs in real time.
  apps = await loadApps();
  vi.useFakeTimers();
  setUpDevices();
}, 600_000);
afterAll(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.unstubAllEnvs();
});

// The seeds are played one after another, since they share the loaded apps and the fake clock.
test("on all devices that is new which the user has seen on none", async () => {
  for (const seed of SEEDS) {
    await play(seed);
  }
}, 600_000);
