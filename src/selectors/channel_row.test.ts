/*
 * Checks when a channel gets a row in the drawer, and what the row of a conversation of two says
 * about the other person. Each case states only how it departs from a channel "town" that the user
 * has joined and that is not open. getRow turns this into a whole state and asks a selector made
 * for that call, so no case sees what an earlier one has memoized.
 */
import { expect, test } from "vitest";
import { type ListedChannel, makeGetChannelRow } from "@/selectors/channel_row";
import { buildChannel, buildChannelMember, buildUser, keyById, seedState } from "@/state/seed_state";
import type { ChannelMemberRecord, ChannelRecord } from "@/state/types/channels";

interface Setup {
  channel?: Partial<ChannelRecord>;
  member?: Partial<ChannelMemberRecord>;
  current?: boolean;
  isFavorite?: boolean;
  /**
   * Hands the built record over as what a search has found; otherwise the selector is given
   * undefined.
   */
  found?: boolean;
  roles?: string;
}

function getRow({ channel, member, current, isFavorite, found, roles = "system_user" }: Setup) {
  const record = buildChannel({ id: "town", ...channel });
  // The setting about the default channel is on in every case, so cases differ by their Setup
  // alone.
  const state = seedState({
    general: { config: { ExperimentalHidePlazainLHS: "true" } },
    users: {
      currentUserId: "me",
      profiles: keyById(buildUser({ id: "me", roles }), buildUser({ id: "robo", is_bot: true })),
    },
    channels: {
      currentChannelId: current ? "town" : "elsewhere",
      channels: keyById(record),
      myMembers: { town: buildChannelMember({ channel_id: "town", ...member }) },
    },
  });
  const listed: ListedChannel | undefined = found ? record : undefined;
  return makeGetChannelRow()(state, { channelId: "town", found: listed, isFavorite });
}

const archived = { delete_at: 5 };
const general = { name: "general" };
/**
 * Keeps the literal type, which would otherwise widen to string.
 */
const muted = { notify_props: { mark_unread: "mention" as const } };

// The name of a conversation joins the ids of both users. "me__robo" has a loaded profile behind
// it, while "me__new" has none, hence no display name and no row.
test.each<[string, Setup, boolean]>([
  ["an archived channel", { channel: archived }, false],
  ["an archived channel that is open", { channel: archived, current: true }, true],
  ["an archived channel that a search has found", { channel: archived, found: true }, true],
  ["the default channel", { channel: general }, false],
  ["the default channel for a system admin", { channel: general, roles: "system_admin" }, true],
  ["the default channel when it is open", { channel: general, current: true }, true],
  ["the default channel as a favorite", { channel: general, isFavorite: true }, true],
  ["the default channel that a search has found", { channel: general, found: true }, true],
  ["the default channel with news", { channel: { ...general, total_msg_count: 2 } }, true],
  [
    "the muted default channel with news",
    { channel: { ...general, total_msg_count: 2 }, member: muted },
    false,
  ],
  [
    "the muted default channel with a mention",
    { channel: general, member: { ...muted, mention_count: 1 } },
    true,
  ],
  ["a conversation with somebody who is not loaded", { channel: { type: "D", name: "me__new" } }, false],
  ["a conversation with somebody who is", { channel: { type: "D", name: "me__robo" } }, true],
])("%s has a row: %#", (_, setup, isShown) => {
  expect(getRow(setup) !== undefined).toBe(isShown);
});

test("a conversation tells whether it is with a bot or with oneself", () => {
  // isBot follows the is_bot of the profile "robo", and isOwn the teammate being the current user.
  expect(getRow({ channel: { type: "D", name: "me__robo" } })).toMatchObject({ isBot: true, isOwn: false });
  expect(getRow({ channel: { type: "D", name: "me__me" } })).toMatchObject({ isBot: false, isOwn: true });
});
