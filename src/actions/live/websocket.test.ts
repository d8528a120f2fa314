/*
 * Tests the live connection end to end, with a real store and a test server. A second client,
 * "other", acts as somebody else, and the checks poll the store until it shows what was done. Some
 * tests stay connected and follow the events. Others close the connection, change something at the
 * server and connect again: close(true) makes the next connection run doReconnect, a plain close()
 * makes it run doFirstConnect. Each test begins connected, with "engineering" open, and ends with
 * a close.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";

import { handleSelectChannel } from "@/actions/channels/channel_view";
import { whenAnswered } from "@/actions/late_answers";
import { close, init, userTyping } from "@/actions/live/websocket";
import { updateMe } from "@/actions/people/account";
import { getStatusesByIds, showPresence } from "@/actions/people/presence";
import { getMe } from "@/actions/people/users";
import { getPosts } from "@/actions/posts/received_posts";
import { AppEventEmitter } from "@/model/app_event_emitter";
import type { PostRecord } from "@/model/types/posts";
import type { RoleRecord } from "@/model/types/roles";
import { getCurrentChannelId } from "@/selectors/common";
import { getPostIdsInChannel } from "@/selectors/posts";
import { getMyTeams } from "@/selectors/teams";
import { GeneralTypes } from "@/state/action_types/general";
import { RoleTypes } from "@/state/action_types/roles";
import { TeamTypes } from "@/state/action_types/teams";
import { UserTypes } from "@/state/action_types/users";
import { buildUser } from "@/state/seed_state";
import { startTestTeam } from "@/testing/test_team";
import { getUser } from "@/unused/actions/people";
import type { TestClient } from "../../../server/test_client";

// The browser's, which is looked up when the modules are loaded.
await vi.hoisted(async () => vi.stubGlobal("WebSocket", (await import("ws")).WebSocket));

const session = await startTestTeam();

/** The administrator, who may do anything. */
let other: TestClient;
/**
 * Pairs of event name and value in the order they came, begun anew before each test.
 */
let emitted: unknown[][];

const EMITTED = [
  "switch_to_default_channel",
  "leave_team",
  "server_version_changed",
  "config_changed",
] as const;
/**
 * The functions are kept with their event names because afterEach has to hand the very same ones
 * to off.
 */
const listeners = EMITTED.map((event) => [event, (value?: unknown) => emitted.push([event, value])] as const);

const connect = () => session.store.dispatch(init());
/**
 * Takes a function and not a value, so that each try reads the state afresh. It gives up after
 * three seconds.
 */
const untilEqual = (read: () => unknown, expected: unknown) =>
  vi.waitFor(() => expect(read()).toEqual(expected), 3000);
const open = async (channelId: string) => {
  await session.store.dispatch(handleSelectChannel(channelId));
  await session.run(getPosts(channelId));
};
/**
 * The ids come newest first. A channel without known posts leads to the key "", and so to
 * undefined.
 */
const getNewest = (channelId: string): PostRecord | undefined =>
  session.entities.posts.posts[getPostIdsInChannel(session.store.getState(), channelId)?.[0] ?? ""];

// The channel is opened before connecting, so that its posts are loaded when the first events
// arrive. The promise of connect tells only that the socket is open, hence the wait for the state
// to say so too.
beforeEach(async () => {
  emitted = [];
  for (const [event, listener] of listeners) {
    AppEventEmitter.on(event, listener);
  }
  other = await session.meet();
  await open(session.getChannel("engineering").id);
  await connect();
  await untilEqual(() => session.store.getState().websocket.connected, true);
});
afterEach(async () => {
  for (const [event, listener] of listeners) {
    AppEventEmitter.off(event, listener);
  }
  await session.store.dispatch(close());
});

// Each change is awaited before the next is made, as a later one could otherwise hide that an
// earlier one never arrived.
test("what others write, change and delete is here at once", async () => {
  const { id: channel_id } = session.getChannel("engineering");
  const { body: post } = await other.send<PostRecord>("POST", "/posts", { channel_id, message: "New" });
  await untilEqual(() => getNewest(channel_id)?.message, "New");

  await other.send("PUT", `/posts/${post.id}/patch`, { message: "Newer" });
  await untilEqual(() => getNewest(channel_id)?.message, "Newer");

  const reaction = { user_id: other.userId, post_id: post.id, emoji_name: "lighthouse" };
  await other.send("POST", "/reactions", reaction);
  const readReactions = () => Object.values(session.entities.posts.reactions[post.id] ?? {});
  await untilEqual(readReactions, [expect.objectContaining(reaction)]);
  await other.send("DELETE", `/users/me/posts/${post.id}/reactions/lighthouse`);
  await untilEqual(readReactions, []);

  await other.send("DELETE", `/posts/${post.id}`);
  await untilEqual(() => getNewest(channel_id)?.state, "DELETED");
});

test("an event that can't be understood costs only itself", async () => {
  const { id } = session.getChannel("engineering");
  // The data fails in different ways: "{" isn't JSON at all, while "null" and "3" can be parsed
  // but hold no reaction and no list.
  for (const event of ["posted", "post_edited", "reaction_added", "preferences_changed", "role_updated"]) {
    await session.server.pushEvent({ event, data: { post: "{", reaction: "null", preferences: "3" } });
  }
  // Every plain object inherits a member of this name, so a handler looked up carelessly by event
  // name would be found where there is none.
  await session.server.pushEvent({ event: "constructor", data: {} });
  // A good event after the bad ones shows that the connection still delivers.
  await session.server.postAs("tomasokafor", "engineering", "Still there");
  await untilEqual(() => getNewest(id)?.message, "Still there");
  expect(session.store.getState().websocket.connected).toBe(true);
});

test("the list of channels follows what happens to them", async () => {
  const { id } = session.getChannel("engineering");
  const userId = session.entities.users.currentUserId;
  const readMembership = () => session.entities.channels.myMembers[id]?.channel_id;

  await other.send("PUT", `/channels/${id}/patch`, { header: "Quiet, please" });
  await untilEqual(() => session.getChannel("engineering").header, "Quiet, please");

  await other.send("DELETE", `/channels/${id}/members/${userId}`);
  await untilEqual(readMembership, undefined);
  expect(emitted).toContainEqual(["switch_to_default_channel", session.getTeamId()]);
  // The first request for the channel fails, so the membership has to come back in spite of that.
  await session.server.failNext({ method: "GET", path: `/channels/${id}` });
  await other.send("POST", `/channels/${id}/members`, { user_id: userId });
  await untilEqual(readMembership, id);

  // Deleting the channel on screen must also move the user on, here to "general".
  await other.send("DELETE", `/channels/${id}`);
  await untilEqual(() => getCurrentChannelId(session.store.getState()), session.getChannel("general").id);
});

test("a team that the user is taken into can be used at once", async () => {
  // Both are taken before the team is left, so that the roles of that time can serve as the
  // expected value.
  const { teams, myMembers } = session.entities.teams;
  const team = Object.values(teams).find(({ id }) => id !== session.getTeamId()) ?? expect.fail("no team");
  // The user leaves in the store alone. The server still counts them as a member, and so can
  // answer when the event makes the app ask.
  session.store.dispatch({ type: "LEAVE_TEAM", data: team });
  await session.server.pushEvent({ event: "added_to_team", data: { team_id: team.id } });
  await untilEqual(() => session.entities.teams.myMembers[team.id]?.roles, myMembers[team.id]?.roles);
});

test("people are shown as they are now", async () => {
  const { id: channel_id } = session.getChannel("engineering");
  await other.connect();
  await other.send("PUT", "/users/me/patch", { nickname: "Tom" });
  await untilEqual(() => session.entities.users.profiles[other.userId]?.nickname, "Tom");
  await other.send("PUT", "/users/me/status", { user_id: other.userId, status: "dnd" });
  await untilEqual(() => session.entities.users.statuses[other.userId], "dnd");

  // Set to 100 ms to keep the test short. The config event has to arrive before anybody types, as
  // the new interval counts from then on.
  await session.server.setConfig({ TimeBetweenUserTypingUpdatesMilliseconds: "100" });
  await untilEqual(() => emitted[0]?.[0], "config_changed");
  other.tell("user_typing", { channel_id, parent_id: "p1" });
  // Who is typing is kept by channel id and thread id joined together, here with "p1" at the end.
  const readTyping = () => Object.keys(session.entities.typing[`${channel_id}p1`] ?? {});
  await untilEqual(readTyping, [other.userId]);
  // Nobody reports that the typing has stopped; the entry has to go by itself.
  await untilEqual(readTyping, []);
});

test.each([
  ["a first connection", false],
  ["a new connection", true],
])("after %s nobody is as present as they were before the break", async (_which, reconnects) => {
  // They have no conversation of two with the user.
  const jonas = await session.meet("jonashallberg");
  const setStatus = (status: string) =>
    jonas.send("PUT", "/users/me/status", { user_id: jonas.userId, status });
  await setStatus("online");
  await session.run(getStatusesByIds([jonas.userId]));
  // Marks Jonas as shown on screen until hide is called. Without a shared conversation, this is
  // what gives the app a reason to ask for his status.
  const hide = session.store.dispatch(showPresence(jonas.userId));
  await session.store.dispatch(close(reconnects));
  // Changed while the connection is closed, so no event can tell of it and the new connection has
  // to ask.
  await setStatus("dnd");
  connect();
  await untilEqual(() => session.entities.users.statuses[jonas.userId], "dnd");
  hide();
});

test.each([
  ["a first connection", false],
  ["a new connection", true],
])("%s brings what the user may do by now", async (_which, reconnects) => {
  // The role has to be loaded before it can be kept for comparison.
  await vi.waitFor(() => expect(session.entities.roles.roles.team_user).toBeDefined());
  const role = session.entities.roles.roles.team_user as RoleRecord;
  await session.store.dispatch(close(reconnects));
  // Robs the stored role of its permissions. It can equal the kept one again only if the
  // connection fetches it anew.
  session.store.dispatch({ type: RoleTypes.RECEIVED_ROLE, data: { ...role, permissions: [] } });
  connect();
  await untilEqual(() => session.entities.roles.roles.team_user, role);
});

test("what the user does on another device counts here, too", async () => {
  const { id } = session.getChannel("releases");
  const post = await session.server.postAs("tomasokafor", "releases", "Read me");
  // Unread is what the channel holds less what the user has read: 12 messages with 11 read leave
  // 1.
  const readUnread = () => {
    const { channels, myMembers } = session.entities.channels;
    return (channels[id]?.total_msg_count ?? 0) - (myMembers[id]?.msg_count ?? 0);
  };
  await vi.waitFor(() => expect(readUnread()).toBeGreaterThan(0));
  // A second client for the same user, whose actions reach the store only by way of the server.
  const device = await session.meet("maralindqvist");
  await device.send("POST", "/channels/members/me/view", { channel_id: id, prev_channel_id: "" });
  await untilEqual(readUnread, 0);

  const flag = { user_id: device.userId, category: "flagged_post", name: post.id, value: "true" };
  await device.send("PUT", "/users/me/preferences", [flag]);
  await untilEqual(() => session.entities.preferences.myPreferences[`flagged_post--${post.id}`], flag);
  // The flagged message has to be there too, not just the preference that names it.
  await untilEqual(() => session.entities.posts.posts[post.id]?.message, "Read me");
});

test("a new connection makes up for what was missed", async () => {
  const { id } = session.getChannel("engineering");
  const kept = await session.server.postAs("tomasokafor", "engineering", "Soon gone");
  await untilEqual(() => getNewest(id)?.id, kept.id);

  // From here on the deletion and the new message happen unheard.
  await session.store.dispatch(close(true));
  await other.send("DELETE", `/posts/${kept.id}`);
  await session.server.postAs("tomasokafor", "engineering", "Missed");
  connect();
  await untilEqual(() => getNewest(id)?.message, "Missed");
  // The new message alone wouldn't prove enough: posts already in the store must learn of their
  // deletion as well.
  expect(session.entities.posts.posts[kept.id]?.state).toBe("DELETED");

  await session.store.dispatch(close(true));
  await other.send("DELETE", `/channels/${id}/members/${session.entities.users.currentUserId}`);
  connect();
  // Compares the whole list, so one switch is expected and no other event during the entire test.
  await untilEqual(() => emitted, [["switch_to_default_channel", session.getTeamId()]]);
});

test("a team that the user was taken into unheard is there with the next connection", async () => {
  const readIds = () => getMyTeams(session.store.getState()).map(({ id }) => id);
  const ids = readIds();
  const id = ids.find((each) => each !== session.getTeamId()) ?? expect.fail("no team");
  await session.store.dispatch(close(true));
  // Removes the team from the store only; at the server the user remains a member, as if just
  // taken in.
  session.store.dispatch({ type: TeamTypes.RECEIVED_TEAM_DELETED, data: { id } });
  connect();
  // Both lists are sorted because the order of the teams doesn't matter here.
  await untilEqual(() => readIds().sort(), ids.sort());
});

test("what came unheard into the channel on screen is read, for the server as well", async () => {
  const { id } = session.getChannel("engineering");
  const device = await session.meet("maralindqvist");
  await session.store.dispatch(close(true));
  await session.server.postAs("tomasokafor", "engineering", "Missed");
  // Asks the server through the other device, since the store's own count wouldn't show whether
  // the server was told.
  const readCount = async () =>
    (await device.send<{ msg_count: number }>("GET", `/channels/${id}/members/me`)).body.msg_count;
  // Read after the message was posted but before connecting, so the rise by one can come only from
  // reading it.
  const count = await readCount();
  connect();
  await vi.waitFor(async () => expect(await readCount()).toBe(count + 1));
  expect(session.entities.channels.myMembers[id]?.msg_count).toBe(count + 1);
});

// Preferences, the user's own profile and the config are changed during the break, and each must
// be fetched by the new connection.
test("a new connection tells what was changed at the server, and by the user on another device", async () => {
  const device = await session.meet("maralindqvist");
  await session.store.dispatch(close(true));
  const favorite = { user_id: device.userId, category: "favorite_channel", name: "c1", value: "true" };
  await device.send("PUT", "/users/me/preferences", [favorite]);
  await device.send("PUT", "/users/me/patch", { nickname: "Mara" });
  await session.server.setConfig({ EnableFileAttachments: "false" });
  connect();
  await untilEqual(() => session.entities.preferences.myPreferences["favorite_channel--c1"], favorite);
  await untilEqual(() => session.entities.users.profiles[device.userId]?.nickname, "Mara");
  await untilEqual(() => session.entities.general.config.EnableFileAttachments, "false");
});

test.each([
  ["right", 0],
  ["fast", 3_600_000],
])("with a clock that is %s, whoever has changed unheard is shown as they are now", async (_clock, error) => {
  // Loads the profile first: what is tested is the refresh of somebody already known.
  await session.run(getUser(other.userId));
  // A profile without a date must not spoil the time from which changes are asked for. If NaN got
  // into the query, the maximum below would be NaN and fail the check.
  const undated = buildUser({ id: "undated", update_at: undefined });
  session.store.dispatch({ type: UserTypes.RECEIVED_PROFILE, data: undated });
  const connectedAt = Date.now();
  await session.store.dispatch(close(true));
  // Records a connection at the time that the device's clock would give. An error of 3,600,000 ms
  // puts it one hour ahead of the real time.
  session.store.dispatch({ type: GeneralTypes.WEBSOCKET_SUCCESS, timestamp: connectedAt + error });
  await session.store.dispatch(close(true));
  await other.send("PUT", "/users/me/patch", { nickname: "Tommy" });
  // Something newer is known already.
  await session.run(updateMe({ position: "Pilot" }));
  // The server may stumble at first.
  await session.server.failNext({ path: "/users/ids", times: 1 });
  connect();
  await untilEqual(() => session.entities.users.profiles[other.userId]?.nickname, "Tommy");
  // The connection may have died at any time since it began.
  const requests = await session.server.requests({ path: "/users/ids" });
  // Requests without "since" count as 0, so at least one has to carry a real time to pass the next
  // check.
  const latest = Math.max(...requests.map(({ query }) => Number(query.since ?? 0)));
  expect(latest).toBeGreaterThan(0);
  // With the fast clock, the recorded time taken as it stands would lie an hour after connectedAt
  // and break this limit.
  expect(latest).toBeLessThanOrEqual(connectedAt);
});

test.each([
  ["before the first connection", false],
  ["between two connections", true],
])("what was written %s is counted, even if the server stumbles at first", async (_when, reconnects) => {
  const { id } = session.getChannel("releases");
  const readCount = () => session.getChannel("releases").total_msg_count;
  // Read before the break, so that the expected count doesn't depend on what the test team starts
  // with.
  const count = readCount();
  await session.store.dispatch(close(reconnects));
  await session.server.postAs("tomasokafor", "releases", "Missed");
  // Two failures in a row, so a single further try isn't enough if the same request meets both.
  await session.server.failNext({ path: "/users/me/teams/*/channels*", times: 2 });
  connect();
  // Exactly one more: the repeated requests must not count the message twice.
  await untilEqual(readCount, count + 1);
  // The channel isn't open, so the message has to stay unread for the user.
  expect(session.entities.channels.myMembers[id]?.msg_count).toBeLessThan(readCount());
});

test("an expired session signs out, and nothing more of it reaches the next user", async () => {
  const { id } = session.getChannel("engineering");
  // Holds the answer back for 300 ms, so that it is still under way when the session ends.
  await session.server.delayNext({ path: "/channels/*/posts" }, 300);
  const late = session.store.dispatch(getPosts(id));
  await session.server.expireSessions();
  // The refused request is what brings the end of the session to light; nothing in the store would
  // change before it.
  await session.store.dispatch(getMe());
  expect(session.entities.users.currentUserId).toBe("");
  // The next user may sign in only when the old state is gone.
  await session.store.whenPurged();

  await session.signIn("inesduarte");
  await connect();
  // Addressed to the former user alone. It would show up under "x" if the old connection still fed
  // the store.
  await session.server.pushEvent({ event: "status_change", data: { user_id: "x", status: "dnd" } }, [
    "maralindqvist",
  ]);
  await session.server.postAs("tomasokafor", "general", "Welcome, Ines");
  await vi.waitFor(() => expect(Object.keys(session.entities.posts.posts)).toHaveLength(1));
  // The late request has to end with an error instead of handing its posts to the new user.
  expect(await late).toMatchObject({ error: expect.any(Error) });
  // Counted again because the late answer has only now been settled; the one post is the welcome.
  expect(Object.keys(session.entities.posts.posts)).toHaveLength(1);
  expect(session.entities.users.statuses.x).toBeUndefined();
});

test("a session that ended while nobody was connected signs out", async () => {
  await session.store.dispatch(close(true));
  // Whatever is still being loaded would learn of it first.
  await whenAnswered();
  await session.server.expireSessions();
  await connect();
  // The server closes a connection that it knows nobody of.
  await session.server.dropSockets();
  await untilEqual(() => session.entities.users.currentUserId, "");
  await session.store.whenPurged();
});

test("the others hear that the user types, but not at each key", async () => {
  const { id } = session.getChannel("engineering");
  await other.connect();
  // Three calls within a moment, far closer together than the configured interval, so only the
  // first is due.
  for (let key = 0; key < 3; key += 1) {
    await session.store.dispatch(userTyping(id, ""));
  }
  // Waiting for the one that was sent also gives any surplus ones a chance to arrive before the
  // list is checked.
  await other.hear("typing");
  expect(other.events.filter(({ event }) => event === "typing")).toEqual([]);
});
