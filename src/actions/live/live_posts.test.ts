/*
 * Posts messages on a test server and checks what the app's store makes of the resulting events:
 * unread counts, threads, typing notices and conversations that come back. One session is started
 * at the top and shared by all the tests. Most of them go through `hear`, which lets the server
 * announce a real post and hands that event to the store; the last two build their events by hand.
 * Requests that the server has received show whether it was told that a channel was read.
 */
import { expect, test, vi } from "vitest";

import { handleSelectChannel } from "@/actions/channels/channel_view";
import { getChannel } from "@/actions/channels/channels";
import { toggleDMChannel } from "@/actions/channels/conversation_visibility";
import { handleEvent } from "@/actions/live/live_events";
import { getUserIdFromChannelName } from "@/model/channels/channel_utils";
import { getVisibleTeammate } from "@/selectors/preferences";
import { startTestTeam } from "@/testing/test_team";
import { DEMO_USER } from "../../../server/seed/demo";

const session = await startTestTeam();

/**
 * The argument list of `postAs` as a tuple, so that a table row can hold a whole post and spread
 * it into the call.
 */
type Post = Parameters<typeof session.server.postAs>;

/** Somebody posts, and the app hears of it. */
async function hear(...post: Post): Promise<void> {
  // A second connection of the same user catches the event. It has to stand before the post is
  // made, or the announcement would go by unheard.
  const phone = await session.meet(DEMO_USER);
  await phone.connect();
  await session.server.postAs(...post);
  await session.store.dispatch(handleEvent(await phone.hear("posted")));
}

/**
 * Gives unread posts and mentions as a pair: a total of 12 with 10 read and one mention gives [2,
 * 1]. Without a membership nothing counts as read, so the whole total is unread.
 */
const getUnread = (name: string) => {
  const { id, total_msg_count } = session.getChannel(name);
  const member = session.entities.channels.myMembers[id];
  return [total_msg_count - (member?.msg_count ?? 0), member?.mention_count ?? 0];
};

const OTHER = "tomasokafor";
const BY_WEBHOOK = { props: { from_webhook: "true" } };

// The last pair is what the post adds to posts and mentions. The integration's post counts
// although it bears the user's own id, since a webhook's post isn't taken as the user's writing.
test.each<[string, Post, [number, number]]>([
  ["somebody's post", [OTHER, "design", "Ahoy"], [1, 0]],
  ["a mention", [OTHER, "design", `@${DEMO_USER} ahoy`], [1, 1]],
  ["a notice of somebody's coming", [OTHER, "design", "came", { type: "system_join_channel" }], [0, 0]],
  ["what the server tells the user alone", [OTHER, "design", "psst", { type: "system_ephemeral" }], [0, 0]],
  ["an integration's post in the user's name", [DEMO_USER, "design", "Ahoy", BY_WEBHOOK], [1, 0]],
])("%s adds to what is unread", async (_what, post, added) => {
  // Another channel is put on screen, so that the user isn't looking at the one that gets the
  // post.
  await session.store.dispatch(handleSelectChannel(session.getChannel("general").id));
  const before = getUnread("design");
  await hear(...post);
  // Only the difference matters, as the channel may have unread posts already: [3, 1] before and
  // [4, 2] after give [1, 1].
  expect(getUnread("design").map((count, index) => count - (before[index] ?? 0))).toEqual(added);
});

// The number says how often the server must be told of the reading after the post. For the user's
// own post that is 0, because the server knows by itself that the writer has read.
test.each<[string, Post, number]>([
  ["a post in the channel on screen", [OTHER, "general", `@${DEMO_USER} ahoy`], 1],
  ["the user's post from another device", [DEMO_USER, "design", "Ahoy"], 0],
])("%s leaves nothing unread", async (_what, post, toldServer) => {
  const reading = { path: "/channels/members/me/view" };
  session.store.dispatch({ type: "WEBSOCKET_SUCCESS", timestamp: 1000 });
  await session.store.dispatch(handleSelectChannel(session.getChannel("general").id));
  // Opening the channel reports a reading too. Waiting for that request first keeps it apart from
  // the one that the post may cause.
  await vi.waitFor(async () => expect(await session.server.requests(reading)).toHaveLength(1));
  await hear(...post);
  expect(getUnread(post[1])).toEqual([0, 0]);
  // The server has counted the post.
  await session.run(getChannel(session.getChannel(post[1]).id));
  // The channel now comes with the server's total. Had the app not counted the post as read as
  // well, that total would be one ahead and the post would turn up as unread.
  expect(getUnread(post[1])).toEqual([0, 0]);
  await vi.waitFor(async () => expect(await session.server.requests(reading)).toHaveLength(1 + toldServer));
});

test("what the user writes in another team on another device leaves nothing unread in it", async () => {
  const getTeamUnread = () =>
    Object.entries(session.entities.teams.myMembers).find(([id]) => id !== session.getTeamId())?.[1]
      .msg_count;
  // A count of 0 passes here, as only a missing one fails. Otherwise the comparison below could
  // hold between two undefined values.
  const unread = getTeamUnread() ?? expect.fail("The other team is unknown.");
  await hear(DEMO_USER, "provisions", "Ahoy");
  expect(getTeamUnread()).toBe(unread);
});

test("nobody has read what comes, or is opened, while the app is in the background", async () => {
  vi.stubGlobal("document", { visibilityState: "hidden" });
  const [unread = 0] = getUnread("general");
  await session.store.dispatch(handleSelectChannel(session.getChannel("general").id));
  await hear(OTHER, "general", "Ahoy");
  // The real globals are back before the checks, so a failed check doesn't leave the document
  // hidden for later tests.
  vi.unstubAllGlobals();
  expect(getUnread("general")[0]).toBe(unread + 1);
  expect(await session.server.requests({ path: "/channels/members/me/view" })).toEqual([]);
});

test("a reply brings its thread along and ends the notice that its author is typing", async () => {
  const { id } = session.getChannel("design");
  // The root and the first reply are posted without `hear`, so the store gets no event for them
  // and has to fetch the thread when the second reply comes.
  const root = await session.server.postAs(OTHER, "design", "Who comes?");
  await session.server.postAs("hanakubik", "design", "I do", { root_id: root.id });
  // The id joins channel and root in the way the arriving reply does to end the notice; with any
  // other id the notice would stay.
  const typing = { id: id + root.id, userId: root.user_id, now: Date.now() };
  session.store.dispatch({ type: "typing", data: typing });
  expect(session.entities.typing).not.toEqual({});
  await hear(OTHER, "design", "Good", { root_id: root.id });
  expect(session.entities.typing).toEqual({});
  // The thread is fetched without being awaited, hence the polling. The two are the replies; the
  // root is checked by itself below.
  await vi.waitFor(() => expect(session.entities.posts.postsInThread[root.id]).toHaveLength(2));
  expect(session.entities.posts.posts[root.id]?.message).toBe("Who comes?");
});

test("a closed conversation is back when somebody writes in it", async () => {
  const { users, channels } = session.entities;
  const direct = Object.values(channels.channels).find(({ type }) => type === "D") ?? expect.fail("none");
  const otherId = getUserIdFromChannelName(users.currentUserId, direct.name);
  await session.run(toggleDMChannel(otherId, "false", direct.id));
  await hear(OTHER, direct.id, "Ahoy");
  expect(getVisibleTeammate(session.store.getState())).toContain(otherId);
});

test.each(["<html>", "null", undefined])("an event with the post %s costs only itself", async (post) => {
  const { posts } = session.entities;
  await session.store.dispatch(handleEvent({ seq: 1, event: "posted", data: { post }, broadcast: {} }));
  // Compares identity, not content: the posts must be the very same object, so not even an equal
  // copy may have replaced them.
  expect(session.entities.posts).toBe(posts);
});

test("what the system says in nobody's name is there, and the server isn't asked about nobody", async () => {
  const channel_id = session.getChannel("general").id;
  const notice = { id: "notice", channel_id, user_id: "", type: "system_ephemeral", message: "Not here" };
  const data = { post: JSON.stringify(notice) };
  await session.store.dispatch(handleEvent({ seq: 1, event: "ephemeral_message", data, broadcast: {} }));
  expect(session.entities.posts.posts.notice?.message).toBe("Not here");
  // An empty author id differs from the user's own, so a plain comparison would take nobody for
  // another person and give them a status.
  expect(session.entities.users.statuses[""]).toBeUndefined();
  expect(await session.server.requests({ path: "/users/ids" })).toEqual([]);
});
