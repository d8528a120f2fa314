/*
 * Checks the selectors that read posts by channel and by thread, on two seeded states. One holds
 * stretches of channel history and serves the tests of newest posts, of cutting around a post and
 * of kept results. The other holds two threads with replies in different conditions and serves the
 * tests of order, count and notification.
 */
import { expect, it } from "vitest";
import {
  getLastPostPerChannel,
  getPostIdsInChannel,
  makeGetPostIdsAroundPost,
  makeGetPostIdsForThread,
  makeIsPostCommentMention,
} from "@/selectors/posts";
import { buildPost, buildUser, keyById, seedState } from "@/state/seed_state";
import { makeGetCommentCountForPost } from "@/unused/selectors/posts";

const ids = Array.from({ length: 100 }, (_, index) => `p${index}`);

/**
 * Only p0 and p1 are stored as posts; the other ids stand in an order alone. The channel past has
 * no recent stretch, and the newest id of unstored has no post, so neither has a last post.
 */
const history = seedState({
  posts: {
    posts: keyById(buildPost({ id: "p0" }), buildPost({ id: "p1" })),
    postsInChannel: {
      town: [
        { recent: true, order: ids },
        { recent: false, order: ["old"] },
      ],
      past: [{ recent: false, order: ["p1"] }],
      unstored: [{ recent: true, order: ["nowhere"] }],
    },
  },
});

it("tells a channel whose newest posts are not loaded from an empty one", () => {
  expect(getPostIdsInChannel(history, "past")).toBeUndefined();
  // Compared by identity: the stored array itself is returned, not a copy.
  expect(getPostIdsInChannel(history, "town")).toBe(ids);
});

// For p5 with 10 and 10 the start is max(5 - 10, 0) = 0 and the end 5 + 10 + 1 = 16. Without
// counts p50 gets 30 on each side, from 20 up to but not including 81. A count of -1 runs to the
// end of the stretch.
it.each([
  ["p5", { postsBeforeCount: 10, postsAfterCount: 10 }, ids.slice(0, 16)],
  ["p50", undefined, ids.slice(20, 81)],
  ["p50", { postsBeforeCount: -1, postsAfterCount: 0 }, ids.slice(50)],
  ["old", { postsBeforeCount: 5, postsAfterCount: 5 }, ["old"]],
  ["missing", undefined, undefined],
])("cuts the stretch around %s with %j", (postId, counts, expected) => {
  expect(makeGetPostIdsAroundPost()(history, postId, "town", counts)).toEqual(expected);
});

it("keeps the newest posts of all channels while other posts change", () => {
  const lastPosts = getLastPostPerChannel(history);
  expect(lastPosts).toEqual({ town: buildPost({ id: "p0" }) });
  const { posts } = history.entities.posts;
  const edited = seedState(
    { posts: { posts: { ...posts, p1: buildPost({ id: "p1", message: "edited" }) } } },
    history,
  );
  // The changed posts make the selector compute again, but p0 is still the same object, so the
  // shallowly equal earlier result is handed back.
  expect(getLastPostPerChannel(edited)).toBe(lastPosts);
});

/**
 * The root is dated 9, later than its replies, and unloaded is listed without being stored, to
 * show that neither upsets the thread.
 */
const seedThread = (comments: "any" | "root" | "never") =>
  seedState({
    users: { currentUserId: "me", profiles: keyById(buildUser({ id: "me", notify_props: { comments } })) },
    posts: {
      posts: keyById(
        buildPost({ id: "root", user_id: "ada", create_at: 9 }),
        buildPost({ id: "reply", root_id: "root", create_at: 2 }),
        buildPost({ id: "answer", root_id: "root", user_id: "ada", create_at: 4 }),
        buildPost({ id: "deleted", root_id: "root", user_id: "ada", create_at: 5, state: "DELETED" }),
        buildPost({ id: "failed", root_id: "root", create_at: 3, failed: true }),
        buildPost({ id: "sending", pending_post_id: "sending", root_id: "root", create_at: 0 }),
        buildPost({ id: "myRoot", create_at: 1 }),
        buildPost({ id: "toMe", root_id: "myRoot", user_id: "ada", create_at: 2 }),
      ),
      postsInThread: {
        root: ["reply", "answer", "deleted", "failed", "sending", "unloaded"],
        myRoot: ["toMe"],
      },
    },
  });

it("lists a thread from what is being sent to what began it, whatever its date, and counts its replies", () => {
  const state = seedThread("any");
  expect(makeGetPostIdsForThread()(state, "root")).toEqual([
    "sending",
    "deleted",
    "answer",
    "failed",
    "reply",
    "root",
  ]);
  // Five replies are stored; the deleted one is left aside, which gives 4.
  expect(makeGetCommentCountForPost()(state, { post: state.entities.posts.posts.root })).toBe(4);
});

// The columns are answer, toMe and reply. Under root only toMe counts, as the thread of answer was
// begun by ada.
it.each([
  ["any", [true, true, false]],
  ["root", [false, true, false]],
  ["never", [false, false, false]],
] as const)("with replies of %s, tells which posts notify the user", (comments, expected) => {
  const isCommentMention = makeIsPostCommentMention();
  const state = seedThread(comments);
  expect(["answer", "toMe", "reply"].map((id) => isCommentMention(state, id))).toEqual(expected);
});
