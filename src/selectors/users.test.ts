/*
 * Checks the selectors of users against small states built by hand: mention keys, time zones,
 * roles, lists of members, lookups by name and the terms of service. Most cases compare plain
 * results. Some also check identity, because a list that is built anew without need would make its
 * users draw again. One case counts how often users are read, to keep the lookups cheap when one
 * person out of thousands changes.
 */
import { expect, it } from "vitest";
import { getDeviceTimezone } from "@/model/time/time_zone";
import type { UserRecord } from "@/model/types/users";
import {
  getCurrentUserMentionKeys,
  getCurrentUserRoles,
  getMentionedUser,
  getTimeZoneOf,
  getUserByUsername,
  makeGetProfilesByIdsAndUsernames,
  makeGetProfilesInChannel,
  shouldShowTermsOfService,
} from "@/selectors/users";
import { buildChannelMember, buildTeamMember, buildUser, keyById, seedState } from "@/state/seed_state";
import { getProfilesInTeam, searchProfilesInCurrentChannel } from "@/unused/selectors/users";
import { changeRecord, fitRecord } from "@/utils/large_record";

/**
 * The current user's id and the key of the profile must agree, or the selectors would find no
 * current user.
 */
const seedMe = (me: Partial<UserRecord>, config: Record<string, string> = {}) =>
  seedState({
    general: { config },
    users: { currentUserId: "me", profiles: keyById(buildUser({ id: "me", ...me })) },
  });

// The expected keys stand in the order in which the selector adds them: the mention of the name,
// the bare first name, then the three for the whole channel. The last row asks for the first name
// but has none, so nothing is added.
it.each([
  [
    { first_name: "Ada", last_name: "Byron" },
    { first_name: "true", channel: "true" },
    ["@AdaByron", "Ada", "@channel", "@all", "@here"],
  ],
  [{ first_name: "Ada" }, { first_name: "false", channel: "false" }, ["@Ada"]],
  // A mention ends at a blank.
  [{ first_name: "Ada Augusta", last_name: "Byron" }, {}, ["@AdaAugustaByron"]],
  [{}, { first_name: "true" }, ["@me"]],
] as const)("finds the mentions of a user with %j and %j by %j", (names, notify_props, expected) => {
  const keys = getCurrentUserMentionKeys(seedMe({ ...names, notify_props }));
  expect(keys.map(({ key }) => key)).toEqual(expected);
  // The bare first name is an ordinary word too, so it alone must match by case. In the rows
  // without it, both sides are empty lists.
  expect(keys.filter(({ caseSensitive }) => caseSensitive).map(({ key }) => key)).toEqual(
    expected.filter((key) => key === "Ada"),
  );
});

/**
 * The two zones differ, so the result tells which of them was used.
 */
const stored = { automaticTimezone: "Europe/Berlin", manualTimezone: "Asia/Tokyo" };
const follows = { ...stored, useAutomaticTimezone: "true" } as const;
const isSet = { ...stored, useAutomaticTimezone: "false" } as const;

// The first and the third row have the same settings and differ in whose they are: the device's
// zone may stand in for the current user's stored one, but for nobody else's.
it.each([
  ["the user's own that follows the device", "me", follows, "true", getDeviceTimezone()],
  ["the user's own that was set", "me", isSet, "true", "Asia/Tokyo"],
  ["that of somebody else, which follows theirs", "ada", follows, "true", "Europe/Berlin"],
  ["any where the server has no zones", "me", follows, "false", undefined],
])("tells by which zone a clock goes: %s", (_whose, id, timezone, ExperimentalTimezone, expected) => {
  const user = buildUser({ id, timezone });
  // The same object goes into the state and into the call, as the selector recognizes the current
  // user by identity.
  const state = seedState({
    general: { config: { ExperimentalTimezone } },
    users: { currentUserId: "me", profiles: keyById(user) },
  });
  expect(getTimeZoneOf(state, user)).toBe(expected);
});

it("joins the roles in the team, the channel and the system", () => {
  const state = seedMe({ roles: "system_user" });
  // Without a team or a channel there must be no stray blanks around the one role.
  expect(getCurrentUserRoles(state)).toBe("system_user");
  // Built on top of the former state, so the user and the system role stay.
  const inChannel = seedState(
    {
      teams: {
        currentTeamId: "team",
        myMembers: { team: buildTeamMember({ team_id: "team", roles: "team_user" }) },
      },
      channels: {
        currentChannelId: "town",
        myMembers: { town: buildChannelMember({ channel_id: "town", roles: "channel_user" }) },
      },
    },
    state,
  );
  expect(getCurrentUserRoles(inChannel)).toBe("team_user channel_user system_user");
});

/**
 * The names are out of alphabetical order on purpose, which shows whether a list was sorted. The
 * user with `delete_at: 5` is inactive.
 */
const people = keyById(
  buildUser({ id: "me", username: "zed" }),
  buildUser({ id: "1", username: "bob", roles: "system_user system_admin" }),
  buildUser({ id: "2", username: "ada" }),
  buildUser({ id: "3", username: "cy", delete_at: 5 }),
);

/**
 * The id "unloaded" has no profile, as with a member whom the app knows by id alone; the lists
 * must leave it out.
 */
const crowd = seedState({
  users: {
    currentUserId: "me",
    profiles: people,
    profilesInChannel: { town: new Set(["me", "1", "2", "3", "unloaded"]) },
    profilesInTeam: { team: new Set(["1", "2", "3"]) },
  },
  channels: { currentChannelId: "town" },
});

it("lists the loaded members by name and keeps the list while they are the same", () => {
  const getProfilesInChannel = makeGetProfilesInChannel();
  const members = getProfilesInChannel(crowd, "town", true);
  expect(members.map(({ username }) => username)).toEqual(["ada", "bob", "zed"]);
  // The record of profiles is another one now, but nobody in the channel has changed, so the very
  // same array must come back.
  const withNewcomer = seedState({ users: { profiles: { ...people, 4: buildUser({ id: "4" }) } } }, crowd);
  expect(getProfilesInChannel(withNewcomer, "town", true)).toBe(members);
  expect(getProfilesInChannel(crowd, "never loaded")).toEqual([]);
});

it("filters and searches the lists", () => {
  const ids = (profiles: UserRecord[]) => profiles.map(({ id }) => id);
  expect(ids(getProfilesInTeam(crowd, "team", { role: "admin" }))).toEqual(["1"]);
  expect(ids(getProfilesInTeam(crowd, "team", { inactive: true }))).toEqual(["3"]);
  // By name the order is ada, bob, cy, zed, and the inactive cy is included. The last argument of
  // the next call leaves out the current user.
  expect(ids(searchProfilesInCurrentChannel(crowd, ""))).toEqual(["2", "1", "3", "me"]);
  expect(ids(searchProfilesInCurrentChannel(crowd, "", true))).toEqual(["2", "1", "3"]);
  const getNamed = makeGetProfilesByIdsAndUsernames();
  // Those asked for by id come first, then those by username; whoever isn't loaded is left out.
  expect(ids(getNamed(crowd, { allUserIds: ["2", "unloaded"], allUsernames: ["bob", "nobody"] }))).toEqual([
    "2",
    "1",
  ]);
});

it("knows no user by a name that every object has", () => {
  // A plain object would answer this key with the function that it inherits from its prototype.
  expect(getUserByUsername(crowd, "constructor")).toBeUndefined();
  expect(getUserByUsername(crowd, "ada")).toBe(people[2]);
});

it("looks through few of the people when one of them changes", () => {
  let reads = 0;
  // Each property read of a user goes through the proxy, so `reads` measures how many people a
  // selector has looked at.
  const count = (user: UserRecord) =>
    new Proxy(user, {
      get(target, key) {
        reads += 1;
        return Reflect.get(target, key);
      },
    });
  const build = (index: number, name = `name${index}`) =>
    count(buildUser({ id: `user${index}`, username: name }));
  const ids = Array.from({ length: 5000 }, (_, index) => `user${index}`);
  const held = fitRecord(Object.fromEntries(ids.map((id, index) => [id, build(index)])));
  // Members are the users from 1000 on, 4000 in all. The renamed user7 isn't among them, so the
  // channel's list has no reason to be built again.
  const inChannel = { town: new Set(ids.slice(1000)) };
  const before = seedState({ users: { profiles: held, profilesInChannel: inChannel } });
  // Goes through `changeRecord` rather than a spread, as the lookups depend on the record's
  // unchanged parts staying the same objects.
  const renamed = changeRecord(held, (draft) => draft.set("user7", build(7, "ada")));
  const after = seedState({ users: { profiles: renamed } }, before);

  const getMembers = makeGetProfilesInChannel();
  const getNamed = makeGetProfilesByIdsAndUsernames();
  const look = (state: typeof before) => [
    getMentionedUser(state, "name7")?.id,
    getMentionedUser(state, "ada")?.id,
    getNamed(state, { allUserIds: [], allUsernames: ["name8"] })[0]?.id,
    getMembers(state, "town").length,
  ];
  // The first look fills the memories and may read everybody; the counter is set back after it.
  expect(look(before)).toEqual(["user7", undefined, "user8", 4000]);
  reads = 0;
  expect(look(after)).toEqual([undefined, "user7", "user8", 4000]);
  // Looking at all 5000 users again would take at least 5000 reads, so the limit holds only if the
  // work stays near the one who changed.
  expect(reads).toBeLessThan(500);
});

const day = 24 * 60 * 60 * 1000;

// Terms other than the accepted ones are shown whatever the period. With the same terms the period
// decides: 31 days are past 30, 29 are not, and a period of 0 asks for no renewal.
it.each([
  ["false", "", "other", 0, false],
  ["true", "", "other", 0, true],
  ["true", "", "terms", 900, false],
  ["true", "30", "terms", 31, true],
  ["true", "30", "terms", 29, false],
  ["true", "0", "terms", 31, false],
])(
  "with terms switched %s, renewed after %j days, %s accepted %i days ago: %s",
  (enabled, period, accepted, days, expected) => {
    const config = {
      EnableCustomTermsOfService: enabled,
      CustomTermsOfServiceId: "terms",
      CustomTermsOfServiceReAcceptancePeriod: period,
    };
    // The time of acceptance is reckoned back from now, so the cases don't depend on the day on
    // which they run.
    const me = { terms_of_service_id: accepted, terms_of_service_create_at: Date.now() - days * day };
    expect(shouldShowTermsOfService(seedMe(me, config))).toBe(expected);
  },
);
