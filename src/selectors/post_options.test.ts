/*
 * Checks the menu of a post as one string, its options joined by spaces, so that a wrong order
 * fails as surely as a wrong choice. Each case names only what differs from a common setting: a
 * post by another user in an open channel, with five permissions held and no time limit. The
 * helper seeds a state from the case, builds the post and asks for its options, and the table
 * holds the string expected.
 */
import { expect, test } from "vitest";
import type { ChannelRecord } from "@/model/types/channels";
import type { PostRecord } from "@/model/types/posts";
import { getPostOptions } from "@/selectors/post_options";
import { buildChannel, buildPost, buildUser, keyById, seedState } from "@/state/seed_state";

interface Case {
  post?: Partial<PostRecord>;
  channel?: Partial<ChannelRecord>;
  config?: Record<string, string>;
  permissions?: string[];
  place?: Partial<Parameters<typeof getPostOptions>[2]>;
}

/**
 * Held when a case names no permissions. A case that gives its own list replaces this one and adds
 * nothing to it.
 */
const ALL = ["edit_post", "edit_others_posts", "delete_post", "delete_others_posts", "add_reaction"];

function list({ post, channel, config = {}, permissions = ALL, place }: Case): string {
  const me = buildUser({ id: "me", roles: "member" });
  const state = seedState({
    general: { serverVersion: "5.12.0", config: { PostEditTimeLimit: "-1", ...config } },
    users: { currentUserId: "me", profiles: keyById(me) },
    teams: { currentTeamId: "team" },
    channels: {
      currentChannelId: "town",
      channels: keyById(buildChannel({ id: "town", team_id: "team", ...channel })),
    },
    roles: { roles: { member: { id: "r", name: "member", permissions } } },
  });
  // Dated now, so that a case with a time limit starts within it unless it brings its own
  // create_at; the spread comes last to let it.
  const written = buildPost({
    id: "post",
    user_id: "ann",
    message: "Ahoy",
    create_at: Date.now(),
    ...post,
  });
  return getPostOptions(state, written, { isInThread: false, isFound: false, ...place }).join(" ");
}

const mine = { user_id: "me" };

// With a limit of 300 a post 301 seconds old fails, as create_at + 300000 lies 1000 ms in the
// past. A limit of -1 under the time_limit rule gives create_at - 1000, which is past for a new
// post too, so edit is gone there as well. An archived channel leaves flag and copyText, the two
// that do not need an open channel.
test.each<[string, Case, string]>([
  ["one's own post", { post: mine }, "edit reply flag pin addReaction copyText delete"],
  ["somebody's post", {}, "reply flag addReaction pin copyText edit delete"],
  ["somebody's post, to a member", { permissions: ["edit_post", "delete_post"] }, "reply flag pin copyText"],
  ["a pinned post", { post: { is_pinned: true } }, "reply flag addReaction unpin copyText edit delete"],
  ["a post in its thread", { place: { isInThread: true } }, "flag addReaction pin copyText edit delete"],
  ["a post that was found", { place: { isFound: true } }, "reply flag pin copyText edit delete"],
  ["a post without a text", { post: { message: "" } }, "reply flag addReaction pin edit delete"],
  ["a post in an archived channel", { post: mine, channel: { delete_at: 5 } }, "flag copyText"],
  ["a message of the system", { post: { type: "system_join_channel" } }, "delete"],
  ["a message of the system, to a member", { post: { type: "system_join_channel" }, permissions: [] }, ""],
  ["a deleted post", { post: { ...mine, state: "DELETED" } }, ""],
  ["a post that is being sent", { post: { ...mine, pending_post_id: "post" } }, ""],
  ["a notice for one's own eyes", { post: { type: "system_ephemeral" } }, ""],
  [
    "an old post where there is a time limit",
    { post: { ...mine, create_at: Date.now() - 301_000 }, config: { PostEditTimeLimit: "300" } },
    "reply flag pin addReaction copyText delete",
  ],
  [
    "any post where there is a time limit of none",
    { post: mine, config: { AllowEditPost: "time_limit" } },
    "reply flag pin addReaction copyText delete",
  ],
])("the menu of %s", (_what, given, expected) => {
  expect(list(given)).toBe(expected);
});
