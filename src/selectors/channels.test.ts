/*
 * Checks the selectors for channels and unread counts against small states. setUp builds such a
 * state from pairs of a channel and the user's membership in it, plus what a case varies: server
 * version, roles, permissions, configuration and the open channel. The tables state only what
 * differs from the defaults filled in there. Since selectors memoize across calls, the test about
 * record identity compares successive results on states derived from one another.
 */
import { describe, expect, test } from "vitest";
import type { ChannelMemberRecord, ChannelRecord } from "@/model/types/channels";
import {
  canManageChannelMembers,
  filterPostIds,
  getChannel,
  getChannelsNameMapInCurrentTeam,
  getOtherChannels,
  getRedirectChannelNameForTeam,
} from "@/selectors/channels";
import { getBadgeCount, getUnreads, getUnreadsInCurrentTeam } from "@/selectors/unread_counts";
import {
  buildChannel,
  buildChannelMember,
  buildPost,
  buildTeam,
  buildTeamMember,
  buildUser,
  keyById,
  seedState,
} from "@/state/seed_state";
import { isCurrentChannelReadOnly } from "@/unused/selectors/channels";

/**
 * Fields to set over the defaults. In setUp's pairs {} means a plain membership, and null that the
 * user is not in the channel.
 */
type Member = Partial<ChannelMemberRecord>;

interface Setup {
  version?: string;
  roles?: string;
  /**
   * Given to the role system_user, which the user holds by default.
   */
  permissions?: string[];
  config?: Record<string, string>;
  current?: string;
}

/** The channels of the team "team", and those of type "D" beside it, with the user's memberships. */
function setUp(channels: [Partial<ChannelRecord> & { id: string }, Member | null][], setup: Setup = {}) {
  const { version = "5.10.0", roles = "system_user", permissions = [], config = {}, current = "" } = setup;
  // The spread comes last, so a case can place its channel elsewhere, as the one of type "E" does
  // with an empty team_id.
  const records = channels.map(([channel]) =>
    buildChannel({ team_id: channel.type === "D" ? "" : "team", ...channel }),
  );
  // Derived from the finished records, so that the sets agree with each channel's team_id.
  const idsOf = (teamId: string) =>
    new Set(records.filter((channel) => channel.team_id === teamId).map((channel) => channel.id));
  return seedState({
    general: { serverVersion: version, config },
    users: {
      currentUserId: "me",
      profiles: keyById(
        buildUser({ id: "me", roles }),
        buildUser({ id: "ann" }),
        buildUser({ id: "gone", delete_at: 5 }),
      ),
      statuses: { ann: "away" },
    },
    roles: { roles: { system_user: { id: "r", name: "system_user", permissions } } },
    teams: {
      currentTeamId: "team",
      teams: keyById(buildTeam({ id: "team" })),
      myMembers: {
        team: buildTeamMember({ team_id: "team", msg_count: 9 }),
        other: buildTeamMember({ team_id: "other", msg_count: 2, mention_count: 1 }),
      },
    },
    channels: {
      currentChannelId: current,
      channels: keyById(...records),
      channelsInTeam: { team: idsOf("team"), "": idsOf("") },
      myMembers: Object.fromEntries(
        channels.flatMap(([{ id }, member]) =>
          member ? [[id, buildChannelMember({ channel_id: id, ...member })]] : [],
        ),
      ),
    },
  });
}

const muted: Member = { notify_props: { mark_unread: "mention" } };

test.each<[string, Partial<ChannelRecord>, Member, [number, number]]>([
  ["new posts", {}, {}, [1, 0]],
  ["new posts and mentions", {}, { mention_count: 2 }, [1, 2]],
  ["mentions while muted", {}, { ...muted, mention_count: 2 }, [0, 2]],
  ["an archived channel", { delete_at: 5 }, { mention_count: 2 }, [0, 0]],
  ["each message of a conversation", { type: "D", name: "ann__me" }, {}, [1, 3]],
  ["a conversation with someone who left", { type: "D", name: "gone__me" }, {}, [0, 0]],
  ["a conversation with more seen than there are", { type: "D", name: "ann__me" }, { msg_count: 9 }, [0, 0]],
])("%s: unread channels and mentions", (_title, channel, member, [messageCount, mentionCount]) => {
  // The channel "busy" has 3 posts, none of them seen unless the case sets msg_count. In a team
  // that makes 1 unread channel. In a conversation each post is a mention too, hence [1, 3], and
  // with 9 seen the difference of -6 counts as nothing.
  const channels: Parameters<typeof setUp>[0] = [
    [{ id: "busy", total_msg_count: 3, ...channel }, member],
    [{ id: "open", total_msg_count: 3 }, { mention_count: 5 }],
  ];
  const state = setUp(channels, { current: "open" });
  // The open channel is left out here, so its 5 mentions do not show.
  expect(getUnreadsInCurrentTeam(state)).toEqual({ messageCount, mentionCount });
  // The totals take in the open channel, with 1 unread channel and 5 mentions, and the team
  // "other", with 2 and 1: so 1 + 2 = 3 and 5 + 1 = 6. The msg_count of 9 on "team" itself is not
  // added.
  expect(getUnreads(state)).toEqual({ messageCount: messageCount + 3, mentionCount: mentionCount + 6 });
});

test("the app's badge counts what people from outside have written", () => {
  const channels: Parameters<typeof setUp>[0] = [
    [{ id: "open", total_msg_count: 3 }, { mention_count: 5 }],
    [{ id: "outside", type: "E", team_id: "", total_msg_count: 2 }, { mention_count: 2 }],
  ];
  const state = setUp(channels);
  // The channel of type "E" belongs to no team, and its 2 mentions are what the badge has beyond
  // the totals.
  expect(getBadgeCount(state)).toBe(getUnreads(state).mentionCount + 2);
});

describe("a team opens with", () => {
  // The null keeps the user out of the default channel, so that permissions and the server's
  // version decide.
  const general: [{ id: string; name: string }, null] = [{ id: "g", name: "general" }, null];
  // Numbers in names are compared as numbers, which puts "room 2" before "Room 10". Comparing the
  // plain strings would give the opposite order.
  const own: [{ id: string; display_name: string }, Member][] = [
    [{ id: "ten", display_name: "Room 10" }, {}],
    [{ id: "two", display_name: "room 2" }, {}],
  ];

  test.each<[string, Parameters<typeof setUp>, string]>([
    ["the first channel of a guest", [[general, ...own]], "two"],
    ["the default channel for a member", [[[general[0], {}], ...own]], "general"],
    [
      "the default channel for those who may join it",
      [[general, ...own], { permissions: ["join_public_channels"] }],
      "general",
    ],
    ["the default channel on old servers", [[general, ...own], { version: "4.7.0" }], "general"],
    ["the default channel for lack of another", [[general]], "general"],
  ])("%s", (_title, args, expected) => {
    expect(getRedirectChannelNameForTeam(setUp(...args), "team")).toBe(expected);
  });
});

// The default and the archived channel come with the permission, so their false is due to the
// channel alone. In the last row it comes from the user having no admin role.
test.each<[string, Partial<ChannelRecord>, Setup, boolean]>([
  ["a user with the permission", {}, { permissions: ["manage_public_channel_members"] }, true],
  ["one without", {}, {}, false],
  [
    "one with that for the other kind",
    { type: "P" },
    { permissions: ["manage_public_channel_members"] },
    false,
  ],
  [
    "nobody in the default channel",
    { name: "general" },
    { permissions: ["manage_public_channel_members"] },
    false,
  ],
  [
    "nobody in an archived channel",
    { delete_at: 5 },
    { permissions: ["manage_public_channel_members"] },
    false,
  ],
  ["everybody in an outside conversation", { type: "E" }, {}, true],
  ["everybody on old servers", { type: "P" }, { version: "4.7.0" }, true],
  [
    "admins where old servers say so",
    { type: "P" },
    { version: "4.7.0", config: { RestrictPrivateChannelManageMembers: "team_admin" } },
    false,
  ],
])("%s manages members: %s", (_title, channel, setup, expected) => {
  const state = setUp([[{ id: "town", ...channel }, {}]], { current: "town", ...setup });
  expect(canManageChannelMembers(state)).toBe(expected);
});

test.each([
  ["general", "system_user", true],
  ["general", "system_user system_admin", false],
  ["town", "system_user", false],
])("%s can only be read by %s: %s", (name, roles, expected) => {
  const setup = { current: "a", roles, config: { ExperimentalPlazaIsReadOnly: "true" } };
  expect(isCurrentChannelReadOnly(setUp([[{ id: "a", name }, {}]], setup))).toBe(expected);
});

test("a conversation is the same record until something about it changes", () => {
  const state = setUp([[{ id: "chat", type: "D", name: "ann__me" }, {}]]);
  const channel = getChannel(state, "chat");
  expect(channel).toMatchObject({ display_name: "ann", teammate_id: "ann", status: "away" });
  // The second argument is the state to build on, so everything but the statuses stays as it was.
  const withStatuses = (statuses: Record<string, "away" | "online">) =>
    seedState({ users: { statuses } }, state);
  // Another person's status changes the users' state and makes the selector compute again, yet the
  // equal result is given up for the earlier record.
  expect(getChannel(withStatuses({ ann: "away", gone: "away" }), "chat")).toBe(channel);
  expect(getChannel(withStatuses({ ann: "online" }), "chat")?.status).toBe("online");
});

test("archived channels can be left out of those to join", () => {
  const state = setUp([
    [{ id: "old", delete_at: 5 }, null],
    [{ id: "new" }, null],
    [{ id: "mine" }, {}],
    [{ id: "secret", type: "P" }, null],
  ]);
  // The private "secret" and the joined "mine" are left out, and the rest is sorted, not kept in
  // the order given.
  expect(getOtherChannels(state).map(({ id }) => id)).toEqual(["new", "old"]);
  expect(getOtherChannels(state, false).map(({ id }) => id)).toEqual(["new"]);
  // An ordinary object would inherit a function under this name.
  expect(getChannelsNameMapInCurrentTeam(state).constructor).toBeUndefined();
});

test("posts are picked by their channel", () => {
  const posts = keyById(
    buildPost({ id: "a", channel_id: "old" }),
    buildPost({ id: "b", channel_id: "town" }),
  );
  const state = seedState(
    { posts: { posts } },
    setUp([
      [{ id: "old", delete_at: 5 }, {}],
      [{ id: "town" }, {}],
    ]),
  );
  // "b" is in a channel that is not archived, and "gone" has no post at all, so only "a" is left.
  expect(filterPostIds((channel) => channel.delete_at !== 0)(state, ["b", "gone", "a"])).toEqual(["a"]);
});
