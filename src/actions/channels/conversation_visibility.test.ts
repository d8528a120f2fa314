/*
 * Checks when hidden conversations are shown again and what is loaded for it, using a seeded store
 * and a stubbed server that notes its requests. The state holds one conversation of two and one
 * group, both with 5 posts; preferences and read counts vary by test.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";

import * as actions from "@/actions/channels/conversation_visibility";
import { buildChannel, buildChannelMember, buildPreferences, keyById, seedState } from "@/state/seed_state";
import { createTestStore, stubServer } from "@/testing/test_store";

let requests: string[];

beforeEach(() => {
  requests = stubServer({});
});
afterEach(() => vi.unstubAllGlobals());

/**
 * The name joins both user ids, from which the other one is taken for the preference: "me__other"
 * gives "other".
 */
const direct = buildChannel({ id: "d", type: "D", name: "me__other", total_msg_count: 5, last_post_at: 1 });
const group = buildChannel({ id: "g", type: "G", total_msg_count: 5 });

/**
 * By default 5 of 5 posts are read, so nothing is news unless a test passes lower counts.
 */
function createStore(preferences: Record<string, string>, counts = { msg_count: 5, mention_count: 0 }) {
  const myMembers = Object.fromEntries(
    ["d", "g"].map((id) => [id, buildChannelMember({ channel_id: id, ...counts })]),
  );
  return createTestStore(
    seedState({
      users: { currentUserId: "me" },
      channels: { channels: keyById(direct, group), myMembers },
      preferences: { myPreferences: buildPreferences(preferences) },
    }),
  );
}

const getShown = (store: ReturnType<typeof createStore>) =>
  Object.entries(store.getState().entities.preferences.myPreferences)
    .filter(([, { value }]) => value === "true")
    .map(([key]) => key);

const SHOW_DIRECT = "direct_channel_show--other";
const SHOW_GROUP = "group_channel_show--g";
const PERSON = ["/users/ids", "/users/status/ids"];
const SHOW_OUTSIDE = "outside_channel_show--other";

test.each([
  { make: actions.makeDirectChannelVisibleIfNecessary("other"), key: SHOW_DIRECT, loads: PERSON },
  { make: actions.makeOutsideChannelVisibleIfNecessary("other"), key: SHOW_OUTSIDE, loads: PERSON },
  {
    make: actions.makeGroupMessageVisibleIfNecessary("g"),
    key: SHOW_GROUP,
    loads: ["/channels/g/members/me", "/users"],
  },
  {
    make: actions.makeGroupMessageVisibleIfNecessary("new"),
    key: "group_channel_show--new",
    loads: ["/channels/new", "/channels/new/members/me", "/users"],
  },
])("$key is set, and what it shows loaded, only where it is hidden", async ({ make, key, loads }) => {
  // Besides "true", another value that isn't "false" must also pass for shown, and then nothing at
  // all is requested.
  for (const value of ["true", "maybe"]) {
    await createStore({ [key]: value }).dispatch(make);
  }
  expect(requests).toEqual([]);

  const store = createStore({ [key]: "false" });
  await store.dispatch(make);
  expect(getShown(store)).toEqual([key]);
  // Cuts the path out of each noted request, without method and query: "GET /users?page=0" gives
  // "/users". Order and number must match too.
  expect(requests.map((request) => request.split(/[ ?]/)[1])).toEqual(loads);
});

// With 4 of 5 posts read, one is unread. That is enough to bring back a group, but a conversation
// of two needs a mention.
test.each([
  ["no news", { msg_count: 5, mention_count: 0 }, []],
  ["a post", { msg_count: 4, mention_count: 0 }, [SHOW_GROUP]],
  ["a mention", { msg_count: 4, mention_count: 1 }, [SHOW_DIRECT, SHOW_GROUP]],
])("hidden conversations with %s", async (_title, counts, shown) => {
  const store = createStore({}, counts);
  // No preferences are set in this store, so both conversations start hidden.
  await store.dispatch(actions.loadProfilesForDirect());
  expect(getShown(store)).toEqual(shown);
});
