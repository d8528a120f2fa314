import { createSelector } from "reselect";
import { sortByUsername } from "@/model/people/user_utils";
import type { UserRecord } from "@/model/types/users";
import { getCurrentUser, getCurrentUserId } from "@/selectors/common";
import { createIdsSelector } from "@/selectors/memoize";
import {
  getProfilesInCurrentTeam,
  makeGetProfilesInChannel,
  makeGetProfilesNotInChannel,
} from "@/selectors/users";
import type { StoreState } from "@/state/types/store";

interface Candidate {
  id: string;
  /** All that somebody can be found by, in lower case and a line each. */
  text: string;
}

const toCandidates = (profiles: readonly UserRecord[]): Candidate[] =>
  profiles.map(({ id, username, email, first_name, last_name }) => ({
    id,
    text: [username, email, first_name, last_name].join("\n").toLowerCase(),
  }));

const filterIds = (candidates: readonly Candidate[], term: string): string[] =>
  candidates.filter(({ text }) => text.includes(term)).map(({ id }) => id);

/** Finds the other people around a channel whose names or address contain the term, which is in lower case. */
function makeFilter(makeGetProfiles: typeof makeGetProfilesInChannel) {
  const getProfiles = makeGetProfiles();
  const getCandidates = createSelector(
    [(state: StoreState, channelId: string) => getProfiles(state, channelId), getCurrentUserId],
    (profiles, currentUserId) => toCandidates(profiles.filter(({ id }) => id !== currentUserId)),
  );
  return createIdsSelector(
    [getCandidates, (_state: StoreState, _channelId: string, term: string) => term],
    filterIds,
  );
}

export const filterMembersInChannel = makeFilter(makeGetProfilesInChannel);
export const filterMembersNotInChannel = makeFilter(makeGetProfilesNotInChannel);

const getCandidatesInCurrentTeam = createSelector(
  [getProfilesInCurrentTeam, getCurrentUser],
  (profiles, currentUser) =>
    toCandidates([...new Set([...profiles, ...(currentUser ? [currentUser] : [])])].sort(sortByUsername)),
);

/** Finds members of the team, the user among them. */
export const filterMembersInCurrentTeam = createIdsSelector(
  [getCandidatesInCurrentTeam, (_state: StoreState, term: string) => term],
  filterIds,
);
