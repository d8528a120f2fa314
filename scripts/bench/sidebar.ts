/*
 * Measures how long the sidebar's selector takes to order 2,000 channels, and whether it gives
 * back its earlier result when something irrelevant changes. Each run builds a new team as a list
 * of actions, reduces them to a state and times the first call. Then three kinds of events are
 * reduced on top of each other, with a timed call after each. A result that isn't the very same
 * object as the first ends the benchmark with an error.
 */
import type { ActionRecord } from "@/state/types/actions";
import type { RootState, StoreState } from "@/state/types/store";
import { openAppModules } from "../app_modules";
import type { BenchRow } from "../bench";
import { median } from "../samples";

type Sidebar = typeof import("@/selectors/sidebar");
type Root = typeof import("@/state/reducers/root");
type Fixtures = typeof import("@/state/seed_state");

const CHANNELS = 2000;
const RUNS = 25;

/**
 * The kinds repeat every ten channels, so that 2,000 channels give 600 of O, 400 of P, 600 of D
 * and 200 each of G and E.
 */
const KINDS = ["O", "O", "O", "P", "P", "D", "D", "D", "G", "E"] as const;

const WORDS = ["alpha", "budget", "canteen", "design", "events", "finance", "garden", "hiring"];

const count = <Item>(length: number, make: (index: number) => Item) =>
  Array.from({ length }, (_, index) => make(index));

/**
 * Scatters the words instead of following the index: 7919 leaves 7 when divided by 8, so index 1
 * gives "hiring", 2 "garden" and 3 "finance".
 */
const pick = (index: number) => WORDS[(index * 7919) % WORDS.length] ?? "";

/** A team of its own for each run, so that no earlier order can be of use. */
function makeTeam(run: number, { buildChannel, buildChannelMember, buildPreferences, buildUser }: Fixtures) {
  // 7919 is a prime that shares no factor with 2,000, so every index gets a different person, in
  // mixed order: in run 0, index 1 is user1919x0. A number of channels divisible by 7919 would
  // break this.
  const people = count(CHANNELS, (index) => `user${(index * 7919) % CHANNELS}x${run}`);
  const channels = count(CHANNELS, (index) => {
    const type = KINDS[index % KINDS.length] ?? "O";
    const isOfTwo = type === "D" || type === "E";
    // The ids of both people, sorted and joined: index 5 of run 0 gives "me__user1595x0". Other
    // channels get a word, the index and the run, as in "alpha-0-0".
    const name = isOfTwo ? ["me", people[index]].sort().join("__") : `${pick(index)}-${index}-${run}`;
    return buildChannel({
      id: `channel${index}x${run}`,
      team_id: type === "O" || type === "P" ? "team" : "",
      type,
      name,
      display_name:
        type === "G" ? `me, ${people[index]}, ${people[index + 1] ?? people[0]}` : isOfTwo ? "" : name,
      total_msg_count: index % 20 === 0 ? 5 : 0,
    });
  });
  const shown = channels.flatMap(({ id, type }, index) => {
    const own = {
      D: "direct_channel_show",
      E: "outside_channel_show",
      G: "group_channel_show",
      O: "",
      P: "",
    }[type];
    // Channels of the kinds O and P have an empty entry above and need no preference to show. For
    // G the preference names the channel, for D and E the other person.
    const visible = own ? [[`${own}--${type === "G" ? id : people[index]}`, "true"]] : [];
    // Indexes 1, 51, 101 and so on become favorites, 40 in all. They end in 1, so all of them are
    // of the kind O.
    return index % 50 === 1 ? [...visible, [`favorite_channel--${id}`, "true"]] : visible;
  });
  const records: ActionRecord[] = [
    { type: "SELECT_TEAM", data: "team" },
    { type: "RECEIVED_ME", data: buildUser({ id: "me" }) },
    {
      type: "RECEIVED_PROFILES_LIST",
      data: people.map((id, index) =>
        buildUser({ id, first_name: pick(index), last_name: `Person ${index}` }),
      ),
    },
    { type: "RECEIVED_ALL_PREFERENCES", data: Object.values(buildPreferences(Object.fromEntries(shown))) },
    { type: "RECEIVED_CHANNELS", data: channels },
    {
      type: "RECEIVED_MY_CHANNEL_MEMBERS",
      data: channels.map(({ id }) => buildChannelMember({ channel_id: id })),
    },
  ];
  // The first person belongs to index 0, a channel of the kind O, and is therefore in none of the
  // direct or group channels. A change of their presence concerns nothing in the sidebar. The busy
  // channel has a total of 5 messages from the start.
  return { records, busyId: `channel0x${run}`, personId: people[0] ?? "" };
}

export async function benchSidebar(): Promise<BenchRow[]> {
  const modules = await openAppModules();
  const fixtures = (await modules.load("/src/state/seed_state.ts")) as Fixtures;
  const { rootReducer } = (await modules.load("/src/state/reducers/root.ts")) as Root;
  const { getOrderedChannelIds } = (await modules.load("/src/selectors/sidebar.ts")) as Sidebar;
  // The root reducer works on the state without `offline`, while the selector wants the whole.
  // `time` puts it back before the clock starts.
  const { offline, ...empty } = fixtures.seedState({});

  const reduce = (state: RootState, records: ActionRecord[]) => records.reduce<RootState>(rootReducer, state);
  const time = (state: RootState) => {
    const whole: StoreState = { ...state, offline };
    const start = performance.now();
    const sections = getOrderedChannelIds(whole, null, "by_type", "alpha", true, true);
    return { sections, ms: performance.now() - start };
  };

  const fromScratch: number[] = [];
  const changes = new Map<string, number[]>([
    ["after a change of presence", []],
    ["after a post elsewhere", []],
    ["after somebody typed", []],
  ]);
  let ordered = 0;

  for (let run = 0; run < RUNS; run++) {
    const { records, busyId, personId } = makeTeam(run, fixtures);
    let state = reduce(empty, records);
    const first = time(state);
    ordered = first.sections.flatMap(({ items }) => items).length;
    fromScratch.push(first.ms);

    const counter = { channelId: busyId, teamId: "team", amount: 1 };
    // In the order of the entries in `changes`, as the two are paired by index below.
    const events: ActionRecord[][] = [
      [{ type: "RECEIVED_STATUSES", data: [{ user_id: personId, status: "away" }] }],
      [
        { type: "RECEIVED_NEW_POST", data: fixtures.buildPost({ id: "post", channel_id: busyId }) },
        { type: "INCREMENT_TOTAL_MSG_COUNT", data: counter },
        { type: "INCREMENT_UNREAD_MSG_COUNT", data: counter },
      ],
      [{ type: "typing", data: { id: busyId, userId: personId, now: 1 } }],
    ];
    [...changes.values()].forEach((times, index) => {
      // The state goes on from one event to the next, so the later calls also see the earlier
      // changes.
      state = reduce(state, events[index] ?? []);
      const again = time(state);
      // Compares identity, not content: an equal list that was built anew would fail, too.
      if (again.sections !== first.sections) {
        throw new Error("The sidebar was ordered again though nothing in it had changed");
      }
      times.push(again.ms);
    });
  }
  await modules.close();

  return [
    {
      name: `order ${ordered} channels, the first time after the start`,
      value: fromScratch[0] ?? Number.NaN,
      unit: "ms",
    },
    { name: `order ${ordered} channels from scratch`, value: median(fromScratch), unit: "ms", goal: 16 },
    ...[...changes].map(([name, times]) => ({
      name: `ask again ${name}`,
      value: median(times),
      unit: "ms",
      goal: 1,
    })),
  ];
}
