/*
 * Checks when a post continues the one before it, and where a reply stands in its run, by varying
 * a few fields of otherwise equal neighbours.
 */
import { expect, it } from "vitest";
import { getReplyPlace, isConsecutivePost } from "@/model/posts/post_place";
import type { PostRecord } from "@/model/types/posts";
import { buildPost } from "@/state/seed_state";

const post = (fields: Partial<PostRecord>) =>
  buildPost({ id: "post", user_id: "ada", create_at: 300_000, ...fields });

/**
 * Exactly 300,000 ms before the default post, so the first two cases show that the limit itself
 * still counts.
 */
const first = post({ id: "first", create_at: 0 });

it.each<[string, Partial<PostRecord>, Partial<PostRecord>, boolean]>([
  ["five minutes later", {}, {}, true],
  ["a moment after that", { create_at: 300_001 }, {}, false],
  ["by somebody else", { user_id: "bob" }, {}, false],
  ["by a webhook", { props: { from_webhook: "true" } }, {}, false],
  ["after one by a webhook", {}, { props: { from_webhook: "true" } }, false],
  ["an automatic reply", { type: "system_auto_responder" }, {}, false],
  ["a reply below its root", { root_id: "first" }, {}, true],
  ["a reply below another one", { root_id: "root" }, { root_id: "root" }, true],
  ["a new topic below a reply", {}, { root_id: "root" }, false],
])("tells whether a post goes on with the one before: %s", (_case, later, earlier, expected) => {
  expect(isConsecutivePost(post(later), { ...first, ...earlier })).toBe(expected);
});

// The expected flags are isFirstReply, isLastReply and namesRoot. Under a date line the previous
// id is given but its post is undefined, which begins a new run.
it.each([
  ["below its root", { id: "root" }, undefined, [false, true, false]],
  ["between replies", { root_id: "root" }, { root_id: "root" }, [false, false, false]],
  ["below another thread", { root_id: "other" }, { root_id: "root" }, [true, false, true]],
  ["below a date line", undefined, undefined, [true, true, true]],
])("places a reply %s", (_case, earlier, later, expected) => {
  // As an id is given each time, isFirstReply and namesRoot agree; they differ only when
  // previousPostId is absent.
  const place = getReplyPlace(post({ root_id: "root" }), {
    previousPostId: "previous",
    previous: earlier && post({ id: "previous", ...earlier }),
    next: later && post(later),
  });
  expect([place.isFirstReply, place.isLastReply, place.namesRoot]).toEqual(expected);
});
