import { shallowEqual } from "react-redux";
import { createSelectorCreator, lruMemoize } from "reselect";
import { randomBytes } from "@/platform/device/random";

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

/** The server's version text goes on after the three numbers, as in "5.12.0.5.12.0.abc.false". */
export function isMinimumServerVersion(version: string, major: number, minor = 0, dot = 0): boolean {
  const numbers = /^(\d+)(?:\.(\d+))?(?:\.(\d+))?/.exec(version);
  if (!numbers) {
    return false;
  }
  const wanted = [major, minor, dot];
  const found = wanted.map((_, index) => Number(numbers[index + 1] ?? 0));
  const different = wanted.findIndex((part, index) => part !== found[index]);
  return different === -1 || (found[different] ?? 0) > (wanted[different] ?? 0);
}

export type QueryValue = string | number | boolean | null | undefined;

/** A key whose value is undefined is left out. */
export function buildQueryString(parameters: Readonly<Record<string, QueryValue>>): string {
  const pairs = Object.entries(parameters)
    .filter(([, value]) => value !== undefined)
    // Half an emoji, as a text box can give while one is deleted, cannot be encoded.
    .map(
      ([key, value]) => `${key}=${encodeURIComponent(String(value).replace(/[\ud800-\udfff]/gu, "\uFFFD"))}`,
    );
  return pairs.length > 0 ? `?${pairs.join("&")}` : "";
}

/** Only the form: whether the address exists is for the server to find out. */
export function isEmail(text: string): boolean {
  return /^[^\s@]+@[^\s@]+$/.test(text);
}

/** An id for what the server has not named yet: "uid" and a version 4 UUID. */
export function generateId(): string {
  const digits = Array.from(randomBytes(16), (byte) => byte.toString(16).padStart(2, "0")).join("");
  const variant = "89ab"[Number.parseInt(digits.charAt(16), 16) % 4];
  return `uid${[
    digits.slice(0, 8),
    digits.slice(8, 12),
    `4${digits.slice(13, 16)}`,
    `${variant}${digits.slice(17, 20)}`,
    digits.slice(20),
  ].join("-")}`;
}
