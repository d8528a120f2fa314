import { createSelector } from "reselect";
import type { MentionKey } from "@/model/markdown/highlight_mentions";
import { getMentionName, isSystemAdmin, orderByDisplayName } from "@/model/people/user_utils";
import { getUserCurrentTimezone } from "@/model/time/time_zone";
import type { Profiles, UserRecord, UserStatus } from "@/model/types/users";
import {
  getCurrentTeamId,
  getCurrentUser,
  getMyCurrentChannelMembership,
  getTeamMemberships,
  getUsers,
} from "@/selectors/common";
import { getConfig, isTimezoneEnabled } from "@/selectors/general";
import { createIdsSelector } from "@/selectors/memoize";
import type { StoreState } from "@/state/types/store";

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

/** The zone in which the user sees times; absent when it is the device's. */
export const getTimeZoneOfTimes = (state: StoreState): string | undefined =>
  isTimezoneEnabled(state) ? getUserCurrentTimezone(getCurrentUser(state)?.timezone) : undefined;

export function makeGetUsersBy(field: "username" | "email") {
  return createSelector(
    [getUsers],
    (profiles): ReadonlyMap<string, UserRecord> =>
      new Map(Object.values(profiles).map((profile) => [profile[field], profile])),
  );
}

export const getUsersByUsername = makeGetUsersBy("username");
/** Suggestions write a mention so. Of people with the same name the first one counts. */
const getUsersByMentionName = createSelector(
  [getUsers],
  (profiles): ReadonlyMap<string, UserRecord> =>
    new Map(
      Object.values(profiles)
        .map((profile): [string, UserRecord] => [getMentionName(profile).toLowerCase(), profile])
        .reverse(),
    ),
);

/** Whom a mention means, written in small letters. */
export const getMentionedUser = (state: StoreState, name: string): UserRecord | undefined =>
  getUsersByUsername(state).get(name) ?? getUsersByMentionName(state).get(name);

export const getUserByUsername = (state: StoreState, username: string) =>
  getUsersByUsername(state).get(username);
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
  return holders
    .map((holder) => holder?.roles)
    .filter(Boolean)
    .join(" ");
}

const NO_MENTION_KEYS: MentionKey[] = [];

export const getCurrentUserMentionKeys = createSelector([getCurrentUser], (user): MentionKey[] => {
  if (!user?.notify_props) {
    return NO_MENTION_KEYS;
  }
  const { first_name, notify_props } = user;
  const keys: MentionKey[] = [{ key: `@${getMentionName(user)}` }];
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
    const period = Number(config.CustomTermsOfServiceReAcceptancePeriod);
    return (
      (config.CustomTermsOfServiceId ?? "") !== acceptedId ||
      (period > 0 && Date.now() - acceptedAt > period * DAY)
    );
  },
);

export function listProfiles(
  profiles: Profiles,
  userIds: UserIds | undefined,
  skipInactive = false,
): UserRecord[] {
  return orderByDisplayName(
    [...(userIds ?? [])]
      .flatMap((id) => profiles[id] ?? [])
      .filter((profile) => !skipInactive || profile.delete_at === 0),
  );
}

export const getProfileSetInCurrentTeam = (state: StoreState) =>
  getUserIdsInTeams(state)[getCurrentTeamId(state)];
export const makeGetProfilesOfSet = (getUserIds: (state: StoreState) => UserIds | undefined) =>
  createIdsSelector([getUsers, getUserIds], (profiles, userIds) => listProfiles(profiles, userIds));

export const getProfilesInCurrentTeam = makeGetProfilesOfSet(getProfileSetInCurrentTeam);
function makeGetProfilesOfChannel(getSets: (state: StoreState) => Readonly<Record<string, UserIds>>) {
  return () =>
    createIdsSelector(
      [
        getUsers,
        (state: StoreState, channelId: string) => getSets(state)[channelId],
        (_state: StoreState, _channelId: string, skipInactive?: boolean) => skipInactive,
      ],
      listProfiles,
    );
}

export const makeGetProfilesInChannel = makeGetProfilesOfChannel(getUserIdsInChannels);
export const makeGetProfilesNotInChannel = makeGetProfilesOfChannel(getUserIdsNotInChannels);

interface NamedUsers {
  allUserIds: readonly string[];
  allUsernames?: readonly string[];
}

export function makeGetProfilesByIdsAndUsernames() {
  return createIdsSelector(
    [
      getUsers,
      getUsersByUsername,
      (_state: StoreState, { allUserIds }: NamedUsers) => allUserIds,
      (_state: StoreState, { allUsernames }: NamedUsers) => allUsernames,
    ],
    (profiles, profilesByUsername, userIds, usernames = []) => [
      ...userIds.flatMap((id) => profiles[id] ?? []),
      ...usernames.flatMap((username) => profilesByUsername.get(username) ?? []),
    ],
  );
}
