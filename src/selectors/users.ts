import { createSelector } from "reselect";
import type { MentionKey } from "@/model/markdown/highlight_mentions";
import {
  displayUsername,
  filterProfilesMatchingTerm,
  getMentionName,
  isSystemAdmin,
  orderByDisplayName,
} from "@/model/people/user_utils";
import { getUserCurrentTimezone } from "@/model/time/time_zone";
import type { ReactionRecord } from "@/model/types/posts";
import type { UserRecord, UserStatus } from "@/model/types/users";
import {
  getCurrentChannelId,
  getCurrentTeamId,
  getCurrentUser,
  getCurrentUserId,
  getMyCurrentChannelMembership,
  getTeamMemberships,
  getUsers,
} from "@/selectors/common";
import { getConfig, isTimezoneEnabled } from "@/selectors/general";
import { createIdsSelector } from "@/selectors/memoize";
import { getTeammateNameDisplaySetting, getVisibleTeammate } from "@/selectors/preferences";
import type { StoreState } from "@/state/types/store";

type Profiles = Readonly<Record<string, UserRecord>>;
type UserIds = ReadonlySet<string>;

export function getUser(state: StoreState, userId: string): UserRecord | undefined {
  return getUsers(state)[userId];
}

export const getUserIdsInChannels = (state: StoreState) => state.entities.users.profilesInChannel;
export const getUserIdsNotInChannels = (state: StoreState) => state.entities.users.profilesNotInChannel;
export const getUserIdsInTeams = (state: StoreState) => state.entities.users.profilesInTeam;
export const getUserIdsNotInTeams = (state: StoreState) => state.entities.users.profilesNotInTeam;
export const getUserIdsWithoutTeam = (state: StoreState) => state.entities.users.profilesWithoutTeam;
export const getUserStatuses = (state: StoreState) => state.entities.users.statuses;
export const getUserSessions = (state: StoreState) => state.entities.users.mySessions;
export const getUserAudits = (state: StoreState) => state.entities.users.myAudits;
export const getTotalUsersStats = (state: StoreState) => state.entities.users.stats;
export const getUserCallHistory = (state: StoreState) => state.entities.users.callHistory;
export const getUserVoiceMail = (state: StoreState) => state.entities.users.voiceMail;
export const getUserCallRecording = (state: StoreState) => state.entities.users.callRecording;
export const getAccountSetting = (state: StoreState) => state.entities.users.accountSetting;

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

function makeGetUsersBy(field: "username" | "email") {
  return createSelector(
    [getUsers],
    (profiles): ReadonlyMap<string, UserRecord> =>
      new Map(Object.values(profiles).map((profile) => [profile[field], profile])),
  );
}

export const getUsersByUsername = makeGetUsersBy("username");
export const getUsersByEmail = makeGetUsersBy("email");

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
export const getUserByEmail = (state: StoreState, email: string) => getUsersByEmail(state).get(email);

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

export const getUsersInVisibleDMs = createIdsSelector([getUsers, getVisibleTeammate], (profiles, userIds) =>
  userIds.flatMap((id) => profiles[id] ?? []),
);

export interface ProfileFilters {
  /** Part of a role's name. */
  role?: string;
  /** Only deactivated users. */
  inactive?: boolean;
}

function filterProfiles(
  profiles: readonly UserRecord[],
  { role, inactive }: ProfileFilters = {},
): UserRecord[] {
  return profiles.filter(
    (profile) => (!role || profile.roles.includes(role)) && (!inactive || profile.delete_at !== 0),
  );
}

function listProfiles(profiles: Profiles, userIds: UserIds | undefined, skipInactive = false): UserRecord[] {
  return orderByDisplayName(
    [...(userIds ?? [])]
      .flatMap((id) => profiles[id] ?? [])
      .filter((profile) => !skipInactive || profile.delete_at === 0),
  );
}

export const getProfileSetInCurrentChannel = (state: StoreState) =>
  getUserIdsInChannels(state)[getCurrentChannelId(state)];
export const getProfileSetNotInCurrentChannel = (state: StoreState) =>
  getUserIdsNotInChannels(state)[getCurrentChannelId(state)];
export const getProfileSetInCurrentTeam = (state: StoreState) =>
  getUserIdsInTeams(state)[getCurrentTeamId(state)];
export const getProfileSetNotInCurrentTeam = (state: StoreState) =>
  getUserIdsNotInTeams(state)[getCurrentTeamId(state)];

const makeGetProfilesOfSet = (getUserIds: (state: StoreState) => UserIds | undefined) =>
  createIdsSelector([getUsers, getUserIds], (profiles, userIds) => listProfiles(profiles, userIds));

export const getProfilesInCurrentChannel = makeGetProfilesOfSet(getProfileSetInCurrentChannel);
export const getProfilesNotInCurrentChannel = makeGetProfilesOfSet(getProfileSetNotInCurrentChannel);
export const getProfilesInCurrentTeam = makeGetProfilesOfSet(getProfileSetInCurrentTeam);
export const getProfilesNotInCurrentTeam = makeGetProfilesOfSet(getProfileSetNotInCurrentTeam);

const getSortedProfiles = createSelector([getUsers], (profiles) =>
  orderByDisplayName(Object.values(profiles)),
);

export const getProfiles = createIdsSelector(
  [getSortedProfiles, (_state: StoreState, filters?: ProfileFilters) => filters],
  filterProfiles,
);

export const getProfilesInTeam = createIdsSelector(
  [
    getUsers,
    (state: StoreState, teamId: string) => getUserIdsInTeams(state)[teamId],
    (_state: StoreState, _teamId: string, filters?: ProfileFilters) => filters,
  ],
  (profiles, userIds, filters) => filterProfiles(listProfiles(profiles, userIds), filters),
);

export const getProfilesWithoutTeam = createIdsSelector(
  [getUsers, getUserIdsWithoutTeam, (_state: StoreState, filters?: ProfileFilters) => filters],
  (profiles, userIds, filters) => filterProfiles(listProfiles(profiles, userIds), filters),
);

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

export function makeGetProfilesForReactions() {
  return createIdsSelector(
    [getUsers, (_state: StoreState, reactions: readonly ReactionRecord[]) => reactions],
    (profiles, reactions) => reactions.flatMap((reaction) => profiles[reaction.user_id] ?? []),
  );
}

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

export function makeGetDisplayName() {
  return (state: StoreState, userId: string, useFallback = true): string =>
    displayUsername(getUser(state, userId), getTeammateNameDisplaySetting(state), useFallback);
}

function makeMatchProfiles() {
  return createIdsSelector(
    [
      (_state: StoreState, candidates: readonly UserRecord[]) => candidates,
      (_state: StoreState, _candidates: readonly UserRecord[], term: string) => term,
      (state: StoreState, _candidates: readonly UserRecord[], _term: string, skipCurrent: boolean) =>
        skipCurrent ? getCurrentUserId(state) : undefined,
    ],
    (candidates, term, skippedId) =>
      filterProfilesMatchingTerm(candidates, term).filter((profile) => profile.id !== skippedId),
  );
}

function makeSearch(getCandidates: (state: StoreState, filters?: ProfileFilters) => readonly UserRecord[]) {
  const matchProfiles = makeMatchProfiles();
  return (state: StoreState, term: string, skipCurrent = false, filters?: ProfileFilters): UserRecord[] =>
    matchProfiles(state, getCandidates(state, filters), term, skipCurrent);
}

/** In the order of the stored profiles; the other searches sort by name. */
export const searchProfiles = makeSearch((state, filters) =>
  filterProfiles(Object.values(getUsers(state)), filters),
);
export const searchProfilesInCurrentChannel = makeSearch(getProfilesInCurrentChannel);
export const searchProfilesNotInCurrentChannel = makeSearch(getProfilesNotInCurrentChannel);
export const searchProfilesInCurrentTeam = makeSearch(getProfilesInCurrentTeam);
export const searchProfilesNotInCurrentTeam = makeSearch(getProfilesNotInCurrentTeam);
export const searchProfilesWithoutTeam = makeSearch(getProfilesWithoutTeam);

const matchProfilesInTeam = makeMatchProfiles();

export function searchProfilesInTeam(
  state: StoreState,
  teamId: string,
  term: string,
  skipCurrent = false,
  filters?: ProfileFilters,
): UserRecord[] {
  return matchProfilesInTeam(state, getProfilesInTeam(state, teamId, filters), term, skipCurrent);
}
