import type { FixedListRow } from "./types/fixed_list";

interface Link {
  key: string;
  place: number;
  previous?: Link;
}

/** The most rows that still follow one another as before. The others have come or have moved. */
function findStaying(before: readonly FixedListRow[], after: readonly FixedListRow[]): Set<string> {
  const places = new Map(after.map(({ key }, index) => [key, index]));
  /** Where a run of each length ends at the earliest. */
  const ends: Link[] = [];
  for (const { key } of before) {
    const place = places.get(key);
    if (place !== undefined) {
      const length = ends.findLastIndex((end) => end.place < place) + 1;
      ends[length] = { key, place, previous: ends[length - 1] };
    }
  }
  const staying = new Set<string>();
  for (let link = ends.at(-1); link; link = link.previous) {
    staying.add(link.key);
  }
  return staying;
}

/** Each row with where it begins and ends, in pixels. */
function layOut<Row>(rows: readonly Row[], getHeight: (row: Row) => number) {
  let end = 0;
  return rows.map((row) => {
    const top = end;
    end += getHeight(row);
    return { row, top, end };
  });
}

interface HeldRow {
  key: string;
  /** How far what has come, gone or moved above it has sent it down the list. */
  way: number;
}

/**
 * The row that stays where it is in sight although the list has changed: the one that somebody aims at, or else one with
 * which most others stay. Whatever has moved by itself is let go.
 */
export function findHeldRow<Row extends FixedListRow>(
  before: readonly Row[],
  after: readonly Row[],
  getHeight: (row: Row) => number,
  sight: { top: number; height: number },
  /** In pixels from the beginning of the list. */
  aim = Number.NaN,
): HeldRow | undefined {
  const staying = findStaying(before, after);
  const tops = new Map(layOut(after, getHeight).map(({ row, top }) => [row.key, top]));
  const held = layOut(before, getHeight)
    .filter(({ top, end }) => end > sight.top && top < sight.top + sight.height)
    .filter(({ row }) => staying.has(row.key))
    .map(({ row: { key }, top, end }) => ({ key, way: (tops.get(key) ?? top) - top, top, end }))
    .sort((one, other) => one.way - other.way);
  return held.find(({ top, end }) => top <= aim && end > aim) ?? held[Math.floor(held.length / 2)];
}
