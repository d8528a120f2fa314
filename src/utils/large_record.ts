/** What a change may do to the entries of a record. */
export interface RecordDraft<T> {
  get(key: string): T | undefined;
  set(key: string, value: T): void;
  delete(key: string): void;
}

/**
 * Copying a record of twenty thousand posts for each new one takes ten milliseconds. A large record is therefore kept in
 * shards, of which a change copies one. To its readers it is a record like any other, but its keys are in no particular
 * order, and going through all of them is slow: at that size `{ ...record }` takes fifteen milliseconds, `Object.values`
 * nine, and `findKeys` one.
 */
type Shards<T> = readonly Record<string, T>[];

/** What a key now holds; nothing when it was removed. */
type Changes<T> = ReadonlyMap<string, T | undefined>;

const SHARD_COUNT = 512;

/** Up to this size a plain copy takes less than a tenth of a millisecond. */
const PLAIN_SIZE = 500;

const EMPTY: Shards<never> = Array.from({ length: SHARD_COUNT }, () => Object.create(null));

const shardsByRecord = new WeakMap<object, Shards<unknown>>();

function getShards<T>(record: Record<string, T>): Shards<T> | undefined {
  return shardsByRecord.get(record) as Shards<T> | undefined;
}

/** Ids differ most in their last characters, also those that end in a time. */
function getShardIndex(key: string): number {
  return (key.charCodeAt(key.length - 1) * 31 + key.charCodeAt(key.length - 2)) % SHARD_COUNT || 0;
}

function findInShards<T>(shards: Shards<T>, key: string | symbol): T | undefined {
  return typeof key === "string" ? shards[getShardIndex(key)]?.[key] : undefined;
}

function presentAsRecord<T>(shards: Shards<T>): Record<string, T> {
  const refuse = () => false;
  const record = new Proxy<Record<string, T>>(
    {},
    {
      get: (target, key) => findInShards(shards, key) ?? Reflect.get(target, key),
      has: (target, key) => findInShards(shards, key) !== undefined || Reflect.has(target, key),
      ownKeys: () => shards.flatMap((shard) => Object.keys(shard)),
      getOwnPropertyDescriptor(_target, key) {
        const value = findInShards(shards, key);
        return value === undefined ? undefined : { value, enumerable: true, configurable: true };
      },
      set: refuse,
      defineProperty: refuse,
      deleteProperty: refuse,
    },
  );
  shardsByRecord.set(record, shards);
  return record;
}

function changeShards<T>(shards: Shards<T>, changes: Changes<T>): Record<string, T> {
  const next = [...shards];
  const copies = new Map<number, Record<string, T>>();
  for (const [key, value] of changes) {
    const index = getShardIndex(key);
    // Without a prototype, so that a key such as "constructor" finds nothing that was never stored.
    const shard = copies.get(index) ?? Object.assign(Object.create(null), next[index]);
    if (value === undefined) {
      delete shard[key];
    } else {
      shard[key] = value;
    }
    copies.set(index, shard);
    next[index] = shard;
  }
  return presentAsRecord(next);
}

function changePlainRecord<T>(record: Record<string, T>, changes: Changes<T>): Record<string, T> {
  // Spreading stores a key named "__proto__" like any other.
  const next: Record<string, T | undefined> = { ...record, ...Object.fromEntries(changes) };
  for (const [key, value] of changes) {
    if (value === undefined) {
      delete next[key];
    }
  }
  return fitRecord(next as Record<string, T>);
}

/** The value under a key, leaving aside what every object inherits. */
function findOwn<T>(record: Record<string, T>, key: string): T | undefined {
  const shards = getShards(record);
  if (shards) {
    return findInShards(shards, key);
  }
  return Object.hasOwn(record, key) ? record[key] : undefined;
}

/** Hands back the record with the changes made, or the very same one when they change nothing. */
export function changeRecord<T>(
  record: Record<string, T>,
  change: (draft: RecordDraft<T>) => void,
): Record<string, T> {
  const changes = new Map<string, T | undefined>();
  const put = (key: string, value: T | undefined) => {
    if (value === findOwn(record, key)) {
      changes.delete(key);
    } else {
      changes.set(key, value);
    }
  };
  change({
    get: (key) => (changes.has(key) ? changes.get(key) : findOwn(record, key)),
    set: put,
    delete: (key) => put(key, undefined),
  });
  if (changes.size === 0) {
    return record;
  }
  const shards = getShards(record);
  return shards ? changeShards(shards, changes) : changePlainRecord(record, changes);
}

/** The shards of a large record, each of which stays the same while none of its entries changes. */
export function getParts<T>(record: Record<string, T>): readonly Record<string, T>[] {
  return getShards(record) ?? [record];
}

const valuesByPart = new WeakMap<object, unknown[]>();

/** All values, found much faster than through the record's entries: of the parts that have changed since the last time. */
export function getValues<T>(record: Record<string, T>): T[] {
  return getParts(record).flatMap((part) => {
    const values = (valuesByPart.get(part) as T[] | undefined) ?? Object.values(part);
    valuesByPart.set(part, values);
    return values;
  });
}

/** The keys whose values differ. Of a large record only the parts that have changed are looked through. */
export function* findChangedKeys<T>(before: Record<string, T>, after: Record<string, T>): Generator<string> {
  const partsBefore = new Set(getParts(before));
  const partsAfter = new Set(getParts(after));
  for (const part of partsAfter) {
    if (!partsBefore.has(part)) {
      yield* Object.keys(part).filter((key) => part[key] !== findOwn(before, key));
    }
  }
  for (const part of partsBefore) {
    if (!partsAfter.has(part)) {
      yield* Object.keys(part).filter((key) => findOwn(after, key) === undefined);
    }
  }
}

/** The record in the form that suits its size. */
export function fitRecord<T>(record: Record<string, T>): Record<string, T> {
  const entries = Object.entries(record);
  if (entries.length <= PLAIN_SIZE) {
    return record;
  }
  const shards = EMPTY.map((): Record<string, T> => Object.create(null));
  for (const [key, value] of entries) {
    const shard = shards[getShardIndex(key)];
    if (shard) {
      shard[key] = value;
    }
  }
  return presentAsRecord(shards);
}

/** The keys of the wanted values, found much faster than through the record's entries. */
export function findKeys<T>(record: Record<string, T>, isWanted: (value: T) => boolean): string[] {
  const keys: string[] = [];
  for (const shard of getParts(record)) {
    for (const key of Object.keys(shard)) {
      const value = shard[key];
      if (value !== undefined && isWanted(value)) {
        keys.push(key);
      }
    }
  }
  return keys;
}
