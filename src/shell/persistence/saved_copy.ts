import isEqual from "fast-deep-equal/es6/index.js";

import type { KeptState } from "@/shell/middleware/message_retention";
import { isRecord } from "@/shell/persistence/lay_over";
import { getOwn } from "@/state/reducers/records";
import { findChangedKeys, fitRecord } from "@/utils/large_record";

export type Tree = Record<string, unknown>;

interface Change {
  /** Leads to the record that has changed. */
  path: readonly string[];
  key: string;
  /** Undefined when the key is gone. */
  value: unknown;
}

/** Changes in the same record. */
interface ChangedRecord {
  path: readonly string[];
  values: Tree;
  gone: string[];
}

/** A change is as small as one post, one person or one channel, which have three names above them. */
const DEEPEST = 3;

/** Turning so many into a text takes less than a millisecond. */
const CHANGES_PER_TEXT = 100;

/** A phone's storage fails to give back what takes over 2 MB, and a letter may take three bytes. */
const LONGEST_TEXT = 600_000;

/** Maps of id sets, and one set of names. */
const SET_NAMES = [
  "profilesInChannel",
  "profilesNotInChannel",
  "profilesInTeam",
  "profilesNotInTeam",
  "channelsInTeam",
  "pending",
];

/** What the screen of the moment knows of the open channel, and what is saved with all else that the user wrote. */
const UNSAVED_NAMES = [
  "loading",
  "refreshing",
  "loadingPosts",
  "postVisibility",
  "retryFailed",
  "lastChannelViewTime",
  "drafts",
];

const createTree = (): Tree => Object.create(null);

function mapValues(record: Tree, change: (value: unknown, key: string) => unknown): Tree {
  return Object.fromEntries(Object.entries(record).map(([key, value]) => [key, change(value, key)]));
}

function pickSaved(slice: unknown): unknown {
  if (!isRecord(slice)) {
    return slice;
  }
  const isSaved = ([name, value]: [string, unknown]) =>
    // A set that has no list form starts empty.
    value instanceof Set ? SET_NAMES.includes(name) : !UNSAVED_NAMES.includes(name);
  return Object.fromEntries(Object.entries(slice).filter(isSaved));
}

export function selectSaved({ entities, views, ...others }: KeptState): Tree {
  return { ...others, entities: mapValues(entities, pickSaved), views: mapValues(views, pickSaved) };
}

function* findChanges(before: Tree, after: Tree, path: readonly string[] = []): Generator<Change> {
  for (const key of findChangedKeys(before, after)) {
    const held = getOwn(before, key);
    const value = getOwn(after, key);
    if (path.length < DEEPEST && isRecord(value)) {
      if (!isRecord(held)) {
        yield { path, key, value: {} };
      }
      yield* findChanges(isRecord(held) ? held : {}, value, [...path, key]);
    } else if (!isEqual(held, value)) {
      yield { path, key, value: value instanceof Set ? [...value] : value };
    }
  }
}

function toText(changes: readonly Change[]): string {
  const records: ChangedRecord[] = [];
  for (const { path, key, value } of changes) {
    let record = records.at(-1);
    if (record?.path !== path) {
      record = { path, values: createTree(), gone: [] };
      records.push(record);
    }
    if (value === undefined) {
      record.gone.push(key);
    } else {
      record.values[key] = value;
    }
  }
  return JSON.stringify(records);
}

function* toTexts(changes: readonly Change[]): Generator<string> {
  const text = toText(changes);
  if (text.length <= LONGEST_TEXT || changes.length === 1) {
    yield text;
    return;
  }
  const middle = Math.ceil(changes.length / 2);
  yield* toTexts(changes.slice(0, middle));
  yield* toTexts(changes.slice(middle));
}

/** One text after the other, so that the screen can have its turn in between. */
export function* writeChanges(before: Tree, after: Tree): Generator<string> {
  let changes: Change[] = [];
  for (const change of findChanges(before, after)) {
    changes.push(change);
    if (changes.length === CHANGES_PER_TEXT) {
      yield* toTexts(changes);
      changes = [];
    }
  }
  if (changes.length > 0) {
    yield* toTexts(changes);
  }
}

function applyChanges(tree: Tree, { path, values, gone }: ChangedRecord): void {
  const record = path.reduce<unknown>((place, key) => (isRecord(place) ? place[key] : undefined), tree);
  if (!isRecord(record)) {
    return;
  }
  for (const key of Object.keys(values)) {
    const value = values[key];
    // Keys that came from other people follow: none of them may mean anything to the record.
    record[key] = path.length < DEEPEST && isRecord(value) ? createTree() : value;
  }
  for (const key of gone) {
    delete record[key];
  }
}

const toSet = (value: unknown) => (Array.isArray(value) ? new Set(value) : value);

function restoreMember(value: unknown, name: string): unknown {
  const isSet = SET_NAMES.includes(name);
  if (!isRecord(value)) {
    return isSet ? toSet(value) : value;
  }
  const record = isSet ? mapValues(value, toSet) : value;
  const fitted = fitRecord(record);
  return fitted === record ? { ...record } : fitted;
}

const restoreSlice = (slice: unknown) => (isRecord(slice) ? mapValues(slice, restoreMember) : slice);

/** What all changes since the first one amount to. */
export function readChanges(texts: readonly string[]): Tree {
  const tree = createTree();
  for (const text of texts) {
    const records: ChangedRecord[] = JSON.parse(text);
    for (const record of records) {
      applyChanges(tree, record);
    }
  }
  return mapValues(tree, (value, name) =>
    ["entities", "views"].includes(name) && isRecord(value) ? mapValues(value, restoreSlice) : value,
  );
}
