/**
 * Which rows of a long list are drawn, and where its reader is. A `Span` of rows grows and shrinks as the reader moves
 * on; a `Place` names what has to stay where it is meanwhile. All lengths are in pixels.
 */
import type { ListRow } from "./types/reading_list";

/** A guess, for rows that are not drawn. */
export const ROW_HEIGHT = 70;
/** How far beyond the part in sight drawn rows stay, in heights of that part. */
const KEPT = 2;
/** While rows are out of sight, this share of the missing ones is drawn at a time, so that no frame takes long. */
const STEP = 1 / 4;
/** So near to the end the reader is taken along when something is added. */
const END_REACH = 60;

/** The rows that are drawn: the first one, and the one after the last. */
interface Span<Row> {
  rows: readonly Row[];
  first: number;
  end: number;
}

/** How the drawn rows lie, measured from the top of the list. */
export interface Layout {
  /** Where each of them begins. */
  tops: readonly number[];
  length: number;
  /** Where the part in sight begins. */
  scrolled: number;
  /** How high it is. */
  height: number;
  /** How much of it, from its upper edge on, something else lies on. */
  covered: number;
}

export const START = Symbol("start of the list");
export const END = Symbol("end of the list");

/** Where the reader is: what is held stays where it is in sight, whatever comes in or changes its height. */
export interface Place {
  /** A row by its id, or an end of the list. */
  held: string | typeof START | typeof END;
  /** Where it began when it was last seen, or "on the way" until the list has got there. */
  top: number | "on the way";
  /** How far the list was scrolled then, and how much was in sight. */
  scrolled: number;
  height: number;
  /** At the end of the list, what is held once the reader moves on. */
  next?: Place;
}

/** So many rows, from one on or, where these run out, up to the last. */
export function drawFrom<Row>(rows: readonly Row[], first: number, count: number): Span<Row> {
  const end = Math.min(first + count, rows.length);
  return { rows, first: Math.max(Math.min(first, end - count), 0), end };
}

/** The same rows as before in a list that has changed. */
export function drawAgain<Row extends ListRow>(
  { rows: before, first: firstBefore, end: endBefore }: Span<Row>,
  rows: readonly Row[],
  isLine: (row: Row) => boolean,
): Span<Row> {
  const drawn = before.slice(firstBefore, endBefore);
  const ids = new Set(drawn.flatMap((row) => (isLine(row) ? [] : row.id)));
  const first = rows.findIndex(({ id }) => ids.has(id));
  if (first < 0) {
    return drawFrom(rows, rows.length, drawn.length);
  }
  return {
    rows,
    // The lines above a row belong to it.
    first: rows.findLastIndex((row, index) => index < first && !isLine(row)) + 1,
    end: endBefore === before.length ? rows.length : rows.findLastIndex(({ id }) => ids.has(id)) + 1,
  };
}

const getEnd = ({ length, height }: Layout): number => length - height;

/** Without the rows that are far away, of which those above may take up so much. */
export function dropFar<Row>(
  { rows, first, end }: Span<Row>,
  { tops, scrolled, height }: Layout,
  most = Number.POSITIVE_INFINITY,
): Span<Row> {
  const isAbove = (top: number, place: number) =>
    place > 0 && top < scrolled - KEPT * height && top - (tops[0] ?? 0) < most;
  const isBelow = (top: number) => top > scrolled + (1 + KEPT) * height;
  return { rows, first: first + tops.filter(isAbove).length, end: end - tops.filter(isBelow).length };
}

/** More rows where there are fewer than so many heights beyond an edge, and then without those that are far away. */
export function drawAround<Row>(span: Span<Row>, layout: Layout, ahead: number): Span<Row> {
  const { rows } = span;
  const { tops, scrolled, height } = layout;
  const countMissing = (room: number) => {
    const count = Math.max(Math.ceil((ahead * height - room) / ROW_HEIGHT), 0);
    return room < 0 ? count : Math.ceil(count * STEP);
  };
  const first = Math.max(span.first - countMissing(scrolled - (tops[0] ?? 0)), 0);
  const end = Math.min(span.end + countMissing(getEnd(layout) - scrolled), rows.length);
  if (first === span.first && end === span.end) {
    return span;
  }
  // Until there are rows where the reader is, those that they come from hold the place.
  if (!isDrawn(span, layout, scrolled)) {
    return { rows, first, end };
  }
  // A list that became too short for its place would be moved by the browser.
  return dropFar({ rows, first, end }, layout, getEnd(layout) - scrolled);
}

/** What the reader has before their eyes. */
export function findPlace<Row extends ListRow>(
  { rows, first, end }: Span<Row>,
  layout: Layout,
  isLine: (row: Row) => boolean,
): Place {
  const { tops, scrolled, height } = layout;
  const atEnd: Place = { held: END, top: getEnd(layout), scrolled, height };
  const places = tops.flatMap((top, index) => {
    const row = rows[first + index];
    // Lines have another place when rows come in.
    return row && !isLine(row) ? { held: row.id, top, scrolled, height } : [];
  });
  // The first row looks different then.
  const firstId = rows.find((row) => !isLine(row))?.id;
  const firm = places.filter(({ held }) => held !== firstId);
  const next: Place =
    firm.find(({ top }) => top >= scrolled && top < scrolled + height / 2) ??
    firm.findLast(({ top }) => top < scrolled) ??
    // What stands above the first row may fill the window, or most of it.
    (first === 0 && (places[0]?.top ?? 0) >= scrolled + height / 2
      ? { held: START, top: 0, scrolled, height }
      : undefined) ??
    firm[0] ??
    places[0] ??
    atEnd;
  return end === rows.length && getEnd(layout) - scrolled < END_REACH ? { ...atEnd, next } : next;
}

function findTop<Row extends ListRow>(
  held: Place["held"],
  { rows, first, end }: Span<Row>,
  layout: Layout,
): number | undefined {
  if (held === START) {
    return 0;
  }
  return held === END
    ? getEnd(layout)
    : layout.tops[rows.slice(first, end).findIndex(({ id }) => id === held)];
}

/** How far the reader has moved on since. The browser, too, moves a list that becomes too short for its place. */
export function findWay({ scrolled, height }: Place, layout: Layout): number {
  return scrolled > getEnd(layout) || height !== layout.height ? 0 : layout.scrolled - scrolled;
}

/** How far the list has to be scrolled for the reader to be in that place, which may be beyond what is drawn. */
export function findScroll<Row extends ListRow>(place: Place, span: Span<Row>, layout: Layout): number {
  const top = findTop(place.held, span, layout);
  if (top === undefined) {
    return layout.scrolled;
  }
  if (place.top === "on the way") {
    return typeof place.held === "string" ? top - layout.covered : top;
  }
  const way = findWay(place, layout);
  return way !== 0 && place.next
    ? findScroll(place.next, span, layout)
    : place.scrolled + way + top - place.top;
}

export const isDrawn = <Row>({ rows, first, end }: Span<Row>, layout: Layout, scrolled: number): boolean =>
  (scrolled >= 0 || first === 0) && (scrolled <= getEnd(layout) || end === rows.length);
