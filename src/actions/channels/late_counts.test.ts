import { afterEach, expect, test, vi } from "vitest";

import { fetchMyChannelsAndMembers } from "@/actions/channels/channels";
import { handleNewPost } from "@/actions/live/live_posts";
import { buildChannel, buildChannelMember, buildPost } from "@/state/seed_state";
import { createTestStore, stubServer } from "@/testing/test_store";

afterEach(() => vi.unstubAllGlobals());

// The server counts 5 posts, and a sixth that is written at 20.
const buildAnswer = (isCounted: boolean) =>
  buildChannel({
    id: "deck",
    team_id: "crew",
    total_msg_count: isCounted ? 6 : 5,
    last_post_at: isCounted ? 20 : 10,
  });

test.each([
  ["before the answer, which does not know it", "before", false],
  ["before the answer, which knows it", "before", true],
  ["after the answer, which does not know it", "after", false],
  ["after the answer, which knows it", "after", true],
])("a post that is announced %s counts once", async (_when, moment, isCounted) => {
  let answerNow = () => {};
  const asked = new Promise<void>((resolve) => {
    answerNow = resolve;
  });
  stubServer({
    "GET /users/me/teams/crew/channels": () => asked.then(() => ({ body: [buildAnswer(isCounted)] })),
    "GET /users/me/teams/crew/channels/members": {
      body: [buildChannelMember({ channel_id: "deck", msg_count: 5 })],
    },
  });
  const { dispatch, getState } = createTestStore();
  const announce = () => {
    const post = buildPost({ id: "p6", channel_id: "deck", user_id: "other", create_at: 20 });
    return dispatch(handleNewPost({ data: { post: JSON.stringify(post), team_id: "crew" } }));
  };
  const load = dispatch(fetchMyChannelsAndMembers("crew"));
  if (moment === "before") {
    await announce();
  }
  answerNow();
  await load;
  if (moment === "after") {
    await announce();
  }
  const { channels, myMembers } = getState().entities.channels;
  expect([channels.deck?.total_msg_count, myMembers.deck?.msg_count]).toEqual([6, 5]);
});
