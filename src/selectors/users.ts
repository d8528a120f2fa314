/*
 * Reads users from the state: one by id or name, whole lists in order, and what follows from the
 * current user's own record, such as roles, mention keys and whether to show the terms. Lookups by
 * name index the record of profiles part by part, so a change to one person leaves most of the
 * index standing. Lists are made in two memoized steps: the profiles are picked first, and sorted
 * only if the picked ones differ. For lists by channel there are factories, so that each user of
 * them holds a selector and a memory of its own.
 */
import { createSelector } from "reselect";
import type { MentionKey } from "@/model/markdown/highlight_mentions";
import { getMentionName, isSystemAdmin, orderByDisplayName } from "@/model/people/user_utils";
import { getDeviceTimezone, getUserCurrentTimezone } from "@/model/time/time_zone";
import type { Profiles, UserRecord, UserStatus } from "@/model/types/users";
import {
  getCurrentTeamId,
  getCurrentUser,
  getMyCurrentChannelMembership,
  getTeamMemberships,
  getUsers,
} from "@/selectors/common";
import { getConfig, isTimezoneEnabled } from "@/selectors/general";
import { createIdsSelector, memoizeResult } from "@/selectors/memoize";
import type { StoreState } from "@/state/types/store";
import { getParts } from "@/utils/large_record";

type UserIds = ReadonlySet<string>;

export function getUser(state: StoreState, userId: string): UserRecord | undefined {
  return getUsers(state)[userId];
}

export const getUserIdsInChannels = (state: StoreState) => state.entities.users.profilesInChannel;
export const getUserIdsNotInChannels = (state: StoreState) => state.entities.users.profilesNotInChannel;
export const getUserIdsInTeams = (state: StoreState) => state.entities.users.profilesInTeam;
export const getUserStatuses = (state: StoreState) => state.entities.users.statuses;
export function getStatusForUserId(state: StoreState, userId: string): UserStatus | undefined {
  return getUserStatuses(state)[userId];
}

/** Who chose nothing has the zone of their device. */
export const getUserTimezone = createSelector(
  [(state: StoreState, userId: string) => getUser(state, userId)?.timezone],
  (timezone) => ({
    automaticTimezone: "",
    manualTimezone: "",
    ...timezone,
    useAutomaticTimezone: !timezone || timezone.useAutomaticTimezone === "true",
  }),
);

/** By which zone somebody's clock goes. The user's own may follow the device, which travels; of others the server tells. */
export function getTimeZoneOf(state: StoreState, user: UserRecord | undefined): string | undefined {
  // A server without time zones yields undefined here, and the last line then passes that on
  // without asking the device.
  const zone = isTimezoneEnabled(state) ? getUserCurrentTimezone(user?.timezone) : undefined;
  // The flag is compared as text, which takes both the string "true" and the boolean true. If
  // there is neither a user nor a current user, the two are equal, but the flag then reads
  // "undefined" and the result is false.
  const isDevice = user === getCurrentUser(state) && String(user?.timezone?.useAutomaticTimezone) === "true";
  return zone && isDevice ? getDeviceTimezone() : zone;
}

/** The zone in which the user sees times; absent when it is the device's. */
export const getTimeZoneOfTimes = (state: StoreState): string | undefined =>
  getTimeZoneOf(state, getCurrentUser(state));

/**
 * Finds people by a name that they have; of several with the same one, the first counts. Somebody's change costs a look at
 * the few who are held beside them: there may be tens of thousands.
 */
function makeFindUser(getName: (user: UserRecord) => string) {
  // Keyed by the part object itself: a part that is still in the record finds its index again, and
  // the index of a replaced part can be collected along with it.
  const namesByPart = new WeakMap<Profiles, ReadonlyMap<string, UserRecord>>();
  const getNames = (part: Profiles): ReadonlyMap<string, UserRecord> => {
    // A Map keeps the last entry of a key, so the pairs are reversed to let the first user win: of
    // users 1 and 2, both called "ann", the pairs go in as 2, 1 and the name ends at 1.
    const names =
      namesByPart.get(part) ??
      new Map(
        Object.values(part)
          .map((user): [string, UserRecord] => [getName(user), user])
          .reverse(),
      );
    namesByPart.set(part, names);
    return names;
  };
  // The map of answers is filled in later by the function below. It is thrown away as soon as the
  // record of users is another one, since each answer may then be wrong.
  const getFound = createSelector([getUsers], () => new Map<string, UserRecord | undefined>());
  return (state: StoreState, name: string): UserRecord | undefined => {
    const found = getFound(state);
    // Asks `has`, not `get`: a name that nobody bears is kept as undefined, and isn't searched for
    // again while the users stay the same.
    if (!found.has(name)) {
      const part = getParts(getUsers(state)).find((each) => getNames(each).has(name));
      found.set(name, part && getNames(part).get(name));
    }
    return found.get(name);
  };
}

export const getUserByUsername = makeFindUser(({ username }) => username);
/** Suggestions write a mention so. */
const getUserByMentionName = makeFindUser((user) => getMentionName(user).toLowerCase());

/** Whom a mention means, written in small letters. */
export const getMentionedUser = (state: StoreState, name: string): UserRecord | undefined =>
  getUserByUsername(state, name) ?? getUserByMentionName(state, name);

export function isCurrentUserSystemAdmin(state: StoreState): boolean {
  return isSystemAdmin(getCurrentUser(state)?.roles ?? "");
}

/** The roles in the current team, in the current channel and in the system, separated by blanks. */
export function getCurrentUserRoles(state: StoreState): string {
  const holders = [
    getTeamMemberships(state)[getCurrentTeamId(state)],
    getMyCurrentChannelMembership(state),
    getCurrentUser(state),
  ];
  // Holders that aren't there or have no roles drop out before joining, so the result has no
  // double blanks: without a channel it is "team_user system_user".
  return holders
    .map((holder) => holder?.roles)
    .filter(Boolean)
    .join(" ");
}

/**
 * One shared array, so that the result keeps its identity when the user changes but still has no
 * settings. It must not be changed by whoever gets it.
 */
const NO_MENTION_KEYS: MentionKey[] = [];

export const getCurrentUserMentionKeys = createSelector([getCurrentUser], (user): MentionKey[] => {
  if (!user?.notify_props) {
    return NO_MENTION_KEYS;
  }
  const { first_name, notify_props } = user;
  const keys: MentionKey[] = [{ key: `@${getMentionName(user)}` }];
  // The settings are strings, so they are compared with "true"; a bare check would take "false"
  // for yes.
  if (notify_props.first_name === "true" && first_name) {
    keys.push({ key: first_name, caseSensitive: true });
  }
  if (notify_props.channel === "true") {
    keys.push({ key: "@channel" }, { key: "@all" }, { key: "@here" });
  }
  return keys;
});

const DAY = 24 * 60 * 60 * 1000;

export const shouldShowTermsOfService = createSelector(
  [getConfig, getCurrentUser],
  (config, user): boolean => {
    if (!user || config.EnableCustomTermsOfService !== "true") {
      return false;
    }
    const { terms_of_service_id: acceptedId = "", terms_of_service_create_at: acceptedAt = 0 } = user;
    // When the server names no period this is NaN, which isn't greater than 0, so accepted terms
    // then don't expire.
    const period = Number(config.CustomTermsOfServiceReAcceptancePeriod);
    // With a period of 30, terms accepted 31 days ago are shown again, those of 29 days ago are
    // not. If the server has other terms than the accepted ones, the date doesn't matter.
    return (
      (config.CustomTermsOfServiceId ?? "") !== acceptedId ||
      (period > 0 && Date.now() - acceptedAt > period * DAY)
    );
  },
);

/**
 * Ids without a loaded profile vanish, as an empty array flattens to nothing; no set at all gives
 * an empty list. The order is that of the set. Each call returns a new array, so the selectors
 * wrap it in a memory.
 */
export const pickProfiles = (
  profiles: Profiles,
  userIds: UserIds | undefined,
  skipInactive = false,
): UserRecord[] =>
  [...(userIds ?? [])]
    .flatMap((id) => profiles[id] ?? [])
    .filter((profile) => !skipInactive || profile.delete_at === 0);

export const getProfileSetInCurrentTeam = (state: StoreState) =>
  getUserIdsInTeams(state)[getCurrentTeamId(state)];

// Putting thousands in order takes long, so it waits until one of them has changed.

export const makeGetProfilesOfSet = (getUserIds: (state: StoreState) => UserIds | undefined) =>
  createIdsSelector(
    [createIdsSelector([getUsers, getUserIds], (profiles, userIds) => pickProfiles(profiles, userIds))],
    orderByDisplayName,
  );

export const getProfilesInCurrentTeam = makeGetProfilesOfSet(getProfileSetInCurrentTeam);
/**
 * Returns a factory, not a selector: two lists that show different channels would otherwise push
 * each other's result out. The inner selector picks, the outer one sorts what was picked.
 */
function makeGetProfilesOfChannel(getSets: (state: StoreState) => Readonly<Record<string, UserIds>>) {
  return () =>
    createIdsSelector(
      [
        createIdsSelector(
          [
            getUsers,
            (state: StoreState, channelId: string) => getSets(state)[channelId],
            (_state: StoreState, _channelId: string, skipInactive?: boolean) => skipInactive,
          ],
          pickProfiles,
        ),
      ],
      orderByDisplayName,
    );
}

export const makeGetProfilesInChannel = makeGetProfilesOfChannel(getUserIdsInChannels);
export const makeGetProfilesNotInChannel = makeGetProfilesOfChannel(getUserIdsNotInChannels);

interface NamedUsers {
  allUserIds: readonly string[];
  allUsernames?: readonly string[];
}

/**
 * Nothing removes doubles: whoever is named both by id and by username appears twice.
 */
export const makeGetProfilesByIdsAndUsernames = () =>
  memoizeResult((state: StoreState, { allUserIds, allUsernames = [] }: NamedUsers): UserRecord[] => [
    ...allUserIds.flatMap((id) => getUser(state, id) ?? []),
    ...allUsernames.flatMap((username) => getUserByUsername(state, username) ?? []),
  ]);
