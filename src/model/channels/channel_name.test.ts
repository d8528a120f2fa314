/*
 * Checks which channel names are refused, and which are replaced by a made-up id in links.
 */
import { expect, test } from "vitest";
import { checkDisplayName, generateChannelNameFromDisplayName } from "@/model/channels/channel_name";

test.each([
  ["  ", "required"],
  ["a ", "minLength"],
  [` ${"a".repeat(22)} `, undefined],
  ["a".repeat(23), "maxLength"],
  ["客户支持", undefined],
])("the name %j has the fault %j", (name, fault) => {
  // A valid name has no fault, so both sides are undefined.
  expect(checkDisplayName(name)?.intl.id).toBe(fault && `mobile.rename_channel.display_name_${fault}`);
});

// "Café 2" would lose its é, and "C++" shrinks to a too short "c"; an emoji is no letter, so
// "party" stands.
test.each([
  ["Bugs & Fixes", /^bugs-fixes$/],
  ["客户支持", /^uid[\da-f-]+$/],
  ["Закупки 2026", /^uid[\da-f-]+$/],
  ["Café 2", /^uid[\da-f-]+$/],
  ["C++", /^uid[\da-f-]+$/],
  ["Party 🎉", /^party$/],
  ["---", /^uid[\da-f-]+$/],
])("links to the channel %j say %s", (displayName, expected) => {
  expect(generateChannelNameFromDisplayName(displayName)).toMatch(expected);
});
