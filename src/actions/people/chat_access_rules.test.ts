import { afterEach, expect, test, vi } from "vitest";

import { getChatAccessRulesByIds, saveOutsideRulePreference } from "@/actions/people/chat_access_rules";
import { createTestStore, stubServer } from "@/testing/test_store";

afterEach(() => vi.unstubAllGlobals());

test("a saved rule is held once it is fetched again", async () => {
  const choice = {
    rule: "ignore",
    ignorefor: "2",
    ignoretype: "days",
    presence: "no",
    otherUserId: "u2",
    channelId: "c1",
  } as const;
  const rule = { outside_user_id: "u2", rule: 3 };
  stubServer({
    "PUT /users/me/rules": { body: { status: "OK" } },
    "POST /users/me/rules/ids": { body: [rule] },
  });
  const store = createTestStore();
  const saved = await store.dispatch(saveOutsideRulePreference(choice));
  expect(saved).toEqual({ data: { status: "OK" } });
  expect(store.getState().entities.chataccessrules).toEqual({});
  await store.dispatch(getChatAccessRulesByIds(["u2"]));
  expect(store.getState().entities.chataccessrules).toEqual({ u2: rule });
});
