/*
 * Times the app's store in Node: how long records take to dispatch, how long saving holds up the
 * event loop, and how long a new store takes to restore. Ids come from a repeatable generator, so
 * the measuring functions reach channels and people of a filled store by computing their ids
 * again. Dispatching changes the store being measured, so the order in `benchState` counts: the
 * warm-up has a store of its own, and the large store is measured for saving before the timed
 * records go in.
 */
import { monitorEventLoopDelay } from "node:perf_hooks";
import { setTimeout as wait } from "node:timers/promises";

import type { ActionRecord } from "@/state/types/actions";
import { openAppModules } from "../app_modules";
import type { BenchRow } from "../bench";
import { median } from "../samples";

interface Size {
  channels: number;
  people: number;
  posts: number;
}

/**
 * Both sizes come to 10 posts a channel (200 / 20 and 20,000 / 2,000), so a difference between
 * them comes from the number of channels and people, not from longer pages.
 */
const SMALL: Size = { channels: 20, people: 50, posts: 200 };
const LARGE: Size = { channels: 2000, people: 5000, posts: 20_000 };
const TEAMS = 5;
const RECENT_CHANNELS = 25;
const RUNS = 300;

async function loadModules() {
  const { load, close } = await openAppModules();
  const store = (await load("/src/shell/create_store.ts")) as typeof import("@/shell/create_store");
  const device = (await load(
    "/src/testing/test_facilities.ts",
  )) as typeof import("@/testing/test_facilities");
  const fixtures = (await load("/src/state/seed_state.ts")) as typeof import("@/state/seed_state");
  return { ...store, ...device, ...fixtures, close };
}

type Modules = Awaited<ReturnType<typeof loadModules>>;

const MODULUS = 2_147_483_647;

/** Looks as random as the server's ids, and is the same in every run. */
function makeId(kind: string, index: number): string {
  // Folds the text into a start value below MODULUS. For "user 0" the sum goes from 7 to 7 * 31 +
  // 117 = 334 with the "u", then to 334 * 31 + 115 = 10,469 with the "s".
  let seed = [...`${kind} ${index}`].reduce(
    (sum, character) => (sum * 31 + character.charCodeAt(0)) % MODULUS,
    7,
  );
  return Array.from({ length: 26 }, () => {
    // The product stays below 2 ** 47, well within what a number holds exactly, so the sequence is
    // the same on every machine.
    seed = (seed * 48_271 + 11) % MODULUS;
    // The alphabet has 32 characters, so the remainder, 0 to 31, always finds one.
    return "ybndrfg8ejkmcpqxot1uwisza345h769".charAt(seed % 32);
  }).join("");
}

const count = <Item>(length: number, make: (index: number) => Item) =>
  Array.from({ length }, (_, index) => make(index));

/** Everything that the server would have sent to somebody who has opened every channel once. */
function makeRecords(size: Size, modules: Modules): ActionRecord[] {
  const { buildChannel, buildChannelMember, buildPost, buildTeam, buildTeamMember, buildUser } = modules;
  const users = count(size.people, (index) =>
    buildUser({ id: makeId("user", index), first_name: "Some", last_name: "Body" }),
  );
  const teams = count(TEAMS, (index) => buildTeam({ id: makeId("team", index) }));
  const channels = count(size.channels, (index) =>
    buildChannel({
      id: makeId("channel", index),
      team_id: teams[index % TEAMS]?.id,
      purpose: "What it is for",
    }),
  );
  const pageLength = size.posts / size.channels;
  const pages = channels.flatMap((channel, index): ActionRecord[] => {
    // Post numbers run on across channels: with 10 a page, position 4 of channel 3 is post 34, so
    // no two channels share an id. `create_at` falls as the position rises, which puts the newest
    // post first in `order`.
    const posts = count(pageLength, (position) =>
      buildPost({
        id: makeId("post", index * pageLength + position),
        channel_id: channel.id,
        user_id: users[position]?.id,
        create_at: 1_000_000 - position,
        message: "A message of the usual length, which says something and asks for an answer.",
      }),
    );
    const data = { order: posts.map(({ id }) => id), posts: modules.keyById(...posts) };
    return [
      { type: "RECEIVED_POSTS", data },
      { type: "RECEIVED_POSTS_IN_CHANNEL", channelId: channel.id, data, recent: true },
      { type: "RECEIVED_PROFILES_LIST_IN_CHANNEL", id: channel.id, data: users.slice(0, 20) },
    ];
  });
  const me = users[0] ?? buildUser({ id: "me" });
  // People, teams and channels come before the pages, whose posts refer to them by id.
  return [
    { type: "RECEIVED_ME", data: me },
    { type: "RECEIVED_PROFILES_LIST", data: users },
    { type: "RECEIVED_STATUSES", data: users.map(({ id }) => ({ user_id: id, status: "online" })) },
    { type: "RECEIVED_TEAMS_LIST", data: teams },
    { type: "RECEIVED_MY_TEAM_MEMBERS", data: teams.map(({ id }) => buildTeamMember({ team_id: id })) },
    { type: "RECEIVED_CHANNELS", data: channels },
    {
      type: "RECEIVED_MY_CHANNEL_MEMBERS",
      data: channels.map(({ id }) => buildChannelMember({ channel_id: id, user_id: me.id })),
    },
    ...pages,
    ...channels.slice(0, RECENT_CHANNELS).map(
      ({ id, team_id: teamId }): ActionRecord => ({
        type: "SET_LAST_CHANNEL_FOR_TEAM",
        teamId,
        channelId: id,
      }),
    ),
  ];
}

async function createFilledStore(size: Size, modules: Modules) {
  const device = modules.createTestDevice();
  const store = modules.createAppStore(device.facilities);
  // Records wait until the store has finished restoring, so that filling it doesn't overlap with
  // that.
  await store.restored;
  for (const record of makeRecords(size, modules)) {
    store.dispatch(record);
  }
  // The device is handed on too, because a later store must be opened on the same one to find what
  // this one saved.
  return { device, store };
}

type FilledStore = Awaited<ReturnType<typeof createFilledStore>>;

/** From dispatch to return, in milliseconds. */
function timeRecords({ store }: FilledStore, makeRecordsOf: (index: number) => ActionRecord[]): number {
  return median(
    count(RUNS, (index) => {
      // Built before the clock starts; otherwise making 60 posts would count as time of the store.
      const records = makeRecordsOf(index);
      const start = performance.now();
      for (const record of records) {
        store.dispatch(record);
      }
      return performance.now() - start;
    }),
  );
}

/**
 * Returns medians under the names of the rows. `benchState` looks up the small store's time by the
 * same name, so both sizes must go through this function. It leaves its posts and counts in the
 * store.
 */
function measureRecords(filled: FilledStore, size: Size, modules: Modules): Record<string, number> {
  const channelOf = (index: number) => makeId("channel", index % size.channels);
  // All callers share the kind "live" and must keep their numbers apart: single posts take 0 to
  // 299, pages 1,000 to 18,999. A repeated number would update a known post instead of adding one.
  const makePost = (index: number, channelId: string, create_at: number) =>
    modules.buildPost({ id: makeId("live", index), channel_id: channelId, create_at });
  return {
    "Live post": timeRecords(filled, (index) => [
      { type: "RECEIVED_NEW_POST", data: makePost(index, channelOf(index), 2_000_000 + index) },
    ]),
    "Unread count of a channel": timeRecords(filled, (index) => {
      // The team fits the channel because both channel counts are multiples of TEAMS. In the small
      // state, index 23 gives channel 3 and team 3, as `makeRecords` paired them.
      const data = { channelId: channelOf(index), teamId: makeId("team", index % TEAMS), amount: 1 };
      return [
        { type: "INCREMENT_TOTAL_MSG_COUNT", data },
        { type: "INCREMENT_UNREAD_MSG_COUNT", data },
      ];
    }),
    "Status change": timeRecords(filled, (index) => [
      {
        type: "RECEIVED_STATUS",
        data: { user_id: makeId("user", index % size.people), status: index % 2 ? "away" : "dnd" },
      },
    ]),
    "Page of 60 posts": timeRecords(filled, (index) => {
      // A kind of its own gives ids that no filled channel has, so each run brings the first page
      // of a channel without posts.
      const channelId = makeId("unread channel", index);
      const posts = count(60, (position) =>
        makePost(1000 + index * 60 + position, channelId, 3_000_000 - position),
      );
      const data = { order: posts.map(({ id }) => id), posts: modules.keyById(...posts) };
      return [
        { type: "RECEIVED_POSTS", data },
        { type: "RECEIVED_POSTS_IN_CHANNEL", channelId, data, recent: true },
      ];
    }),
  };
}

async function measureStart({ device }: FilledStore, modules: Modules) {
  const start = performance.now();
  // A second store on the same device, as when the app is opened again. The time includes creating
  // it, up to the end of restoring.
  const store = modules.createAppStore(device.facilities);
  await store.restored;
  const restore = performance.now() - start;
  // Without a copy that it could go on with, the app saves everything.
  await device.facilities.savedChanges.replace([]);
  store.dispatch({ type: "SET_LAST_UPGRADE_CHECK" });
  // The monitor starts only after the dispatch has returned, so it sees the work that follows, not
  // the dispatch itself.
  const pauses = monitorEventLoopDelay({ resolution: 1 });
  pauses.enable();
  // Only pauses within this second count; a save that began later would go unseen.
  await wait(1000);
  pauses.disable();
  // The histogram counts in nanoseconds: 16,000,000 become 16 ms.
  return { restore, longestPause: pauses.max / 1e6 };
}

/** What one live message costs when it is saved at once: the post itself, and that its channel has one more. */
async function measureLiveMessage({ device, store }: FilledStore, modules: Modules, index: number) {
  const before = device.storage.read().length;
  const channelId = makeId("channel", index);
  const data = modules.buildPost({
    id: makeId("new", index),
    channel_id: channelId,
    create_at: 4_000_000,
    message: "A message of the usual length, which says something and asks for an answer.",
  });
  const counts = { channelId, teamId: makeId("team", index % TEAMS), amount: 1 };
  store.dispatch({ type: "RECEIVED_NEW_POST", data });
  store.dispatch({ type: "INCREMENT_TOTAL_MSG_COUNT", data: counts });
  store.dispatch({ type: "INCREMENT_UNREAD_MSG_COUNT", data: counts });
  // The three records are already in the state here, so the time covers the saving alone.
  const start = performance.now();
  device.hide();
  // Promise callbacks that are already due run before `setImmediate` fires, so saving work done in
  // them is still timed.
  await new Promise((resolve) => setImmediate(resolve));
  // `time` is worked out before `written`, which keeps the reading of the storage out of it.
  return { time: performance.now() - start, written: device.storage.read().length - before };
}

async function measureSaving(filled: FilledStore, modules: Modules): Promise<BenchRow[]> {
  // Gives the save of the freshly filled state time to finish. If it were still under way, the
  // size would be too small and the first message would be charged for the rest.
  await wait(2000);
  const size = filled.device.storage.read().length;
  const messages = [];
  for (let index = 0; index < 20; index += 1) {
    // One after the other, because each message compares the storage before and after itself.
    messages.push(await measureLiveMessage(filled, modules, index));
  }
  const starts = [];
  for (let run = 0; run < 7; run += 1) {
    starts.push(await measureStart(filled, modules));
  }
  return [
    {
      name: "Save of everything: longest pause",
      // Other programs lengthen a pause, never shorten it.
      value: Math.min(...starts.map(({ longestPause }) => longestPause)),
      unit: "ms",
      goal: 16,
    },
    { name: "Save of everything: size", value: size / 1e6, unit: "MB" },
    {
      name: "Written for one live message",
      value: median(messages.map(({ written }) => written)) / 1000,
      unit: "kB",
      goal: 5,
    },
    {
      name: "Save after a live message, in one go",
      value: median(messages.map(({ time }) => time)),
      unit: "ms",
      goal: 16,
    },
    { name: "Restore", value: median(starts.map(({ restore }) => restore)), unit: "ms", goal: 150 },
  ];
}

/** How long the state takes for what happens all the time, in a small organisation and in a large one. */
export async function benchState(): Promise<BenchRow[]> {
  const modules = await loadModules();
  const small = await createFilledStore(SMALL, modules);
  // The first round only warms up the engine.
  measureRecords(await createFilledStore(SMALL, modules), SMALL, modules);
  const smallTimes = measureRecords(small, SMALL, modules);
  const large = await createFilledStore(LARGE, modules);
  // The records timed below add 300 single posts and 300 pages of 60, so 18,300 posts on top of
  // the 20,000. Saving is measured first, while the state still has the size it was filled to.
  const saving = await measureSaving(large, modules);
  const records = Object.entries(measureRecords(large, LARGE, modules)).flatMap(
    ([name, value]): BenchRow[] => [
      { name, value, unit: "ms", goal: name === "Live post" ? 1 : undefined },
      { name: `${name}, small state`, value: smallTimes[name] ?? 0, unit: "ms" },
    ],
  );
  await modules.close();
  return [...records, ...saving];
}
