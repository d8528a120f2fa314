import { expect, test, vi } from "vitest";
import {
  getMissingProfilesByIds,
  getMissingProfilesByUsernames,
  loadMissingPeople,
} from "@/actions/people/missing_people";
import { Vadivi4 } from "@/client/vadivi4";
import { GeneralTypes } from "@/state/action_types/general";
import { startTestSession } from "@/testing/test_session";

const session = await startTestSession();

/** The names in each request so far. */
const asked = async (path: string) => (await session.server.requests({ path })).map(({ body }) => body);

async function meet(): Promise<[me: string, a: string, b: string, c: string]> {
  const me = await session.signIn();
  const [a = "", b = "", c = ""] = (await Vadivi4.getProfiles())
    .map(({ id }) => id)
    .filter((id) => id !== me);
  return [me, a, b, c];
}

test("only people who are not known are asked for, with their presence", async () => {
  const [me, a, b, c] = await meet();
  await session.run(getMissingProfilesByIds([me, a]));
  expect((await session.run(getMissingProfilesByIds([a, b, c]))).map(({ id }) => id).sort()).toEqual(
    [b, c].sort(),
  );
  expect(await session.run(getMissingProfilesByIds([c, b]))).toEqual([]);
  expect(await asked("/users/ids")).toEqual([[a], [b, c]]);
  expect(Object.keys(session.entities.users.statuses).sort()).toEqual([a, b, c].sort());

  const { username = "" } = session.entities.users.profiles[a] ?? {};
  await session.run(getMissingProfilesByUsernames([username]));
  expect(await asked("/users/usernames")).toEqual([]);
});

test("whoever wants to know the same people at the same time waits for one answer", async () => {
  const [, a, b] = await meet();
  const isKnown = async (id: string) => {
    await session.run(loadMissingPeople({ ids: [id] }));
    return session.entities.users.profiles[id] !== undefined;
  };
  const all = session.run(loadMissingPeople({ ids: [a, b, a] }));
  expect(await Promise.all([isKnown(a), isKnown(b)])).toEqual([true, true]);
  await all;
  expect(await asked("/users/ids")).toEqual([[a, b]]);
  expect(await asked("/users/status/ids")).toEqual([[a, b]]);
});

test("people are asked for again when the answer has failed, or may have been lost with the line", async () => {
  const [, a, b] = await meet();
  await session.server.failNext({ path: "/users/ids" });
  expect((await session.store.dispatch(loadMissingPeople({ ids: [a] }))).error).toBeDefined();
  await session.run(loadMissingPeople({ ids: [a] }));
  expect(await asked("/users/ids")).toEqual([[a], [a]]);

  const lost = vi.spyOn(Vadivi4, "getProfilesByIds").mockReturnValueOnce(new Promise(() => {}));
  void session.run(loadMissingPeople({ ids: [b] }));
  session.store.dispatch({ type: GeneralTypes.WEBSOCKET_SUCCESS, timestamp: 1 });
  await session.run(loadMissingPeople({ ids: [b] }));
  expect(session.entities.users.profiles[b]).toBeDefined();
  lost.mockRestore();
});
