import { shallowEqual } from "react-redux";
import { createSelectorCreator, lruMemoize } from "reselect";

function hasSameElements(a: unknown, b: unknown): boolean {
  if (a === b) {
    return true;
  }
  return (
    Array.isArray(a) &&
    Array.isArray(b) &&
    a.length === b.length &&
    a.every((element, index) => element === b[index])
  );
}

/**
 * For selectors that give a list of ids. Lists that were rebuilt with the same elements count as unchanged,
 * and a result equal to one of the last few is that very array. A few, because the same selector is called
 * in turns with different arguments, which must not cost each other their result.
 */
export const createIdsSelector = createSelectorCreator({
  memoize: lruMemoize,
  memoizeOptions: { equalityCheck: hasSameElements, resultEqualityCheck: hasSameElements, maxSize: 4 },
});

/** For selectors whose inputs are often rebuilt with the same fields. */
export const createShallowSelector = createSelectorCreator({
  memoize: lruMemoize,
  memoizeOptions: { equalityCheck: shallowEqual },
});

/** Remembers the last call; a new result with the same elements or fields as the last one is the last one. */
export function memoizeResult<Args extends unknown[], Result>(
  run: (...args: Args) => Result,
): (...args: Args) => Result {
  return lruMemoize(run, { resultEqualityCheck: shallowEqual });
}
