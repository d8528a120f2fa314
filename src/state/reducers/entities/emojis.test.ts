/*
 * Checks how the held emoji and the names known to be missing affect each other. What matters is
 * where an emoji comes from: one loaded by itself replaces and clears names, one that comes with a
 * post does neither.
 */
import { expect, test } from "vitest";
import type { PostRecord } from "@/model/types/posts";
import { emojisReducer } from "@/state/reducers/entities/emojis";
import type { ActionRecord } from "@/state/types/actions";

const emoji = (id: string, name: string) => ({ id, name, creator_id: "u1" });

const reduce = (...records: ActionRecord[]) =>
  records.reduce(emojisReducer, emojisReducer(undefined, { type: "do_nothing" }));

const missing: ActionRecord = { type: "CUSTOM_EMOJI_DOES_NOT_EXIST", data: "party" };

test("emoji that come with a post only fill gaps", () => {
  const post = { id: "p1", metadata: { emojis: [emoji("e1", "stale"), emoji("e2", "party")] } } as PostRecord;
  const state = reduce(
    missing,
    { type: "RECEIVED_CUSTOM_EMOJI", data: emoji("e1", "fresh") },
    { type: "RECEIVED_POST", data: post },
  );
  // `e1` keeps its fresh name, as it was held before the post came, and `e2` fills a gap.
  expect(state.customEmoji).toEqual({ e1: emoji("e1", "fresh"), e2: emoji("e2", "party") });
  // The name stays listed although `e2` has it, because posts don't reach this slice.
  expect([...state.nonExistentEmoji]).toEqual(["party"]);
});

test("a name is no longer missing once an emoji has it", () => {
  const { nonExistentEmoji } = reduce(missing, {
    type: "RECEIVED_CUSTOM_EMOJIS",
    data: [emoji("e2", "party")],
  });
  expect(nonExistentEmoji.size).toBe(0);
});
