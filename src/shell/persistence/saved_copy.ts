import type { KeptState } from "@/shell/middleware/message_retention";
import { isRecord } from "@/shell/persistence/lay_over";
import { groupBy } from "@/utils/group_by";
import { getParts, joinParts } from "@/utils/large_record";

type Tree = Record<string, unknown>;

/** A share of the saved state that is written by itself. */
export interface Piece {
  key: string;
  /** While these are the very same values, the piece need not be written again. */
  content: readonly unknown[];
  /** Holds what the user wrote and nobody else has. */
  isUnique: boolean;
  toText(): string;
}

interface SavedValue {
  /** Where in the state the value belongs. */
  path: string[];
  value: unknown;
  /** Set when the value has only some of the entries of a large record. */
  part?: number;
}

/** Maps of id sets, and one set of names. */
const SET_NAMES = [
  "profilesInChannel",
  "profilesNotInChannel",
  "profilesInTeam",
  "profilesNotInTeam",
  "channelsInTeam",
  "pending",
];

/** What the screen of the moment knows of the open channel. */
const PASSING_NAMES = [
  "loading",
  "refreshing",
  "loadingPosts",
  "postVisibility",
  "retryFailed",
  "loadMorePostsVisible",
];

/** What the user is writing, in a channel or in a thread. */
const DRAFTS = "drafts";

/** Among them are messages that could not be sent. */
const POSTS = "posts";

const SHARDS_PER_PIECE = 32;

function mapValues(record: Tree, change: (value: unknown, key: string) => unknown): Tree {
  return Object.fromEntries(Object.entries(record).map(([key, value]) => [key, change(value, key)]));
}

const toList = (value: unknown) => (value instanceof Set ? [...value] : value);
const toSet = (value: unknown) => (Array.isArray(value) ? new Set(value) : value);

/** Writes what is a set, or a map of sets, with lists; or turns such lists back into sets. */
function transformSet(name: string, value: unknown, toLists = true): unknown {
  if (!SET_NAMES.includes(name)) {
    return value;
  }
  const convert = toLists ? toList : toSet;
  return isRecord(value) ? mapValues(value, convert) : convert(value);
}

function isSaved(path: string[], field: string, value: unknown): boolean {
  // A set that has no list form starts empty.
  if (value instanceof Set) {
    return SET_NAMES.includes(field);
  }
  return path.join(".") !== "views.channel" || !PASSING_NAMES.includes(field);
}

function makePiece(
  path: string[],
  content: readonly unknown[],
  getValue: () => unknown,
  part?: number,
): Piece {
  return {
    key: part === undefined ? path.join(".") : `${path.join(".")}.${part}`,
    content,
    isUnique: path.at(-1) === DRAFTS || path[1] === POSTS,
    toText: () => JSON.stringify({ path, value: getValue(), part } satisfies SavedValue),
  };
}

function splitLargeRecord(path: string[], field: string, shards: readonly Tree[]): Piece[] {
  return Array.from({ length: shards.length / SHARDS_PER_PIECE }, (_, part) => {
    const content = shards.slice(part * SHARDS_PER_PIECE, (part + 1) * SHARDS_PER_PIECE);
    const getValue = () => transformSet(field, Object.assign({}, ...content));
    return makePiece([...path, field], content, getValue, part);
  });
}

/** One piece for all that is small, and several for each large record, of which a change concerns one. */
function splitSlice(path: string[], slice: unknown): Piece[] {
  if (!isRecord(slice)) {
    return [makePiece(path, [slice], () => slice)];
  }
  const small: Tree = {};
  const pieces: Piece[] = [];
  for (const [field, value] of Object.entries(slice)) {
    if (!isSaved(path, field, value)) {
      continue;
    }
    const shards = isRecord(value) ? getParts(value) : [];
    if (shards.length > 1) {
      pieces.push(...splitLargeRecord(path, field, shards));
    } else if (field === DRAFTS) {
      pieces.push(makePiece([...path, field], [value], () => value));
    } else {
      small[field] = value;
    }
  }
  return [
    makePiece(path, Object.values(small), () => mapValues(small, (value, name) => transformSet(name, value))),
    ...pieces,
  ];
}

export function splitState({ entities, views, ...others }: KeptState): Piece[] {
  const splitAll = (path: string[], slices: object) =>
    Object.entries(slices).flatMap(([name, slice]) => splitSlice([...path, name], slice));
  return [...splitAll(["entities"], entities), ...splitAll(["views"], views), ...splitAll([], others)];
}

function putAt(tree: Tree, [key = "", ...rest]: string[], value: unknown): void {
  if (rest.length === 0) {
    tree[key] = value;
    return;
  }
  const held = tree[key];
  const inner = isRecord(held) ? held : {};
  tree[key] = inner;
  putAt(inner, rest, value);
}

/** Puts the state together again from the texts of its pieces, in any order. */
export function joinPieces(texts: readonly string[]): Tree {
  const tree: Tree = {};
  const saved: SavedValue[] = texts.map((text) => JSON.parse(text));
  const wholes = saved.filter(({ part }) => part === undefined);
  // A value comes after the slice that it belongs in.
  for (const { path, value } of wholes.sort((a, b) => a.path.length - b.path.length)) {
    const restore = (member: unknown, name: string) => transformSet(name, member, false);
    putAt(tree, path, isRecord(value) ? mapValues(value, restore) : value);
  }
  const parts = saved.filter(({ part }) => part !== undefined);
  for (const group of groupBy(parts, ({ path }) => path.join(".")).values()) {
    const path = group[0]?.path ?? [];
    const records = group.map(({ value }) => transformSet(path.at(-1) ?? "", value, false)).filter(isRecord);
    putAt(tree, path, joinParts(records));
  }
  return tree;
}
