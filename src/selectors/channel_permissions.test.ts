/*
 * Checks who is offered the deletion and the creation of channels, once on a server of version
 * 4.7.0, where settings decide, and once on 5.10.0, where the permissions of roles do.
 */
import { expect, test } from "vitest";
import { showCreateOption, showDeleteOption } from "@/selectors/channel_permissions";
import { buildChannel, buildUser, keyById, seedState } from "@/state/seed_state";

const everybody = { isAdmin: false, isSystemAdmin: false, isChannelAdmin: false };

test.each([
  ["all", everybody, true],
  ["channel_admin", everybody, false],
  ["channel_admin", { ...everybody, isChannelAdmin: true }, true],
  ["team_admin", { ...everybody, isChannelAdmin: true }, false],
  ["team_admin", { ...everybody, isAdmin: true }, true],
  ["system_admin", { ...everybody, isAdmin: true }, false],
  ["system_admin", { ...everybody, isAdmin: true, isSystemAdmin: true }, true],
])("an old server that lets %s delete channels asks %j: %s", (restriction, user, expected) => {
  const state = seedState({ general: { serverVersion: "4.7.0" } });
  // The public setting is the strictest one, so reading it for this private channel would fail the
  // first row, where the user is no admin and the answer is still true.
  const config = {
    RestrictPrivateChannelDeletion: restriction,
    RestrictPublicChannelDeletion: "system_admin",
  };
  const channel = buildChannel({ id: "secret", type: "P" });
  const { isAdmin, isSystemAdmin, isChannelAdmin } = user;
  expect(showDeleteOption(state, config, channel, isAdmin, isSystemAdmin, isChannelAdmin)).toBe(expected);
});

test.each([
  ["O", true],
  ["P", false],
  ["G", true],
] as const)("role definitions decide who creates channels of type %s", (type, expected) => {
  const state = seedState({
    general: { serverVersion: "5.10.0" },
    users: { currentUserId: "me", profiles: keyById(buildUser({ id: "me", roles: "member" })) },
    roles: { roles: { member: { id: "r", name: "member", permissions: ["create_public_channel"] } } },
  });
  // On an old server this setting would refuse the user, who is no admin. Type "O" still passes
  // through the role's permission, "P" lacks one, and "G" has no rule at all.
  const config = { RestrictPublicChannelCreation: "system_admin" };
  expect(showCreateOption(state, config, "team", type, false, false)).toBe(expected);
});
