/*
 * Plays out the races between loads of channels, posts announced live, and reading, and checks
 * that the counts of channels and teams come out right in the end. The stubbed server gives
 * answers that are outdated, held back or refused. loadDuring lets something happen in the middle
 * of a load, and openTeam gives a store whose open team has one unread post. The loads under way
 * and the time of the last one are kept by the late_counts module and not by the store, so a new
 * store doesn't reset them between tests.
 */
import { afterEach, expect, test, vi } from "vitest";

import { fetchMyChannelsAndMembers } from "@/actions/channels/channels";
import { getChannelAndMyMember } from "@/actions/channels/late_counts";
import { followReading, markChannelAsRead } from "@/actions/channels/read_marks";
import { whenAnswered } from "@/actions/late_answers";
import { handleEvent } from "@/actions/live/live_events";
import { handleNewPost } from "@/actions/live/live_posts";
import { getMyTeamUnreads } from "@/actions/teams/teams";
import { buildChannel, buildChannelMember, buildPost, buildUser } from "@/state/seed_state";
import { createTestStore, stubServer } from "@/testing/test_store";

// Restoring the mocks also frees Date.now, which one test pins; the tests after it would otherwise
// run with a clock that stands still.
afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

// The server counts 5 posts, and a sixth that is written at 20.
const buildAnswer = (isCounted: boolean) =>
  buildChannel({
    id: "deck",
    team_id: "crew",
    total_msg_count: isCounted ? 6 : 5,
    last_post_at: isCounted ? 20 : 10,
  });

// Covers both orders of announcement and answer, each with an answer that counts the sixth post
// and one that doesn't. All four must end with 6 posts, 5 of them read: a total of 7 would mean
// the post was counted twice, 5 that it was lost.
test.each([
  ["before the answer, which does not know it", "before", false],
  ["before the answer, which knows it", "before", true],
  ["after the answer, which does not know it", "after", false],
  ["after the answer, which knows it", "after", true],
])("a post that is announced %s counts once", async (_when, moment, isCounted) => {
  let answerNow = () => {};
  // The answer about the channels waits for this promise, so the test decides whether the post
  // comes before or after it. The memberships are answered at once, but the load needs both.
  const asked = new Promise<void>((resolve) => {
    answerNow = resolve;
  });
  const member = buildChannelMember({ channel_id: "deck", msg_count: 5 });
  stubServer({
    "GET /users/me/teams/crew/channels": () => asked.then(() => ({ body: [buildAnswer(isCounted)] })),
    "GET /users/me/teams/crew/channels/members": { body: [member] },
    // Asked once more, the server knows the post.
    "GET /channels/deck": { body: buildAnswer(true) },
    "GET /channels/deck/members/me": { body: member },
  });
  const { dispatch, getState } = createTestStore();
  const announce = () => {
    const post = buildPost({ id: "p6", channel_id: "deck", user_id: "other", create_at: 20 });
    return dispatch(handleNewPost(post, { team_id: "crew" }));
  };
  // Not awaited yet. The dispatch runs up to its first await, so the load is already entered among
  // the open ones when the post is announced.
  const load = dispatch(fetchMyChannelsAndMembers("crew"));
  if (moment === "before") {
    await announce();
  }
  answerNow();
  await load;
  if (moment === "after") {
    await announce();
  }
  const countPosts = () => {
    const { channels, myMembers } = getState().entities.channels;
    return [channels.deck?.total_msg_count, myMembers.deck?.msg_count];
  };
  // The counts that are loaded again aren't part of the load's own promise, so they may arrive
  // after it and have to be waited for.
  await vi.waitFor(() => expect(countPosts()).toEqual([6, 5]));
});

test("a post counts that comes after one that is dated ahead", () => {
  // A minute is far more than the 5000 ms during which mayEventBeLate reckons with events that a
  // load has already counted. The loads of earlier tests are thus out of play.
  const minute = 60_000;
  // Some time after all loads.
  vi.spyOn(Date, "now").mockReturnValue(Date.now() + minute);
  const { dispatch, getState } = createTestStore();
  // The last post is dated at 10 minutes and the new one at 5, so comparing dates alone would take
  // the new one for counted.
  const deck = buildChannel({ id: "deck", team_id: "crew", total_msg_count: 5, last_post_at: 10 * minute });
  dispatch({ type: "RECEIVED_CHANNELS", teamId: "crew", data: [deck] });
  dispatch({ type: "RECEIVED_MY_CHANNEL_MEMBERS", data: [buildChannelMember({ channel_id: "deck" })] });
  const post = buildPost({ id: "p6", channel_id: "deck", user_id: "other", create_at: 5 * minute });
  // The same post is announced twice, but the total may only go from 5 to 6.
  for (let times = 0; times < 2; times += 1) {
    dispatch(handleNewPost(post, { team_id: "crew" }));
  }
  expect(getState().entities.channels.channels.deck?.total_msg_count).toBe(6);
});

test("a mention that the memberships know of, but not yet the channels, counts once", async () => {
  // The membership already includes the mention, while the channel still has 5 posts. Adding the
  // mention on top when the post is announced would leave 2.
  const member = buildChannelMember({ channel_id: "deck", msg_count: 5, mention_count: 1 });
  stubServer({
    "GET /users/me/teams/crew/channels": { body: [buildAnswer(false)] },
    "GET /users/me/teams/crew/channels/members": { body: [member] },
    "GET /channels/deck": { body: buildAnswer(true) },
    "GET /channels/deck/members/me": { body: member },
  });
  const { dispatch, getState } = createTestStore();
  // Makes "me" the current user, so that the list of mentions refers to them.
  dispatch({ type: "RECEIVED_ME", data: buildUser({ id: "me" }) });
  await dispatch(fetchMyChannelsAndMembers("crew"));
  const post = buildPost({ id: "p6", channel_id: "deck", user_id: "other", create_at: 20 });
  dispatch(handleNewPost(post, { team_id: "crew", mentions: '["me"]' }));
  const countMentions = () => getState().entities.channels.myMembers.deck?.mention_count;
  await vi.waitFor(() => expect(countMentions()).toBe(1));
});

/** Loads the channels of a team while something happens, with an answer that knows nothing of it yet. */
async function loadDuring(happen: (store: ReturnType<typeof createTestStore>) => void) {
  // Both channels have 5 posts with 3 read, so 2 are unread in each. Only deck belongs to the team
  // that is loaded; galley shows whether another team is left alone.
  const deck = buildChannel({ id: "deck", team_id: "crew", total_msg_count: 5, last_post_at: 10 });
  const galley = buildChannel({ id: "galley", team_id: "cooks", total_msg_count: 5, last_post_at: 10 });
  // These answers repeat the counts from before the event, as if the server had made them up just
  // before it.
  stubServer({
    "GET /users/me/teams/crew/channels": { body: [deck] },
    "GET /users/me/teams/crew/channels/members": {
      body: [buildChannelMember({ channel_id: "deck", msg_count: 3 })],
    },
    "POST /channels/members/me/view": { body: {} },
  });
  const store = createTestStore();
  const members = ["deck", "galley"].map((channel_id) => buildChannelMember({ channel_id, msg_count: 3 }));
  store.dispatch({ type: "RECEIVED_CHANNELS", teamId: "crew", data: [deck, galley] });
  store.dispatch({ type: "RECEIVED_MY_CHANNEL_MEMBERS", data: members });
  // The teams start with the 2 unread posts that their single channels add up to.
  store.dispatch({
    type: "RECEIVED_MY_TEAM_UNREADS",
    data: [
      { team_id: "crew", msg_count: 2, mention_count: 0 },
      { team_id: "cooks", msg_count: 2, mention_count: 0 },
    ],
  });
  const load = store.dispatch(fetchMyChannelsAndMembers("crew"));
  // Runs while the load is waiting for its answers: the dispatch above has come back at its first
  // await.
  happen(store);
  await load;
  const { channels, teams } = store.getState().entities;
  // A channel's unread posts are the total less those read, whereas msg_count of a team is already
  // the number unread.
  const countUnread = (id: string) =>
    (channels.channels[id]?.total_msg_count ?? 0) - (channels.myMembers[id]?.msg_count ?? 0);
  return {
    deck: countUnread("deck"),
    crew: teams.myMembers.crew?.msg_count,
    galley: countUnread("galley"),
    cooks: teams.myMembers.cooks?.msg_count,
  };
}

const hearOfPost = (channel_id: string, team_id: string) => {
  const post = buildPost({ id: "p6", channel_id, user_id: "other", create_at: 20 });
  return handleNewPost(post, { team_id });
};

// From 2 unread everywhere, a post makes 3 in its own channel and team, and reading makes 0. The
// outdated answer must not bring back the 2, and the other team must keep its numbers.
test.each<[string, (store: ReturnType<typeof createTestStore>) => void, object]>([
  ["nothing", () => {}, { deck: 2, crew: 2, galley: 2, cooks: 2 }],
  [
    "a post",
    ({ dispatch }) => dispatch(hearOfPost("deck", "crew")),
    { deck: 3, crew: 3, galley: 2, cooks: 2 },
  ],
  [
    "a post in another team",
    ({ dispatch }) => dispatch(hearOfPost("galley", "cooks")),
    { deck: 2, crew: 2, galley: 3, cooks: 3 },
  ],
  [
    "reading",
    ({ dispatch }) => dispatch(markChannelAsRead("deck")),
    { deck: 0, crew: 0, galley: 2, cooks: 2 },
  ],
])("%s during a load leaves all counts right", async (_what, happen, expected) => {
  expect(await loadDuring(happen)).toEqual(expected);
});

// The first load gives 6 posts with 5 read, and then all 6 are read. The second load still says 5
// read: with a total of 6 nothing may be unread, and with 7 just the one that is new.
test.each([
  ["stays read", 6, 0],
  ["leaves unread what the load brings besides", 7, 1],
])("what was read just before a load, of which the server hears late, %s", async (_what, total, expected) => {
  // Looked up by the stub at each request, so the second load gets the total that is set in
  // between.
  let answer = buildAnswer(true);
  let hear = () => {};
  const isHeard = new Promise<void>((resolve) => {
    hear = resolve;
  });
  stubServer({
    "GET /users/me/teams/crew/channels": async () => ({ body: [answer] }),
    "GET /users/me/teams/crew/channels/members": {
      body: [buildChannelMember({ channel_id: "deck", msg_count: 5 })],
    },
    "POST /channels/members/me/view": () => isHeard.then(() => ({ body: {} })),
  });
  const { dispatch, getState } = createTestStore();
  await dispatch(fetchMyChannelsAndMembers("crew"));
  // Can't be awaited here, as its request stays unanswered until hear is called.
  dispatch(markChannelAsRead("deck"));
  answer = { ...answer, total_msg_count: total };
  await dispatch(fetchMyChannelsAndMembers("crew"));
  // The counts are read in the same turn, before the answer to the telling can have any effect on
  // them.
  hear();
  const { channels, myMembers } = getState().entities.channels;
  expect((channels.deck?.total_msg_count ?? 0) - (myMembers.deck?.msg_count ?? 0)).toBe(expected);
});

// Both cases tell the server once when reading, which fails. After the load tellAgain compares:
// with a total of 6 and 6 read it tells a second time; with 7 it doesn't, since the server would
// take the seventh post for read as well.
test.each([
  ["is told to it with the next load", 6, 0, 2],
  ["stays read, though the server must not hear of it once there is more", 7, 1, 1],
])("what was read while the server could not be told %s", async (_what, total, unread, timesTold) => {
  const requests = stubServer({
    "GET /users/me/teams/crew/channels": async () => ({
      body: [{ ...buildAnswer(true), total_msg_count: total }],
    }),
    "GET /users/me/teams/crew/channels/members": {
      body: [buildChannelMember({ channel_id: "deck", msg_count: 5 })],
    },
    "POST /channels/members/me/view": { status: 503 },
  });
  const { dispatch, getState } = openTeam();
  // Awaited, so that the failure is noted before the load begins.
  await dispatch(markChannelAsRead("deck"));
  await dispatch(fetchMyChannelsAndMembers("crew"));
  const { channels, myMembers } = getState().entities.channels;
  expect((channels.deck?.total_msg_count ?? 0) - (myMembers.deck?.msg_count ?? 0)).toBe(unread);
  expect(requests.filter((request) => request.includes("/view"))).toHaveLength(timesTold);
});

// A telling clears the mark only where read_count is still the same as when the request went out.
// Whatever is read in the meantime keeps the channel marked for a later telling.
test.each([
  ["needs no telling again", false],
  ["has to be told again if more has been read meanwhile", true],
])("what the server has heard of %s", async (_what, isMoreRead) => {
  let hear = () => {};
  const isHeard = new Promise<void>((resolve) => {
    hear = resolve;
  });
  stubServer({ "POST /channels/members/me/view": () => isHeard.then(() => ({ body: {} })) });
  const { dispatch, getState } = openTeam();
  const readUntold = () => {
    dispatch(markChannelAsRead("deck", null, false));
    // The same action that tellReading dispatches when its request fails.
    dispatch({ type: "READING_UNTOLD", data: ["deck"] });
  };
  readUntold();
  // The telling under test: its request stays open until hear is called, which leaves room for
  // more to be read.
  dispatch(markChannelAsRead("deck"));
  if (isMoreRead) {
    const post = buildPost({ id: "p7", channel_id: "deck", user_id: "other", create_at: 30 });
    dispatch(handleNewPost(post, { team_id: "crew" }));
    readUntold();
  }
  hear();
  // Where more has been read, the mark is already set at this point. Without this wait the check
  // below could pass before the answer had been dealt with.
  await whenAnswered();
  const isUntold = () => getState().entities.channels.myMembers.deck?.is_untold;
  await vi.waitFor(() => expect(isUntold()).toBe(isMoreRead));
});

test("what comes after reading stays unread, though the load may not know of either", async () => {
  // The order matters: the post comes after the reading, so it is unread, while the answer still
  // tells of 3 posts read out of 5.
  const { deck } = await loadDuring(({ dispatch }) => {
    dispatch(markChannelAsRead("deck"));
    dispatch(hearOfPost("deck", "crew"));
  });
  // Asks only that something is unread, not how much.
  expect(deck).toBeGreaterThan(0);
});

/** The user is in a team where one post is unread. */
function openTeam() {
  const store = createTestStore();
  // Makes crew the open team, whose count recountTeam adds up from the channels held; for other
  // teams it asks the server.
  store.dispatch({ type: "SELECT_TEAM", data: "crew" });
  store.dispatch({ type: "RECEIVED_CHANNELS", teamId: "crew", data: [buildAnswer(true)] });
  // With 5 of the 6 posts read, one is unread, which agrees with the count given to the team
  // below.
  const member = buildChannelMember({ channel_id: "deck", msg_count: 5 });
  store.dispatch({ type: "RECEIVED_MY_CHANNEL_MEMBERS", data: [member] });
  const data = [{ team_id: "crew", msg_count: 1, mention_count: 0 }];
  store.dispatch({ type: "RECEIVED_MY_TEAM_UNREADS", data });
  // Reads the team's count, not the channel's, so it shows whether the team has been added up
  // anew.
  const getUnread = () => store.getState().entities.teams.myMembers.crew?.msg_count;
  return { ...store, getUnread };
}

test("a mention in another team counts, though an answer about the teams comes later that doesn't know of it", async () => {
  const { dispatch, getState } = openTeam();
  dispatch({ type: "RECEIVED_ME", data: buildUser({ id: "me" }) });
  const countMentions = (mention_count: number) => [{ team_id: "cooks", msg_count: 0, mention_count }];
  dispatch({ type: "RECEIVED_MY_TEAM_UNREADS", data: countMentions(2) });
  // Taken one by one, in the order of the requests: the one under way when the post comes gets the
  // old 2, the next gets 3.
  const answers = [countMentions(2), countMentions(3)];
  stubServer({ "GET /users/me/teams/unread": async () => ({ body: answers.shift() }) });
  // Asked before the post is announced but awaited only after it, so the outdated answer arrives
  // last of the two.
  const asked = dispatch(getMyTeamUnreads());
  const post = buildPost({ id: "p7", channel_id: "galley", user_id: "other", create_at: 30 });
  const mentions = JSON.stringify(["me"]);
  dispatch(handleNewPost(post, { team_id: "cooks", mentions }));
  await asked;
  // The old answer must not take the count back to 2.
  expect(getState().entities.teams.myMembers.cooks?.mention_count).toBe(3);
});

test("a channel of another team that is loaded by itself isn't taken for all of its team", async () => {
  const { dispatch, getState } = openTeam();
  // These numbers come from the server and cover the whole team. Adding up galley, the only
  // channel of cooks that gets loaded, would replace them with too little.
  const cooks = { team_id: "cooks", msg_count: 4, mention_count: 3 };
  dispatch({ type: "RECEIVED_MY_TEAM_UNREADS", data: [cooks] });
  stubServer({
    "GET /channels/galley": { body: buildChannel({ id: "galley", team_id: "cooks", total_msg_count: 1 }) },
    "GET /channels/galley/members/me": { body: buildChannelMember({ channel_id: "galley" }) },
  });
  await dispatch(getChannelAndMyMember("galley"));
  expect(getState().entities.teams.myMembers.cooks).toMatchObject(cooks);
});

test("reading in another team leaves the count of the open one to its channels", async () => {
  const { dispatch, getUnread } = openTeam();
  // This is 1, from openTeam. The server's 9 must not stay: after asking about other teams,
  // recountTeam adds up the open one again from its channels, 6 posts less 5 read.
  const before = getUnread();
  // The server hasn't heard yet of all that was read here.
  stubServer({
    "GET /users/me/teams/unread": { body: [{ team_id: "crew", msg_count: 9, mention_count: 0 }] },
  });
  dispatch(followReading("galley"));
  // The expected count already holds before anything is answered, so the check below would prove
  // nothing without this wait.
  await whenAnswered();
  await vi.waitFor(() => expect(getUnread()).toBe(before));
});

test("a post that the server announces twice counts once", () => {
  const { dispatch, getUnread } = openTeam();
  const post = buildPost({ id: "p7", channel_id: "deck", user_id: "other", create_at: 30 });
  for (let time = 0; time < 2; time += 1) {
    dispatch(handleNewPost(post, { team_id: "crew" }));
  }
  // One from openTeam and one for the new post; 3 would mean that the second announcement had
  // counted as well.
  expect(getUnread()).toBe(2);
});

test("a change of a channel that knows fewer posts than the last load leaves the team's count right", async () => {
  const { dispatch, getUnread } = openTeam();
  // Has 5 posts with the last at 10, while the store already holds 6 with the last at 20.
  const channel = JSON.stringify(buildAnswer(false));
  await dispatch(handleEvent({ seq: 1, event: "channel_updated", data: { channel }, broadcast: {} }));
  // This post, written at 20, is the sixth, which the store had counted before the change. With 5
  // read, 1 stays unread; 2 would mean that it had been counted again.
  dispatch(hearOfPost("deck", "crew"));
  expect(getUnread()).toBe(1);
});

test("whoever is taken out of a channel has nothing unread in it, though the others can't be loaded", async () => {
  // No answers are prepared, so the count has to come right from what the store holds.
  stubServer({});
  const { dispatch, getState, getUnread } = openTeam();
  // Taken from the state, as openTeam sets no user: the event has to name the current one to be
  // about their own membership.
  const user_id = getState().entities.users.currentUserId;
  const data = { channel_id: "deck", user_id };
  await dispatch(handleEvent({ seq: 1, event: "user_removed", data, broadcast: { user_id } }));
  // The unread post was in deck, so nothing is left to add up once that membership has gone.
  expect(getUnread()).toBe(0);
});
