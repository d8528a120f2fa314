/*
 * Writes 2000 posts into one channel, from an hour after the demo's start to shortly before now. A
 * generator invents the entries and keeps the state of the harbour between them: the moored boats,
 * the air pressure, the wind and the next story. The writing loop owns the clock. It hands the
 * time to the generator with each request, and holds the follow-ups of stories in a queue until
 * they are due. At the end all members have read everything, except for one who has the last posts
 * still to read.
 */
import type { ChannelRecord } from "@/model/types/channels";
import { readChannel, writePost } from "../posting";
import { createRandom, type Random } from "../random";
import { type Demo, who } from "./cast";
import { readConversation } from "./conversations";

/** A long channel: three weeks of a harbour at work, in which every boat that leaves has come in before. */

const POSTS = 2000;
const UNREAD_POSTS = 12;
const MINUTE = 60_000;
const HOUR = 60 * MINUTE;

interface Boat {
  name: string;
  length: number;
  draught: number;
}

interface Remark {
  author: string;
  text: string;
}

/** What somebody says about an earlier remark, with a delay during which the harbour goes on. */
interface FollowUp extends Remark {
  /**
   * In milliseconds after the post that opens the story, not after the follow-up before it.
   */
  delay: number;
  /**
   * A reply goes into the thread of the opening post, anything else becomes a post of its own.
   */
  isReply: boolean;
}

interface Entry extends Remark {
  followUps?: FollowUp[];
}

/**
 * The berth depths are matched against these draughts in metres. There are 26 boats for 12 berths,
 * so some boat is always away and can arrive.
 */
const BOATS: Boat[] = (
  [
    ["Petrel", 11.8, 1.8],
    ["Skipper's Rest", 9.4, 1.1],
    ["Northern Patience", 16.2, 2.3],
    ["Blue Mussel", 8.1, 0.9],
    ["Aurelia", 12.5, 1.9],
    ["Second Thoughts", 10.3, 1.5],
    ["Old Tom", 7.6, 0.8],
    ["Marguerite", 13.9, 2.1],
    ["Fair Share", 14.8, 2.2],
    ["Kittiwake", 9.9, 1.4],
    ["Halcyon", 15.1, 2.0],
    ["Little Debt", 8.8, 1.2],
    ["Solveig", 12.2, 1.7],
    ["Brass Monkey", 10.9, 1.6],
    ["Sea Lettuce", 7.2, 0.7],
    ["Constance", 17.5, 2.5],
    ["Pilot 4", 11.0, 1.3],
    ["Gannet", 9.1, 1.3],
    ["Late Again", 10.6, 1.5],
    ["Esperance", 13.3, 1.9],
    ["Thistledown", 8.4, 1.0],
    ["Grey Goose", 14.1, 2.1],
    ["Half Moon", 11.4, 1.6],
    ["Merry Widow", 12.9, 1.8],
    ["Cormorant", 16.8, 2.4],
    ["Two Brothers", 13.0, 2.0],
  ] as const
).map(([name, length, draught]) => ({ name, length, draught }));

/** How deep each berth is when the gauge reads zero, from berth 1 on. */
const BERTH_DEPTHS = [1.6, 1.6, 1.2, 1.2, 0.9, 0.9, 0.7, 0.7, 0.4, 0.4, 0.2, 0.2];

/**
 * The water is the depth at that berth at that moment, the gauge included, and not the level that
 * the weather remarks give.
 */
const ARRIVALS = [
  (boat: Boat, berth: number, water: string) =>
    `*${boat.name}* alongside at berth ${berth}. ${water} m of water, she needs ${boat.draught.toFixed(1)}.`,
  (boat: Boat, berth: number) => `*${boat.name}* in, berth ${berth}, lines ashore.`,
  (boat: Boat, berth: number) => `Berth ${berth}: *${boat.name}*, ${boat.length} m. Staying the night.`,
  (boat: Boat, berth: number) =>
    `*${boat.name}* asked on channel 12 for a berth with power. Gave her ${berth}.`,
  (boat: Boat, berth: number) => `*${boat.name}* tied up at ${berth}, stern first, very neat.`,
  (boat: Boat, berth: number, water: string) => `*${boat.name}* at berth ${berth}. Depth now ${water} m.`,
  (boat: Boat, berth: number) => `*${boat.name}* is back. Berth ${berth}, as always.`,
  (boat: Boat, berth: number) => `Took the lines of *${boat.name}*, berth ${berth}. Two people, one dog.`,
  (boat: Boat, berth: number) => `*${boat.name}* unloading at berth ${berth}, about an hour.`,
];

const DEPARTURES = [
  (boat: Boat, berth: number) => `*${boat.name}* has left, berth ${berth} is free.`,
  (boat: Boat) => `*${boat.name}* out, bound for Elmswick.`,
  (boat: Boat, berth: number) => `Berth ${berth} free. *${boat.name}* wants to catch the tide.`,
  (boat: Boat) => `*${boat.name}* out to the fishing grounds, back before dark.`,
  (boat: Boat, berth: number) => `*${boat.name}* off berth ${berth}. Paid, and took the harbour's pencil.`,
  (boat: Boat) => `*${boat.name}* passed the pier head. Radio check fine.`,
  (boat: Boat, berth: number) => `Let go the lines of *${boat.name}*, berth ${berth}.`,
  (boat: Boat) => `*${boat.name}* bound for Little Quay, four on board.`,
];

/** Told one after the other, so that none comes again within days. In the text, each begins at minute 0. */
function readStories(): Entry[] {
  const stories: Entry[] = [];
  // Lines that only tell how far somebody has read have no author and are left out. Reading with 0
  // as the present lets the times of the lines serve as delays.
  const lines = readConversation("harbour_stories", 0).filter((line) => "author" in line);
  for (const { time: delay, isReply, author, message: text } of lines) {
    if (delay === 0) {
      stories.push({ author, text, followUps: [] });
    } else {
      // A line that comes before the first story has nothing to belong to and is dropped.
      stories.at(-1)?.followUps?.push({ author, text, delay, isReply });
    }
  }
  return stories;
}

const NEW_LOG = { author: "otto", text: "New log. The old one is full, and slightly wet." };

const WINDS = ["north", "north-east", "east", "south-east", "south", "south-west", "west", "north-west"];

export function writeHarbourLog(demo: Demo, channel: ChannelRecord): void {
  const { store, now, start } = demo;
  const mara = who(demo, "mara").id;
  // A fixed seed, so the draws repeat from run to run. The hours of the posts still depend on when
  // the demo starts.
  const random = createRandom(12);
  const entries = keepLog(random);
  const end = now - 4 * MINUTE;
  const waiting: { time: number; remark: Remark; rootId: string }[] = [];
  let time = start + HOUR;
  for (let count = 0; count < POSTS; count += 1) {
    const left = end - time;
    // A gap takes at most half of the time left, so the clock comes ever closer to the end but
    // doesn't pass it, even after a long gap at night.
    const next = time + Math.min(nextGap(random, time, left / (POSTS - count)), left / 2);
    // A follow-up that is due before the next entry takes its place and counts as one of the 2000
    // posts. The generator isn't asked in that round and simply waits. What is still in the queue
    // after the last round is not written.
    const due = waiting[0] && waiting[0].time <= next ? waiting.shift() : undefined;
    time = due?.time ?? next;
    const entry: Entry = due?.remark ?? entries.next(time).value;
    const { post } = writePost(
      store,
      { channelId: channel.id, userId: who(demo, entry.author).id, message: entry.text, rootId: due?.rootId },
      time,
    );
    for (const { delay, isReply, ...remark } of entry.followUps ?? []) {
      waiting.push({ time: time + delay, remark, rootId: isReply ? post.id : "" });
    }
    // The check for what is due looks only at the head of the queue, so the earliest has to be
    // there.
    waiting.sort((a, b) => a.time - b.time);
    // Comes after the post with index 1987, the 1988th, which leaves 12 unread.
    if (count === POSTS - UNREAD_POSTS - 1) {
      readChannel(store, channel.id, mara, time);
    }
  }
  for (const userId of store.channelMembers.inRow(channel.id).keys()) {
    if (userId !== mara) {
      readChannel(store, channel.id, userId, now);
    }
  }
}

/** Nights are quiet. The pace is what is left of the time for what is left to write. */
function nextGap(random: Random, time: number, pace: number): number {
  return pace * (0.2 + 1.6 * random()) * (isNight(time) ? 1.8 : 0.8);
}

/**
 * Goes by the local time of the machine, from 22:00 until just before 06:00.
 */
function isNight(time: number): boolean {
  const hour = new Date(time).getHours();
  return hour < 6 || hour >= 22;
}

function pick<Item>(random: Random, items: readonly Item[]): Item {
  const item = items[Math.floor(random() * items.length)];
  if (item === undefined) {
    throw new Error("There is nothing to pick from.");
  }
  return item;
}

/**
 * Swings between 0.8 and 3.6 m and repeats every 12.42 hours. It depends on the time alone, so
 * remarks made at the same moment agree.
 */
function waterLevel(time: number): number {
  return 2.2 + 1.4 * Math.sin((time / (12.42 * HOUR)) * 2 * Math.PI);
}

/**
 * Otto has the hours from 6 to 14, Samuel those from 14 to 22, and Nadia the night.
 */
function keeper(time: number): string {
  const hour = new Date(time).getHours();
  return isNight(time) ? "nadia" : hour < 14 ? "otto" : "samuel";
}

/** Tells without end what happens in the harbour; each request for a remark brings the time. */
function* keepLog(random: Random): Generator<Entry, never, number> {
  const stories = readStories();
  const moored = new Map<number, Boat>();
  let story = 0;
  let pressure = 1013;
  let wind = 5;
  // The first request only runs the generator up to here, and the time it brings is lost. The
  // second one delivers the time for the first real entry.
  let time = yield NEW_LOG;
  for (;;) {
    // Out of 100 entries, about 6 open a story and 8 tell the weather. The others are boats that
    // come or go.
    const dice = random();
    if (dice < 0.06) {
      time = yield stories[story % stories.length] ?? NEW_LOG;
      story += 1;
    } else if (dice < 0.14) {
      const change = Math.round((random() - 0.5) * 8);
      pressure = Math.min(1032, Math.max(992, pressure + change));
      // Turns the wind by one step at most, to either side. Adding 7 is one step back in a circle
      // of 8, without going below zero: from north, 0 + 0 + 7 gives north-west, and 0 + 1 + 7
      // gives north again.
      wind = (wind + Math.round(random() * 2) + 7) % WINDS.length;
      const force = 2 + Math.floor(random() * 5);
      const trend = change > 0 ? "rising" : change < 0 ? "falling" : "steady";
      const level = waterLevel(time).toFixed(2);
      const text = `Wind ${WINDS[wind]} ${force}, ${pressure} hPa and ${trend}. Inner gauge ${level} m.`;
      time = yield { author: keeper(time), text };
    } else if (moored.size > 3 + random() * 8) {
      // A map keeps the order in which berths were taken, so the choice is among the three boats
      // that have been in longest.
      const [berth, boat] = pick(random, [...moored].slice(0, 3));
      moored.delete(berth);
      time = yield { author: keeper(time), text: pick(random, DEPARTURES)(boat, berth) };
    } else {
      time = yield arrive(random, time, moored);
    }
  }
}

function arrive(random: Random, time: number, moored: Map<number, Boat>): Remark {
  const present = new Set(moored.values());
  const boat = pick(
    random,
    BOATS.filter((each) => !present.has(each)),
  );
  const depth = (berth: number) => (BERTH_DEPTHS[berth - 1] ?? 0) + waterLevel(time);
  // A berth must be free and have more than 0.3 m to spare under the boat when she arrives.
  // Constance needs over 2.8 m: at the lowest level of 0.8 m even berth 1 has only 2.4 m, so she
  // can't come in.
  const deepEnough = BERTH_DEPTHS.map((_, index) => index + 1).filter(
    (berth) => !moored.has(berth) && depth(berth) > boat.draught + 0.3,
  );
  // The boat isn't entered as moored, so she can be drawn again for a later arrival.
  if (deepEnough.length === 0) {
    const text = `*${boat.name}* has to wait outside: no free berth has the ${boat.draught.toFixed(1)} m that she needs.`;
    return { author: keeper(time), text };
  }
  const berth = pick(random, deepEnough);
  moored.set(berth, boat);
  return { author: keeper(time), text: pick(random, ARRIVALS)(boat, berth, depth(berth).toFixed(1)) };
}
