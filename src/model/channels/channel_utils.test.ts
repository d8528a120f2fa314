/*
 * Checks the helpers that name channels, find the other member of a conversation and tell unread
 * channels. The naming cases run two functions over the same channel: one takes the members from
 * the state, the other from the usernames in the channel's display name. Their results differ
 * where the state knows other members than the name tells.
 */
import { describe, expect, test } from "vitest";
import {
  cleanUpUrlable,
  completeDirectChannelDisplayName,
  completeDirectChannelInfo,
  getDirectChannelName,
  getUserIdFromChannelName,
  isUnreadChannel,
} from "@/model/channels/channel_utils";
import type { ChannelMemberRecord } from "@/model/types/channels";
import { buildChannel, buildChannelMember, buildUser, keyById, seedState } from "@/state/seed_state";
import { areChannelMentionsIgnored } from "@/unused/model/channels";

// In "a  b  c" both gaps become "--", but the last step but one shortens just the first, which
// gives "a-b--c". In "one -- two" the dashes turn into spaces first, so there is a single run of
// four. What isn't a plain letter, digit or underscore is dropped, so "-日本-" ends up empty.
test.each([
  ["  Summer  Party! ", "summer-party"],
  ["one -- two", "one-two"],
  ["a  b  c", "a-b--c"],
  ["Café 2_0", "caf-2_0"],
  ["-日本-", ""],
])("a channel called %j is linked to as %j", (displayName, expected) => {
  expect(cleanUpUrlable(displayName)).toBe(expected);
});

// The order of the arguments must not matter, or the two members would look for different
// channels.
test("both sides find the same conversation, and in it the other one", () => {
  const name = getDirectChannelName("me", "ann");
  expect(name).toBe("ann__me");
  expect(getDirectChannelName("ann", "me")).toBe(name);
  expect([getUserIdFromChannelName("me", name), getUserIdFromChannelName("ann", name)]).toEqual([
    "ann",
    "me",
  ]);
  // Without a separator the whole name is the first part, and as it isn't the user's own id it is
  // handed back.
  expect(getUserIdFromChannelName("me", "town")).toBe("town");
});

describe("a conversation is named after its members", () => {
  // The Swedish locale of the current user matters: it sorts Å after Z, hence "Zoë, Åke". The
  // group "loaded" has members in the state that differ from its display name, which shows which
  // source was used.
  const { users } = seedState({
    users: {
      currentUserId: "me",
      profiles: keyById(
        buildUser({ id: "me", locale: "sv" }),
        buildUser({ id: "ann", first_name: "Ann" }),
        buildUser({ id: "zoe", first_name: "Zoë" }),
        buildUser({ id: "ake", first_name: "Åke" }),
      ),
      profilesInChannel: { loaded: new Set(["me", "ake", "zoe"]) },
      statuses: { ann: "away" },
    },
  }).entities;

  test.each([
    [{ id: "a", type: "D", name: "ann__me" }, "Ann", "Ann", "away"],
    [{ id: "b", type: "E", name: "me__unknown" }, "", "Someone", "offline"],
    [{ id: "loaded", type: "G", display_name: "ann, me, zoe" }, "Zoë, Åke", "Ann, Zoë", undefined],
    [{ id: "c", type: "G", display_name: "me, unknown" }, "", "", undefined],
    [{ id: "d", type: "O", display_name: "Town" }, "Town", "Town", undefined],
  ] as const)("%j", (fields, name, nameFromProfiles, status) => {
    const channel = buildChannel(fields);
    // Loaded members win over the display name, and the user is left out of both. For an unknown
    // teammate this function gives an empty name, the other one "Someone"; unknown usernames in a
    // group are dropped.
    expect(completeDirectChannelInfo(users, "username", channel)).toMatchObject({ display_name: name });
    // Conversations of two get a status, "offline" where none is known; groups and open channels
    // get none.
    expect(completeDirectChannelInfo(users, "username", channel).status).toBe(status);
    expect(completeDirectChannelDisplayName("me", users.profiles, "username", channel).display_name).toBe(
      nameFromProfiles,
    );
  });
});

// The channel counts 5 posts. Any other number seen makes it unread, even 6, unless it is muted; a
// mention does so in either case.
test.each([
  ["no membership", null, false],
  ["all seen", { msg_count: 5 }, false],
  ["new posts", { msg_count: 4 }, true],
  ["more seen than there are", { msg_count: 6 }, true],
  ["new posts while muted", { msg_count: 4, notify_props: { mark_unread: "mention" } }, false],
  ["a mention while muted", { mention_count: 1, notify_props: { mark_unread: "mention" } }, true],
] as const)("%s: unread is %s", (_title, member, expected) => {
  const members: Record<string, ChannelMemberRecord> = member
    ? { town: buildChannelMember({ channel_id: "town", ...member }) }
    : {};
  expect(isUnreadChannel(members, buildChannel({ id: "town", total_msg_count: 5 }))).toBe(expected);
});

// A choice of the channel's own wins. "default" follows the user's setting turned round: "false"
// for channel mentions means that they are ignored.
test.each([
  ["on", "true", true],
  ["off", "false", false],
  ["default", "false", true],
  ["default", "true", false],
  [undefined, undefined, false],
] as const)(
  "with %s for the channel and %s for the user, mentions are ignored: %s",
  (own, channel, expected) => {
    expect(areChannelMentionsIgnored({ ignore_channel_mentions: own }, { channel })).toBe(expected);
  },
);
