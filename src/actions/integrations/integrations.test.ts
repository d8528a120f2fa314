/*
 * Walks through integrations with the server of a test team: a command yields a dialog, its first
 * submission is refused and the corrected one accepted, then the menu and a button of the
 * resulting post are used. The steps of the first test build on each other, and both tests share
 * one session and its store.
 */
import { expect, test } from "vitest";

import * as actions from "@/actions/integrations/integrations";
import { selectAttachmentMenuAction } from "@/actions/integrations/integrations";
import { getPosts } from "@/actions/posts/received_posts";
import { getAutocompleteCommandsList } from "@/selectors/integrations";
import { startTestTeam } from "@/testing/test_team";

const session = await startTestTeam();

test("a command opens a dialog, and what is filled in there becomes a post with buttons", async () => {
  await session.run(actions.getAutocompleteCommands(session.getTeamId()));
  expect(getAutocompleteCommandsList(session.store.getState()).map(({ trigger }) => trigger)).toContain(
    "poll",
  );

  const { id } = session.getChannel("general");
  const context = { channel_id: id, team_id: session.getTeamId() };
  expect(await session.run(actions.executeCommand("/poll Where do we meet?", context))).toEqual({
    trigger_id: expect.any(String),
  });
  const dialog = {
    ...context,
    url: "",
    callback_id: "poll",
    submission: { question: "Where?" },
  };
  expect(await session.run(actions.submitInteractiveDialog(dialog))).toEqual({
    errors: { answers: expect.any(String) },
  });
  // Adds just the entry that was refused; the question stays in the same object.
  dialog.submission = Object.assign(dialog.submission, { answers: "Pier\nPub\nPark\nPort" });
  expect(await session.run(actions.submitInteractiveDialog(dialog))).toEqual({});

  const { order } = await session.run(getPosts(id));
  const [pollId = ""] = order;
  // Not awaited, because the choice has to be in the state before the server answers.
  session.store.dispatch(selectAttachmentMenuAction(pollId, "choose", "Pub", "Pub"));
  expect(session.store.getState().views.post.submittedMenuActions[pollId]).toEqual({
    choose: { text: "Pub", value: "Pub" },
  });
  // Pressed without an option, so `selected_option` goes out as "" in the second request below,
  // after the "Pub" of the menu.
  const { trigger_id } = await session.run(actions.doPostAction(pollId, "add"));
  expect(session.entities.integrations.dialogTriggerId).toBe(trigger_id);
  expect(await session.server.requests({ path: `/posts/${pollId}/actions/*` })).toMatchObject([
    { body: { selected_option: "Pub" } },
    { body: { selected_option: "" } },
  ]);
});

test("an unknown command says why it fails", async () => {
  const { id } = session.getChannel("general");
  const { error } = await session.store.dispatch(actions.executeCommand("/nonsense", { channel_id: id }));
  expect(error?.message).toContain("nonsense");
  // The stored request keeps the same error that the caller got.
  expect(session.store.getState().requests.integrations.executeCommand).toEqual({ status: "failure", error });
});
