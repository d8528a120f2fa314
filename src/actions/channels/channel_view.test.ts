/*
 * These tests drive the channel actions through a real store against a test server and check what
 * the user would see: which channel is open, which posts it shows and what counts as read.
 * Switching returns before the posts have come, so the tests either wait for the store to settle
 * or act in the gap on purpose. Delayed and failing requests set up the races. A second session of
 * the same user shows what the server holds, apart from this client's store.
 */
import { expect, test, vi } from "vitest";

import { selectChannel } from "@/actions/channels/channel_changes";
import * as actions from "@/actions/channels/channel_view";
import { enterChannelByName, visitChannel } from "@/actions/channels/channel_visits";
import { fetchMyChannelsAndMembers } from "@/actions/channels/channels";
import { addObstacle } from "@/actions/channels/sight";
import { whenAnswered } from "@/actions/late_answers";
import { handleNewPost } from "@/actions/live/live_posts";
import { doReconnect } from "@/actions/live/missed_events";
import { loadPostsIfNecessaryWithRetry } from "@/actions/posts/channel_posts";
import { increasePostVisibility } from "@/actions/posts/older_posts";
import { createPost } from "@/actions/posts/posts";
import type { ChannelMemberRecord, ChannelRecord } from "@/model/types/channels";
import { getPostIdsInChannel } from "@/selectors/posts";
import { ChannelTypes } from "@/state/action_types/channels";
import { GeneralTypes } from "@/state/action_types/general";
import type { Operation } from "@/state/types/actions";
import { startTestTeam } from "@/testing/test_team";
import { DEMO_USER } from "../../../server/seed/demo";

const session = await startTestTeam();

const run = (operation: Operation<unknown>) => session.store.dispatch(operation);
/**
 * State is replaced on change, so these are functions that read it afresh; a value kept from an
 * earlier call shows how things were then.
 */
const getView = () => session.store.getState().views.channel;
const getCurrent = () => session.entities.channels.currentChannelId;
/**
 * The newest post comes first. Ids whose post isn't held are left out, and a channel with no list
 * yet gives an empty array.
 */
const getShown = (channelId = getCurrent()) =>
  (getPostIdsInChannel(session.store.getState(), channelId) ?? []).flatMap(
    (id) => session.entities.posts.posts[id] ?? [],
  );

/** Switches, and waits until the posts are there. */
async function open(name: string): Promise<string> {
  const { id } = session.getChannel(name);
  // A channel opened before already has a load time, so waiting for it merely to be defined would
  // end at once. The time from before the switch is compared instead.
  const loads = getView().lastGetPosts[id];
  run(actions.handleSelectChannel(id));
  await vi.waitFor(() => expect(getView().lastGetPosts[id]).not.toBe(loads));
  return id;
}

test("a channel can be read back to its first post", async () => {
  const id = await open("harbour-log");
  expect(getView()).toMatchObject({ postVisibility: { [id]: 15 } });
  // Asks for what lies before the oldest visible post. With 15 visible that is the post at index
  // 14, and its id goes along as the point to read on from.
  const readOn = () =>
    run(increasePostVisibility(id, getShown()[(getView().postVisibility[id] ?? 0) - 1]?.id));
  // The loop ends at the first falsy result, so it relies on the operation answering truthily for
  // as long as there is more to read.
  while (await readOn()) {}
  const times = getShown().map((post) => post.create_at);
  // As many posts as the channel counts, in falling order of time, means that the pages joined up
  // without a gap or a repeat.
  expect(times).toHaveLength(session.getChannel("harbour-log").total_msg_count);
  expect(times).toEqual(times.toSorted((a, b) => b - a));
  expect(getView().firstPostIds[id]).toBe(getShown().at(-1)?.id);
});

test("a channel that is chosen once more keeps its line of new posts", async () => {
  const id = await open("engineering");
  const seenBefore = getView().lastChannelViewTime[id];
  // Rules out that the last check merely compares undefined with undefined.
  expect(seenBefore).toBeGreaterThan(0);
  // The channel is first among those last seen in the team, so it is selected again. Being current
  // and having a view time already, it gets no new SELECT_CHANNEL_WITH_MEMBER, which would move
  // the line.
  run(actions.selectInitialChannel(session.getTeamId()));
  expect(getView().lastChannelViewTime[id]).toBe(seenBefore);
});

// In both cases one post newer than the 70 missed ones is in the client before the channel is
// opened. A load that asked only for what follows the newest held post would leave a hole below
// it.
test.each([
  [
    "while the live connection was down",
    async () => {
      session.store.dispatch({ type: GeneralTypes.WEBSOCKET_SUCCESS, timestamp: Date.now() });
      const post = await session.server.postAs("tomasokafor", "general", "live again");
      session.store.dispatch(handleNewPost(post, {}));
    },
    "live again",
  ],
  [
    "before a message that could not be sent",
    async () => {
      session.device.setOnline(false);
      await session.run(createPost({ channel_id: session.getChannel("general").id, message: "unsent" }));
    },
    "unsent",
  ],
])("nothing is missing of what was written %s", async (_when, happen, last) => {
  await open("general");
  const before = getShown();
  await open("engineering");
  // None of these is handed to the client, and they are far more than the 15 posts that are
  // visible at first.
  const missed = Array.from({ length: 70 }, (_, index) => `missed ${index}`);
  let newest = 0;
  for (const message of missed) {
    newest = (await session.server.postAs("tomasokafor", "general", message)).create_at;
  }
  // Posts written at the same moment get times one after the other, which may lie ahead of the clock.
  await vi.waitFor(() => expect(Date.now()).toBeGreaterThan(newest));
  await happen();
  await open("general");
  await vi.waitFor(() => expect(getShown()).toHaveLength(before.length + missed.length + 1));
  const messages = getShown().map(({ message }) => message);
  // From the top: the post that came last, then missed 69 down to missed 0, then what was there
  // before.
  expect(messages).toEqual([last, ...missed.toReversed(), ...before.map(({ message }) => message)]);
});

// The last column is what the server should still count as unread. With one unheard message it is
// 2, since "Now?" may not be reported as read either while "And now?" is unseen.
test.each([
  ["hears of it, though the user has left by then", [], 0],
  ["does not while there is more that nobody has seen", ["And now?"], 2],
])(
  "what is held of a channel is read as soon as it is open, and the server %s",
  async (_what, missed, unread) => {
    session.store.dispatch({ type: GeneralTypes.WEBSOCKET_SUCCESS, timestamp: Date.now() });
    const { id } = session.getChannel("general");
    const show = (name: string) => run(actions.handleSelectChannel(session.getChannel(name).id));
    // Unread is the channel's total less what the member has read; without a membership nothing
    // counts as read.
    const countUnread = () =>
      session.getChannel("general").total_msg_count -
      (session.entities.channels.myMembers[id]?.msg_count ?? 0);
    show("general");
    await vi.waitFor(() => expect(countUnread()).toBe(0));
    show("engineering");
    const author = "tomasokafor";
    session.store.dispatch(handleNewPost(await session.server.postAs(author, "general", "Now?"), {}));
    expect(countUnread()).toBe(1);
    // These are written on the server but not dispatched here, so the client's own count stays at
    // 1.
    for (const message of missed) {
      await session.server.postAs(author, "general", message);
    }

    // The delay lets the user leave for the other channel before the posts have come.
    await session.server.delayNext({ path: `/channels/${id}/posts` }, 100);
    show("general");
    // No waiting here: the switch itself reads the held posts before it returns.
    expect(countUnread()).toBe(0);
    show("engineering");
    const phone = await session.meet(DEMO_USER);
    const countOnPhone = async () => {
      const channel = await phone.get<ChannelRecord>(`/channels/${id}`);
      const member = await phone.get<ChannelMemberRecord>(`/channels/${id}/members/me`);
      return channel.total_msg_count - member.msg_count;
    };
    // In the second case the server counts 2 from the start, so a check made before the delayed
    // load is through would pass without proving anything.
    await whenAnswered();
    await vi.waitFor(async () => expect(await countOnPhone()).toBe(unread));
  },
);

// The second case calls no reading action itself: switching to another channel first reads the one
// being left, if it is seen to its end.
test.each<[string, "all" | "mention", () => unknown]>([
  ["once the user does, though it is muted", "mention", () => run(actions.readCurrentChannel())],
  [
    "though the user sees it only just before they leave",
    "all",
    () => run(actions.handleSelectChannel(session.getChannel("engineering").id)),
  ],
])(
  "what comes into a channel while nobody sees it is read on all devices %s",
  async (_when, mark_unread, see) => {
    session.store.dispatch({ type: GeneralTypes.WEBSOCKET_SUCCESS, timestamp: Date.now() });
    const id = await open("general");
    const data = { channel_id: id, notifyProps: { mark_unread } };
    session.store.dispatch({ type: ChannelTypes.RECEIVED_CHANNEL_PROPS, data });
    await whenAnswered();
    // The post has to arrive while the channel is covered, or it would be read on arrival and the
    // later step would have nothing to do.
    const uncover = addObstacle();
    const post = await session.server.postAs("tomasokafor", "general", "Is anybody there?");
    session.store.dispatch(handleNewPost(post, {}));
    uncover();
    see();
    const phone = await session.meet(DEMO_USER);
    const readUntil = async () =>
      (await phone.get<ChannelMemberRecord>(`/channels/${id}/members/me`)).last_viewed_at;
    await vi.waitFor(async () => expect(await readUntil()).toBeGreaterThanOrEqual(post.create_at));
  },
);

test("whoever comes back to a channel while its posts are on their way has them asked for only once", async () => {
  const { id } = session.getChannel("design");
  const countLoads = async () =>
    (await session.server.requests({ method: "GET", path: `/channels/${id}/posts` })).length;
  await session.server.postAs("tomasokafor", "design", "New");
  // The reload brings the new message count without the post, so the channel is known to have
  // something unread that isn't held.
  await session.run(fetchMyChannelsAndMembers(session.getTeamId()));
  await session.server.delayNext({ path: `/channels/${id}/posts` }, 100);
  run(actions.handleSelectChannel(id));
  // The channel is still unread and its load still under way. This call has to notice the awaited
  // news and not send a second request.
  run(actions.readCurrentChannel());
  await vi.waitFor(() => expect(getView().lastGetPosts[id]).toBeDefined());
  await whenAnswered();
  expect(await countLoads()).toBe(1);
  expect(session.getChannel("design").total_msg_count).toBe(
    session.entities.channels.myMembers[id]?.msg_count,
  );
});

test("after a pause the channel on screen is asked for only once, however late its posts come", async () => {
  session.store.dispatch({ type: GeneralTypes.WEBSOCKET_SUCCESS, timestamp: 1000 });
  const id = await open("design");
  await session.server.postAs("tomasokafor", "design", "Missed");
  const load = { method: "GET", path: `/channels/${id}/posts` } as const;
  // Opening the channel has already sent requests, so only the increase after the reconnect is
  // counted.
  const before = (await session.server.requests(load)).length;
  await session.server.delayNext(load, 200);
  run(doReconnect(2000));
  await vi.waitFor(() => expect(getShown()[0]?.message).toBe("Missed"));
  await whenAnswered();
  expect(await session.server.requests(load)).toHaveLength(before + 1);
});

test("a slow answer for another channel doesn't end the reading of this one", async () => {
  const { id } = session.getChannel("design");
  await session.server.delayNext({ path: `/channels/${id}/posts` }, 100);
  run(actions.handleSelectChannel(id));
  const shownId = await open("harbour-log");
  // Shows that the delayed answer is still out while the other channel is on screen; otherwise the
  // test would not exercise the overlap.
  expect(getView().lastGetPosts[id]).toBeUndefined();
  await vi.waitFor(() => expect(getView().lastGetPosts[id]).toBeDefined());
  // This id is set once a channel's first post is reached. The late answer for the other channel
  // must not set it for the one being read.
  expect(getView().firstPostIds[shownId]).toBeUndefined();
});

// Three tries are made in one call: after two failures the third brings the posts, after three the
// user is asked.
test.each([
  [2, false],
  [3, true],
])("after %i failed loads of posts the user is asked to try again: %s", async (times, isAsked) => {
  const { id } = session.getChannel("general");
  await session.server.failNext({ path: `/channels/${id}/posts`, times });
  // Only selects the channel. handleSelectChannel would start a load of its own and use up some of
  // the planned failures.
  session.store.dispatch(selectChannel(id));
  await run(loadPostsIfNecessaryWithRetry(id));
  expect(getView().retryFailed).toBe(isAsked);
  expect(getShown(id).length > 0).toBe(!isAsked);
});

test("a failure is no longer shown while the channel is asked for again, or another one", async () => {
  const { id } = session.getChannel("general");
  const fail = async () => {
    await session.server.failNext({ path: `/channels/${id}/posts`, times: 3 });
    await run(loadPostsIfNecessaryWithRetry(id));
    expect(getView().retryFailed).toBe(true);
  };
  session.store.dispatch(selectChannel(id));
  await fail();
  // Not awaited, because the notice has to go when the new attempt starts and not when it
  // succeeds.
  const load = run(loadPostsIfNecessaryWithRetry(id));
  expect(getView().retryFailed).toBe(false);
  // The load has to finish before the next failures are planned, or it could take one of them.
  await load;
  await fail();
  run(actions.handleSelectChannel(session.getChannel("design").id));
  expect(getView().retryFailed).toBe(false);
});

test("leaving the channel on screen leads to one that can be shown", async () => {
  const place = () =>
    Object.values(session.entities.channels.channels).find(({ id }) => id === getCurrent())?.name;
  const teamId = session.getTeamId();
  run(actions.selectInitialChannel(teamId));
  expect(place()).toBe("general");

  // The name is cut at the question mark, so "engineering" is what gets looked up.
  await run(visitChannel(enterChannelByName("engineering?from=link", "tidewatch")));
  expect(place()).toBe("engineering");
  await open("design");
  // The channels last seen are now design and then engineering; the second of them is taken.
  run(actions.selectPenultimateChannel(teamId));
  expect(place()).toBe("engineering");
  // The channel is struck from those last seen and the default one selected before the server is
  // asked to end the membership.
  await run(actions.leaveChannel(session.getChannel("engineering")));
  expect(place()).toBe("general");

  const conversation =
    Object.values(session.entities.channels.channels).find(({ type }) => type === "D") ?? expect.fail("none");
  run(actions.handleSelectChannel(conversation.id));
  // A conversation has no team to match, so it is chosen again only because its show preference is
  // "true".
  run(actions.selectInitialChannel(teamId));
  expect(place()).toBe(conversation.name);
  // Closing sets that preference to "false" first, so the conversation is passed over though it
  // was seen last, and the default channel follows.
  run(actions.closeDMChannel(conversation));
  expect(place()).toBe("general");
});

test.each([
  ["this team", "tidewatch", "data-questions"],
  ["another team", "boathouse", "sea-songs"],
])("a link to a channel of %s that the user isn't in leads into it", async (_where, team, name) => {
  await open("general");
  await session.run(visitChannel(enterChannelByName(name, team)));
  const { channels, myMembers } = session.entities.channels;
  // For a channel of another team this also proves that the current team was switched along with
  // it.
  expect(channels[getCurrent()]).toMatchObject({ name, team_id: session.entities.teams.currentTeamId });
  expect(myMembers[getCurrent()]).toBeDefined();
});
