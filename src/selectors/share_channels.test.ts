/*
 * Runs getShareChannels on one seeded state and checks which channels land in each list, under
 * what name and in what order. The table of channels mixes ones to be listed with ones that must
 * drop out, and the profiles leave some people unknown on purpose.
 */
import { expect, test } from "vitest";
import type { ChannelRecord } from "@/model/types/channels";
import { getShareChannels } from "@/selectors/share_channels";
import {
  buildChannel,
  buildChannelMember,
  buildPreferences,
  buildUser,
  keyById,
  seedState,
} from "@/state/seed_state";

/**
 * "old" is deleted, "elsewhere" belongs to another team, and "closed" has no show preference
 * below, so none of them may appear.
 */
const channels: ChannelRecord[] = [
  buildChannel({ id: "ten", team_id: "team", display_name: "Deck 10" }),
  buildChannel({ id: "two", team_id: "team", display_name: "Deck 2" }),
  buildChannel({ id: "old", team_id: "team", display_name: "Deck 1", delete_at: 5 }),
  buildChannel({ id: "elsewhere", team_id: "other", display_name: "Pier" }),
  buildChannel({ id: "stranger", type: "D", name: "me__unloaded", display_name: "" }),
  buildChannel({ id: "ann", type: "D", name: "ann__me", display_name: "" }),
  buildChannel({ id: "closed", type: "D", name: "bob__me", display_name: "" }),
  buildChannel({ id: "group", type: "G", name: "g1", display_name: "ann, bob, zed" }),
  buildChannel({ id: "known", type: "G", name: "g2", display_name: "ann, bob" }),
  buildChannel({ id: "guest", type: "E", name: "guest__me", display_name: "" }),
];

/**
 * There is no profile for "unloaded", "guest" or "zed", which tests the names given to
 * conversations with people not loaded yet.
 */
const seeded = seedState({
  users: {
    currentUserId: "me",
    profiles: keyById(
      buildUser({ id: "me", username: "me" }),
      buildUser({ id: "ann", username: "ann", first_name: "Zoe", last_name: "Ann" }),
      buildUser({ id: "bob", username: "bob", first_name: "Bob", last_name: "" }),
    ),
  },
  channels: {
    channels: keyById(...channels),
    channelsInTeam: { team: new Set(["ten", "two", "old"]), other: new Set(["elsewhere"]) },
    myMembers: Object.fromEntries(channels.map(({ id }) => [id, buildChannelMember({ channel_id: id })])),
  },
  preferences: {
    myPreferences: buildPreferences({
      "direct_channel_show--ann": "true",
      "direct_channel_show--unloaded": "true",
      "group_channel_show--group": "true",
      "group_channel_show--known": "true",
      "outside_channel_show--guest": "true",
    }),
  },
});
/**
 * The selector takes the team from the extension's view, so the choice has to be put there.
 */
const state = { ...seeded, views: { ...seeded.views, extension: { selectedTeamId: "team" } } };

test("what is shared can go to the channels of the chosen team and to open conversations, each by a name", () => {
  const { publicChannels, privateChannels, directChannels, outsideChannels } = getShareChannels(state);
  const namesOf = (list: readonly ChannelRecord[]) => list.map(({ display_name }) => display_name);
  // Digits compare as numbers: 2 comes before 10.
  expect(namesOf(publicChannels)).toEqual(["Deck 2", "Deck 10"]);
  expect(privateChannels).toEqual([]);
  // The group with "zed" keeps its stored name, since one of its three people is unknown; the
  // other is renamed from its two profiles. Sorting follows these final names.
  expect(namesOf(directChannels)).toEqual(["ann, bob, zed", "Bob, Zoe Ann", "Someone", "Zoe Ann"]);
  expect(namesOf(outsideChannels)).toEqual(["Someone"]);
});
