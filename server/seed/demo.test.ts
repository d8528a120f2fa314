/*
 * Builds whole demo stores and checks the posts in them, so that a slip in a conversation's text
 * shows up here. One test looks at emoji names and times, the other compares post ids across two
 * starts.
 */
import emojis from "emoji-datasource-google/emoji.json";
import { expect, test } from "vitest";
import { createStore } from "./create_store";

test("the demo's texts name only emoji that exist, and nobody writes from the future", () => {
  const store = createStore("demo", "http://127.0.0.1");
  const known = new Set(emojis.flatMap(({ short_names }) => short_names));
  const posts = [...store.posts.values()];
  const named = posts.flatMap(({ message, metadata }) => [
    ...Array.from(message.matchAll(/(?<![\w:]):([a-z][a-z0-9_+-]*):/g), ([, name]) => name ?? ""),
    ...metadata.reactions.map((reaction) => reaction.emoji_name),
  ]);
  // With no names found, the next check would pass without having looked at anything.
  expect(named.length).toBeGreaterThan(0);
  expect(named.filter((name) => !known.has(name) && !store.findEmoji(name))).toEqual([]);
  expect(posts.filter((post) => post.create_at > Date.now())).toEqual([]);
});

test("links into the demo outlast a restart", () => {
  const [before, after] = [createStore("demo", "http://a"), createStore("demo", "http://b")];
  expect([...after.posts.keys()]).toEqual([...before.posts.keys()]);
});
