/*
 * Runs the emoji actions against a test server and checks both the requests that reached it and
 * the emoji that the store then holds. The tests share one session, and each signs in before it
 * acts.
 */
import { expect, test } from "vitest";

import * as actions from "@/actions/posts/emojis";
import { Vadivi4 } from "@/client/vadivi4";
import { getCustomEmojisByName } from "@/selectors/emojis";
import { startTestSession } from "@/testing/test_session";
import { getCustomEmojiIdsSortedByName } from "@/unused/selectors/posts";

const session = await startTestSession();

const known = () => [...getCustomEmojisByName(session.store.getState()).keys()].sort();
const asked = async () => (await session.server.requests({ path: "/emoji*" })).map(({ path }) => path).sort();

test("each emoji of a text that may be the server's is looked up once", async () => {
  await session.signIn();
  // Four names are asked for: lighthouse once despite its two places, ship_it, no_such, and 30 out
  // of the time 10:30:15. The system emoji smile and +1 are left out, and so is café.
  const text = ":lighthouse: :ship_it: :lighthouse: :smile: :+1: :no_such: 10:30:15 :café:";
  await session.run(actions.getCustomEmojisInText(text));
  const lookups = ["/emoji/name/30", "/emoji/name/lighthouse", "/emoji/name/no_such", "/emoji/name/ship_it"];
  expect(await asked()).toEqual(lookups);
  expect(known()).toEqual(["lighthouse", "ship_it"]);
  // Two names are held by now and the other two are noted as unknown, so a second run adds no
  // request.
  await session.run(actions.getCustomEmojisInText(text));
  expect(await asked()).toEqual(lookups);
  expect(session.store.getState().errors).toEqual([]);
});

test("all emoji come page by page, at once or not at all", async () => {
  await session.signIn();
  await session.run(actions.getAllCustomEmojis(2));
  // Four emoji in pages of two take three requests, since only a page shorter than two, here an
  // empty one, ends the reading.
  expect(await asked()).toHaveLength(3);
  expect(known()).toEqual(["high_tide", "lighthouse", "old_rope", "ship_it"]);
  expect(getCustomEmojiIdsSortedByName(session.store.getState())).toHaveLength(4);

  await session.server.failNext({ path: "/emoji" });
  expect((await session.store.dispatch(actions.getAllCustomEmojis())).error).toBeDefined();
  expect(known()).toEqual([]);
});

test("a found emoji can bring its maker along; old servers find none", async () => {
  await session.signIn();
  const [emoji] = await session.run(actions.searchCustomEmojis("light", {}, true));
  expect(emoji?.name).toBe("lighthouse");
  // The makers are loaded without being waited for, hence the polling.
  await expect.poll(() => Object.keys(session.entities.users.profiles)).toContain(emoji?.creator_id);

  Vadivi4.serverVersion = "4.6.0";
  expect(await session.run(actions.autocompleteCustomEmojis("light"))).toEqual([]);
  expect(await session.run(actions.getCustomEmojiByName("lighthouse"))).toEqual({});
});
