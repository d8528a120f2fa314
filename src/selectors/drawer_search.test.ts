/*
 * Checks the sections of the drawer's search over one shared store, first unfiltered and then for
 * a table of terms. The search helper runs both steps, building the sections and filtering them,
 * and reduces the result to ids by section key.
 */
import { expect, test } from "vitest";
import { filterSections, getSearchSections } from "@/selectors/drawer_search";
import {
  buildChannel,
  buildChannelMember,
  buildPreferences,
  buildUser,
  keyById,
  seedState,
} from "@/state/seed_state";

/**
 * "news" is unread through its message count, and "old" is archived. The groups have no display
 * names of their own here, so they are found through their members.
 */
const channels = [
  buildChannel({ id: "town", display_name: "Town", team_id: "team" }),
  buildChannel({ id: "news", display_name: "News", team_id: "team", total_msg_count: 1 }),
  buildChannel({ id: "old", display_name: "Old Town", team_id: "team", delete_at: 5 }),
  buildChannel({ id: "with ann", type: "D", name: "ann__me" }),
  buildChannel({ id: "with bob", type: "D", name: "bob__me" }),
  buildChannel({ id: "crew", type: "G" }),
  buildChannel({ id: "starred crew", type: "G" }),
  buildChannel({ id: "with guest", type: "E", name: "guest__me" }),
];
/**
 * Has no membership below, which makes it a channel to join.
 */
const open = buildChannel({ id: "open", display_name: "Open Water", team_id: "team" });
const idsOf = (teamId: string) =>
  new Set([...channels, open].filter((channel) => channel.team_id === teamId).map(({ id }) => id));

/**
 * "any" lifts the restriction to team members, so people come from all loaded profiles; no team
 * members are seeded.
 */
const state = seedState({
  general: { config: { RestrictDirectMessage: "any" } },
  users: {
    currentUserId: "me",
    profiles: keyById(
      buildUser({ id: "me" }),
      buildUser({ id: "ann", first_name: "Ann", last_name: "Lee" }),
      buildUser({ id: "bob" }),
      buildUser({ id: "guest" }),
      buildUser({ id: "pilot" }),
      buildUser({ id: "zoe", email: "Sailor@example.com" }),
    ),
    profilesInChannel: { crew: new Set(["me", "zoe"]), "starred crew": new Set(["me", "ann"]) },
  },
  teams: { currentTeamId: "team" },
  channels: {
    currentChannelId: "town",
    channels: keyById(...channels, open),
    channelsInTeam: { team: idsOf("team"), "": idsOf("") },
    myMembers: Object.fromEntries(channels.map(({ id }) => [id, buildChannelMember({ channel_id: id })])),
  },
  preferences: {
    myPreferences: buildPreferences({
      "direct_channel_show--ann": "true",
      "direct_channel_show--bob": "false",
      "group_channel_show--crew": "true",
      "favorite_channel--starred crew": "true",
      "outside_channel_show--guest": "true",
      "outside_channel_show--pilot": "false",
    }),
  },
});
/**
 * "open" is already in the store and must not be listed twice when the server finds it too.
 */
const found = [buildChannel({ id: "far", display_name: "Far Water" }), open];

/**
 * An entry for a person carries the user's id, so Ann's conversation shows as "ann", not "with
 * ann".
 */
const search = (term: string, currentChannelId = "town") =>
  Object.fromEntries(
    filterSections(getSearchSections(state, found), term, currentChannelId).map(({ key, entries }) => [
      key,
      entries.map(({ channel }) => channel.id),
    ]),
  );

test("all that the user can jump to is listed until something is searched", () => {
  // Bob's closed conversation puts him among the members, while Pilot's closed outside one keeps
  // him under the outside messages.
  const all = {
    unreads: ["news"],
    dms: ["ann", "starred crew", "crew"],
    oms: ["guest", "pilot"],
    channels: ["town"],
    members: ["bob", "zoe"],
    nonmembers: ["open", "far"],
  };
  expect(search("")).toEqual(all);
  // The archived channel appears without a term because it is now the current one.
  expect(search("", "old")).toEqual({ ...all, archived: ["old"] });
});

// Covers ignored case, a full name and an e-mail address that also find the groups of that person,
// and a term without matches, which leaves no section at all.
test.each([
  ["TOWN", { channels: ["town"], archived: ["old"] }],
  ["water", { nonmembers: ["open", "far"] }],
  ["ann le", { dms: ["ann", "starred crew"] }],
  ["sailor@", { dms: ["crew"], members: ["zoe"] }],
  ["bob", { members: ["bob"] }],
  ["pilot", { oms: ["pilot"] }],
  ["nothing like it", {}],
])("a search for %j finds %j", (term, expected) => {
  expect(search(term)).toEqual(expected);
});
