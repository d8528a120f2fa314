/*
 * Checks the channel filters against one seeded state in which "me" has joined all channels but
 * "tower" and "closed". The table runs a filter with a term and compares the ids, and the last
 * test allows archived channels through the config.
 */
import { expect, test } from "vitest";
import {
  filterDirectAndGroupMessages,
  filterMyChannels,
  filterOtherChannels,
  filterPublicChannels,
} from "@/selectors/suggested_channels";
import { buildChannel, buildChannelMember, buildUser, keyById, seedState } from "@/state/seed_state";

const inTeam = { team_id: "team" };
const channels = [
  buildChannel({ ...inTeam, id: "town", name: "town-hall", display_name: "Town hall" }),
  buildChannel({ ...inTeam, id: "tower", name: "tower", display_name: "Tower" }),
  buildChannel({ ...inTeam, id: "closed", name: "torn-down", display_name: "Torn down", delete_at: 5 }),
  buildChannel({ id: "direct", type: "D", name: "me__ann", display_name: "Ann Lee" }),
  buildChannel({ id: "nameless", type: "D", name: "bob__me", display_name: "" }),
  buildChannel({ id: "group", type: "G", name: "xyz", display_name: "ann, bob" }),
  buildChannel({ id: "outside", type: "E", name: "me__zoe", display_name: "Ann Outside" }),
];
const joined = channels.filter(({ id }) => id !== "tower" && id !== "closed");

/**
 * "closed" is listed in the team like the others, so only the rule for archived channels can keep
 * it out of a result.
 */
const seed = (config: Record<string, string> = {}) =>
  seedState({
    general: { config },
    users: { currentUserId: "me", profiles: keyById(buildUser({ id: "me" })) },
    teams: { currentTeamId: "team" },
    channels: {
      channels: keyById(...channels),
      channelsInTeam: {
        team: new Set(["town", "tower", "closed"]),
        "": new Set(["direct", "nameless", "group", "outside"]),
      },
      myMembers: Object.fromEntries(
        joined.map(({ id }) => [id, buildChannelMember({ channel_id: id, user_id: "me" })]),
      ),
    },
  });

// "To" fits the display name "Town hall" and "tow" the name "town-hall", but "town h" fits
// neither. For "ann,b" the blank in "ann, bob" is ignored. An empty term still leaves out
// "nameless" and "outside".
test.each([
  [filterMyChannels, "To", ["town"]],
  [filterMyChannels, "tow", ["town"]],
  [filterMyChannels, "town h", []],
  [filterOtherChannels, "", ["tower"]],
  [filterPublicChannels, "To", ["tower", "town"]],
  [filterDirectAndGroupMessages, "", ["direct", "group"]],
  [filterDirectAndGroupMessages, "ann,b", ["group"]],
] as const)("finds channels by how they begin: %#", (filter, term, expected) => {
  // Sorts a copy, as the filter may return a cached array. The order of results is therefore not
  // tested.
  expect([...filter(seed(), term)].sort()).toEqual(expected);
});

test("finds archived channels only where they can be looked at", () => {
  const state = seed({ ExperimentalViewArchivedChannels: "true" });
  // "Tower" begins with "To" as well, hence a check for one id instead of the whole list.
  expect(filterOtherChannels(state, "To")).toContain("closed");
  expect(filterPublicChannels(state, "To")).toContain("closed");
});
