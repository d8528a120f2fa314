/*
 * Runs the search lists against a seeded store and checks which list a channel lands in and in
 * what order. The first test covers sorting, favorites, unread and hidden conversations and
 * placeholders together; the second covers the naming of a group whose members are unknown.
 */
import { expect, test } from "vitest";
import { type DisplayableChannel, getChannelsWithUnreadSection } from "@/selectors/displayable_channels";
import {
  buildChannel,
  buildChannelMember,
  buildPreferences,
  buildUser,
  keyById,
  seedState,
} from "@/state/seed_state";

/**
 * The ids say what a channel is there for: "#beta" tests that punctuation is ignored in sorting,
 * "old" is deleted, and the two with a message count of 1 are unread. Bob's and Zoe's
 * conversations differ in that only Zoe's has something unread.
 */
const channels = [
  buildChannel({ id: "hash", display_name: "#beta", team_id: "team" }),
  buildChannel({ id: "alpha", display_name: "Alpha", team_id: "team" }),
  buildChannel({ id: "gamma", display_name: "gamma", team_id: "team" }),
  buildChannel({ id: "old", team_id: "team", delete_at: 5 }),
  buildChannel({ id: "secret", type: "P", team_id: "team" }),
  buildChannel({ id: "starred", team_id: "team" }),
  buildChannel({ id: "starred unread", team_id: "team", total_msg_count: 1 }),
  buildChannel({ id: "ann", type: "D", name: "ann__me" }),
  buildChannel({ id: "hidden", type: "D", name: "bob__me" }),
  buildChannel({ id: "hidden unread", type: "D", name: "me__zoe", total_msg_count: 1 }),
  buildChannel({ id: "guest", type: "E", name: "guest__me" }),
];

/**
 * Conversations carry no team, so idsOf("") collects them as the store does.
 */
const idsOf = (teamId: string) =>
  new Set(channels.filter((channel) => channel.team_id === teamId).map((channel) => channel.id));

test("the search lists each channel once, and those whom the user wants to see without a conversation", () => {
  const state = seedState({
    users: {
      currentUserId: "me",
      profiles: keyById(...["me", "ann", "bob", "zoe", "guest", "new"].map((id) => buildUser({ id }))),
    },
    teams: { currentTeamId: "team" },
    channels: {
      currentChannelId: "alpha",
      channels: keyById(...channels),
      channelsInTeam: { team: idsOf("team"), "": idsOf("") },
      myMembers: Object.fromEntries(
        channels.map(({ id }) => [
          id,
          buildChannelMember({ channel_id: id, mention_count: id === "hidden unread" ? 1 : 0 }),
        ]),
      ),
    },
    preferences: {
      myPreferences: buildPreferences({
        "favorite_channel--starred": "true",
        "favorite_channel--starred unread": "true",
        "direct_channel_show--ann": "true",
        "direct_channel_show--bob": "false",
        "direct_channel_show--new": "true",
        "outside_channel_show--guest": "true",
      }),
    },
  });
  // "hidden unread" leads its list because it has a mention, while "starred unread" has none and
  // is not repeated among the favorites. Placeholders have an empty id, hence the fallback to the
  // name: "me__new" is the conversation that does not exist yet.
  const lists = getChannelsWithUnreadSection(state);
  expect(
    Object.fromEntries(
      Object.entries<DisplayableChannel[]>({ ...lists }).map(([name, list]) => [
        name,
        list.map((channel) => channel.id || channel.name),
      ]),
    ),
  ).toEqual({
    unreadChannels: ["hidden unread", "starred unread"],
    favoriteChannels: ["starred"],
    publicChannels: ["alpha", "hash", "gamma"],
    privateChannels: ["secret"],
    directAndGroupChannels: ["ann", "me__new"],
    outsideChannels: ["guest"],
  });
  expect(lists.publicChannels.map(({ isCurrent }) => isCurrent)).toEqual([true, false, false]);
  // The placeholder starts without a display name and must have gained one on the way.
  expect(lists.directAndGroupChannels[1]).toMatchObject({ fake: true, display_name: "new" });
});

// No profilesInChannel is seeded here, so "Ann Lee" has to come from the stored name "ann, me" and
// the loaded profiles, with the user left out.
test("a group is called after its people before its members are loaded", () => {
  const people = [buildUser({ id: "me" }), buildUser({ id: "ann", first_name: "Ann", last_name: "Lee" })];
  const state = seedState({
    users: { currentUserId: "me", profiles: keyById(...people) },
    channels: {
      channels: keyById(buildChannel({ id: "group", type: "G", display_name: "ann, me" })),
      channelsInTeam: { "": new Set(["group"]) },
      myMembers: { group: buildChannelMember({ channel_id: "group", mention_count: 1 }) },
    },
  });
  expect(getChannelsWithUnreadSection(state).unreadChannels).toMatchObject([{ display_name: "Ann Lee" }]);
});
