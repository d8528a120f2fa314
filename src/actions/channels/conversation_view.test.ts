/*
 * Opens conversations against one test team, shared by all tests here, and checks how many
 * creation requests reach its server. A conversation that the user already has must be shown again
 * and not created anew, while a group is asked for each time.
 */
import { expect, test } from "vitest";

import {
  makeDirectChannel,
  makeGroupChannel,
  makeOutsideChannel,
} from "@/actions/channels/conversation_view";
import { getBool } from "@/selectors/preferences";
import { startTestTeam } from "@/testing/test_team";

const session = await startTestTeam();

test.each([
  ["inesduarte", 0],
  ["ottowexler", 1],
])("with %s, %i conversations are created", async (username, created) => {
  const { userId } = await session.meet(username);
  const { id } = await session.run(makeDirectChannel(userId));
  // The second opening must find what the first gave back: with ottowexler two openings cost one
  // creation, not two.
  expect((await session.run(makeDirectChannel(userId))).id).toBe(id);
  expect(await session.server.requests({ path: "/channels/direct" })).toHaveLength(created);
});

test.each([
  ["the list of contacts", makeOutsideChannel],
  ["a profile", makeDirectChannel],
])("the conversation with somebody from outside is found again from %s", async (_place, open) => {
  const { userId } = await session.meet("pilarquintal");
  expect((await session.run(open(userId))).type).toBe("E");
  expect(getBool(session.store.getState(), "outside_channel_show", userId)).toBe(true);
  expect(await session.server.requests({ path: "/channels/external" })).toHaveLength(0);
});

test("a group is there unless the server refuses it", async () => {
  const people = await Promise.all(["inesduarte", "ottowexler"].map(session.meet));
  // Dispatched on the store itself, since session.run hands back the bare record and the error is
  // needed here too.
  const open = () => session.store.dispatch(makeGroupChannel(people.map(({ userId }) => userId)));
  await session.server.failNext({ path: "/channels/group" });
  expect((await open()).error).toBeDefined();
  expect((await open()).data?.type).toBe("G");
});
