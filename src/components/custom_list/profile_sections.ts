import type { ListRows, ListSection } from "@/components/custom_list/list_item";
import type { MessageDescriptor } from "@/i18n/message";
import { displayUsername, filterProfilesMatchingTerm } from "@/model/people/user_utils";
import type { UserRecord } from "@/model/types/users";
import { groupBy } from "@/utils/group_by";

export const loadingText: MessageDescriptor = {
  id: "mobile.loading_members",
  defaultMessage: "Loading Members...",
};

type NamedProfile = Partial<Pick<UserRecord, "first_name" | "last_name" | "username">>;

/** Of the name that is shown. */
function getInitial(profile: NamedProfile): string {
  const [initial = "#"] = displayUsername(profile);
  return initial.toUpperCase();
}

/** One section for each letter that a name begins with, in the order of the letters. */
export function createProfilesSections<Profile extends NamedProfile>(
  profiles: readonly Profile[],
): ListSection<Profile>[] {
  return [...groupBy(profiles, getInitial)]
    .sort(([a], [b]) => (a < b ? -1 : 1))
    .map(([id, data]) => ({ id, data }));
}

/** Those that match, and before the others those whose username begins with the term. */
export function findProfiles(profiles: readonly UserRecord[], term: string): UserRecord[] {
  const rank = ({ username = "" }: UserRecord) => (username.startsWith(term) ? 0 : 1);
  return filterProfilesMatchingTerm(profiles, term).sort((a, b) => rank(a) - rank(b));
}

/** What a list of people shows: all below their initials, or those that a search is about. */
export const listProfiles = (profiles: readonly UserRecord[], term: string): ListRows<UserRecord> =>
  term === "" ? { sections: createProfilesSections(profiles) } : { data: findProfiles(profiles, term) };
