/*
 * Prepares users for a sectioned list: they are grouped by initial, or copied with a mark that
 * tells whether they are selected.
 */
import type { MessageDescriptor } from "@/i18n/message";
import type { UserRecord } from "@/model/types/users";
import { groupBy } from "@/utils/group_by";

export const loadingText: MessageDescriptor = {
  id: "mobile.loading_members",
  defaultMessage: "Loading Members...",
};

export interface ListSection<Item> {
  /** Its title. */
  id: string;
  data: Item[];
}

/**
 * Spreading splits by code points, so a first character such as an emoji stays whole. With both
 * names empty the initial is "".
 */
const getInitial = ({ first_name, username }: Pick<UserRecord, "first_name" | "username">): string =>
  [...(first_name || username)][0]?.toUpperCase() ?? "";

/** One section for each letter that a first name begins with, in the order of the letters. */
export function createProfilesSections<Profile extends Pick<UserRecord, "first_name" | "username">>(
  profiles: readonly Profile[],
): ListSection<Profile>[] {
  return [...groupBy(profiles, getInitial)]
    .sort(([a], [b]) => (a < b ? -1 : 1))
    .map(([id, data]) => ({ id, data }));
}

export function markSelectedProfiles<Profile extends Pick<UserRecord, "id">>(
  profiles: readonly Profile[],
  selectedIds: Readonly<Record<string, boolean>>,
): (Profile & { selected: boolean | undefined })[] {
  // The profiles stay untouched; an id missing from `selectedIds` gives undefined, not false.
  return profiles.map((profile) => ({ ...profile, selected: selectedIds[profile.id] }));
}
