/*
 * Checks that a text that could not be sent returns only to an empty draft, and that a place
 * counts as lost when the server refuses it. Each test builds its own store, but the event emitter
 * and the stubbed server are global and are put back at the end.
 */
import { expect, test, vi } from "vitest";
import { giveBackText, isPlaceLost, saveDraft } from "@/actions/posts/drafts";
import { AppEventEmitter } from "@/model/app_event_emitter";
import { getDraft } from "@/selectors/drafts";
import { getPost } from "@/selectors/posts";
import { buildPost, seedState } from "@/state/seed_state";
import { createTestStore, stubServer } from "@/testing/test_store";

const town = { channelId: "town", rootId: "" };
const thread = { channelId: "town", rootId: "root" };

test.each([
  ["comes back where it was written", "me", thread, town, "/poll tea?"],
  ["gives way to what is being written there", "me", town, town, "later"],
  ["leaves nothing to the next user", "", town, thread, ""],
])("a text that could not be sent %s", (_title, currentUserId, place, openPlace, expected) => {
  const store = createTestStore(seedState({ users: { currentUserId } }));
  const composer = () => store.dispatch(saveDraft(openPlace, "later"));
  // giveBackText emits this event before it reads the draft, so "later" is stored first and, where
  // both places are town, keeps the text out.
  AppEventEmitter.on("save_drafts", composer);
  const isBack = store.dispatch(giveBackText(place, "/poll tea?"));
  AppEventEmitter.off("save_drafts", composer);
  expect(getDraft(store.getState(), place).draft).toBe(expected);
  // Without a user nothing is stored, yet the answer is true because the draft was empty.
  expect(isBack).toBe(place !== openPlace);
});

test("what somebody was answering leads to its channel, which they may have left", async () => {
  const root = buildPost({ id: "root", channel_id: "town" });
  stubServer({ "GET /posts/root": { body: root } });
  const store = createTestStore(seedState({ users: { currentUserId: "me" } }));
  expect(await store.dispatch(isPlaceLost({ channelId: "", rootId: "root" }))).toBe(false);
  expect(getPost(store.getState(), "root")?.channel_id).toBe("town");
  // The stub was given only the root post, so the membership request ends as a refusal.
  expect(await store.dispatch(isPlaceLost({ channelId: "town", rootId: "" }))).toBe(true);
  vi.unstubAllGlobals();
});
