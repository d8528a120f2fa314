/*
 * Checks both sides of makeWhole: gaps are filled from the defaults, and a complete record comes
 * back as the very same object.
 */
import { expect, test } from "vitest";
import { makeWhole } from "@/state/reducers/whole_records";
import { buildChannel, buildChannelMember, buildPost, buildTeam, buildUser } from "@/state/seed_state";

test("what a server has left out is filled in, and nothing else", () => {
  const channel = makeWhole("channel", { id: "town", display_name: "Town", total_msg_count: 7 });
  expect(channel).toMatchObject({ display_name: "Town", total_msg_count: 7, delete_at: 0, purpose: "" });
  // There is no default for update_at, so it has to stay undefined while the other gaps are
  // filled.
  const changed = { id: "ada", update_at: undefined };
  expect(makeWhole("user", changed)).toMatchObject({ roles: "", delete_at: 0, update_at: undefined });
});

test("a record that lacks nothing stays the same", () => {
  // toBe compares identity, so this also demands that each builder used here supplies every field
  // that has a default.
  const user = buildUser({ id: "ada" });
  expect(makeWhole("user", user)).toBe(user);
  const team = buildTeam({ id: "crew" });
  expect(makeWhole("team", team)).toBe(team);
  const channel = buildChannel({ id: "town" });
  expect(makeWhole("channel", channel)).toBe(channel);
  const member = buildChannelMember({ channel_id: "town" });
  expect(makeWhole("channelMember", member)).toBe(member);
  const post = buildPost({ id: "post" });
  expect(makeWhole("post", post)).toBe(post);
});
