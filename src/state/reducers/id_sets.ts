import { getOwn, withEntry } from "@/state/reducers/records";

/** Ids of users or channels by the id of what they belong to. */
export type IdSets = Record<string, ReadonlySet<string>>;

function changeSet(sets: IdSets, ownerId: string, change: (ids: Set<string>) => void): IdSets {
  const held = getOwn(sets, ownerId);
  const ids = new Set(held);
  change(ids);
  // Ids are either added or removed, so an equal number means the same ids.
  return held?.size === ids.size ? sets : withEntry<ReadonlySet<string>>(sets, ownerId, ids);
}

export function addIds(sets: IdSets, ownerId: string, added: Iterable<string>): IdSets {
  return changeSet(sets, ownerId, (ids) => {
    for (const id of added) {
      ids.add(id);
    }
  });
}

export function removeIds(sets: IdSets, ownerId: string, removed: Iterable<string>): IdSets {
  return changeSet(sets, ownerId, (ids) => {
    for (const id of removed) {
      ids.delete(id);
    }
  });
}
