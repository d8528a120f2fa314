/*
 * Runs short lists of records through `errorsReducer`, starting from an empty log, and checks what
 * the log then holds. The clock stands still during a test, because the reducer stamps entries
 * with the current time.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { errorsReducer } from "@/state/reducers/errors";
import type { ActionRecord } from "@/state/types/actions";

// Months count from 0 in `Date.UTC`, so 10 is November.
beforeEach(() => void vi.useFakeTimers({ now: Date.UTC(1994, 10, 6, 8, 49, 37) }));
afterEach(() => void vi.useRealTimers());

const logError = (message: string): ActionRecord => ({
  type: "LOG_ERROR",
  displayable: false,
  error: { message },
});

const reduce = (...records: ActionRecord[]) => records.reduce(errorsReducer, []);

const messages = (...records: ActionRecord[]) => reduce(...records).map(({ error }) => error?.message);

test("an error is logged with the time in the form of web servers", () => {
  expect(reduce(logError("a"))).toEqual([
    { displayable: false, error: { message: "a" }, date: "Sun, 06 Nov 1994 08:49:37 GMT" },
  ]);
});

test("errors are kept oldest first and dismissed by their place", () => {
  const log = [logError("a"), logError("b")];
  expect(messages(...log)).toEqual(["a", "b"]);
  expect(messages(...log, { type: "DISMISS_ERROR", index: 0 })).toEqual(["b"]);
  // Two entries have places 0 and 1, so index 2 matches neither and both stay.
  expect(messages(...log, { type: "DISMISS_ERROR", index: 2 })).toEqual(["a", "b"]);
  expect(messages(...log, { type: "CLEAR_ERRORS" })).toEqual([]);
});

test("only the newest 500 errors are kept", () => {
  // The messages run from "0" to "500"; the cut to 500 drops "0" and leaves "1" in front.
  const kept = messages(...Array.from({ length: 501 }, (_, index) => logError(`${index}`)));
  expect([kept.length, kept[0], kept.at(-1)]).toEqual([500, "1", "500"]);
});
