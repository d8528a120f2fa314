/*
 * Calls one selector in turns with two arguments and checks that each keeps its own array, first
 * when the input is merely rebuilt, then when it changes without effect on the result.
 */
import { expect, it } from "vitest";
import { createIdsSelector } from "@/selectors/memoize";

interface Numbers {
  numbers: number[];
}

it("keeps an equal list for each of the arguments that a selector is called with in turns", () => {
  let runs = 0;
  // The input is copied on purpose: a comparison by identity would see a new list for each state.
  const getSorted = createIdsSelector(
    [({ numbers }: Numbers) => [...numbers], (_state: Numbers, descending: boolean) => descending],
    (numbers, descending) => {
      runs += 1;
      return numbers.filter((number) => number > 0).sort((a, b) => (descending ? b - a : a - b));
    },
  );
  const first = { numbers: [2, 1, 3] };
  const ascending = getSorted(first, false);
  const descending = getSorted(first, true);
  expect([ascending, descending]).toEqual([
    [1, 2, 3],
    [3, 2, 1],
  ]);

  const rebuilt = { numbers: [2, 1, 3] };
  expect(getSorted(rebuilt, false)).toBe(ascending);
  expect(getSorted(rebuilt, true)).toBe(descending);
  // One run for each direction; the rebuilt lists had equal elements and cost none.
  expect(runs).toBe(2);

  // The -4 is a real change and makes the function run again, but the filter drops it, so the
  // equal result is replaced by the earlier array.
  const changedElsewhere = { numbers: [2, 1, 3, -4] };
  expect(getSorted(changedElsewhere, false)).toBe(ascending);
  expect(getSorted(changedElsewhere, true)).toBe(descending);
});
