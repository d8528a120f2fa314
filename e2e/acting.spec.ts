/*
 * Lets people act on messages and checks what they and others see of it: reactions, the menu of a
 * post, edits, pins, flags, deletions and invitations. A second person is either another page from
 * `openAs` or a `TestClient` that talks to the server directly. Refusals are prepared just before
 * the action that is to meet them, and `holdBack` keeps a request waiting until the test has done
 * something in between. Where a tap could count twice, the tests use a double click.
 */
import type { Page } from "@playwright/test";
import { TestClient } from "../server/test_client";
import { choose, drag, expect, hold, holdBack, PASSWORD, post, signIn, test } from "./fixtures";

const PROVISIONS = "/boathouse/channels/provisions";

test("two people see each other's reactions come and go, also with an emoji that one of them has never met", async ({
  page,
  openAs,
}) => {
  await signIn(page, "maralindqvist", PROVISIONS);
  const tomas = await openAs("tomasokafor", PROVISIONS);
  // The name ends with the count and must match exactly, so a change from 1 to 2 makes it another
  // reaction to look for.
  const reaction = (person: Page, name: string) =>
    post(person, "Shopping for Thursday").getByRole("checkbox", { name, exact: true });

  await post(page, "Shopping for Thursday").getByRole("button", { name: "Add Reaction" }).click();
  await page.getByRole("textbox", { name: "Search" }).fill("rope");
  // The second click of the two must not take the reaction back: it stays at 1 and chosen.
  await page.getByRole("button", { name: ":old_rope:" }).dblclick();
  await expect(reaction(page, ":old_rope: 1")).toBeChecked();
  await expect(reaction(tomas, ":old_rope: 1")).not.toBeChecked();
  // Tomas gets the reaction without having seen this emoji before, so its picture has to be
  // fetched for him.
  await expect(reaction(tomas, ":old_rope: 1").getByRole("img")).toBeVisible();

  // Here each click is held for 100 milliseconds. If both counted, the reaction would be back at 1
  // and not chosen.
  await reaction(tomas, ":old_rope: 1").dblclick({ delay: 100 });
  await expect(reaction(tomas, ":old_rope: 2")).toBeChecked();
  await reaction(page, ":old_rope: 2").click();
  await expect(reaction(page, ":old_rope: 1")).not.toBeChecked();
  await expect(reaction(tomas, ":old_rope: 1")).toBeChecked();

  await post(page, "Shopping for Thursday").getByRole("button", { name: "Add Reaction" }).click();
  await expect(page.getByRole("heading", { level: 2 }).first()).toHaveText("RECENTLY USED");
  await page.getByRole("button", { name: "FLAGS", exact: true }).click();
  await expect(page.getByRole("button", { name: ":flag-ac:" })).toBeInViewport();
});

test("a resting finger, the right mouse button and the keys for menus open the same menu, which acts once", async ({
  page,
  server,
}) => {
  await signIn(page, "maralindqvist", PROVISIONS);
  const kitty = post(page, "I owe the kitty");
  const rows = page.getByRole("menuitem");
  // Closes the menu again and waits until it is gone, so that the next way to open it is not taken
  // for the last one.
  const expectMenu = async () => {
    await expect(rows).toHaveText([/Reply$/, /Flag$/, /Add Reaction$/, /Pin to Channel$/, /Copy Text$/]);
    await page.keyboard.press("Escape");
    await expect(rows).toHaveCount(0);
  };
  await hold(page, kitty.getByText("I owe the kitty"), rows.first());
  await expectMenu();
  await kitty.click({ button: "right" });
  await expectMenu();
  await kitty.focus();
  await page.keyboard.press("ContextMenu");
  await expectMenu();
  await expect(kitty).toBeFocused();
  await page.keyboard.press("Shift+F10");
  await rows.filter({ hasText: "Pin to Channel" }).dblclick();
  await expect(kitty).toContainText("Pinned");
  await kitty.getByText("I owe the kitty").click({ button: "right" });
  await expect(rows.nth(3)).toContainText("Unpin from Channel");
  // The entry was clicked twice, but a single request may have reached the server.
  expect(await server.controls.requests({ method: "POST", path: "/posts/*/pin" })).toHaveLength(1);

  await page.keyboard.press("Escape");
  // Too low for the whole menu, so its last row begins out of sight and a key has to bring it in.
  await page.setViewportSize({ width: 568, height: 320 });
  await kitty.focus();
  await page.keyboard.press("ContextMenu");
  await expect(rows.last()).not.toBeInViewport({ ratio: 1 });
  await page.keyboard.press("End");
  await expect(rows.last()).toBeInViewport({ ratio: 1 });
});

test("what one person does with a message the other sees, and what the server refuses is undone with its reason", async ({
  page,
  openAs,
  server: { controls },
}) => {
  await controls.postAs("maralindqvist", "provisions", "Six eggs");
  await signIn(page, "maralindqvist", PROVISIONS);
  const tomas = await openAs("tomasokafor", PROVISIONS);
  // The message names the method, which shows that the reason on screen is the one the server
  // gave.
  const refuse = (method: "PUT" | "POST" | "DELETE", path: string) =>
    controls.failNext({ method, path }, { status: 403, message: `No ${method}` });
  // Also closes the dialog, which would stand in the way of the next action.
  const expectReason = async (reason: string) => {
    await expect(page.getByRole("alertdialog")).toContainText(reason);
    await page.getByRole("button", { name: "OK" }).click();
  };

  await choose(page, "Six eggs", "Edit");
  const editor = page.getByRole("textbox", { name: "Edit the post..." });
  await expect(editor).toBeFocused();
  await page.keyboard.type(" and bread");
  await refuse("PUT", "/posts/*/patch");
  await page.getByRole("button", { name: "Save" }).click();
  await expect(page.getByRole("alert")).toHaveText("No PUT");
  await expect(editor).toHaveValue("Six eggs and bread");
  // Escape doesn't throw the changed text away but asks first; the "Save" of that question sends
  // it.
  await page.keyboard.press("Escape");
  // The edit is under way while Tomas pins the post. When it goes through, it may change the text
  // but must not undo the pin.
  const send = await holdBack(page, /\/posts\/\w+\/patch$/, 1);
  await page.getByRole("alertdialog").getByRole("button", { name: "Save" }).click();
  await choose(tomas, "Six eggs", "Pin to Channel");
  await expect(post(tomas, "Six eggs")).toContainText("Pinned");
  send();
  await expect(post(tomas, "Six eggs and bread (edited)")).toContainText("Pinned");
  await choose(tomas, "Six eggs", "Unpin from Channel");
  await expect(editor).toBeHidden();

  // Whoever has closed the editor by then still gets what they have written.
  await choose(page, "Six eggs", "Edit");
  await editor.press("End");
  await page.keyboard.type(" and tea");
  // Held first and refused afterwards, so that the editor can be closed before the refusal is
  // known.
  const answer = await holdBack(page, /\/posts\/\w+\/patch$/, 1);
  await refuse("PUT", "/posts/*/patch");
  await page.getByRole("button", { name: "Save" }).click();
  await page.keyboard.press("Escape");
  await expect(editor).toBeHidden();
  // Has to listen before the page is closed. A save that is still open makes the browser ask, and
  // dismissing the question keeps the page.
  const question = page.waitForEvent("dialog");
  await page.close({ runBeforeUnload: true });
  await (await question).dismiss();
  answer();
  // The reason holds the whole text, as there is no editor left that could keep it.
  await expectReason("Six eggs and bread and tea");

  await refuse("POST", "/posts/*/pin");
  await choose(page, "Six eggs", "Pin to Channel");
  await expectReason("No POST");
  await choose(page, "Six eggs", "Pin to Channel");
  await expect(post(tomas, "Six eggs")).toContainText("Pinned");

  await refuse("PUT", "/users/*/preferences");
  await choose(page, "Six eggs", "Flag");
  await expectReason("No PUT");
  await expect(post(page, "Six eggs")).not.toContainText("Flagged");

  // A question that takes its time to fade away could be answered twice.
  await page.emulateMedia({ reducedMotion: "no-preference" });
  // The first round is refused and the post stays; the second goes through. The refusal is meant
  // for one request, so a second one from the double click would delete the post in the first
  // round already.
  for (const isRefused of [true, false]) {
    if (isRefused) {
      await refuse("DELETE", "/posts/*");
    }
    await choose(page, "Six eggs", "Delete");
    await page.getByRole("alertdialog").getByRole("button", { name: "Delete" }).dblclick();
    if (isRefused) {
      await expectReason("No DELETE");
      await expect(post(page, "Six eggs")).toBeVisible();
    }
  }
  await expect(post(page, "Six eggs")).toHaveCount(0);
  // The one who deleted it sees nothing more, while the other is told that a message was there.
  await expect(post(tomas, "(message deleted)")).toBeVisible();
});

test("an edit goes on from the one that is still being saved", async ({ page, server: { controls } }) => {
  await controls.postAs("maralindqvist", "provisions", "Six eggs");
  await signIn(page, "maralindqvist", PROVISIONS);
  const editor = page.getByRole("textbox", { name: "Edit the post..." });
  const add = async (text: string) => {
    await editor.press("ControlOrMeta+End");
    await page.keyboard.type(text);
    await page.getByRole("button", { name: "Save" }).click();
  };
  // The first save waits until the second edit is written, which is the case this test is about.
  const answer = await holdBack(page, /\/posts\/\w+\/patch$/, 1);
  await choose(page, "Six eggs", "Edit");
  await add(" and bread");
  await page.keyboard.press("Escape");
  await choose(page, "Six eggs", "Edit");
  // The server still has "Six eggs". The editor must start from the text on its way, or "and
  // bread" would be lost.
  await expect(editor).toHaveValue("Six eggs and bread");
  await add(" and tea");
  answer();
  await expect(editor).toBeHidden();
  await expect(post(page, "Six eggs and bread and tea (edited)")).toBeVisible();
  // Both saves are sent, in the order in which they were made, and the later one holds everything.
  const sent = await controls.requests({ method: "PUT", path: "/posts/*/patch" });
  expect(sent.map(({ body }) => body)).toMatchObject([
    { message: "Six eggs and bread" },
    { message: "Six eggs and bread and tea" },
  ]);
});

test("a finger that rests on a reaction brings up who has reacted, on a panel that follows the finger", async ({
  page,
}) => {
  await signIn(page, "maralindqvist", PROVISIONS);
  const reaction = page.getByRole("checkbox", { name: ":joy: 2" }).first();
  const tabs = page.getByRole("tab");
  await hold(page, reaction, tabs.first());
  // The emoji is a picture and adds no text, so the tabs read "All" with its count of 2 and a bare
  // 2.
  await expect(tabs).toHaveText(["All2", "2"]);
  await tabs.last().tap();
  await expect(tabs.last()).toHaveAttribute("aria-selected", "true");
  await expect(page.getByRole("button", { name: /^Profile: / })).toHaveCount(2);

  const height = async () => (await tabs.first().boundingBox())?.y;
  // Pulled up by 200 pixels the panel stops at 44 below the upper edge. The same way down lowers
  // it again, and a further pull closes it.
  await drag(page, [200, 700], [200, 500]);
  await expect.poll(height).toBe(44);
  await drag(page, [200, 500], [200, 700]);
  await expect.poll(height).toBeGreaterThan(300);
  await drag(page, [200, 600], [200, 700]);
  await expect(tabs).toHaveCount(0);

  await hold(page, reaction, tabs.first());
  // One long pull closes it as well, without a stop in between.
  await drag(page, [200, 100], [200, 800]);
  await expect(tabs).toHaveCount(0);
});

test("a chosen emoji that is taken back leaves no names until another is chosen", async ({
  page,
  server,
}) => {
  const tomas = await TestClient.signIn(server.url, "tomasokafor", PASSWORD);
  const { id: post_id } = await server.controls.postAs("tomasokafor", "provisions", "Tea is ready");
  // Sent one after the other, so that both reactions come from the same person: one name under
  // each emoji.
  for (const emoji_name of ["tea", "joy"]) {
    await tomas.send("POST", "/reactions", { user_id: tomas.userId, post_id, emoji_name });
  }
  await signIn(page, "maralindqvist", PROVISIONS);
  const tabs = page.getByRole("tab");
  const names = page.getByRole("button", { name: /^Profile: / });
  await hold(page, post(page, "Tea is ready").getByRole("checkbox", { name: ":joy: 1" }), tabs.first());
  await tabs.filter({ has: page.getByRole("img", { name: ":joy:" }) }).tap();
  await expect(names).toHaveCount(1);
  await tomas.send("DELETE", `/users/${tomas.userId}/posts/${post_id}/reactions/joy`);
  // The chosen tab is gone with its last reaction. No other tab takes its place by itself, so no
  // names show until one is tapped.
  await expect(tabs).toHaveText(["All1", "1"]);
  await expect(names).toHaveCount(0);
  await tabs.first().tap();
  await expect(names).toHaveCount(1);
});

test("people who are mentioned where they can't read it are added with a tap", async ({ page, server }) => {
  await signIn(page, "maralindqvist", "/boathouse/channels/restoration");
  const thread = await server.controls.postAs("tomasokafor", "restoration", "Who has a lathe?");
  await post(page, thread.message).getByText(thread.message).click();
  const prompt = post(page, "was mentioned but is not in the channel");
  // Hana doesn't belong to this channel, so a mention of her in the thread brings up the prompt.
  const mention = async () => {
    await page.getByRole("textbox", { name: "Add a comment..." }).fill("@hanakubik has one");
    await page.getByRole("button", { name: "Send" }).click();
    await expect(prompt).toBeVisible();
  };
  await mention();
  await server.controls.failNext(
    { method: "POST", path: "/channels/*/members" },
    { message: "Not allowed." },
  );
  await prompt.getByRole("link", { name: "add them to the channel" }).click();
  await expect(page.getByRole("alertdialog", { name: "@hanakubik" })).toContainText("Not allowed.");
  await page.getByRole("button", { name: "OK" }).click();
  // Mentioned once more, so that the invitation can be tried again after the refusal.
  await mention();
  await expect(prompt).toContainText(
    "@Hana Kubik was mentioned but is not in the channel. Would you like to add them to the channel? They will have access to all message history.",
  );
  await prompt.getByRole("link", { name: "add them to the channel" }).click();
  await expect(prompt).toHaveCount(0);
  await expect(post(page, "hanakubik added to the channel by maralindqvist.")).toBeVisible();
});
