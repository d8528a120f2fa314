/*
 * Checks when typing notices end, with made-up times passed in the actions so that no clock or
 * timer is needed.
 */
import { expect, test } from "vitest";
import { typingReducer } from "@/state/reducers/entities/typing";
import type { ActionRecord } from "@/state/types/actions";

const event = (type: "typing" | "stop_typing", now: number, userId = "u1", id = "c1"): ActionRecord => ({
  type,
  data: { id, userId, now },
});

const reduce = (...records: ActionRecord[]) => records.reduce(typingReducer, {});

test("a notice ends with the last time that the user typed", () => {
  // The user types at 1000 and again at 2500, so the end of the first notice comes too late to
  // count.
  const typing = [event("typing", 1000), event("typing", 2500), event("stop_typing", 1000)];
  expect(reduce(...typing)).toEqual({ c1: { u1: 2500 } });
  expect(reduce(...typing, event("stop_typing", 2500))).toEqual({});
});

test("people and threads are told apart", () => {
  // The notice with an empty user id is ignored, and the stop at 5 ends u1 in c1 alone, not in the
  // thread.
  const state = reduce(
    event("typing", 1),
    event("typing", 2, "u2"),
    event("typing", 3, "u1", "c1p1"),
    event("typing", 4, ""),
    event("stop_typing", 5),
  );
  expect(state).toEqual({ c1: { u2: 2 }, c1p1: { u1: 3 } });
});
