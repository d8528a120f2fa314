/*
 * Checks the place-keeping functions without a browser. openList plays the page: it lays out the
 * drawn rows from plain heights and passes that layout to the functions, keeping span, place and
 * scrolled between calls. One test scrolls and changes a list in ways drawn from a seed and
 * compares what is in sight before and after; the other checks where a list opens.
 */
import { expect, test } from "vitest";
import { createRandom } from "../../../server/random";
import {
  drawAgain,
  drawAround,
  drawFrom,
  END,
  findPlace,
  findScroll,
  isDrawn,
  type Layout,
  type Place,
} from "./reading_place";

interface TestRow {
  id: string;
  height: number;
}

const HEIGHT = 600;
const LINE: TestRow = { id: "line", height: 28 };
const isLine = ({ id }: TestRow): boolean => id === LINE.id;

/** Plays the browser: the drawn rows lie one below the other, the last one at the lower edge. */
function openList(rows: readonly TestRow[], openingRow = rows.length) {
  let span = drawFrom(rows, openingRow, 6);
  let place: Place = { held: rows[openingRow]?.id ?? END, top: "on the way", scrolled: 0, height: HEIGHT };
  let scrolled = 0;

  const measure = (): Layout => {
    const drawn = span.rows.slice(span.first, span.end);
    const total = drawn.reduce((sum, { height }) => sum + height, 0);
    const length = Math.max(total, HEIGHT);
    // Rows that don't fill the window stand at its lower edge: with 240 drawn, the length is 600
    // and the first top is 360.
    let next = length - total;
    const tops = drawn.map(({ height }) => {
      next += height;
      return next - height;
    });
    // The clamped value is written back, so after an endless way it is 0 or the lowest offset the
    // drawn rows allow.
    scrolled = Math.min(Math.max(scrolled, 0), length - HEIGHT);
    return { tops, length, scrolled, height: HEIGHT, covered: 0 };
  };
  const settle = () => {
    const aim = findScroll(place, span, measure());
    // The aim may lie where no rows are drawn yet. Then the span changes first and the aim is
    // found anew, because rows added above shift all the tops.
    if (!isDrawn(span, measure(), aim)) {
      span = drawAround(span, { ...measure(), scrolled: aim }, 0);
      settle();
      return;
    }
    scrolled = aim;
    place = findPlace(span, measure(), isLine);
  };
  const drawMore = () => {
    const last = span;
    span = drawAround(span, measure(), 1);
    settle();
    // Getting the same object back from drawAround means that nothing is left to draw, which ends
    // the recursion.
    if (span !== last) {
      drawMore();
    }
  };
  settle();

  return {
    change(next: readonly TestRow[]) {
      span = drawAgain(span, next, isLine);
      settle();
    },
    drawMore,
    /** With an endless way the list goes on to its beginning or end. */
    scroll(way: number) {
      const last = span;
      scrolled += way;
      place = findPlace(span, measure(), isLine);
      drawMore();
      // One pass gets only to the edge of what is drawn, so an endless way is repeated until the
      // span stays the same.
      if (span !== last && !Number.isFinite(way)) {
        this.scroll(way);
      }
    },
    /** How far it is to the lower edge of the last row. */
    getRestBelow: () => (span.end === span.rows.length ? measure().length - HEIGHT - scrolled : Infinity),
    /** The rows in sight, with their distance from the upper edge. */
    look: () =>
      measure().tops.flatMap((top, index) => {
        const row = span.rows[span.first + index];
        const isInSight = row && top + row.height > scrolled && top < scrolled + HEIGHT;
        return isInSight ? [{ ...row, top: top - scrolled }] : [];
      }),
  };
}

test.each([1, 2, 3, 4, 5])("what is read stays where it is, whatever changes around it (seed %i)", (seed) => {
  const random = createRandom(seed);
  const upTo = (count: number) => Math.floor(random() * count);
  let made = 0;
  const make = (count: number): TestRow[] =>
    Array.from({ length: count }, () => ({ id: `${made++}`, height: 30 + upTo(random() < 0.1 ? 900 : 90) }));

  let [first, ...others] = make(40);
  const list = openList([LINE, ...(first ? [first] : []), ...others]);
  for (let step = 0; step < 300; step += 1) {
    list.scroll([-Infinity, -300, -40, 40, 300, Infinity][upTo(6)] ?? 0);
    const before = list.look();
    expect(before[0]?.top).toBeLessThanOrEqual(0);
    const restBelow = list.getRestBelow();
    // The line and the first row can't serve as the mark: the first one changes its height when
    // older rows arrive.
    const posts = before.filter(({ id }) => id !== LINE.id && id !== first?.id);
    const read = posts.find(({ top }) => top >= 0 && top < HEIGHT / 2) ?? posts[0];
    const change = ["older", "newer", "taller"][upTo(3)];
    if (change === "older" && first) {
      // Without a row above it, it had the name of its author.
      const [oldest, ...older] = make(2 + upTo(20));
      others = [...older, { ...first, height: Math.max(first.height - 20, 10) }, ...others];
      first = oldest;
    } else if (change === "newer") {
      others = [...others, ...make(1 + upTo(3))];
    } else if (read) {
      // A row that began above the upper edge and is being read grows at its lower end.
      const isRead = read.top < 0;
      // Otherwise one of the three rows above it gets a new height, from 20 to 719. Near the
      // beginning the index may be negative, and then nothing changes.
      const changed = others.findIndex(({ id }) => id === read.id) - (isRead ? 0 : 1 + upTo(3));
      others = others.map((row, index) =>
        index === changed ? { ...row, height: upTo(700) + (isRead ? row.height : 20) } : row,
      );
    }
    list.change([LINE, ...(first ? [first] : []), ...others]);
    const after = list.look();
    // Close to the end, the distance to the end must hold; further up, the row being read must
    // keep its top.
    if (restBelow < 60) {
      expect(list.getRestBelow()).toBe(restBelow);
    } else if (read) {
      expect(after).toContainEqual(expect.objectContaining({ id: read.id, top: read.top }));
    }
    list.drawMore();
    // Drawing more rows beyond the edges must not move those already in sight.
    expect(list.look()).toEqual(expect.arrayContaining(after));
  }
});

test.each([
  ["with much below it", 10, 0],
  ["with too little below it", 37, 360],
  ["that is the last one", 39, 520],
])("a list opens at a row %s", (_where, index, top) => {
  const rows = Array.from({ length: 40 }, (_, place) => ({ id: `${place}`, height: 80 }));
  expect(openList(rows, index).look()).toContainEqual({ id: `${index}`, height: 80, top });
});
