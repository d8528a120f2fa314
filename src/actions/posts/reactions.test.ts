/*
 * Dispatches addReactionToLatestPost against a seeded store and a stubbed server, then reads from
 * the recorded request which post was chosen. The table covers a channel, a thread and a channel
 * without a usable post; the last test covers an empty emoji name.
 */
import { expect, test } from "vitest";
import { addReactionToLatestPost } from "@/actions/posts/reactions";
import { Posts } from "@/model/constants/posts";
import { buildPost, seedState } from "@/state/seed_state";
import { createTestStore, stubServer } from "@/testing/test_store";

/**
 * The posts sending and notice are the two kinds that the lookup must pass over, although they
 * stand first in the lists below.
 */
const posts = {
  sending: buildPost({ id: "sending", pending_post_id: "sending", root_id: "root" }),
  notice: buildPost({ id: "notice", type: Posts.POST_TYPES.EPHEMERAL }),
  reply: buildPost({ id: "reply", root_id: "root", create_at: 2 }),
  latest: buildPost({ id: "latest" }),
  root: buildPost({ id: "root" }),
};

// The columns are title, order of the channel, rootId and expected post; undefined expects an
// error and no request.
test.each([
  ["the latest post of the channel", ["sending", "notice", "latest", "root"], "", "latest"],
  ["the latest post of the thread", [], "root", "reply"],
  ["nothing where the server has no post", ["sending", "notice"], "", undefined],
])("a reaction by text goes to %s", async (_title, order, rootId, postId) => {
  const requests = stubServer({ "POST /reactions": { body: {} } });
  // The current channel differs from the place passed in, so the channel case fails if the lookup
  // falls back on the current one.
  const state = seedState({
    channels: { currentChannelId: "elsewhere" },
    posts: {
      posts,
      postsInChannel: { town: [{ order, recent: true }] },
      postsInThread: { root: ["sending", "reply"] },
    },
  });
  const store = createTestStore(state);
  const { error } = await store.dispatch(addReactionToLatestPost("tada", { channelId: "town", rootId }));
  expect(requests.map((request) => JSON.parse(request.replace("POST /reactions ", "")).post_id)).toEqual(
    postId ? [postId] : [],
  );
  expect(error === undefined).toBe(postId !== undefined);
});

test("a reaction without a name is sent to nobody, and is no recent emoji", async () => {
  const requests = stubServer({ "POST /reactions": { body: {} } });
  const state = seedState({
    channels: { currentChannelId: "town" },
    posts: { posts, postsInChannel: { town: [{ order: ["latest"], recent: true }] } },
  });
  const store = createTestStore(state);
  expect(await store.dispatch(addReactionToLatestPost("", { channelId: "town", rootId: "" }))).toEqual({
    data: undefined,
  });
  expect([requests, store.getState().views.recentEmojis]).toEqual([[], []]);
});
