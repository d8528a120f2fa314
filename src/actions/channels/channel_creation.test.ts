/*
 * Creates channels and conversations of each kind in a test team and checks that the store has
 * them, with the right members, as soon as the operation is done. Conversations that already exist
 * are closed and opened again, to show that the server hands out the same one and that it returns
 * to the sidebar. The last test removes a membership from the store alone, to see how the counts
 * of a group come back. All tests share one session.
 */
import { expect, test, vi } from "vitest";

import * as actions from "@/actions/channels/channel_creation";
import {
  toggleDMChannel,
  toggleGMChannel,
  toggleOMChannel,
} from "@/actions/channels/conversation_visibility";
import { getProfilesByUsernames } from "@/actions/people/users";
import { getDirectChannels, getOutsideChannels } from "@/selectors/sidebar_channels";
import { ChannelTypes } from "@/state/action_types/channels";
import { startTestTeam } from "@/testing/test_team";

const session = await startTestTeam();

const getMyId = () => session.entities.users.currentUserId;
/**
 * Joins direct and outside conversations, as the sidebar selectors give them apart. It reads the
 * state anew on each call, so it can be used before and after a change.
 */
const getShownIds = () => {
  const state = session.store.getState();
  return [...getDirectChannels(state), ...getOutsideChannels(state)].map((channel) => channel.id);
};

async function findIds(...usernames: string[]): Promise<string[]> {
  const users = await session.run(getProfilesByUsernames(usernames));
  // Goes through the names rather than the answer, so the ids come in the order of the arguments
  // whatever order the users arrive in. An unknown name fails the test here.
  return usernames.map((name) => users.find((user) => user.username === name)?.id ?? expect.fail(name));
}

test("the creator of a channel is in it at once, and may manage it", async () => {
  const wanted = { team_id: session.getTeamId(), type: "P", name: "tides", display_name: "Tides" } as const;
  const channel = await session.run(actions.createChannel(wanted, getMyId()));
  expect(session.getChannel("tides")).toEqual(channel);
  expect(session.entities.channels.myMembers[channel.id]?.roles).toBe("channel_user channel_admin");
  // The roles are loaded without holding up the creation, so they may arrive after the channel.
  await vi.waitFor(() => expect(session.entities.roles.roles).toHaveProperty("channel_admin"));

  // The name "tides" is taken now, so the same request is refused. The error must be both in the
  // result and in the status of the request.
  const { error } = await session.store.dispatch(actions.createChannel(wanted, getMyId()));
  expect(error).toMatchObject({ server_error_id: "store.sql_channel.save_channel.exists.app_error" });
  expect(session.store.getState().requests.channels.createChannel).toEqual({ status: "failure", error });
});

// Each row opens and closes its kind of conversation. For two people the toggle takes the other
// person's id and then the channel's; for a group it takes the channel's id alone.
test.each([
  {
    kind: "direct",
    people: ["inesduarte"],
    open: ([id = ""]: string[]) => actions.createDirectChannel(getMyId(), id),
    close: (channelId: string, [id = ""]: string[]) => toggleDMChannel(id, "false", channelId),
  },
  {
    kind: "outside",
    people: ["pilarquintal"],
    open: ([id = ""]: string[]) => actions.createExternalChannel(getMyId(), id),
    close: (channelId: string, [id = ""]: string[]) => toggleOMChannel(id, "false", channelId),
  },
  {
    kind: "group",
    people: ["jonashallberg", "yukimorikawa"],
    // `createGroupChannel` wants all members, so the user's own id is put in front.
    open: (ids: string[]) => actions.createGroupChannel([getMyId(), ...ids]),
    close: (channelId: string) => toggleGMChannel(channelId, "false"),
  },
])("a new $kind conversation with the same people is the old one", async ({ people, open, close }) => {
  const ids = await findIds(...people);
  const before = Object.keys(session.entities.channels.channels);
  const { id } = await session.run(open(ids));
  // Shows that the conversation was held before the test opened it; otherwise the check for the
  // same id further down would say less.
  expect(before).toContain(id);
  // Closing it first means that only the second opening can put it back among the shown ones.
  await session.run(close(id, ids));
  expect(getShownIds()).not.toContain(id);
  expect((await session.run(open(ids))).id).toBe(id);
  expect(getShownIds()).toContain(id);
  // Sorted on both sides, because who is in the conversation matters and their order doesn't.
  expect([...(session.entities.users.profilesInChannel[id] ?? [])].sort()).toEqual(
    [getMyId(), ...ids].sort(),
  );
});

test("a conversation with somebody new shows at once", async () => {
  const [otherId = ""] = await findIds("ottowexler");
  const { id } = await session.run(actions.createDirectChannel(getMyId(), otherId));
  expect(getShownIds()).toContain(id);
});

test.each([
  ["what was read in a group is known", false],
  ["a group opens even when what was read in it can't be loaded", true],
])("%s", async (_title, fails) => {
  const ids = await findIds("jonashallberg", "yukimorikawa");
  const group = Object.values(session.entities.channels.channels).find(({ type }) => type === "G");
  const id = group?.id ?? expect.fail("no group");
  const held = session.entities.channels.myMembers[id];
  // This plain action carries no request, so the membership goes from the store but stays on the
  // server. `createGroupChannel` then finds none held and has to ask for it.
  session.store.dispatch({ type: ChannelTypes.LEAVE_CHANNEL, data: { id } });

  if (fails) {
    // Makes the request for the user's own membership fail, so that the new one with zero counts
    // is used instead.
    await session.server.failNext({ path: "/channels/*/members/me" });
  }
  await session.run(actions.createGroupChannel([getMyId(), ...ids]));
  // With a held count of 0 both rows would expect the same number, and the next check could not
  // tell them apart.
  expect(held?.msg_count).toBeGreaterThan(0);
  expect(session.entities.channels.myMembers[id]?.msg_count).toBe(fails ? 0 : held?.msg_count);
});
