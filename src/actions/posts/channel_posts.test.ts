/*
 * Plays through breaks of the connection, late answers and a failing server against a stubbed
 * server and a fresh store for each test. The connection is driven by dispatching socket actions
 * with chosen timestamps, since a load counts as current only under the connection it was made in.
 * Expected requests are spelled out as exact URLs, so a change in paging or in the computed start
 * time shows up here.
 */
import { afterEach, expect, test, vi } from "vitest";
import { handleSelectChannel } from "@/actions/channels/channel_view";
import { whenAnswered } from "@/actions/late_answers";
import { handleNewPost } from "@/actions/live/live_posts";
import { watchMessages } from "@/actions/live/watched_messages";
import { loadPostsIfNecessaryWithRetry } from "@/actions/posts/channel_posts";
import type { PostRecord } from "@/model/types/posts";
import { getPostIdsInChannel } from "@/selectors/posts";
import { buildChannel, buildChannelMember, buildPost, keyById } from "@/state/seed_state";
import { createTestStore, stubServer } from "@/testing/test_store";

afterEach(() => {
  // Undone even after a failed test, so that fake timers and stubs don't leak into the next one.
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const ids = ["deck", "galley"];
const getRequest = (id: string) => `GET /channels/${id}/posts?page=0&per_page=60`;

function openTeam() {
  const store = createTestStore();
  const data = ids.map((channel_id) => buildChannelMember({ channel_id }));
  store.dispatch({ type: "RECEIVED_CHANNELS", teamId: "crew", data: ids.map((id) => buildChannel({ id })) });
  store.dispatch({ type: "RECEIVED_MY_CHANNEL_MEMBERS", data });
  store.dispatch({ type: "WEBSOCKET_SUCCESS", timestamp: 1000 });
  return store;
}

test("what comes into the channel on screen is read, though an answer from before a pause comes late", async () => {
  let answerLate = () => {};
  // Holds one pending promise. The first request takes it and hangs until answerLate is called.
  // Later requests shift undefined from the empty array and are answered at once.
  const answers = [new Promise<void>((resolve) => (answerLate = resolve))];
  const old = buildPost({ id: "p1", channel_id: "deck", create_at: 10, update_at: 10 });
  const body = { order: ["p1"], posts: { p1: old } };
  stubServer({
    [getRequest("deck")]: async () => {
      await answers.shift();
      return { body };
    },
    "POST /channels/members/me/view": { body: {} },
  });
  const { dispatch, getState } = openTeam();
  watchMessages((id) => id === "deck");
  dispatch(handleSelectChannel("deck"));
  // The connection changes from 1000 to 2000 while the first request still hangs, so its answer
  // belongs to a connection that is gone.
  dispatch({ type: "WEBSOCKET_CLOSED", timestamp: 1500 });
  dispatch({ type: "WEBSOCKET_SUCCESS", timestamp: 2000 });
  await dispatch(loadPostsIfNecessaryWithRetry("deck"));
  answerLate();
  await whenAnswered();
  // A zero timeout runs after the pending promise callbacks, so the late answer can be worked in
  // before the new post comes.
  await new Promise((resolve) => setTimeout(resolve));
  dispatch(handleNewPost({ ...old, id: "p2", create_at: 20, update_at: 20 }, { team_id: "crew" }));
  const { channels, myMembers } = getState().entities.channels;
  expect(channels.deck?.total_msg_count).toBe(1);
  expect(myMembers.deck?.msg_count).toBe(1);
});

test("what was missed is asked for, though a post that is held bears a later time", async () => {
  const build = (create_at: number) =>
    buildPost({ id: `p${create_at}`, channel_id: "deck", create_at, update_at: create_at });
  const list = (...posts: PostRecord[]) => ({ order: posts.map(({ id }) => id), posts: keyById(...posts) });
  // Posts p20 down to p1, newest first. With p5000 the channel holds 21.
  const held = Array.from({ length: 20 }, (_, index) => build(20 - index));
  stubServer({
    [getRequest("deck")]: { body: list(build(5000), ...held) },
    "GET /channels/deck/posts?since=1": { body: list(build(5000), build(21), ...held.slice(0, -1)) },
  });
  const { dispatch, getState } = openTeam();
  await dispatch(loadPostsIfNecessaryWithRetry("deck"));
  dispatch({ type: "WEBSOCKET_CLOSED", timestamp: 1500 });
  dispatch({ type: "WEBSOCKET_SUCCESS", timestamp: 2000 });
  // The last load is noted at 5000, the time of the newest change. Asking from there would miss
  // p21, so after the break the oldest post of the page decides: min(5000, 1) = 1, hence since=1.
  await dispatch(loadPostsIfNecessaryWithRetry("deck"));
  expect(getPostIdsInChannel(getState(), "deck")?.slice(0, 3)).toEqual(["p5000", "p21", "p20"]);
});

test("however often a channel has been opened, a failing server is asked for its posts by one alone", async () => {
  vi.useFakeTimers();
  const busy = { status: 503, body: { message: "Too busy", status_code: 503 } };
  const requests = stubServer(Object.fromEntries(ids.map((id) => [getRequest(id), busy])));
  const { dispatch } = openTeam();
  // Eleven visits alternate between the two channels, five seconds apart, and end on deck. If each
  // visit left its own series of retries running, their requests would add up.
  for (let visit = 0; visit < 11; visit += 1) {
    dispatch(handleSelectChannel(ids[visit % 2] ?? ""));
    await vi.advanceTimersByTimeAsync(5000);
  }
  await vi.advanceTimersByTimeAsync(120_000);
  // Drops what was asked during the visits and the two minutes after them. Only the next 600,000
  // ms are counted, which is ten minutes, hence the division by 10.
  requests.length = 0;
  await vi.advanceTimersByTimeAsync(600_000);
  const perMinute = requests.filter((url) => url.includes("/posts")).length / 10;
  // Guards against passing because the retries have stopped altogether.
  expect(perMinute).toBeGreaterThan(0);
  expect(perMinute).toBeLessThanOrEqual(1);
});
