/*
 * Tries findHeldRow on 2000 random channel lists. Each seed builds a list, changes a few channels
 * and works out by itself where the rows begin before and after. The way that comes back must then
 * be how far an untouched row in sight has moved.
 */
import { expect, test } from "vitest";
import { createRandom } from "../../../server/random";
import { findHeldRow } from "./held_row";

const HEIGHT = 700;

interface TestRow {
  key: string;
  height: number;
}

const toRow = (key: string): TestRow => ({ key, height: key.startsWith("title") ? 42 : 34 });

/** Channels below two titles, the first of which comes and goes with what is unread. */
function listChannels(channels: ReadonlySet<string>, unread: ReadonlySet<string>): TestRow[] {
  const sorted = [...channels].sort();
  const first = sorted.filter((key) => unread.has(key));
  const others = sorted.filter((key) => !unread.has(key));
  // With nothing unread the first title is missing too. If one channel then becomes unread, the
  // others that sort before it move down by 42 + 34 = 76, and those after it by 42 only.
  return [...(first.length > 0 ? ["title 1", ...first] : []), "title 2", ...others].map(toRow);
}

const toggle = (keys: ReadonlySet<string>, key: string) =>
  new Set(keys.has(key) ? [...keys].filter((each) => each !== key) : [...keys, key]);

test("what is in sight stands where it stood, whatever comes, goes or moves", () => {
  for (let seed = 1; seed <= 2000; seed += 1) {
    const random = createRandom(seed);
    const names = Array.from({ length: 20 + Math.floor(random() * 100) }, (_, index) => `${1000 + index}`);
    const pick = () => names[Math.floor(random() * names.length)] ?? "";
    let channels: ReadonlySet<string> = new Set(names.filter(() => random() < 0.8));
    let unread: ReadonlySet<string> = new Set(Array.from({ length: random() * 6 }, pick));
    const before = listChannels(channels, unread);
    // A set, as a key picked twice would be toggled back.
    const changed = new Set(Array.from({ length: 1 + random() * 4 }, pick));
    for (const key of changed) {
      if (random() < 0.2) {
        channels = toggle(channels, key);
      } else {
        unread = toggle(unread, key);
      }
    }
    const after = listChannels(channels, unread);

    const topsOf = (rows: readonly TestRow[]) => {
      let end = 0;
      return new Map(
        rows.map(({ key, height }) => {
          end += height;
          return [key, end - height];
        }),
      );
    };
    const [tops, nextTops] = [topsOf(before), topsOf(after)];
    // At least 1, and at most 20 for each row of 34 or more, so the upper edge of the sight stays
    // within the list.
    const scrolled = 1 + Math.floor(random() * before.length * 20);
    const inSight = [...tops.keys()].filter((key) => {
      const top = (tops.get(key) ?? 0) - scrolled;
      return top >= 0 && top < HEIGHT;
    });
    const untouched = inSight.filter((key) => !changed.has(key) && key !== "title 1");
    const aimed = random() < 0.5 ? untouched[Math.floor(random() * untouched.length)] : undefined;
    // Less than 33 below the row's top, so still inside it. Without an aimed row this is NaN,
    // which matches no row.
    const aim = (tops.get(aimed ?? "") ?? Number.NaN) + random() * 33;
    const sight = { top: scrolled, height: HEIGHT };
    const { way = 0 } = findHeldRow(before, after, ({ height }) => height, sight, aim) ?? {};
    // Scrolling by the way leaves these where they were on the screen.
    const standing = untouched.filter((key) => (nextTops.get(key) ?? 0) - (tops.get(key) ?? 0) === way);
    // With one of them stand all that had nothing come or gone in between.
    const isHeld = aimed ? standing.includes(aimed) : standing.length > 0 || untouched.length === 0;
    // The seed stands on both sides so that a failure names the one to repeat.
    expect([seed, isHeld]).toEqual([seed, true]);
  }
});
