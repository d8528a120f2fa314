/*
 * Checks that permissions widen from the system to a team to its channels, and that editing and
 * deleting posts follow from them or, on an older server, from config settings. The states build
 * on one another: signedIn has memberships without role definitions, withDefinitions adds those,
 * and older lowers the server version.
 */
import { expect, it } from "vitest";
import { canDeletePost, canEditPost } from "@/selectors/post_permissions";
import { haveIChannelPermission, haveITeamPermission } from "@/selectors/roles";
import {
  buildChannelMember,
  buildPost,
  buildTeamMember,
  buildUser,
  keyById,
  seedState,
} from "@/state/seed_state";
import type { StoreState } from "@/state/types/store";
import { haveISystemPermission } from "@/unused/selectors/teams";

const signedIn = seedState({
  general: { serverVersion: "5.12.0" },
  users: { currentUserId: "me", profiles: keyById(buildUser({ id: "me", roles: "system_user" })) },
  teams: { myMembers: { team: buildTeamMember({ team_id: "team", roles: "team_user team_admin" }) } },
  channels: {
    myMembers: {
      town: buildChannelMember({ channel_id: "town", roles: "channel_user" }),
      quiet: buildChannelMember({ channel_id: "quiet", roles: "" }),
    },
  },
});

/**
 * The role team_user of the membership is left undefined here, and getPermissions simply adds
 * nothing for it.
 */
const withDefinitions = seedState(
  {
    roles: {
      roles: {
        system_user: { id: "1", name: "system_user", permissions: ["create_team"] },
        team_admin: { id: "2", name: "team_admin", permissions: ["delete_others_posts"] },
        channel_user: { id: "3", name: "channel_user", permissions: ["edit_post", "delete_post"] },
      },
    },
  },
  signedIn,
);

it("allows in a team what holds in the system, and in a channel what holds in its team", () => {
  // The second team has no membership, and the channel "quiet" has one without a role, so what
  // they allow must come from a wider level.
  const answers = (state: StoreState, permission: string) => [
    haveISystemPermission(state, { permission }),
    haveITeamPermission(state, { team: "team", permission }),
    haveITeamPermission(state, { team: "other", permission }),
    haveIChannelPermission(state, { team: "team", channel: "town", permission }),
    haveIChannelPermission(state, { team: "team", channel: "quiet", permission }),
  ];
  // Granted by the system role, so it holds even in a team that the user isn't in.
  expect(answers(withDefinitions, "create_team")).toEqual([true, true, true, true, true]);
  // Comes from team_admin: "quiet" inherits it, the system and the other team don't.
  expect(answers(withDefinitions, "delete_others_posts")).toEqual([false, true, false, true, true]);
  // Granted by the channel role of "town", and doesn't spread to the team or to "quiet".
  expect(answers(withDefinitions, "edit_post")).toEqual([false, false, false, true, false]);
  // The role names are there but not their definitions, so nothing is allowed.
  expect(answers(signedIn, "create_team")).toEqual([false, false, false, false, false]);
});

const now = Date.now();
/**
 * Its age of 301 seconds is just past the limit of 300 used below, and it only grows while the
 * tests run.
 */
const mine = buildPost({ id: "mine", create_at: now - 301_000 });
const theirs = buildPost({ id: "theirs", user_id: "ada", create_at: now });
const older = seedState({ general: { serverVersion: "4.7.0" } }, withDefinitions);

// On the old server AllowEditPost decides: "always" allows the 301-second-old post in spite of the
// limit of 300, "time_limit" refuses it.
it.each([
  ["my own", withDefinitions, {}, mine, true],
  ["my own after the time limit", withDefinitions, { PostEditTimeLimit: "300" }, mine, false],
  ["my own without a limit", withDefinitions, { PostEditTimeLimit: "-1" }, mine, true],
  ["another user's", withDefinitions, {}, theirs, false],
  ["a system message", withDefinitions, {}, { ...mine, type: "system_join_channel" }, false],
  ["my own on an old server", older, { AllowEditPost: "always", PostEditTimeLimit: "300" }, mine, true],
  [
    "my own on an old server with a limit",
    older,
    { AllowEditPost: "time_limit", PostEditTimeLimit: "300" },
    mine,
    false,
  ],
  ["my own on an old server that forbids it", older, { AllowEditPost: "never" }, mine, false],
])("tells whether I may edit %s", (_, state, config: Record<string, string>, post, expected) => {
  expect(canEditPost(state, config, "team", "town", "me", post)).toBe(expected);
});

// The last two columns are the admin flag passed in and the expected answer. In the first row the
// flag is false and deleting is still allowed, through the team role's delete_others_posts. In the
// last the flag is true but the config is silent, and the answer is no.
it.each([
  ["another user's as team admin", withDefinitions, {}, theirs, false, true],
  ["my own where all may", older, { RestrictPostDelete: "all" }, mine, false, true],
  ["my own where admins may", older, { RestrictPostDelete: "team_admin" }, mine, false, false],
  [
    "another user's where admins may, as one",
    older,
    { RestrictPostDelete: "team_admin" },
    theirs,
    true,
    true,
  ],
  ["my own where nothing is said", older, {}, mine, true, false],
])("tells whether I may delete %s", (_, state, config: Record<string, string>, post, isAdmin, expected) => {
  expect(canDeletePost(state, config, "team", "town", "me", post, isAdmin, false)).toBe(expected);
});
