/*
 * Seeds team commands and built-in ones, and checks which of them are offered in the current team
 * and in what order.
 */
import { expect, test } from "vitest";
import type { CommandRecord } from "@/model/types/integrations";
import { getAutocompleteCommandsList } from "@/selectors/integrations";
import { seedState } from "@/state/seed_state";

test("commands are offered where they work, in the order of their names", () => {
  // Without a team_id in the fields, a command belongs to no team and is offered everywhere, as
  // "Echo" and "shrug" are.
  const build = (trigger: string, fields: Partial<CommandRecord> = {}): CommandRecord => ({
    trigger,
    display_name: trigger,
    auto_complete: true,
    ...fields,
  });
  const state = seedState({
    teams: { currentTeamId: "here" },
    integrations: {
      commands: {
        1: build("apple", { id: "1", team_id: "here" }),
        2: build("elsewhere", { id: "2", team_id: "there" }),
        3: build("quiet", { id: "3", team_id: "here", auto_complete: false }),
      },
      systemCommands: { Echo: build("Echo"), shrug: build("shrug") },
    },
  });
  // "Echo" stands between the others because case does not decide; by character codes its capital
  // would put it first.
  expect(getAutocompleteCommandsList(state).map(({ trigger }) => trigger)).toEqual([
    "apple",
    "Echo",
    "shrug",
  ]);
});
