/*
 * Runs wouldBePushed through a table of cases. Each case names just what differs from a plain
 * setting: "ada" is online and wants pushes for mentions, "ben" posts in "town", a channel of type
 * "O", and the server has pushes on. The shared body merges these differences into a seeded state,
 * a post and the event data, then compares the answer with the expected one.
 */
import { expect, test } from "vitest";
import { wouldBePushed } from "@/actions/live/post_notice";
import type { ChannelNotifyProps } from "@/model/types/channels";
import type { PostRecord } from "@/model/types/posts";
import type { UserNotifyProps, UserStatus } from "@/model/types/users";
import { buildChannelMember, buildPost, buildUser, seedState } from "@/state/seed_state";

interface Case {
  user?: Partial<UserNotifyProps>;
  channel?: ChannelNotifyProps;
  status?: UserStatus;
  config?: Record<string, string>;
  post?: Partial<PostRecord>;
  mentions?: string[];
  channel_type?: string;
}

/**
 * Ada stands second, so a check of the first name alone would fail.
 */
const CALLED = ["ben", "ada"];

test.each<[string, Case, boolean]>([
  ["calls the user", { mentions: CALLED }, true],
  ["calls somebody else", { mentions: ["ben"] }, false],
  ["calls nobody", {}, false],
  ["is for the user alone", { channel_type: "D" }, true],
  ["calls nobody, but the user wants them all", { user: { push: "all" } }, true],
  ["calls a user who wants none", { user: { push: "none" }, mentions: CALLED }, false],
  ["comes in a channel of which the user wants all", { channel: { push: "all" } }, true],
  ["comes in a channel of which the user wants none", { channel: { push: "none" }, mentions: CALLED }, false],
  ["comes in a muted channel", { channel: { mark_unread: "mention" }, mentions: CALLED }, false],
  ["finds the user undisturbed", { status: "dnd", mentions: CALLED }, false],
  ["finds the user out of office", { status: "ooo", mentions: CALLED }, false],
  ["is the user's own", { post: { user_id: "ada" }, user: { push: "all" } }, false],
  ["tells that somebody has joined", { post: { type: "system_join_channel" }, user: { push: "all" } }, false],
  [
    "comes from a server that pushes nothing",
    { config: { SendPushNotifications: "false" }, mentions: CALLED },
    false,
  ],
])("whether a message is pushed that %s", (_what, given, expected) => {
  const { user, channel, status = "online", config, post, mentions = [], channel_type = "O" } = given;
  // The case's props are spread last, so that a level of "all" or "none" replaces "mention".
  const ada = buildUser({ id: "ada", notify_props: { push: "mention", ...user } });
  const state = seedState({
    general: { config: { SendPushNotifications: "true", ...config } },
    users: { currentUserId: "ada", profiles: { ada }, statuses: { ada: status } },
    channels: { myMembers: { town: buildChannelMember({ channel_id: "town", notify_props: channel }) } },
  });
  const sent = buildPost({ id: "post", channel_id: "town", user_id: "ben", ...post });
  // The mentions go in as JSON text, which wouldBePushed parses; a case without any sends "[]".
  expect(wouldBePushed(state, sent, { mentions: JSON.stringify(mentions), channel_type })).toBe(expected);
});
