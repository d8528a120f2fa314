/*
 * Runs commands against a stubbed server: the first word has to arrive in small letters and the
 * rest untouched, double space and line break included, and the trigger id of the reply has to
 * land in the state.
 */
import { expect, test } from "vitest";
import { executeCommand } from "@/actions/integrations/command_view";
import { seedState } from "@/state/seed_state";
import { createTestStore, stubServer } from "@/testing/test_store";

test.each([
  ["/POLL Tea  or Rum?", "/poll Tea  or Rum?"],
  ["/Code\nnewBerth();", "/code\nnewBerth();"],
])(
  "runs %j however its first word is capitalised, and remembers the announced dialog",
  async (text, command) => {
    const context = { channel_id: "town", team_id: "port", root_id: "root", parent_id: "root" };
    // Requests are compared as text, so the order of the keys counts, too.
    const request = `POST /commands/execute ${JSON.stringify({ command, ...context })}`;
    const requests = stubServer({ "POST /commands/execute": { body: { trigger_id: "dialog" } } });
    const store = createTestStore(seedState({ teams: { currentTeamId: "port" } }));
    await store.dispatch(executeCommand(text, "town", "root"));
    expect(requests).toEqual([request]);
    expect(store.getState().entities.integrations.dialogTriggerId).toBe("dialog");
  },
);
