/*
 * Changes tables of members, filed by owner id and then by user id, without touching the table
 * passed in. The work is left to the record helpers, applied once for the owner and once for the
 * user.
 */
import { updateEntry, withItems, withoutKey } from "@/state/reducers/records";
import { groupBy } from "@/utils/group_by";
import { changeRecord } from "@/utils/large_record";

interface Member {
  user_id: string;
  scheme_user?: boolean;
  scheme_admin?: boolean;
}

/** The members of teams or channels: by the id of what they belong to, then by user id. */
type Memberships<M extends Member> = Record<string, Record<string, M>>;

export function withMembers<M extends Member>(
  memberships: Memberships<M>,
  members: readonly M[],
  getOwnerId: (member: M) => string,
): Memberships<M> {
  return changeRecord(memberships, (draft) => {
    for (const [ownerId, own] of groupBy(members, getOwnerId)) {
      // An owner not held yet starts from an empty record; for one that is held, members outside
      // the list stay.
      draft.set(
        ownerId,
        withItems(draft.get(ownerId) ?? {}, own, (member) => member.user_id),
      );
    }
  });
}

export function withoutMember<M extends Member>(
  memberships: Memberships<M>,
  ownerId: string,
  userId: string,
): Memberships<M> {
  // An unknown owner changes nothing, and losing the last member leaves an empty record under the
  // owner.
  return updateEntry(memberships, ownerId, (members) => withoutKey(members, userId));
}

export function withSchemeRoles<M extends Member>(
  memberships: Memberships<M>,
  ownerId: string,
  { userId, isSchemeUser, isSchemeAdmin }: { userId: string; isSchemeUser: boolean; isSchemeAdmin: boolean },
): Memberships<M> {
  // Both levels go through `updateEntry`, so an unknown owner or user is not created with roles
  // alone.
  return updateEntry(memberships, ownerId, (members) =>
    updateEntry(members, userId, (member) => ({
      ...member,
      scheme_user: isSchemeUser,
      scheme_admin: isSchemeAdmin,
    })),
  );
}
