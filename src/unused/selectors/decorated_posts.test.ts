/*
 * Checks the decorating selectors against one seeded channel, read by both tests and changed by
 * neither. Its thread is split by two unrelated posts, so each reply stands alone and is both a
 * first and a last reply.
 */
import { expect, it } from "vitest";
import { buildPost, buildUser, keyById, seedState } from "@/state/seed_state";
import { getCurrentUsersLatestPost, getPostsInCurrentChannel } from "@/unused/selectors/decorated_posts";

const posts = [
  buildPost({ id: "root", user_id: "ada", create_at: 1 }),
  buildPost({ id: "reply", root_id: "root", create_at: 2 }),
  buildPost({ id: "other", create_at: 300_002 }),
  buildPost({ id: "late", create_at: 600_003 }),
  buildPost({ id: "again", root_id: "root", create_at: 600_004 }),
  buildPost({ id: "hook", create_at: 600_005, props: { from_webhook: "true" } }),
];

/**
 * The channel lists its ids newest first, hence the reversal; the expected lists below follow that
 * order.
 */
const state = seedState({
  users: { currentUserId: "me", profiles: keyById(buildUser({ id: "me" })) },
  channels: { currentChannelId: "town" },
  posts: {
    posts: keyById(...posts),
    postsInChannel: { town: [{ recent: true, order: posts.map(({ id }) => id).reverse() }] },
    postsInThread: { root: ["reply", "again"] },
  },
});

it("places each post in its conversation", () => {
  const decorated = getPostsInCurrentChannel(state) ?? [];
  const idsWith = (field: keyof (typeof decorated)[number]) =>
    decorated.filter((post) => post[field]).map(({ id }) => id);
  expect(idsWith("isFirstReply")).toEqual(["again", "reply"]);
  expect(idsWith("isLastReply")).toEqual(["again", "reply"]);
  expect(idsWith("commentedOnPost")).toEqual(["again"]);
  expect(idsWith("previousPostIsComment")).toEqual(["hook", "other"]);
  // "other" comes 300,000 after "reply" and still continues it, while "late" comes 300,001 after
  // "other" and does not.
  expect(idsWith("consecutivePostByUser")).toEqual(["again", "other"]);
  expect(decorated.map(({ replyCount }) => replyCount)).toEqual([0, 2, 0, 0, 2, 2]);
});

it("finds the post that the user may go back to", () => {
  // "hook" is newer, but a webhook's post is passed over.
  expect(getCurrentUsersLatestPost(state)?.id).toBe("again");
  expect(getCurrentUsersLatestPost(state, "other")?.id).toBe("other");
});
