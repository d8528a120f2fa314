/*
 * Checks the title and body that getNotificationTexts makes from different data, with one seeded
 * state and one message for all cases.
 */
import { expect, test } from "vitest";

import { getFormatter } from "@/i18n/formatter";
import { getNotificationTexts } from "@/screens/notification/notification_texts";
import { buildChannel, buildUser, keyById, seedState } from "@/state/seed_state";

/**
 * The override setting has to be "true" for the "Bot" case to take effect. The channel of type "D"
 * is there to show that a direct conversation is titled by the sender alone.
 */
const state = seedState({
  general: { config: { EnablePostUsernameOverride: "true" } },
  users: {
    currentUserId: "me",
    profiles: keyById(buildUser({ id: "ada", first_name: "Ada", last_name: "Byron" })),
  },
  channels: {
    channels: keyById(
      buildChannel({ id: "town", display_name: "Town" }),
      buildChannel({ id: "direct", type: "D", name: "ada__me" }),
    ),
  },
});

/**
 * The second colon, inside the time, matters: without version "v2" the body loses both and reads
 * "330", while with "v2" the message stays whole.
 */
const message = "ada: Is it 3:30?";

// Each row gives the case, the notification's data, the expected title and the expected body.
test.each<[string, Record<string, string>, string, string]>([
  ["neither sender nor channel", {}, "ada", "ada Is it 330?"],
  ["both", { sender_id: "ada", channel_id: "town" }, "Ada Byron in Town", "ada Is it 330?"],
  ["a conversation", { sender_id: "ada", channel_id: "direct" }, "Ada Byron", "ada Is it 330?"],
  [
    "another name",
    { sender_id: "ada", channel_id: "town", override_username: "Bot" },
    "Bot in Town",
    "ada Is it 330?",
  ],
  ["a newer server", { version: "v2", channel_name: "Harbour" }, "Harbour", message],
  ["a newer server and no channel", { version: "v2" }, "", message],
])("a notification with %s", (_what, data, title, body) => {
  expect(getNotificationTexts(state, { data, message }, getFormatter("en"))).toEqual({ title, body });
});
