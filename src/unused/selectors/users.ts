// Ways to read the state that no screen needs yet.

import { createSelector } from "reselect";
import { displayUsername, filterProfilesMatchingTerm, orderByDisplayName } from "@/model/people/user_utils";
import type { ReactionRecord } from "@/model/types/posts";
import type { UserRecord } from "@/model/types/users";
import type { ContactRecord } from "@/model/types/vendor";
import { getCurrentChannelId, getCurrentTeamId, getCurrentUserId, getUsers } from "@/selectors/common";
import { getContactSettings } from "@/selectors/contacts";
import { createIdsSelector } from "@/selectors/memoize";
import { getTeammateNameDisplaySetting, getVisibleTeammate } from "@/selectors/preferences";
import {
  getProfilesInCurrentTeam,
  getUser,
  getUserIdsInChannels,
  getUserIdsInTeams,
  getUserIdsNotInChannels,
  makeGetProfilesOfSet,
  pickProfiles,
} from "@/selectors/users";
import type { StoreState } from "@/state/types/store";
import { compareText } from "@/utils/collation";
import { groupBy } from "@/utils/group_by";

export const getUserIdsNotInTeams = (state: StoreState) => state.entities.users.profilesNotInTeam;
export const getUserIdsWithoutTeam = (state: StoreState) => state.entities.users.profilesWithoutTeam;
export const getUserSessions = (state: StoreState) => state.entities.users.mySessions;
export const getUserAudits = (state: StoreState) => state.entities.users.myAudits;
export const getTotalUsersStats = (state: StoreState) => state.entities.users.stats;
export const getUserCallHistory = (state: StoreState) => state.entities.users.callHistory;
export const getUserVoiceMail = (state: StoreState) => state.entities.users.voiceMail;
export const getUserCallRecording = (state: StoreState) => state.entities.users.callRecording;
export const getAccountSetting = (state: StoreState) => state.entities.users.accountSetting;

/**
 * Builds the whole index once for each change of the profiles, so that single lookups need no
 * scan. If two profiles share a value, the later one replaces the earlier.
 */
const makeGetUsersBy = (field: "username" | "email") =>
  createSelector(
    [getUsers],
    (profiles): ReadonlyMap<string, UserRecord> =>
      new Map(Object.values(profiles).map((profile) => [profile[field], profile])),
  );

export const getUsersByUsername = makeGetUsersBy("username");
export const getUsersByEmail = makeGetUsersBy("email");

/**
 * The address must match exactly, upper and lower case included.
 */
export const getUserByEmail = (state: StoreState, email: string) => getUsersByEmail(state).get(email);

/**
 * Keeps the order of the ids. An id without a profile becomes an empty list, which flatMap drops,
 * so the result has no gaps.
 */
export const getUsersInVisibleDMs = createIdsSelector([getUsers, getVisibleTeammate], (profiles, userIds) =>
  userIds.flatMap((id) => profiles[id] ?? []),
);

export interface ProfileFilters {
  /** Part of a role's name. */
  role?: string;
  /** Only deactivated users. */
  inactive?: boolean;
}

/**
 * A filter that is not set lets every profile pass. The role is sought as part of the whole roles
 * text, so "admin" finds both "team_admin" and "system_admin". Setting inactive to false is the
 * same as leaving it out: it does not restrict the result to active users.
 */
function filterProfiles(
  profiles: readonly UserRecord[],
  { role, inactive }: ProfileFilters = {},
): UserRecord[] {
  return profiles.filter(
    (profile) => (!role || profile.roles.includes(role)) && (!inactive || profile.delete_at !== 0),
  );
}

/**
 * These three give undefined as long as the state holds no set for the current channel or team.
 */
export const getProfileSetInCurrentChannel = (state: StoreState) =>
  getUserIdsInChannels(state)[getCurrentChannelId(state)];
export const getProfileSetNotInCurrentChannel = (state: StoreState) =>
  getUserIdsNotInChannels(state)[getCurrentChannelId(state)];
export const getProfileSetNotInCurrentTeam = (state: StoreState) =>
  getUserIdsNotInTeams(state)[getCurrentTeamId(state)];

export const getProfilesInCurrentChannel = makeGetProfilesOfSet(getProfileSetInCurrentChannel);
export const getProfilesNotInCurrentChannel = makeGetProfilesOfSet(getProfileSetNotInCurrentChannel);
export const getProfilesNotInCurrentTeam = makeGetProfilesOfSet(getProfileSetNotInCurrentTeam);

/**
 * Sorting is kept apart from filtering, so that getProfiles can apply other filters without
 * sorting all users again.
 */
const getSortedProfiles = createSelector([getUsers], (profiles) =>
  orderByDisplayName(Object.values(profiles)),
);

export const getProfiles = createIdsSelector(
  [getSortedProfiles, (_state: StoreState, filters?: ProfileFilters) => filters],
  filterProfiles,
);

/**
 * Picks the members first, so only they are sorted and not all users. The filter runs last and
 * keeps the order by name.
 */
export const getProfilesInTeam = createIdsSelector(
  [
    getUsers,
    (state: StoreState, teamId: string) => getUserIdsInTeams(state)[teamId],
    (_state: StoreState, _teamId: string, filters?: ProfileFilters) => filters,
  ],
  (profiles, userIds, filters) =>
    filterProfiles(orderByDisplayName(pickProfiles(profiles, userIds)), filters),
);

export const getProfilesWithoutTeam = createIdsSelector(
  [getUsers, getUserIdsWithoutTeam, (_state: StoreState, filters?: ProfileFilters) => filters],
  (profiles, userIds, filters) =>
    filterProfiles(orderByDisplayName(pickProfiles(profiles, userIds)), filters),
);

/**
 * The result follows the reactions, not the users: reactions by ann, bob and ann give ann twice.
 * Reactions of users without a held profile are dropped. Each caller makes its own selector, so
 * that lists of different posts do not share one.
 */
export function makeGetProfilesForReactions() {
  return createIdsSelector(
    [getUsers, (_state: StoreState, reactions: readonly ReactionRecord[]) => reactions],
    (profiles, reactions) => reactions.flatMap((reaction) => profiles[reaction.user_id] ?? []),
  );
}

export function makeGetDisplayName() {
  return (state: StoreState, userId: string, useFallback = true): string =>
    displayUsername(getUser(state, userId), getTeammateNameDisplaySetting(state), useFallback);
}

/**
 * Each search gets a matcher of its own, so that searches over different lists do not share one
 * memo. The current user's id is read only if that user is to be skipped; otherwise the skipped id
 * is undefined, which equals no profile's id, and nobody is removed.
 */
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

/**
 * Joins a source of candidates to its own matcher. The filters go to the source alone, which has
 * to apply them; the matcher knows just the term and whether to skip the current user. Call this
 * once per search and keep the function, since the matcher lives in it.
 */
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

/**
 * Stands apart from makeSearch because its source needs a team id, for which the common signature
 * has no place.
 */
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

/**
 * Both the key of the group and the text it carries, so a contact whose organization is spelled
 * exactly like this falls into the same group.
 */
const WITHOUT_ORGANIZATION = "NO ORGANIZATION";

export const getContacts = (state: StoreState) => state.entities.contacts.contactList;

function groupByOrganization(contacts: readonly ContactRecord[]): Map<string, ContactRecord[]> {
  const groups = groupBy(contacts, (contact) => contact.organization || WITHOUT_ORGANIZATION);
  const rest = groups.get(WITHOUT_ORGANIZATION);
  if (rest) {
    // A map keeps a key at its first place even when it is set again, so the group must be deleted
    // before it can move to the end. Groups in the order "A", "NO ORGANIZATION", "B" become "A",
    // "B", "NO ORGANIZATION".
    groups.delete(WITHOUT_ORGANIZATION);
    groups.set(WITHOUT_ORGANIZATION, rest);
  }
  return groups;
}

/** The contacts in the order that the user chose; by organization, if the user wants that. */
export const getContactListSortBy = createSelector(
  [getContacts, getContactSettings],
  (contacts, settings): ContactRecord[] | Map<string, ContactRecord[]> => {
    // Without settings the first name decides; with settings, any value other than "first_name"
    // means the last name.
    const field = !settings || settings.sort_by === "first_name" ? "first_name" : "last_name";
    // A contact without the chosen name counts as empty text and so comes before the named ones.
    const getName = (contact: ContactRecord) => (contact[field] ?? "").toLowerCase();
    // The filter returns a new array, so the sort, which works in place, does not touch the state.
    // Only a delete_at of exactly 0 keeps a contact.
    const sorted = Object.values(contacts)
      .filter((contact) => contact.delete_at === 0)
      .sort((a, b) => compareText("en", getName(a), getName(b)));
    // The conversion lets 1, "1" and true all switch grouping on, while a missing setting becomes
    // NaN and leaves the list flat. Grouping comes after sorting, so it starts from contacts
    // already in order. Callers must tell the map from the array.
    return Number(settings?.group_by_organization) === 1 ? groupByOrganization(sorted) : sorted;
  },
);
