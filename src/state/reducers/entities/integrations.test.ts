/*
 * Checks the integrations reducer across slices: how a command list is split, how a token is
 * renewed, and what a deleted channel removes. Each row folds its actions and names only the
 * slices it is about.
 */
import { expect, test } from "vitest";
import type { IntegrationsState } from "@/model/types/integrations";
import { integrationsReducer } from "@/state/reducers/entities/integrations";
import type { ActionRecord } from "@/state/types/actions";

/**
 * The held token differs from the one received later, so the change can be seen while the trigger
 * stays.
 */
const custom = { id: "c1", trigger: "lunch", token: "old" };
const hook = (id: string, channel_id: string) => ({ id, channel_id });

// In the first row the second list drops "away" from the built-in commands but leaves c1 and c2
// alone. The trigger "constructor" is also the name of a property that plain objects inherit, so
// it must not be taken for a held entry. Of the two "echo" commands the later one wins.
test.each<[string, ActionRecord[], Partial<IntegrationsState>]>([
  [
    "a command list renews the built-in commands and adds to the team's own",
    [
      { type: "RECEIVED_CUSTOM_TEAM_COMMANDS", data: [custom] },
      { type: "RECEIVED_COMMANDS", data: [{ trigger: "away" }, { id: "c2", trigger: "tea" }] },
      {
        type: "RECEIVED_COMMANDS",
        data: [{ trigger: "constructor" }, { trigger: "echo" }, { trigger: "echo", description: "later" }],
      },
    ],
    {
      commands: { c1: custom, c2: { id: "c2", trigger: "tea" } },
      systemCommands: {
        constructor: { trigger: "constructor" },
        echo: { trigger: "echo", description: "later" },
      },
    },
  ],
  [
    "a new token leaves the rest of a command",
    [
      { type: "RECEIVED_COMMAND", data: custom },
      { type: "RECEIVED_COMMAND_TOKEN", data: { id: "c1", token: "new" } },
    ],
    { commands: { c1: { ...custom, token: "new" } } },
  ],
  [
    "a deleted channel takes its hooks along",
    [
      { type: "RECEIVED_INCOMING_HOOKS", data: [hook("in1", "town"), hook("in2", "other")] },
      { type: "RECEIVED_OUTGOING_HOOK", data: hook("out", "town") },
      { type: "RECEIVED_CHANNEL_DELETED", data: { id: "town", deleteAt: 1 } },
    ],
    { incomingHooks: { in2: hook("in2", "other") }, outgoingHooks: {} },
  ],
])("%s", (_title, records, expected) => {
  const state = records.reduce(integrationsReducer, integrationsReducer(undefined, { type: "do_nothing" }));
  // Slices that a row does not name are compared with themselves, so only the named ones can make
  // it fail.
  expect(state).toEqual({ ...state, ...expected });
});
