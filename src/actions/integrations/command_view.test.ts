import { expect, test } from "vitest";
import { executeCommand } from "@/actions/integrations/command_view";
import { seedState } from "@/state/seed_state";
import { createTestStore, stubServer } from "@/testing/test_store";

test("runs a command however it is capitalised, and remembers the dialog that it announces", async () => {
  const context = { channel_id: "town", team_id: "port", root_id: "root", parent_id: "root" };
  const request = `POST /commands/execute ${JSON.stringify({ command: "/poll Tea  or Rum?", ...context })}`;
  const requests = stubServer({ "POST /commands/execute": { body: { trigger_id: "dialog" } } });
  const store = createTestStore(seedState({ teams: { currentTeamId: "port" } }));
  await store.dispatch(executeCommand("/POLL Tea  or Rum?", "town", "root"));
  expect(requests).toEqual([request]);
  expect(store.getState().entities.integrations.dialogTriggerId).toBe("dialog");
});
