/*
 * Checks `viewsReducer` on what the screens remember: the login form, the language, recent
 * channels, menu choices and the marker of new messages. Records are applied in order to the state
 * that the reducer builds for itself, and a test then looks at one slice of the result.
 */
import { describe, expect, test } from "vitest";
import type { ChannelMemberRecord, ChannelRecord } from "@/model/types/channels";
import { viewsReducer } from "@/state/reducers/views";
import { buildUser } from "@/state/seed_state";
import type { ActionRecord } from "@/state/types/actions";

const reduce = (...records: ActionRecord[]) =>
  records.reduce(viewsReducer, viewsReducer(undefined, { type: "do_nothing" }));

test("the login id is trimmed, the password is not", () => {
  const { login } = reduce(
    { type: "LOGIN_ID_CHANGED", loginId: " ada " },
    { type: "PASSWORD_CHANGED", password: " secret " },
  );
  expect(login).toEqual({ loginId: "ada", password: " secret " });
});

test("somebody without a language of their own can sign in", () => {
  const user = buildUser({ id: "me", locale: undefined });
  // A missing locale must become an empty string, not undefined.
  expect(reduce({ type: "RECEIVED_ME", data: user }).i18n.locale).toBe("");
});

describe("the recent channels of a team", () => {
  // Makes one record for each id, in order, so the last id given is the newest.
  const select = (...channelIds: string[]): ActionRecord[] =>
    channelIds.map((channelId) => ({ type: "SET_LAST_CHANNEL_FOR_TEAM", teamId: "t1", channelId }));
  const remove = (channelId: string): ActionRecord => ({
    type: "REMOVE_LAST_CHANNEL_FOR_TEAM",
    data: { teamId: "t1", channelId },
  });

  // With six channels chosen, "a" is the oldest and falls out. Choosing "a" again moves it to the
  // front instead of listing it twice. Removing from a team with no list yet leaves undefined, not
  // an empty list.
  test.each<[string, ActionRecord[], string[] | undefined]>([
    ["are five, the newest first", select("a", "b", "c", "d", "e", "f"), ["f", "e", "d", "c", "b"]],
    ["hold each once", select("a", "b", "c", "a"), ["a", "c", "b"]],
    ["lose one that was left", [...select("a", "b"), remove("b")], ["a"]],
    ["ignore an empty id", [...select("a", ""), remove("")], ["a"]],
    ["are unknown before the first", [remove("a")], undefined],
  ])("%s", (_name, records, expected) => {
    expect(reduce(...records).team.lastChannelForTeam.t1).toEqual(expected);
  });
});

test("the choices of a post's menus add up", () => {
  // The action is the key of the choice, so a later choice for the same action replaces the
  // earlier: "size" goes from "s" to "m" while "colour" stays.
  const choose = (action: string, value: string): ActionRecord => ({
    type: "SUBMIT_ATTACHMENT_MENU_ACTION",
    postId: "p1",
    data: { [action]: { text: value, value } },
  });
  const { submittedMenuActions } = reduce(
    choose("size", "s"),
    choose("colour", "red"),
    choose("size", "m"),
  ).post;
  expect(submittedMenuActions.p1).toEqual({
    size: { text: "m", value: "m" },
    colour: { text: "red", value: "red" },
  });
});

describe("the marker of new messages", () => {
  // Opens a channel of 10 messages of which all but `unread` have been read, so 2 unread gives a
  // `msg_count` of 8. The casts are needed because only a few fields are filled in.
  const open = (unread: number, mentions: number, markUnread: "all" | "mention"): ActionRecord => {
    const channel = { id: "c1", total_msg_count: 10 } as ChannelRecord;
    const member = {
      channel_id: "c1",
      msg_count: 10 - unread,
      mention_count: mentions,
      notify_props: { mark_unread: markUnread },
    } as ChannelMemberRecord;
    return { type: "SELECT_CHANNEL_WITH_MEMBER", data: "c1", channel, member };
  };
  // Without an argument the record has an undefined `channelId`, as for a post whose channel isn't
  // known.
  const focus = (channelId?: string): ActionRecord => ({
    type: "RECEIVED_FOCUSED_POST",
    data: "p1",
    channelId,
  });
  const held = { id: "c1", hadMentions: false };

  // Cases with two records set the marker with the first and test the second against it. Two
  // unread messages without a mention are enough under "all" but not under "mention"; with one
  // mention they are, and `hadMentions` turns true.
  test.each([
    ["stays for unread messages", [open(2, 0, "all")], held],
    ["goes when all is read", [open(2, 0, "all"), open(0, 0, "all")], null],
    ["needs a mention where only those count", [open(2, 0, "mention")], null],
    ["tells of mentions", [open(2, 1, "mention")], { id: "c1", hadMentions: true }],
    ["stays when a post of no known channel is focused", [open(2, 0, "all"), focus()], held],
    ["goes when a post of another channel is focused", [open(2, 0, "all"), focus("c2")], null],
  ])("%s", (_name, records, expected) => {
    expect(reduce(...records).channel.keepChannelIdAsUnread).toEqual(expected);
  });
});
