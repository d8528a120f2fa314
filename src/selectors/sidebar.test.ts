/*
 * Tests the sections of the drawer by running actions through the real root reducer and then
 * asking the sidebar selectors. The seeds become channels and memberships, load wraps them in one
 * batch like a server answer, reduce applies batches to a state, and getSections queries the
 * result with the stored settings. The earlier tests compare contents and order; the last group
 * compares identity, because a list must stay the same object as long as its content does.
 */
import { describe, expect, test } from "vitest";
import type { ChannelMemberRecord, ChannelRecord } from "@/model/types/channels";
import { getSidebarPreferences } from "@/selectors/preferences";
import { getOrderedChannelIds, getSortedFavoriteChannelIds, type SidebarSection } from "@/selectors/sidebar";
import { getUnreadsInCurrentTeam } from "@/selectors/unread_counts";
import { batchActions } from "@/state/batch_actions";
import { rootReducer } from "@/state/reducers/root";
import {
  buildChannel,
  buildChannelMember,
  buildPost,
  buildPreferences,
  buildTeamMember,
  buildUser,
  seedState,
} from "@/state/seed_state";
import type { ActionRecord, BatchRecord } from "@/state/types/actions";
import type { RootState, StoreState } from "@/state/types/store";

/**
 * Without a member the user has joined with default values; null means not joined.
 */
type Seed = Partial<ChannelRecord> & { id: string; member?: Partial<ChannelMemberRecord> | null };

/**
 * New messages alone don't make such a channel unread, but a mention does, as "called" shows.
 */
const muted: Partial<ChannelMemberRecord> = { notify_props: { mark_unread: "mention" } };

const conversation = (type: "D" | "E", other: string): Partial<ChannelRecord> => ({
  type,
  team_id: "",
  name: [other, "me"].sort().join("__"),
  display_name: "",
});

const seeds: Seed[] = [
  { id: "ten", display_name: "Floor 10" },
  { id: "two", display_name: "floor 2" },
  { id: "muted", display_name: "A muted one", member: muted },
  { id: "busy", display_name: "Busy", total_msg_count: 3 },
  { id: "busier", display_name: "Busier", total_msg_count: 3, member: { mention_count: 2 } },
  { id: "called", display_name: "Called while muted", member: { ...muted, mention_count: 1 } },
  { id: "archived", display_name: "Archived", delete_at: 5, total_msg_count: 3 },
  { id: "other", display_name: "Not joined", member: null },
  { id: "elsewhere", display_name: "Elsewhere", team_id: "team2", total_msg_count: 9 },
  { id: "secret", display_name: "Secret", type: "P" },
  { id: "starred", display_name: "Starred", type: "P" },
  { id: "ann", ...conversation("D", "ann"), last_post_at: 30 },
  { id: "gone", ...conversation("D", "gone") },
  { id: "hidden", ...conversation("D", "bob") },
  { id: "group", type: "G", team_id: "", display_name: "bob, me, ann", last_post_at: 20 },
  { id: "guest", ...conversation("E", "guest") },
];

/**
 * The seed is spread last, so "elsewhere" keeps its own team and conversations keep none.
 */
const channels = seeds.map(({ member: _member, ...channel }) =>
  buildChannel({ team_id: "team", ...channel }),
);
/**
 * The empty list makes flatMap leave out the channel that wasn't joined.
 */
const members = seeds.flatMap(({ id, member }) =>
  member === null ? [] : buildChannelMember({ channel_id: id, ...member }),
);
const profiles = [
  buildUser({ id: "me" }),
  buildUser({ id: "ann", first_name: "Zoe", last_name: "Ann" }),
  buildUser({ id: "bob", first_name: "Bob" }),
  buildUser({ id: "gone", delete_at: 5 }),
  buildUser({ id: "guest" }),
];
/**
 * "gone" is marked as shown although the account is deleted, and "bob" was closed by the user;
 * neither may turn up in the sidebar by default.
 */
const preferences = {
  "favorite_channel--starred": "true",
  "direct_channel_show--ann": "true",
  "direct_channel_show--gone": "true",
  "direct_channel_show--bob": "false",
  "group_channel_show--group": "true",
  "outside_channel_show--guest": "true",
};

/** What the server sends when the user's data is loaded: new records each time. */
function load(changes: Record<string, string> = {}, me = {}): BatchRecord {
  // The clone gives every load records of its own. Without it a reload would store the very same
  // objects again, and the identity tests below would prove nothing.
  return structuredClone(
    batchActions([
      { type: "RECEIVED_ME", data: { ...buildUser({ id: "me" }), ...me } },
      {
        type: "RECEIVED_ALL_PREFERENCES",
        data: Object.values(buildPreferences({ ...preferences, ...changes })),
      },
      { type: "RECEIVED_PROFILES_LIST", data: profiles },
      { type: "RECEIVED_MY_TEAM_MEMBERS", data: [buildTeamMember({ team_id: "team" })] },
      { type: "RECEIVED_CHANNELS", data: channels },
      {
        type: "RECEIVED_MY_CHANNEL_MEMBERS",
        data: members,
        remove: channels.map((channel) => channel.id),
        currentUserId: "me",
      },
    ]),
  );
}

/**
 * The root reducer works on the state without offline, so that part is set aside and put back
 * unchanged. The records are applied from left to right.
 */
const reduce = (
  { offline, ...state }: StoreState,
  ...records: (ActionRecord | BatchRecord)[]
): StoreState => ({
  offline,
  ...records.reduce<RootState>(rootReducer, state),
});

const selected = reduce(seedState({}), { type: "SELECT_TEAM", data: "team" });
const loaded = reduce(selected, load());

/** As the drawer asks for them. */
function getSections(state: StoreState, keptUnread: { id: string } | null = null): SidebarSection[] {
  // Read from the state and not passed in, so a test changes the layout simply by loading other
  // preferences.
  const { grouping, sorting, favorite_at_top } = getSidebarPreferences(state);
  const hasFavorites = getSortedFavoriteChannelIds(state).length > 0;
  return getOrderedChannelIds(
    state,
    keptUnread,
    grouping,
    sorting,
    true,
    favorite_at_top === "true" && hasFavorites,
  );
}

/**
 * toEqual ignores the order of keys, so comparing these records checks the order within a section
 * but not that of the sections.
 */
const toRecord = (sections: SidebarSection[]) =>
  Object.fromEntries(sections.map(({ type, items }) => [type, items]));

test("the sidebar shows each channel once, in the order of sections and names", () => {
  // Mentions come first among the unread: "busier" and "called" before "busy". By name, "floor 2"
  // precedes "Floor 10" whatever the case, and the muted channel goes last although its name
  // starts with A. Archived channels, those not joined and those of another team are missing.
  expect(getSections(loaded).map(({ type, items }) => [type, items])).toEqual([
    ["unreads", ["busier", "called", "busy"]],
    ["favorite", ["starred"]],
    ["public", ["two", "ten", "muted"]],
    ["private", ["secret"]],
    ["direct", ["group", "ann"]],
    ["external", ["guest"]],
  ]);
  // The mentions add up, 2 and 1. The message count is 2 and not 3 + 3, one for each of "busy" and
  // "busier".
  expect(getUnreadsInCurrentTeam(loaded)).toEqual({ messageCount: 2, mentionCount: 3 });
});

/**
 * A stored object replaces the default settings entirely, so fields left out here reach the
 * selector as undefined.
 */
const sidebarSettings = (value: object) => ({ "sidebar_settings--": JSON.stringify(value) });

/**
 * The time 25 lies between the last posts of "ann" at 30 and of the group at 20, so by activity
 * "ten" must land between them.
 */
const newestPost = {
  order: ["post"],
  posts: { post: buildPost({ id: "post", channel_id: "ten", create_at: 25 }) },
};

const activity = batchActions([
  { type: "RECEIVED_POSTS", data: newestPost },
  { type: "RECEIVED_POSTS_IN_CHANNEL", channelId: "ten", recent: true, data: newestPost },
]);

// In the first case the favorites section is off, so "starred" joins the common list. Muted
// channels stay last even when sorting by activity. The third case expects exactly the default
// sections, although the sidebar settings, the theme and an opening time are all unreadable.
test.each<[string, Record<string, string>, Record<string, string[]>]>([
  [
    "one list by name",
    sidebarSettings({ grouping: "none", favorite_at_top: "false" }),
    {
      unreads: ["busier", "called", "busy"],
      alpha: ["group", "two", "ten", "secret", "starred", "ann", "muted"],
    },
  ],
  [
    "one list by activity",
    sidebarSettings({ grouping: "none", favorite_at_top: "true", sorting: "recent" }),
    {
      unreads: ["busier", "called", "busy"],
      favorite: ["starred"],
      recent: ["ann", "ten", "group", "two", "secret", "muted"],
    },
  ],
  [
    "settings that can't be read count as none",
    { "sidebar_settings--": "{by_type", "theme--": "[", "channel_open_time--ann": "yesterday" },
    toRecord(getSections(loaded)),
  ],
])("%s", (_title, changes, expected) => {
  const state = reduce(selected, load(changes), activity);
  expect(toRecord(getSections(state))).toEqual(expected);
});

// Intl throws a RangeError for an ill-formed tag such as "en_US" or "!", and "tlh-XX" is well
// formed but unusual. None of them may break the sidebar or change its order.
test.each(["en_US", "!", "", "tlh-XX"])("the reader's locale may be %j", (locale) => {
  expect(getSections(reduce(selected, load({}, { locale })))).toEqual(getSections(loaded));
});

test("a channel that was read stays among the unread ones as long as it is kept there", () => {
  // "two" has nothing unread, yet it joins the end of the unread section and leaves the public
  // one, so it isn't shown twice.
  const sections = toRecord(getSections(loaded, { id: "two" }));
  expect(sections).toMatchObject({ unreads: ["busier", "called", "busy", "two"], public: ["ten", "muted"] });
});

describe("an unused conversation", () => {
  const now = Date.now();
  // The server's switch for closing unused conversations; the cases below are the ways around it.
  const closing: ActionRecord = {
    type: "CLIENT_CONFIG_RECEIVED",
    data: { CloseUnusedDirectMessages: "true" },
  };

  // The last posts date from a few milliseconds after 1970, so every conversation counts as
  // unused. In the favorite case the settings lack favorite_at_top, so there is no favorites
  // section and "ann" stays under direct. When nothing is left, the section remains with an empty
  // list.
  test.each<[string, Record<string, string>, string[]]>([
    ["is hidden", {}, []],
    ["is shown once opened", { "channel_open_time--ann": String(now) }, ["ann"]],
    [
      "is shown while viewed, even with someone who left",
      { "channel_approximate_view_time--gone": String(now) },
      ["gone"],
    ],
    [
      "is shown when the user wants it",
      { "sidebar_settings--close_unused_direct_messages": "never" },
      ["group", "ann"],
    ],
    [
      "is shown as a favorite",
      { "favorite_channel--ann": "true", ...sidebarSettings({ grouping: "by_type" }) },
      ["ann"],
    ],
  ])("%s", (_title, changes, expected) => {
    expect(toRecord(getSections(reduce(selected, closing, load(changes)))).direct).toEqual(expected);
  });
});

// Both orders are tested, since sorting by activity depends on times that new posts can change.
describe.each(["alpha", "recent"])("sorted by %s, the very same list outlasts", (sorting) => {
  const settings = sidebarSettings({ grouping: "by_type", favorite_at_top: "true", sorting });
  const favorites = { "favorite_channel--ten": "true", "favorite_channel--ann": "true" };
  // Equal data in new objects on each call, so a list can stay the same only if the selectors
  // compare contents.
  const loadAgain = () => load({ ...settings, ...favorites });
  const state = reduce(selected, loadAgain());

  // "busy" is already unread without a mention, so one more message there moves nothing.
  const counter = { channelId: "busy", teamId: "team", amount: 1 };

  test.each<[string, (ActionRecord | BatchRecord)[]]>([
    ["a full reload of the user's data", [loadAgain()]],
    ["a change of presence", [{ type: "RECEIVED_STATUSES", data: [{ user_id: "ann", status: "away" }] }]],
    ["somebody typing", [{ type: "typing", data: { id: "busy", userId: "ann", now: 1 } }]],
    [
      "a post elsewhere",
      [
        { type: "RECEIVED_NEW_POST", data: buildPost({ id: "post", channel_id: "busy" }) },
        { type: "INCREMENT_TOTAL_MSG_COUNT", data: counter },
        { type: "INCREMENT_UNREAD_MSG_COUNT", data: counter },
      ],
    ],
  ])("%s", (_title, records) => {
    // Must be asked for before the reload, since the memoized selectors have to hold this result
    // when the new state arrives.
    const before = getSections(state);
    // Identity of the outer array, which is stronger than equal contents and implies that each
    // section is unchanged too.
    expect(getSections(reduce(state, ...records))).toBe(before);
  });

  test("reading a channel changes only the sections it leaves and joins", () => {
    const before = toRecord(getSections(state));
    // An amount of 3 takes away all of the channel's 3 messages, so it stops being unread.
    const read: ActionRecord = { type: "DECREMENT_UNREAD_MSG_COUNT", data: { ...counter, amount: 3 } };
    const after = toRecord(getSections(reduce(state, read)));
    // "busy" comes before "floor 2" by name; "ten" is missing because it is a favorite here.
    expect(after).toMatchObject({ unreads: ["busier", "called"], public: ["busy", "two", "muted"] });
    // Sections that the channel neither left nor joined must keep their very lists, even though
    // the whole result is new.
    expect(after.private).toBe(before.private);
    expect(after.direct).toBe(before.direct);
  });
});
