/*
 * Checks that a search for left forms gives the signed-in user their own and passes over text that
 * can't be parsed, with a map in memory as the note store.
 */
import { expect, test, vi } from "vitest";
import { findLeftForms, keepForm } from "@/actions/session/left_forms";
import { buildUser } from "@/state/seed_state";
import { createTestStore } from "@/testing/test_store";

const kept = vi.hoisted(() => new Map<string, string>());

vi.mock("@/platform/storage/note_store", () => ({
  notes: { read: async () => kept, write: async (name: string, text: string) => void kept.set(name, text) },
}));

test("a form that can't be read keeps back neither the others nor those of anybody else", async () => {
  const { dispatch } = createTestStore();
  const form = { title: "New Channel", written: "Where we plan the summer" };
  for (const id of ["ada", "ben"]) {
    dispatch({ type: "RECEIVED_ME", data: buildUser({ id }) });
    dispatch(keepForm(form));
  }
  // The second user is signed in by now, so this broken text lies under the prefix that is
  // searched.
  kept.set("ben/leftForm/broken", '{"title":');
  expect([...(await dispatch(findLeftForms())).values()]).toEqual([form]);
});
