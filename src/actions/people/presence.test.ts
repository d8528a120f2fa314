import { afterEach, expect, test, vi } from "vitest";
import * as presence from "@/actions/people/presence";
import { Vadivi4 } from "@/client/vadivi4";
import { getVisibleOutsideIds, getVisibleTeammate } from "@/selectors/preferences";
import { GeneralTypes } from "@/state/action_types/general";
import { startTestSession } from "@/testing/test_session";

const session = await startTestSession();

afterEach(() => vi.useRealTimers());

/** Who was asked about in each request so far. */
async function readQuestions(): Promise<string[][]> {
  // Whatever has been sent by now comes before this.
  await Vadivi4.getMe();
  const requests = await session.server.requests({ path: "/users/status/ids" });
  return requests.map(({ body }) => (body as string[]).sort());
}

test("presence is kept fresh in the sidebar and on screen, and asked for when somebody appears", async () => {
  const me = await session.signIn();
  const everybody = (await Vadivi4.getProfiles()).map(({ id }) => id).sort();
  const state = session.store.getState();
  const always = [me, ...getVisibleTeammate(state), ...getVisibleOutsideIds(state)].sort();
  const [a = "", b = "", c = ""] = everybody.filter((id) => !always.includes(id));
  const show = (id: string) => session.store.dispatch(presence.showPresence(id));
  const pause = () => new Promise((resolve) => setTimeout(resolve, 50));

  const hide = [a, b, a].map(show);
  await vi.waitFor(() => expect(Object.keys(session.entities.users.statuses).sort()).toEqual([a, b].sort()));
  await session.run(presence.getStatusesByIds(everybody));
  const questions = [[a, b].sort(), everybody];
  expect(await readQuestions()).toEqual(questions);

  vi.useFakeTimers({ toFake: ["setInterval", "clearInterval", "Date"] });
  session.store.dispatch({ type: GeneralTypes.WEBSOCKET_SUCCESS, timestamp: Date.now() - 1000 });
  await session.run(presence.startPeriodicStatusUpdates());
  await session.run(presence.startPeriodicStatusUpdates());
  hide[0]?.();
  hide[1]?.();
  show(c)();
  await pause();
  vi.advanceTimersByTime(60_000);
  questions.push([...always, a].sort());
  expect(await readQuestions()).toEqual(questions);

  show(a);
  show(b);
  show(c);
  session.store.dispatch(presence.receivedStatus(c, "online"));
  await pause();
  questions.push([b]);
  expect(await readQuestions()).toEqual(questions);

  await session.run(presence.stopPeriodicStatusUpdates());
  vi.advanceTimersByTime(60_000);
  expect(await readQuestions()).toEqual(questions);
});
