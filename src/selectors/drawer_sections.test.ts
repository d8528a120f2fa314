/*
 * Seeds a store around one channel, "it", and checks in which drawer section it ends up, or that
 * it is left out. setUp turns the few fields that a case names into a whole state, which the first
 * table runs through getDrawerSections. The second table gives such a state to a channel row
 * selector, to see whom a conversation is with.
 */
import { expect, test } from "vitest";
import type { ChannelMemberRecord, ChannelRecord } from "@/model/types/channels";
import { makeGetChannelRow } from "@/selectors/channel_row";
import { getDrawerSections } from "@/selectors/drawer_sections";
import {
  buildChannel,
  buildChannelMember,
  buildPreferences,
  buildUser,
  keyById,
  seedState,
} from "@/state/seed_state";

/**
 * What a case leaves out gets a plain default: not open, no favorite, an ordinary user.
 */
interface Setup {
  channel?: Partial<ChannelRecord>;
  member?: Partial<ChannelMemberRecord>;
  current?: boolean;
  favorite?: boolean;
  roles?: string;
}

function setUp({ channel, member, current, favorite, roles = "system_user" }: Setup) {
  // The fields of the case come last and win. channelsInTeam below files "it" under the team id
  // that results, which is empty for a conversation.
  const record = buildChannel({ id: "it", team_id: channel?.type === "D" ? "" : "team", ...channel });
  return seedState({
    general: { config: { ExperimentalHidePlazainLHS: "true" } },
    users: {
      currentUserId: "me",
      profiles: keyById(buildUser({ id: "me", roles }), buildUser({ id: "robo", is_bot: true })),
    },
    teams: { currentTeamId: "team" },
    channels: {
      currentChannelId: current ? "it" : "elsewhere",
      channels: keyById(record),
      channelsInTeam: { [record.team_id]: new Set(["it"]) },
      myMembers: { it: buildChannelMember({ channel_id: "it", ...member }) },
    },
    preferences: {
      myPreferences: buildPreferences({
        "favorite_channel--it": String(favorite === true),
        "direct_channel_show--robo": "true",
        "direct_channel_show--new": "true",
      }),
    },
  });
}

const archived = { delete_at: 5 };
const general = { name: "general" };
const generalWithNews = { ...general, total_msg_count: 2 };
/**
 * With this, mentions alone make a channel unread: two new messages leave the default channel
 * hidden, one mention brings it back.
 */
const muted = { notify_props: { mark_unread: "mention" as const } };

// Preferences show both conversations, so "me__new" is missing for one reason: no profile has the
// id "new".
test.each<[string, Setup, string[]]>([
  ["a channel", {}, ["public"]],
  ["a channel with news", { channel: { total_msg_count: 2 } }, ["unreads"]],
  ["an archived channel", { channel: archived }, []],
  ["an archived channel that is open", { channel: archived, current: true }, ["public"]],
  ["the default channel", { channel: general }, []],
  ["the default channel for a system admin", { channel: general, roles: "system_admin" }, ["public"]],
  ["the default channel when it is open", { channel: general, current: true }, ["public"]],
  ["the default channel as a favorite", { channel: general, favorite: true }, ["favorite"]],
  ["the default channel with news", { channel: generalWithNews }, ["unreads"]],
  ["the muted default channel with news", { channel: generalWithNews, member: muted }, []],
  [
    "the muted default channel with a mention",
    { channel: general, member: { ...muted, mention_count: 1 } },
    ["unreads"],
  ],
  ["a conversation with somebody who is not loaded", { channel: { type: "D", name: "me__new" } }, []],
  ["a conversation with somebody who is", { channel: { type: "D", name: "me__robo" } }, ["direct"]],
])("%s stands in the section %#", (_, setup, expected) => {
  // An empty expectation means hidden; a channel listed in two sections would give two types and
  // fail.
  const sections = getDrawerSections(setUp(setup)).filter(({ items }) => items.includes("it"));
  expect(sections.map(({ type }) => type)).toEqual(expected);
});

test.each([
  ["me__robo", { isBot: true, isOwn: false }],
  ["me__me", { isBot: false, isOwn: true }],
])("the row of the conversation %s tells whom it is with", (name, expected) => {
  // The name holds both ids, so "me__me" is the user's conversation with themselves.
  const state = setUp({ channel: { type: "D", name } });
  expect(makeGetChannelRow()(state, "it")).toMatchObject(expected);
});
