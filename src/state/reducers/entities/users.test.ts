/*
 * Checks the rules by which user records, memberships, notification choices and sessions are
 * merged. Every test feeds actions to the whole users reducer through one helper and then looks at
 * a single part of the result. Most cases turn on order: what was held before decides what a later
 * action may change.
 */
import { describe, expect, test } from "vitest";
import type { UserRecord, UsersState } from "@/model/types/users";
import { usersReducer } from "@/state/reducers/entities/users";
import { buildUser } from "@/state/seed_state";
import type { ActionRecord } from "@/state/types/actions";

/**
 * Starts from the initial state, obtained by reducing undefined with an action that no handler
 * knows, and applies the records from left to right.
 */
const reduce = (...records: ActionRecord[]) =>
  records.reduce(usersReducer, usersReducer(undefined, { type: "do_nothing" }));

const me = buildUser({ id: "me" });

// In the first row the acceptance is recorded between two copies of the user, and the later copy
// with the old terms must not undo it. In the second nothing was recorded, so the terms in the
// received copy are taken.
test.each([
  ["accepted here", [{ terms_of_service_id: "new", terms_of_service_create_at: 2 }], "new"],
  ["accepted elsewhere", [], "old"],
])("terms of service %s are not asked about again", (_title, accepted, expected) => {
  const received: ActionRecord = {
    type: "RECEIVED_ME",
    data: { ...me, terms_of_service_id: "old", terms_of_service_create_at: 1 },
  };
  const { profiles } = reduce(
    { type: "RECEIVED_ME", data: me },
    ...accepted.map(
      (terms): ActionRecord => ({
        type: "RECEIVED_TERMS_OF_SERVICE_STATUS",
        data: { user_id: "me", ...terms },
      }),
    ),
    received,
  );
  expect(profiles.me?.terms_of_service_id).toBe(expected);
});

// The single and the list action have separate handlers, so the same rule is checked through both.
test.each<[string, (user: UserRecord) => ActionRecord]>([
  ["by itself", (data) => ({ type: "RECEIVED_PROFILE", data })],
  ["in a list", (data) => ({ type: "RECEIVED_PROFILES_LIST", data: [data] })],
])("an old answer that comes late %s brings no old name back", (_title, receive) => {
  // The renamed user has update_at 2 and the late answer has 1, so the record held must come
  // through unchanged, nickname included.
  const renamed = buildUser({ id: "ann", nickname: "Captain", update_at: 2 });
  const { profiles } = reduce(receive(renamed), receive(buildUser({ id: "ann", update_at: 1 })));
  expect(profiles.ann).toEqual(renamed);
});

describe("who is where", () => {
  // The sets are spread into arrays for comparison, and a place without a set reads as an empty
  // list.
  const list = (sets: UsersState["profilesInTeam"]) => [...(sets.here ?? [])];
  // The order inside each list matters when reading the table: for the team it is in, not in,
  // without any team; for the channel it is in, then not in.
  const places = (state: UsersState) => ({
    team: [list(state.profilesInTeam), list(state.profilesNotInTeam), [...state.profilesWithoutTeam]],
    channel: [list(state.profilesInChannel), list(state.profilesNotInChannel)],
  });
  const ann = buildUser({ id: "ann" });
  // Puts ann into all three outside sets, so that each case can show which of them an action takes
  // her out of.
  const outside: ActionRecord[] = [
    { type: "RECEIVED_PROFILES_LIST_NOT_IN_TEAM", id: "here", data: [ann] },
    { type: "RECEIVED_PROFILES_LIST_WITHOUT_TEAM", data: [ann] },
    { type: "RECEIVED_PROFILES_LIST_NOT_IN_CHANNEL", id: "here", data: [ann] },
  ];

  // Joining a team clears both outside sets of the team but leaves the channel alone, and joining
  // a channel does the reverse. The live removal takes her out of the channel without listing her
  // as outside it, so both channel lists end up empty. A list action without data must change
  // nothing.
  test.each<[string, ActionRecord[], ReturnType<typeof places>]>([
    ["outside", [], { team: [[], ["ann"], ["ann"]], channel: [[], ["ann"]] }],
    [
      "in the team",
      [{ type: "RECEIVED_PROFILE_IN_TEAM", data: { id: "here", user_id: "ann" } }],
      { team: [["ann"], [], []], channel: [[], ["ann"]] },
    ],
    [
      "in the channel",
      [{ type: "RECEIVED_PROFILE_IN_CHANNEL", data: { id: "here", user_id: "ann" } }],
      { team: [[], ["ann"], ["ann"]], channel: [["ann"], []] },
    ],
    [
      "out of the channel again, as a live event says",
      [
        { type: "RECEIVED_PROFILE_IN_CHANNEL", data: { id: "here", user_id: "ann" } },
        { type: "CHANNEL_MEMBER_REMOVED", data: { channel_id: "here", user_id: "ann" } },
      ],
      { team: [[], ["ann"], ["ann"]], channel: [[], []] },
    ],
    [
      "nowhere new after a list that failed to load",
      [{ type: "RECEIVED_PROFILES_LIST_IN_TEAM", id: "here" }],
      { team: [[], ["ann"], ["ann"]], channel: [[], ["ann"]] },
    ],
  ])("%s", (_title, records, expected) => {
    // The actions of the row come after the common ones, so each expectation shows the effect on a
    // user who was outside.
    expect(places(reduce(...outside, ...records))).toEqual(expected);
  });
});

// The setting has no say in mention_keys, so lunch stays, while push goes from all to none. The
// texts are translated on the way: On becomes true as a string, and Unlimited becomes 28800.
test("the account's notification choices replace only their own fields", () => {
  const { profiles } = reduce(
    { type: "RECEIVED_ME", data: { ...me, notify_props: { mention_keys: "lunch", push: "all" } } },
    {
      type: "RECEIVED_ACCOUNT_SETTING_UPDATE",
      userId: "me",
      data: {
        desktop_notifications: "Only Mentions and Direct Messages",
        desktop_sound: "On",
        desktop_notification_duration: "Unlimited",
        mobile_push_notifications_send: "Never",
        mobile_push_notifications_trigger: "Away or Offline",
      },
    },
  );
  expect(profiles.me?.notify_props).toEqual({
    mention_keys: "lunch",
    desktop: "mention",
    desktop_sound: "true",
    desktop_duration: "28800",
    push: "none",
    push_status: "away",
  });
});

// The session id a occurs twice on purpose: revoking it removes the first one only and leaves b,
// a. An unknown id removes nothing, and revoking all sessions empties the list only if it concerns
// the current user.
test.each<[ActionRecord, string[]]>([
  [{ type: "RECEIVED_REVOKED_SESSION", sessionId: "a" }, ["b", "a"]],
  [{ type: "RECEIVED_REVOKED_SESSION", sessionId: "gone" }, ["a", "b", "a"]],
  [{ type: "REVOKE_ALL_USER_SESSIONS_SUCCESS", data: { isCurrentUser: false } }, ["a", "b", "a"]],
  [{ type: "REVOKE_ALL_USER_SESSIONS_SUCCESS", data: { isCurrentUser: true } }, []],
])("after %j these sessions are left: %j", (record, expected) => {
  const sessions = ["a", "b", "a"].map((id) => ({ id, device_id: "", expires_at: 1 }));
  const { mySessions } = reduce({ type: "RECEIVED_SESSIONS", data: sessions }, record);
  expect(mySessions.map(({ id }) => id)).toEqual(expected);
});
