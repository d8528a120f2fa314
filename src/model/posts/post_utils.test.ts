/*
 * Checks which notices are hidden from a user who has turned joins and leaves off.
 */
import { expect, it } from "vitest";
import { shouldFilterJoinLeavePost } from "@/model/posts/post_utils";
import { buildPost } from "@/state/seed_state";

const join = buildPost({ id: "join", type: "system_join_channel", props: { username: "ada" } });
const addsMe = buildPost({ id: "add", type: "system_add_to_team", props: { addedUsername: "me" } });
/**
 * The empty props matter: without props the search for the name stops before it reaches the posts
 * combined here.
 */
const combined = buildPost({ id: "c", type: "system_combined_user_activity", props: {} });

it.each([
  ["another user's join", join, true],
  ["a join that names nobody", { ...join, props: undefined }, true],
  ["one that names the user", addsMe, false],
  ["a combined one in which the user is named", { ...combined, user_activity_posts: [join, addsMe] }, false],
  ["a combined one in which the user is not", { ...combined, user_activity_posts: [join] }, true],
  ["a change of the header", { ...join, type: "system_header_change" }, false],
])("without joins and leaves, hides %s: %s", (_, post, expected) => {
  expect(shouldFilterJoinLeavePost(post, false, "me")).toBe(expected);
  // With joins and leaves shown, the same posts must all stay, whoever they name.
  expect(shouldFilterJoinLeavePost(post, true, "me")).toBe(false);
});
