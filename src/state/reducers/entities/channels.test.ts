/*
 * Replays lists of actions through the channels reducer and checks the slices that come out.
 * `reduce` starts from a fresh state each time, so no case leans on another. The cases are about
 * what several slices must agree on: unread numbers, which come from a channel's total and the
 * membership, and who is still in a channel after a leave or a reload. Names, late answers and
 * member counts follow the same pattern.
 */
import { describe, expect, test } from "vitest";
import type { ChannelRecord, ChannelsState } from "@/model/types/channels";
import { channelsReducer } from "@/state/reducers/entities/channels";
import { teamsReducer } from "@/state/reducers/entities/teams";
import { buildChannel, buildChannelMember, buildTeamMember } from "@/state/seed_state";
import type { ActionRecord } from "@/state/types/actions";

/**
 * An unknown action on an undefined state makes the slices give their initial values; the records
 * are then played onto these in the order given.
 */
const reduce = (...records: ActionRecord[]) =>
  records.reduce(channelsReducer, channelsReducer(undefined, { type: "do_nothing" }));

describe("unread posts and mentions", () => {
  const counter = { channelId: "town", teamId: "team" };
  // The channel has 10 posts and the membership has read 10, so each case starts at 10 - 10 = 0
  // unread.
  const joined: ActionRecord[] = [
    { type: "RECEIVED_CHANNEL", data: buildChannel({ id: "town", team_id: "team", total_msg_count: 10 }) },
    { type: "RECEIVED_MY_CHANNEL_MEMBER", data: buildChannelMember({ channel_id: "town", msg_count: 10 }) },
    { type: "RECEIVED_MY_TEAM_MEMBER", data: buildTeamMember({ team_id: "team" }) },
  ];
  // One post takes two actions: the first raises the channel's total, and the second raises
  // `msg_count` as well if only mentions count, so that the difference between them stays at 0.
  const post = (onlyMentions: boolean): ActionRecord[] => [
    { type: "INCREMENT_TOTAL_MSG_COUNT", data: { ...counter, amount: 1 } },
    { type: "INCREMENT_UNREAD_MSG_COUNT", data: { ...counter, amount: 1, onlyMentions } },
  ];
  const mention: ActionRecord = { type: "INCREMENT_UNREAD_MENTION_COUNT", data: { ...counter, amount: 1 } };
  // Amounts are positive for reading, although the actions are called decrements: `msg_count` goes
  // up by `posts`, while the mention count goes down by `mentions`.
  const read = (posts: number, mentions: number): ActionRecord[] => [
    { type: "DECREMENT_UNREAD_MSG_COUNT", data: { ...counter, amount: posts } },
    { type: "DECREMENT_UNREAD_MENTION_COUNT", data: { ...counter, amount: mentions } },
  ];

  // The pairs are unread posts and unread mentions. In the last case the total is 11 and
  // `msg_count` falls from 10 to 9, which makes 2 unread in the channel, while the team goes from
  // 1 to 0.
  test.each<[string, ActionRecord[], { channel: [number, number]; team: [number, number] }]>([
    ["a post is unread in its channel and team", post(false), { channel: [1, 0], team: [1, 0] }],
    ["not where only mentions count", post(true), { channel: [0, 0], team: [0, 0] }],
    ["a mention counts for both", [...post(true), mention], { channel: [0, 1], team: [0, 1] }],
    ["reading takes them back", [...post(false), mention, ...read(1, 1)], { channel: [0, 0], team: [0, 0] }],
    ["no count falls below none", [mention, ...read(0, 3)], { channel: [0, 0], team: [0, 0] }],
    [
      "reading less than nothing still lowers the team",
      [...post(false), ...read(-1, 0)],
      { channel: [2, 0], team: [0, 0] },
    ],
  ])("%s", (_title, records, expected) => {
    const { channels, myMembers } = reduce(...joined, ...records);
    // Channel and team keep their counts apart, so both reducers must get the same records.
    const team = [...joined, ...records].reduce(teamsReducer, undefined)?.myMembers.team;
    // A missing channel or membership gives NaN, which equals none of the expected numbers, so the
    // case fails instead of passing for 0.
    const unread = (channels.town?.total_msg_count ?? NaN) - (myMembers.town?.msg_count ?? NaN);
    expect({
      channel: [unread, myMembers.town?.mention_count],
      team: [team?.msg_count, team?.mention_count],
    }).toEqual(expected);
  });
});

// The second answer carries an empty name. With `D` and `E` the held name survives it, with `G`
// and `O` the empty one takes its place.
test.each([
  ["D", "held"],
  ["E", "held"],
  ["G", ""],
  ["O", ""],
] as const)("a channel of type %s that comes without a name is then called %j", (type, name) => {
  const received = buildChannel({ id: "town", type, display_name: "" });
  const { channels } = reduce(
    { type: "RECEIVED_CHANNEL", data: { ...received, display_name: "held" } },
    { type: "RECEIVED_CHANNELS", data: [received] },
  );
  expect(channels.town?.display_name).toBe(name);
});

test.each([
  ["is blank", { display_name: "  " }],
  [
    "turns the text around, also if the server leaves its kind out",
    { display_name: "\u202e", type: undefined },
  ],
])("a channel whose name %s goes by the one in its address", (_what, fields) => {
  // The cast lets `type` be undefined, as the second case needs it.
  const data = { ...buildChannel({ id: "town" }), ...fields } as ChannelRecord;
  expect(reduce({ type: "RECEIVED_CHANNEL", data }).channels.town?.display_name).toBe("town");
});

test("an old answer that comes late brings only its counts", () => {
  // Neither record sets `last_post_at`, so the received one isn't behind there and its total of 6
  // counts, while the higher `update_at` keeps the header at `New`.
  const changed = buildChannel({ id: "town", header: "New", update_at: 2, total_msg_count: 5 });
  const { channels } = reduce(
    { type: "RECEIVED_CHANNEL", data: changed },
    { type: "RECEIVED_CHANNELS", data: [buildChannel({ id: "town", header: "Old", total_msg_count: 6 })] },
  );
  expect(channels.town).toEqual({ ...changed, total_msg_count: 6 });
});

describe("leaving", () => {
  const mine = (id: string) => buildChannelMember({ channel_id: id });
  const other = buildChannelMember({ channel_id: "open", user_id: "other" });
  const before: ActionRecord[] = [
    {
      type: "RECEIVED_CHANNELS",
      data: [
        buildChannel({ id: "open", team_id: "team" }),
        buildChannel({ id: "secret", team_id: "team", type: "P" }),
      ],
    },
    { type: "RECEIVED_MY_CHANNEL_MEMBERS", data: [mine("open"), mine("secret")] },
    { type: "RECEIVED_CHANNEL_MEMBER", data: other },
  ];

  // Boils the state down to ids in the four slices that a leave touches. The order of the ids
  // matters to `toEqual`: "me" was filed before "other".
  const list = ({ channels, channelsInTeam, myMembers, membersInChannel }: ChannelsState) => ({
    known: Object.keys(channels),
    inTeam: [...(channelsInTeam.team ?? [])],
    mine: Object.keys(myMembers),
    inOpen: Object.keys(membersInChannel.open ?? {}),
  });

  // In the reload case `secret` is both in `remove` and in `data`, so it stays. `open` is in
  // `remove` alone, so the membership goes and "me" vanishes from its members, but the channel
  // itself stays known.
  test.each<[string, ActionRecord, ReturnType<typeof list>]>([
    [
      "an open channel stays known",
      { type: "LEAVE_CHANNEL", data: { id: "open", type: "O", team_id: "team", user_id: "me" } },
      { known: ["open", "secret"], inTeam: ["open", "secret"], mine: ["secret"], inOpen: ["other"] },
    ],
    [
      "a private one is forgotten",
      { type: "LEAVE_CHANNEL", data: { id: "secret", type: "P", team_id: "team", user_id: "me" } },
      { known: ["open"], inTeam: ["open"], mine: ["open"], inOpen: ["me", "other"] },
    ],
    [
      "a reload shows which channels were left meanwhile",
      {
        type: "RECEIVED_MY_CHANNEL_MEMBERS",
        data: [mine("secret")],
        remove: ["open", "secret"],
        currentUserId: "me",
      },
      { known: ["open", "secret"], inTeam: ["open", "secret"], mine: ["secret"], inOpen: ["other"] },
    ],
    [
      "an archived channel stays",
      { type: "RECEIVED_CHANNEL_DELETED", data: { id: "open", deleteAt: 5 } },
      {
        known: ["open", "secret"],
        inTeam: ["open", "secret"],
        mine: ["open", "secret"],
        inOpen: ["me", "other"],
      },
    ],
  ])("%s", (_title, record, expected) => {
    expect(list(reduce(...before, record))).toEqual(expected);
  });
});

// In the second pair 1 - 1 gives 0, for which the reducer puts 1.
test.each([
  [5, 4],
  [1, 1],
])("of %i members one goes and %i are shown", (before, after) => {
  const { stats } = reduce(
    { type: "RECEIVED_CHANNEL_STATS", data: { channel_id: "town", member_count: before } },
    { type: "REMOVE_CHANNEL_MEMBER_SUCCESS", id: "town" },
  );
  expect(stats.town?.member_count).toBe(after);
});

test("a membership known only from a live event can be counted on", () => {
  // The first action makes an entry out of a single field, with the counts filled in as 0, so that
  // the second finds a number to add to.
  const { myMembers } = reduce(
    { type: "RECEIVED_LAST_VIEWED_AT", data: { channel_id: "town", last_viewed_at: 7 } },
    { type: "INCREMENT_UNREAD_MENTION_COUNT", data: { channelId: "town", amount: 1 } },
  );
  expect(myMembers.town).toMatchObject({ last_viewed_at: 7, msg_count: 0, mention_count: 1 });
  // Settings that nobody has told yet stay undefined; unlike the counts, they get no default.
  expect(myMembers.town?.notify_props).toBeUndefined();
});
