/*
 * Checks that the entities reducer gives back the very same state when a record repeats what is
 * already known. All records are first run through the reducer to fill the state, then each is
 * sent once more against that full state. A handler that rebuilds an equal object fails here,
 * since screens would redraw for nothing.
 */
import { expect, test } from "vitest";
import { entitiesReducer } from "@/state/reducers/entities";
import { buildChannel, buildChannelMember, buildPreferences, buildTeam, buildUser } from "@/state/seed_state";
import type { ActionRecord } from "@/state/types/actions";
import type { EntitiesState } from "@/state/types/store";

const me = buildUser({ id: "me", notify_props: { push: "all" } });
const channel = buildChannel({ id: "town", team_id: "team" });
const member = buildChannelMember({ channel_id: "town", notify_props: { mark_unread: "all" } });

/**
 * The records must agree with one another, because each is repeated after all the others have been
 * applied. RECEIVED_ME and the profiles of the channel therefore share the same `me`; if they
 * differed, repeating the first would rightly change the state.
 */
const records: ActionRecord[] = [
  { type: "RECEIVED_ME", data: me },
  { type: "RECEIVED_ALL_PREFERENCES", data: Object.values(buildPreferences({ "theme--": "{}" })) },
  { type: "RECEIVED_PROFILES_LIST", data: [buildUser({ id: "ann" })] },
  { type: "RECEIVED_PROFILES_LIST_IN_CHANNEL", id: "town", data: [me] },
  { type: "RECEIVED_STATUSES", data: [{ user_id: "ann", status: "away" }] },
  { type: "RECEIVED_TEAMS_LIST", data: [buildTeam({ id: "team" })] },
  { type: "RECEIVED_MY_TEAM_MEMBERS", data: [{ team_id: "team", user_id: "me", roles: "team_user" }] },
  { type: "RECEIVED_MY_TEAM_UNREADS", data: [{ team_id: "team", msg_count: 1, mention_count: 0 }] },
  { type: "RECEIVED_CHANNELS", data: [channel] },
  { type: "RECEIVED_MY_CHANNEL_MEMBERS", data: [member], remove: ["town"], currentUserId: "me" },
  { type: "RECEIVED_CHANNEL_STATS", data: { channel_id: "town", member_count: 2 } },
  { type: "RECEIVED_ROLES", data: [{ id: "r", name: "system_user", permissions: ["create_post"] }] },
  { type: "RECEIVED_MY_TEAM_APPLIST", data: [{ team_id: "team", contacts: 1 }] },
  { type: "RECEIVED_CHAT_ACCESS_RULES_LIST", data: [{ outside_user_id: "guest", rule: "allow" }] },
  { type: "RECEIVED_COMMANDS", data: [{ trigger: "away" }] },
];

/**
 * Starting from undefined lets each slice supply its own first value.
 */
const loaded = records.reduce<EntitiesState | undefined>(entitiesReducer, undefined);

test.each(records.map((record) => [record.type, record] as const))(
  "%s changes nothing when it brings the same again",
  (_type, record) => {
    // The clone has equal content but new objects, so a handler can't pass by comparing references
    // alone; `toBe` then asks for the identical state.
    expect(entitiesReducer(loaded, structuredClone(record))).toBe(loaded);
  },
);
