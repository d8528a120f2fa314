/*
 * Plays actions onto an empty state and checks the one rule that is left for a contact. The cases
 * tell apart what merges into a rule, what replaces it and what leaves it alone.
 */
import { expect, test } from "vitest";
import { chataccessrulesReducer } from "@/state/reducers/entities/chataccessrules";
import type { ActionRecord } from "@/state/types/actions";

const mode = { mode: 13, tempstart: 0, temptype: 0, tempquantity: 0 };
const modeChange: ActionRecord = { type: "OUTSIDE_MODE_CHANGE", data: { otherUser: "ann", ...mode } };

const rule = { outside_user_id: "ann", rule: "allow", temp_start: 5 };
const rules: ActionRecord = { type: "RECEIVED_CHAT_ACCESS_RULES_LIST", data: [rule] };

// In the third case `presence` is gone afterwards, because a loaded rule takes the place of the
// whole entry.
test.each<[string, ActionRecord[], object]>([
  ["a change of mode keeps the rule", [rules, modeChange], { ...rule, ...mode }],
  ["and needs none", [modeChange], mode],
  [
    "loaded rules replace what live events told",
    [
      { type: "UPDATE_CHAT_ACCESS_RULE_PRESENCE_RECEIVED", data: { outside_user_id: "ann", presence: 1 } },
      rules,
    ],
    rule,
  ],
  [
    "the answer to a save is no list of rules",
    [rules, { type: "UPDATE_CHAT_ACCESS_RULES_RECEIVED", data: { status: "OK" } }],
    rule,
  ],
])("%s", (_title, records, expected) => {
  expect(records.reduce(chataccessrulesReducer, {})).toEqual({ ann: expected });
});
