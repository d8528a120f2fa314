import type { KeptState } from "@/shell/middleware/message_retention";
import { isRecord } from "@/shell/persistence/lay_over";
import { getParts, shardIfLarge } from "@/state/large_record";

type Tree = Record<string, unknown>;

/** A share of the saved state that is written by itself. */
export interface Piece {
  key: string;
  /** While these are the very same values, the piece need not be written again. */
  content: readonly unknown[];
  toText(): string;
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

const SHARDS_PER_PIECE = 32;

function mapValues(record: Tree, change: (value: unknown) => unknown): Tree {
  return Object.fromEntries(Object.entries(record).map(([key, value]) => [key, change(value)]));
}

/** Writes the named sets as lists, or turns those lists back into sets. */
export function transformSet(slice: Tree, names: readonly string[], toLists = true): Tree {
  const convert = (value: unknown) => {
    if (toLists) return value instanceof Set ? [...value] : value;
    return Array.isArray(value) ? new Set(value) : value;
  };
  const members = Object.entries(slice).map(([name, value]) => {
    if (!names.includes(name)) return [name, value];
    return [name, isRecord(value) ? mapValues(value, convert) : convert(value)];
  });
  return Object.fromEntries(members);
}

function isSaved(path: string, name: string, value: unknown): boolean {
  // Sets without a list form start empty.
  if (value instanceof Set) return SET_NAMES.includes(name);
  return path !== "views.channel" || !PASSING_NAMES.includes(name);
}

/** One piece for what is small, several for each large record, of which a change concerns one. */
function splitSlice(member: string, name: string, slice: unknown): Piece[] {
  const path = `${member}.${name}`;
  const makePiece = (key: string, content: readonly unknown[], getSlice: () => unknown): Piece => ({
    key,
    content,
    toText: () => JSON.stringify({ [member]: { [name]: getSlice() } }),
  });
  if (!isRecord(slice)) return [makePiece(path, [slice], () => slice)];

  const small: Tree = {};
  const pieces: Piece[] = [];
  for (const [field, value] of Object.entries(slice)) {
    if (!isSaved(path, field, value)) continue;
    const parts = isRecord(value) ? getParts(value) : [];
    if (parts.length <= 1) {
      small[field] = value;
      continue;
    }
    for (let start = 0; start < parts.length; start += SHARDS_PER_PIECE) {
      const shards = parts.slice(start, start + SHARDS_PER_PIECE);
      pieces.push(
        makePiece(`${path}.${field}.${start}`, shards, () =>
          transformSet({ [field]: Object.assign({}, ...shards) }, SET_NAMES),
        ),
      );
    }
  }
  return [makePiece(path, Object.values(small), () => transformSet(small, SET_NAMES)), ...pieces];
}

export function splitState({ entities, views, ...others }: KeptState): Piece[] {
  return [
    ...Object.entries({ entities, views }).flatMap(([member, slices]) =>
      Object.entries(slices).flatMap(([name, slice]) => splitSlice(member, name, slice)),
    ),
    ...Object.entries(others).map(([member, value]) => ({
      key: member,
      content: isRecord(value) ? Object.values(value) : [value],
      toText: () => JSON.stringify({ [member]: value }),
    })),
  ];
}

function addPiece(tree: Tree, piece: Tree): void {
  for (const [key, value] of Object.entries(piece)) {
    const held = tree[key];
    if (isRecord(held) && isRecord(value)) addPiece(held, value);
    else tree[key] = value;
  }
}

/** Puts the state together again from the texts of its pieces, in any order. */
export function joinPieces(texts: readonly string[]): Tree {
  const tree: Tree = {};
  for (const text of texts) addPiece(tree, JSON.parse(text));
  const { entities } = tree;
  if (!isRecord(entities)) return tree;
  const restoreSlice = (slice: unknown) =>
    isRecord(slice)
      ? mapValues(transformSet(slice, SET_NAMES, false), (value) =>
          isRecord(value) ? shardIfLarge(value) : value,
        )
      : slice;
  return { ...tree, entities: mapValues(entities, restoreSlice) };
}
