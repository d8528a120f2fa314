/*
 * Checks the memoized list selector, the comparison of server versions, the query string and the
 * ids. The selector test builds on itself: each later state is compared with the arrays that the
 * first two calls returned.
 */
import { expect, it } from "vitest";
import {
  buildQueryString,
  createIdsSelector,
  generateId,
  isMinimumServerVersion,
} from "@/utils/state_helpers";

interface Numbers {
  numbers: number[];
}

it("keeps an equal list for each of the arguments that a selector is called with in turns", () => {
  let runs = 0;
  // The input selector copies the list at each call, so its results can only match by their
  // elements, never by identity.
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

  // A new state with equal elements finds both remembered results, one for each direction, so the
  // count of runs stays at 2.
  const rebuilt = { numbers: [2, 1, 3] };
  expect(getSorted(rebuilt, false)).toBe(ascending);
  expect(getSorted(rebuilt, true)).toBe(descending);
  expect(runs).toBe(2);

  // The -4 makes the input differ and the function runs again, but the filter drops it, and the
  // equal result is swapped for the remembered array.
  const changedElsewhere = { numbers: [2, 1, 3, -4] };
  expect(getSorted(changedElsewhere, false)).toBe(ascending);
  expect(getSorted(changedElsewhere, true)).toBe(descending);
});

// The first number that differs decides: 9 is less than 10, though as text it would sort behind
// it. Missing numbers count as 0, and a text that doesn't begin with a number fails even against
// 0.
it.each([
  ["5.12.0.5.12.0.abc.false", [5, 12], true],
  ["5.9.3", [5, 10], false],
  ["10.0.0", [5, 10], true],
  ["4.8.0.dev", [4, 8, 0], true],
  ["4.8.1", [4, 8, 2], false],
  ["5", [5], true],
  ["", [0], false],
] as const)("compares the version %j with %j by its numbers", (version, [major, minor, dot], expected) => {
  expect(isMinimumServerVersion(version, major, minor, dot)).toBe(expected);
});

it("encodes each value of a query as one, half an emoji included", () => {
  expect(buildQueryString({})).toBe("");
  expect(buildQueryString({ page: 0, term: "a&b=c d", all: false, since: undefined, half: "x\ud83d" })).toBe(
    "?page=0&term=a%26b%3Dc%20d&all=false&half=x%EF%BF%BD",
  );
});

it("makes ids in the form of a version 4 UUID", () => {
  const ids = Array.from({ length: 50 }, generateId);
  expect(new Set(ids).size).toBe(50);
  for (const id of ids) {
    expect(id).toMatch(/^uid[\da-f]{8}-[\da-f]{4}-4[\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/);
  }
});
