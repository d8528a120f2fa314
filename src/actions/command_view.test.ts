/*
 * Checks the request that `executeCommand` sends and the trigger id that it stores from the reply.
 */
import { expect, test } from "vitest";
import { executeCommand } from "@/actions/command_view";
import { createTestStore, stubServer } from "@/actions/test_store";
import { seedState } from "@/state/seed_state";

test("runs a command however it is capitalised, and remembers the dialog that it announces", async () => {
  const context = { channel_id: "town", team_id: "port", root_id: "root", parent_id: "root" };
  // Only the command's name is put in lower case; the double space and the capitals after it stay.
  // The request is compared as text, so the order of the fields counts.
  const request = `POST /commands/execute ${JSON.stringify({ command: "/poll Tea  or Rum?", ...context })}`;
  const requests = stubServer({ "POST /commands/execute": { body: { trigger_id: "dialog" } } });
  const store = createTestStore(seedState({ teams: { currentTeamId: "port" } }));
  await store.dispatch(executeCommand("/POLL Tea  or Rum?", "town", "root"));
  expect(requests).toEqual([request]);
  expect(store.getState().entities.integrations.dialogTriggerId).toBe("dialog");
});
