/*
 * Checks which answer callers of `askForMemberships` get when `outdateMemberships` runs while the
 * first answer is held back. Each row plays its deeds in order before that answer is let go, and
 * the number of channels in a result tells which load it came from.
 */
import { afterEach, expect, test, vi } from "vitest";

import { askForMemberships, outdateMemberships } from "@/actions/channels/late_memberships";
import { buildChannel } from "@/state/seed_state";
import { stubServer } from "@/testing/test_store";

afterEach(() => vi.unstubAllGlobals());

/** The first answer comes only with `answerFirst`, and each knows one channel more. */
function stubChannels() {
  let answerFirst = () => {};
  const held = new Promise<void>((resolve) => {
    answerFirst = resolve;
  });
  let asked = 0;
  const requests = stubServer({
    "GET /users/me/teams/crew/channels": async () => {
      asked += 1;
      // Built before the wait, so the first answer holds one channel however late it arrives.
      const body = Array.from({ length: asked }, (_, index) => buildChannel({ id: `c${index}` }));
      await (asked === 1 && held);
      return { body };
    },
    "GET /users/me/teams/crew/channels/members": { body: [] },
  });
  return { requests, answerFirst };
}

test.each([
  ["still current", [], [1], 1],
  ["outdated", ["outdate"], [2], 2],
  ["outdated, with a later question", ["outdate", "ask"], [2, 2], 2],
  ["outdated like a later question", ["ask", "outdate"], [3, 3], 3],
  ["outdated like a later question that is answered", ["ask", "hear", "outdate"], [3, 2], 3],
])("an answer that is %s", async (_what, deeds, expected, loads) => {
  const { requests, answerFirst } = stubChannels();
  const answers = [askForMemberships("crew")];
  for (const deed of deeds) {
    if (deed === "ask") {
      answers.push(askForMemberships("crew"));
    } else if (deed === "hear") {
      await answers.at(-1);
    } else {
      outdateMemberships();
    }
  }
  answerFirst();
  expect((await Promise.all(answers)).map(([channels]) => channels.length)).toEqual(expected);
  // A load asks for channels and for members. After `ask` and `outdate`, both callers share the
  // third load, so 3 loads make 6 requests.
  expect(requests).toHaveLength(2 * loads);
});
