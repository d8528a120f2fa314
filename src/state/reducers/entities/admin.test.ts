/*
 * Runs short lists of records through the admin reducer and compares the slices they touch. Each
 * case gives a title, the records in order and only the slices it is about.
 */
import { expect, test } from "vitest";
import type { AdminState } from "@/model/types/admin";
import { adminReducer } from "@/state/reducers/entities/admin";
import type { ActionRecord } from "@/state/types/actions";

const token = (id: string, user_id: string) => ({ id, user_id, is_active: true });

/**
 * Two rows for the same plugin differ only in server, state and, where given, name.
 */
const onServer = (cluster_id: string, state: number, name = "") => ({
  plugin_id: "polls",
  cluster_id,
  version: "1",
  state,
  name,
  description: "",
});

/**
 * Newest first, as the reducer receives them.
 */
const days = [
  { name: "monday", value: 2 },
  { name: "sunday", value: 1 },
];

// In the first case the states 2 and 0 join to 2, so the plugin is active, and the name comes from
// the second row because the first has none. In the last, the second list names only ann: she
// loses a1 in the table by user, bob keeps b1, and the flat table keeps all three. Enabling the
// unknown token adds an entry to the flat table alone.
test.each<[string, ActionRecord[], Partial<AdminState>]>([
  [
    "a plugin runs as long as it runs on one server",
    [{ type: "RECEIVED_PLUGIN_STATUSES", data: [onServer("one", 2), onServer("two", 0, "Polls")] }],
    {
      pluginStatuses: {
        polls: {
          id: "polls",
          name: "Polls",
          description: "",
          version: "1",
          is_prepackaged: false,
          active: true,
          state: 2,
          instances: [
            { cluster_id: "one", version: "1", state: 2 },
            { cluster_id: "two", version: "1", state: 0 },
          ],
        },
      },
    },
  ],
  [
    "days are kept oldest first, of repeated counts the last",
    [
      { type: "RECEIVED_SYSTEM_ANALYTICS", name: "post_counts_day", data: days },
      {
        type: "RECEIVED_SYSTEM_ANALYTICS",
        name: "standard",
        data: [
          { name: "team_count", value: 1 },
          { name: "team_count", value: 3 },
          { name: "unheard_of", value: 9 },
        ],
      },
    ],
    { analytics: { POST_PER_DAY: [...days].reverse(), TOTAL_TEAMS: 3 } },
  ],
  [
    "a list of tokens is complete for the users it names",
    [
      { type: "RECEIVED_USER_ACCESS_TOKENS", data: [token("a1", "ann"), token("b1", "bob")] },
      { type: "RECEIVED_USER_ACCESS_TOKENS", data: [token("a2", "ann")] },
      { type: "DISABLED_USER_ACCESS_TOKEN", data: "b1" },
      { type: "ENABLED_USER_ACCESS_TOKEN", data: "unknown" },
    ],
    {
      userAccessTokensByUser: {
        ann: { a2: token("a2", "ann") },
        bob: { b1: { ...token("b1", "bob"), is_active: false } },
      },
      userAccessTokens: {
        a1: token("a1", "ann"),
        a2: token("a2", "ann"),
        b1: { ...token("b1", "bob"), is_active: false },
        unknown: { is_active: true },
      },
    },
  ],
])("%s", (_title, records, expected) => {
  // The first call, with no state, gives each slice its starting value.
  const state = records.reduce(adminReducer, adminReducer(undefined, { type: "do_nothing" }));
  // Slices that the case doesn't name are compared with themselves; a named one must match as a
  // whole, so a statistic kept for `unheard_of` would fail.
  expect(state).toEqual({ ...state, ...expected });
  // Guards against reversing the record's own rows in place.
  expect(days.map(({ name }) => name)).toEqual(["monday", "sunday"]);
});
