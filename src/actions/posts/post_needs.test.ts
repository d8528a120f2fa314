/*
 * Checks which usernames and emoji the posts make the app ask for, against a small state in which
 * some are known already.
 */
import { expect, test } from "vitest";

import { getNeededAtMentionedUsernames, getNeededCustomEmojis } from "@/actions/posts/post_needs";
import type { PostRecord } from "@/model/types/posts";
import { buildPost, buildUser, keyById, seedState } from "@/state/seed_state";

const state = seedState({
  users: { profiles: keyById(buildUser({ id: "ann" }), buildUser({ id: "j.doe" })) },
  general: { config: { EnableCustomEmoji: "true" } },
  emojis: { nonExistentEmoji: new Set(["gone"]) },
});

test.each([
  ["@ann and @j.doe. are known", []],
  ["@here, @channel and @all call nobody by name", []],
  ["write to me@example.com", []],
  ["@bob, are you there?", ["bob"]],
  ["Ask @Falcon.", ["Falcon.", "Falcon"]],
  ["(@bob-the-builder--)", ["bob-the-builder--", "bob-the-builder"]],
])("the people to ask for: %s", (message, names) => {
  // The mention stands in the second post, so the scan must go past the first.
  const posts = [buildPost({ id: "1" }), buildPost({ id: "2", message })];
  expect([...getNeededAtMentionedUsernames(state, posts)]).toEqual(names);
});

// Of the first message only ship_it is left, once: tada is a system emoji and gone is known not to
// exist. In an attachment the field values come before pretext and text, hence gull, rope, mast.
test.each<[string, Partial<PostRecord>, string[]]>([
  ["in a message", { message: "a:b :ship_it::ship_it: :tada: :gone:" }, ["ship_it"]],
  [
    "in an attachment",
    { props: { attachments: [{ pretext: ":rope:", fields: [{ value: ":gull:" }, {}], text: ":mast:" }] } },
    ["gull", "rope", "mast"],
  ],
  ["in a post that brings its emoji along", { message: ":ship_it:", metadata: {} }, []],
])("the emoji to ask for: %s", (_where, fields, names) => {
  // A spread set keeps its order of insertion, so the order counts here.
  expect([...getNeededCustomEmojis(state, [buildPost({ id: "1", ...fields })])]).toEqual(names);
});
