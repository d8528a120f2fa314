/*
 * Checks the wording at the start of each kind of channel against the English formatter. Each row
 * of the table changes a few fields of one basic channel and says which paragraphs must come out;
 * the title is derived from the channel's type in the test itself.
 */
import { expect, test } from "vitest";
import { getFormatter } from "@/i18n/formatter";
import type { ChannelRecord } from "@/model/types/channels";
import { buildChannel } from "@/state/seed_state";
import { getIntroTexts } from "./channel_intro_texts";

const people = { teammate: "Ines Duarte", creator: "Otto Wexler" };
/**
 * Empty names stand for people who aren't known yet, as in the component that calls getIntroTexts.
 */
const nobody = { teammate: "", creator: "" };
/**
 * Two spaces: one joins the sentences, the other opens the default message.
 */
const anyMember = "  Any member can join and read this channel.";
const onlyInvited = "  Only invited members can see this private channel.";

// Strings must match in full, patterns only in part. An empty list demands that there is no
// paragraph.
test.each<[string, Partial<ChannelRecord>, typeof people, (string | RegExp)[]]>([
  [
    "an open channel",
    {},
    people,
    [`This is the start of the Pier channel, created by Otto Wexler on May 4, 2026.${anyMember}`],
  ],
  [
    "one whose founder is unknown",
    {},
    nobody,
    [`This is the start of the Pier channel, created on May 4, 2026.${anyMember}`],
  ],
  [
    "a private channel",
    { type: "P" },
    people,
    [`This is the start of the Pier private channel, created by Otto Wexler on May 4, 2026.${onlyInvited}`],
  ],
  [
    "a private one whose founder is unknown",
    { type: "P" },
    nobody,
    [`This is the start of the Pier channel, created on May 4, 2026.${onlyInvited}`],
  ],
  ["the default channel", { name: "general" }, people, ["Welcome to Pier!", /^This is the first channel/]],
  [
    "a conversation",
    { type: "D" },
    people,
    [/^This is the start of your direct message history with Ines Duarte\./],
  ],
  ["a conversation with a stranger", { type: "D" }, nobody, []],
  [
    "an outside conversation",
    { type: "E" },
    people,
    [/^This is the start of your OUTSIDE .* with Ines Duarte\./],
  ],
  ["a group", { type: "G" }, nobody, [/^This is the start of your group message history/]],
])("what introduces %s", (_title, channel, names, paragraphs) => {
  // The row's fields are spread last and so win over the basic ones. Month 4 is May, as months
  // count from 0, and noon UTC is still May 4 in zones from UTC-12 to UTC+11.
  const record = buildChannel({
    id: "c",
    display_name: "Pier",
    create_at: Date.UTC(2026, 4, 4, 12),
    ...channel,
  });
  const texts = getIntroTexts(record, names, getFormatter("en"));
  expect(texts.paragraphs).toEqual(
    paragraphs.map((text) => (typeof text === "string" ? text : expect.stringMatching(text))),
  );
  // Conversations must have no title at all, so undefined is expected and not an empty string.
  expect(texts.title).toBe(["D", "E", "G"].includes(record.type) ? undefined : "Beginning of Pier");
});
