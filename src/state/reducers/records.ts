import isEqual from "fast-deep-equal/es6/index.js";
import { changeRecord, findKeys } from "@/utils/large_record";

type KeyOf<Value> = (item: Value) => string;

/** What becomes of a received item when one is held under its key. */
type Merge<Value> = (held: Value, received: Value) => Value;

/** Keys that came from other people may be the name of something that every object has. */
export function getOwn<Value>(record: Readonly<Record<string, Value>>, key: string): Value | undefined {
  return Object.hasOwn(record, key) ? record[key] : undefined;
}

/**
 * The server sends the same things again and again. What says nothing new stays the very same value, so that a
 * full reload redraws only what has changed.
 */
export function keepEqual<Value>(held: Value, received: Value): Value {
  return isEqual(held, received) ? held : received;
}

/** An answer that was long on its way may be older than what is held by now. */
export function keepNewer<Value extends { update_at: number }>(held: Value, received: Value): Value {
  return received.update_at < held.update_at ? held : received;
}

/** Lays the fields over those that the record has. */
export function withFields<Fields extends object>(record: Fields, fields: Partial<Fields>): Fields {
  return keepEqual(record, { ...record, ...fields });
}

/** Files each item under its key, a later one replacing an earlier one. */
export function withItems<Value>(
  record: Record<string, Value>,
  items: readonly Value[],
  keyOf: KeyOf<Value>,
  merge?: Merge<Value>,
): Record<string, Value> {
  return changeRecord(record, (draft) => {
    for (const item of items) {
      const key = keyOf(item);
      const held = draft.get(key);
      draft.set(key, held === undefined ? item : keepEqual(held, merge ? merge(held, item) : item));
    }
  });
}

/** Files the items as `withItems` does, and drops whatever is not among them. */
export function withOnlyItems<Value>(
  record: Record<string, Value>,
  items: readonly Value[],
  keyOf: KeyOf<Value>,
): Record<string, Value> {
  const keys = new Set(items.map(keyOf));
  const others = findKeys(record, () => true).filter((key) => !keys.has(key));
  return withItems(withoutKeys(record, others), items, keyOf);
}

export function withEntries<Value>(
  record: Record<string, Value>,
  entries: readonly [key: string, value: Value][],
): Record<string, Value> {
  return changeRecord(record, (draft) => {
    for (const [key, value] of entries) {
      draft.set(key, keepEqual(draft.get(key) ?? value, value));
    }
  });
}

export function withEntry<Value>(
  record: Record<string, Value>,
  key: string,
  value: Value,
): Record<string, Value> {
  return withEntries(record, [[key, value]]);
}

export function withoutKeys<Value>(
  record: Record<string, Value>,
  keys: Iterable<string>,
): Record<string, Value> {
  return changeRecord(record, (draft) => {
    for (const key of keys) {
      draft.delete(key);
    }
  });
}

export function withoutKey<Value>(record: Record<string, Value>, key: string): Record<string, Value> {
  return withoutKeys(record, [key]);
}

/** Changes an entry that is there; one that isn't stays absent. */
export function updateEntry<Value>(
  record: Record<string, Value>,
  key: string,
  update: (value: Value) => Value,
): Record<string, Value> {
  const value = getOwn(record, key);
  return value === undefined ? record : withEntry(record, key, update(value));
}
