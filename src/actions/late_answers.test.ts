/*
 * Checks that what a live event changes in the state survives an answer that was asked for before
 * the event but comes after it. Each row of a table names an event, the question it races against,
 * the old answers and what has to be read from the state in the end. `stubLateServer` holds the
 * old answers back while the event is handled, and then lets them go. A second test compares the
 * table with the registered event handlers, and the last one races two opposite requests, pin and
 * unpin, without an event.
 */
import { afterEach, expect, test, vi } from "vitest";

import { fetchMyChannelsAndMembers } from "@/actions/channels/channels";
import type { AsyncOperation } from "@/actions/conventions";
import { eventHandlers, handleEvent } from "@/actions/live/live_events";
import { getChatAccessRulesByIds } from "@/actions/people/chat_access_rules";
import { getStatusesByIds } from "@/actions/people/presence";
import { getMe, getProfilesByIds, getProfilesInChannel } from "@/actions/people/users";
import { getCustomEmojiByName } from "@/actions/posts/emojis";
import { editPost, pinPost, unpinPost } from "@/actions/posts/posts";
import { getReactionsForPost } from "@/actions/posts/reactions";
import { getPosts } from "@/actions/posts/received_posts";
import { getPinnedPosts } from "@/actions/search/search";
import { getMyPreferences } from "@/actions/session/preferences";
import { getRolesByNames } from "@/actions/session/roles";
import { getClientConfig } from "@/actions/session/server";
import { getMyTeamMembers, getMyTeams } from "@/actions/teams/teams";
import { Vadivi4 } from "@/client/vadivi4";
import type { WebSocketMessage } from "@/client/websocket_client";
import {
  buildChannel,
  buildChannelMember,
  buildPost,
  buildTeam,
  buildTeamMember,
  buildUser,
} from "@/state/seed_state";
import type { EntitiesState } from "@/state/types/store";
import { createTestStore, stubServer } from "@/testing/test_store";

// The stubbed globals and the client are shared by the tests, so a stub or session left over would
// reach into the next one.
afterEach(() => {
  vi.unstubAllGlobals();
  Vadivi4.endSession();
});

/**
 * The world before the event. Old answers are made of these records, and rows spread newer fields
 * over them, as in `{ ...deck, header: "New", update_at: 2 }`.
 */
const me = buildUser({ id: "me" });
const crew = buildTeam({ id: "crew" });
const deck = buildChannel({ id: "deck", team_id: "crew" });
/**
 * The empty list says outright that nobody has reacted, which is the claim that a `reaction_added`
 * has to withstand.
 */
const post = buildPost({ id: "p1", channel_id: "deck", user_id: "me", metadata: { reactions: [] } });
const smile = { user_id: "me", post_id: "p1", emoji_name: "smile", create_at: 1 };
const flag = { user_id: "me", category: "favorite_channel", name: "deck", value: "true" };
const role = { id: "r1", name: "crew_user", permissions: ["old"] };
/**
 * Post lists carry the ids in order and the posts by id. Called with nothing it gives the empty
 * list that the row about pinned posts needs.
 */
const listOf = (...posts: (typeof post)[]) => ({
  order: posts.map(({ id }) => id),
  posts: Object.fromEntries(posts.map((each) => [each.id, each])),
});

interface Row {
  event: string;
  data: WebSocketMessage["data"];
  broadcast?: WebSocketMessage["broadcast"];
  /** What the user's app has just asked, and all answers as they were before the event. Left out where none tells of it. */
  question?: AsyncOperation<unknown>;
  /**
   * Bodies by request, written as method and path with its query. A body of `undefined` makes the
   * answer a 404.
   */
  old?: Record<string, unknown>;
  /** Answers to what the event makes the app ask besides. */
  later?: Record<string, unknown>;
  /**
   * Picks out what the event changes. After the old answers alone it must give something other
   * than `expected`, or the row proves nothing and fails.
   */
  read: (entities: EntitiesState) => unknown;
  expected: unknown;
}

const CHANNELS = "GET /users/me/teams/crew/channels";
const MEMBERS = "GET /users/me/teams/crew/channels/members";
/**
 * Pairs a question with its old answers, to be spread into the rows that race against it. This one
 * covers two requests, so both are held back.
 */
const loadChannels = {
  question: fetchMyChannelsAndMembers("crew"),
  old: { [CHANNELS]: [deck], [MEMBERS]: [buildChannelMember({ channel_id: "deck" })] },
};
/**
 * The channel that the user gets into by an event. The old lists know only `deck`, so these are
 * given as `later` answers.
 */
const loadGalley = {
  "GET /channels/galley": buildChannel({ id: "galley", team_id: "crew" }),
  "GET /channels/galley/members/me": buildChannelMember({ channel_id: "galley" }),
};
const loadPosts = {
  question: getPosts("deck"),
  old: { "GET /channels/deck/posts?page=0&per_page=60": listOf(post) },
};
const loadTeams = { question: getMyTeams(), old: { "GET /users/me/teams": [crew] } };
const loadMemberships = {
  question: getMyTeamMembers(),
  old: { "GET /users/me/teams/members": [buildTeamMember({ team_id: "crew" })] },
};
const loadRoles = { question: getRolesByNames(["crew_user"]), old: { "POST /roles/names": [role] } };
const loadPreferences = { question: getMyPreferences(), old: { "GET /users/me/preferences": [flag] } };
/**
 * Both values are 0, so a row that expects 1 can tell the event from the old answer.
 */
const loadRules = {
  question: getChatAccessRulesByIds(["eve"]),
  old: { "POST /users/me/rules/ids": [{ outside_user_id: "eve", mode: 0, presence: 0 }] },
};

/** What must not be undone, as each event brings it. An event without effect fails here, too. */
const rows: Row[] = [
  ...[
    { event: "posted", type: "" },
    { event: "ephemeral_message", type: "system_ephemeral" },
  ].map(
    ({ event, type }): Row => ({
      event,
      data: { post: JSON.stringify({ ...post, id: "p2", type }) },
      ...loadPosts,
      // The old list holds `p1` alone: an answer that replaced the posts as a whole would drop
      // `p2`.
      read: ({ posts }) => Object.keys(posts.posts).sort(),
      expected: ["p1", "p2"],
    }),
  ),
  {
    event: "post_edited",
    data: { post: JSON.stringify({ ...post, message: "New", update_at: 2 }) },
    ...loadPosts,
    read: ({ posts }) => posts.posts.p1?.message,
    expected: "New",
  },
  {
    event: "post_deleted",
    data: { post: JSON.stringify(post) },
    ...loadPosts,
    // Posts with a `state` are left out, so a deleted post may stay behind as a marked one or be
    // gone altogether.
    read: ({ posts }) => Object.values(posts.posts).filter(({ state }) => !state),
    expected: [],
  },
  {
    event: "post_edited",
    data: { post: JSON.stringify({ ...post, is_pinned: true, update_at: 2 }) },
    question: getPinnedPosts("deck"),
    old: { "GET /channels/deck/pinned": listOf() },
    // A pin arrives as an edit of the post. The old answer lists no pinned posts and would empty
    // this list again.
    read: ({ search }) => search.pinned.deck,
    expected: ["p1"],
  },
  {
    event: "reaction_added",
    data: { reaction: JSON.stringify(smile) },
    ...loadPosts,
    read: ({ posts }) => Object.keys(posts.reactions.p1 ?? {}),
    expected: ["me-smile"],
  },
  {
    event: "reaction_added",
    data: { reaction: JSON.stringify(smile) },
    question: editPost({ id: "p1", message: "New" }),
    old: { "PUT /posts/p1/patch": { ...post, message: "New", update_at: 2 } },
    // The reply to an edit is a whole post, and this one still says that there are no reactions.
    // So the answer to the user's own edit could wipe out a reaction, too.
    read: ({ posts }) => Object.keys(posts.reactions.p1 ?? {}),
    expected: ["me-smile"],
  },
  {
    event: "reaction_removed",
    data: { reaction: JSON.stringify(smile) },
    question: getReactionsForPost("p1"),
    old: { "GET /posts/p1/reactions": [smile] },
    // The other way round: the old answer still has the reaction and would bring it back.
    read: ({ posts }) => Object.keys(posts.reactions.p1 ?? {}),
    expected: [],
  },
  {
    event: "emoji_added",
    data: { emoji: JSON.stringify({ id: "e1", name: "anchor" }) },
    question: getCustomEmojiByName("anchor"),
    old: { "GET /emoji/name/anchor": undefined },
    // The old 404 marks the name as one that does not exist. Once the emoji has been added, that
    // mark must neither stay nor come back.
    read: ({ emojis }) => [...emojis.nonExistentEmoji],
    expected: [],
  },
  ...[
    { event: "channel_created", data: { channel_id: "galley", team_id: "crew" } },
    { event: "direct_added", data: {}, broadcast: { channel_id: "galley" } },
    { event: "external_added", data: {}, broadcast: { channel_id: "galley" } },
    { event: "user_added", data: { user_id: "me", team_id: "crew" }, broadcast: { channel_id: "galley" } },
  ].map(
    (event): Row => ({
      ...event,
      ...loadChannels,
      later: loadGalley,
      // Four ways into a channel, which is named in `data` by the first event and in `broadcast`
      // by the others. The keys are sorted because the order of joining doesn't matter here.
      read: ({ channels }) => Object.keys(channels.myMembers).sort(),
      expected: ["deck", "galley"],
    }),
  ),
  {
    event: "channel_viewed",
    data: { channel_id: "deck" },
    broadcast: { user_activity: "me" },
    ...loadChannels,
    later: {
      "GET /channels/deck": deck,
      "GET /channels/deck/members/me": buildChannelMember({ channel_id: "deck", msg_count: 3 }),
    },
    // The event brings no count. The 3 is found only in the `later` answer, so the app has to ask
    // for the membership again, and the old list must not replace it.
    read: ({ channels }) => channels.myMembers.deck?.msg_count,
    expected: 3,
  },
  {
    event: "channel_updated",
    data: { channel: JSON.stringify({ ...deck, header: "New", update_at: 2 }) },
    ...loadChannels,
    read: ({ channels }) => channels.channels.deck?.header,
    expected: "New",
  },
  {
    event: "channel_converted",
    data: { channel_id: "deck" },
    ...loadChannels,
    later: {
      "GET /channels/deck": { ...deck, type: "P" },
      "GET /channels/deck/members/me": buildChannelMember({ channel_id: "deck" }),
    },
    // The event gives just the id, so the new type "P" has to come from asking for the channel
    // again.
    read: ({ channels }) => channels.channels.deck?.type,
    expected: "P",
  },
  {
    event: "channel_deleted",
    data: { channel_id: "deck", team_id: "crew", delete_at: 2 },
    broadcast: { team_id: "crew" },
    ...loadChannels,
    // A deleted channel is expected to stay in the state with its `delete_at`, not to vanish.
    read: ({ channels }) => channels.channels.deck?.delete_at,
    expected: 2,
  },
  {
    event: "channel_member_updated",
    data: {
      channelMember: JSON.stringify(
        buildChannelMember({ channel_id: "deck", notify_props: { mark_unread: "mention" } }),
      ),
    },
    ...loadChannels,
    read: ({ channels }) => channels.myMembers.deck?.notify_props?.mark_unread,
    expected: "mention",
  },
  {
    event: "user_removed",
    data: { channel_id: "deck", user_id: "me" },
    broadcast: { user_id: "me" },
    ...loadChannels,
    // Here the user is the one removed, so the membership itself has to go, though the old list
    // still names it.
    read: ({ channels }) => Object.keys(channels.myMembers),
    expected: [],
  },
  {
    event: "user_removed",
    data: { channel_id: "deck", user_id: "eve" },
    broadcast: { channel_id: "deck" },
    question: getProfilesInChannel("deck"),
    old: { "GET /users?in_channel=deck&page=0&per_page=100&sort=": [buildUser({ id: "eve" })] },
    // With somebody else removed, the user's memberships are not the point but the people known to
    // be in the channel, and the old answer still counts `eve` among them.
    read: ({ users }) => [...(users.profilesInChannel.deck ?? [])],
    expected: [],
  },
  {
    event: "update_team",
    data: { team: JSON.stringify({ ...crew, display_name: "New" }) },
    ...loadTeams,
    read: ({ teams }) => teams.teams.crew?.display_name,
    expected: "New",
  },
  {
    event: "leave_team",
    data: { user_id: "me", team_id: "crew" },
    ...loadMemberships,
    read: ({ teams }) => Object.keys(teams.myMembers),
    expected: [],
  },
  {
    event: "added_to_team",
    data: { user_id: "me", team_id: "cooks" },
    ...loadMemberships,
    later: {
      "GET /users/me/teams/members": ["crew", "cooks"].map((team_id) => buildTeamMember({ team_id })),
    },
    // These keys are not sorted, so `crew` has to come before `cooks`.
    read: ({ teams }) => Object.keys(teams.myMembers),
    expected: ["crew", "cooks"],
  },
  {
    event: "user_updated",
    data: { user: { ...buildUser({ id: "eve" }), nickname: "New", update_at: 2 } },
    question: getProfilesByIds(["eve"]),
    old: { "POST /users/ids": [buildUser({ id: "eve" })] },
    read: ({ users }) => users.profiles.eve?.nickname,
    expected: "New",
  },
  {
    event: "user_updated",
    data: { user: { ...me, update_at: 2 } },
    question: getMe(),
    old: { "GET /users/me": me },
    later: { "GET /users/me": { ...me, nickname: "New", update_at: 2 } },
    // About the user, the event is not enough: "New" is in the second answer to `GET /users/me`
    // and not in the event's data. The first answer to the same request is the old one, held back
    // until the event is handled.
    read: ({ users }) => users.profiles.me?.nickname,
    expected: "New",
  },
  ...["status_change", "member_status_change"].map(
    (event): Row => ({
      event,
      data: { user_id: "eve", status: "dnd" },
      question: getStatusesByIds(["eve"]),
      old: { "POST /users/status/ids": [{ user_id: "eve", status: "online" }] },
      read: ({ users }) => users.statuses.eve,
      expected: "dnd",
    }),
  ),
  {
    event: "typing",
    data: { user_id: "eve" },
    broadcast: { channel_id: "deck" },
    // With no question to race against, the row checks just that the event takes effect.
    read: ({ typing }) => Object.keys(typing.deck ?? {}),
    expected: ["eve"],
  },
  ...["role_added", "role_updated"].map(
    (event): Row => ({
      event,
      data: { role: JSON.stringify({ ...role, permissions: ["new"] }) },
      ...loadRoles,
      read: ({ roles }) => roles.roles.crew_user?.permissions,
      expected: ["new"],
    }),
  ),
  {
    event: "role_removed",
    data: { role: JSON.stringify(role) },
    ...loadRoles,
    read: ({ roles }) => Object.keys(roles.roles),
    expected: [],
  },
  ...[
    { event: "preference_changed", data: { preference: JSON.stringify({ ...flag, value: "false" }) } },
    { event: "preferences_changed", data: { preferences: JSON.stringify([{ ...flag, value: "false" }]) } },
  ].map(
    (event): Row => ({
      ...event,
      ...loadPreferences,
      // One event carries a single preference and the other a list, both as JSON. Either has to
      // replace the "true" of the old answer.
      read: ({ preferences }) => Object.values(preferences.myPreferences).map(({ value }) => value),
      expected: ["false"],
    }),
  ),
  {
    event: "preferences_deleted",
    data: { preferences: JSON.stringify([flag]) },
    ...loadPreferences,
    read: ({ preferences }) => Object.keys(preferences.myPreferences),
    expected: [],
  },
  {
    event: "config_changed",
    data: { config: { SiteName: "New" } },
    question: getClientConfig(),
    old: { "GET /config/client?format=old": { SiteName: "Old" } },
    read: ({ general }) => general.config.SiteName,
    expected: "New",
  },
  {
    event: "outside_mode_change",
    data: { otherUser: "eve", mode: 1 },
    ...loadRules,
    // This event names the person in `otherUser`, the next one in `outside_user_id`; both are read
    // back under that id.
    read: ({ chataccessrules }) => chataccessrules.eve?.mode,
    expected: 1,
  },
  {
    event: "outside_presence_change",
    data: { outside_user_id: "eve", presence: 1 },
    ...loadRules,
    read: ({ chataccessrules }) => chataccessrules.eve?.presence,
    expected: 1,
  },
  {
    event: "plugin_statuses_changed",
    data: {
      plugin_statuses: [
        { plugin_id: "polls", cluster_id: "", version: "1", state: 2, name: "", description: "" },
      ],
    },
    read: ({ admin }) => Object.keys(admin.pluginStatuses),
    expected: ["polls"],
  },
  {
    event: "open_dialog",
    data: { dialog: JSON.stringify({ trigger_id: "t1", url: "/plan", dialog: { title: "Plan" } }) },
    // Only the trigger id is compared, so the rest of the dialog may take any shape in the state.
    read: ({ integrations }) => integrations.dialog,
    expected: expect.objectContaining({ trigger_id: "t1" }),
  },
];

/** It changes nothing in the state. */
const GREETING = "hello";

// The names come from `eventHandlers` itself, so a new handler without a row fails here and is
// listed in the message.
test("each live event that changes the state has its row", () => {
  const tried = new Set([GREETING, ...rows.map(({ event }) => event)]);
  const missing = Object.keys(eventHandlers).filter((event) => !tried.has(event));
  expect(missing, "add a row for each of these to the table above").toEqual([]);
});

/** Holds the first answers back until they are released; what is asked later is answered at once. */
function stubLateServer(old: Row["old"] = {}, later: Row["later"] = {}) {
  // A promise runs its function at once, so `release` is the real one before the server can be
  // asked anything.
  let release = () => {};
  const released = new Promise<void>((resolve) => {
    release = resolve;
  });
  const asked = new Set<string>();
  const toAnswer = (body: unknown) =>
    body === undefined ? { status: 404, body: { status_code: 404 } } : { body };
  stubServer(
    Object.fromEntries(
      Object.keys({ ...old, ...later }).map((request) => [
        request,
        async () => {
          // Counted for each request by itself. With `GET /users/me` in both records, the first
          // call waits and gets the old body, while the second gets the later body at once. This
          // has to be settled before the request is noted as asked and before the wait, during
          // which the second call may come.
          const isFirst = request in old && !asked.has(request);
          asked.add(request);
          // Awaiting `false` holds nothing up, so later calls go straight on.
          await (isFirst && released);
          // An old request that is asked again without an entry in `later` gets a 404.
          return toAnswer((isFirst ? old : later)[request]);
        },
      ]),
    ),
  );
  return release;
}

/**
 * Gives a new store with the user, the selected team and a config, but nothing yet of channels,
 * posts or memberships. The server version is set on the shared client, not in the store.
 */
function openTeam() {
  const store = createTestStore();
  Vadivi4.serverVersion = "5.20.0";
  store.dispatch({ type: "RECEIVED_ME", data: me });
  store.dispatch({ type: "SELECT_TEAM", data: "crew" });
  const data = { TimeBetweenUserTypingUpdatesMilliseconds: "5000" };
  store.dispatch({ type: "CLIENT_CONFIG_RECEIVED", data });
  return store;
}

// Has two stages. First the old answers come without any event and must not match `expected`,
// which shows that the row can fail. Then the race is run twice: in that same store, which already
// holds the old data, and in an empty one, where the event meets nothing to change.
test.each(rows)("$event is not undone by an answer that was asked for before", async (row) => {
  const { event, data, broadcast = {}, old, later, read, expected } = row;
  const question = row.question ?? (async () => ({ data: true }));
  const store = openTeam();
  // Released at once, so the old answers are not held back in this stage.
  stubLateServer(old)();
  await store.dispatch(question);
  expect(read(store.getState().entities)).not.toEqual(expected);

  // Whether or not anything is held of it before.
  for (const { dispatch, getState } of [store, openTeam()]) {
    // A new stub starts with nothing asked, so the old answers are held back anew for each store.
    const answer = stubLateServer(old, later);
    // Not awaited yet: the request has to be on its way before the event, and its answer comes
    // only after `answer()` below, so waiting here would never end.
    const asked = dispatch(question);
    await dispatch(handleEvent({ seq: 1, event, data, broadcast }));
    answer();
    await asked;
    const compare = () => expect(read(getState().entities)).toEqual(expected);
    // Without `later` the state has to be right by now. With it, requests that the event set off
    // may still be running, so the comparison is repeated until it holds or time runs out.
    await (later ? vi.waitFor(compare) : compare());
  }
});

test.each([
  ["pin", "unpin", pinPost, unpinPost, []],
  ["unpin", "pin", unpinPost, pinPost, ["p1"]],
])("a late answer to %s does not undo %s", async (first, _second, change, changeBack, expected) => {
  const { dispatch, getState } = openTeam();
  // The post starts out as the opposite of the first change: pinned if it is to be unpinned first,
  // otherwise not.
  dispatch({ type: "RECEIVED_POST", data: { ...post, is_pinned: first === "unpin" } });
  // The first change is held back and the second answered at once, so their answers arrive in
  // reverse order.
  const answer = stubLateServer({ [`POST /posts/p1/${first}`]: {} }, { [`POST /posts/p1/${_second}`]: {} });
  const asked = dispatch(change("p1"));
  await dispatch(changeBack("p1"));
  answer();
  await asked;
  const { posts, search } = getState().entities;
  // The flag of the post and the channel's list have to agree on the last change: `[false, []]`
  // after pin and unpin, `[true, ["p1"]]` after unpin and pin.
  expect([posts.posts.p1?.is_pinned, search.pinned.deck]).toEqual([expected.length > 0, expected]);
});
