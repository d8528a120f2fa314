/*
 * These tests follow a text from the first key to the place where it ends up: sent, kept as a
 * draft in its channel or thread, or handed back if its place no longer exists. Some drive the
 * page alone, and others let a second user or a plain client delete channels, remove members or
 * write in the meantime. Held answers and reloads put those events at awkward moments. The last
 * group runs without touch, where choosing a channel also moves the focus into its text field.
 */
import type { Page } from "@playwright/test";
import type { ChannelRecord } from "@/model/types/channels";
import type { TeamRecord } from "@/model/types/teams";
import type { UserRecord } from "@/model/types/users";
import { TestClient } from "../server/test_client";
import {
  button,
  choose,
  composer,
  doubleTap,
  expect,
  holdBack,
  PASSWORD,
  readStorage,
  signIn,
  test,
} from "./fixtures";

const send = (page: Page) => page.getByRole("button", { name: "Send", exact: true }).click();

// Wide enough to show the channels beside the messages.
test.use({ viewport: { width: 1024, height: 768 } });

async function openChannel(page: Page, name: string): Promise<void> {
  // The name becomes part of a pattern that is anchored only at its start, so a number behind it
  // does no harm, but a name with special characters would need escaping.
  await page.getByRole("button", { name: new RegExp(`^${name}`) }).click();
  // Waits until the text field belongs to the new channel. Without this, the next text could still
  // be written into the one before.
  await expect(composer(page)).toHaveAccessibleName(`Write to ${name}`);
}

test("what is being written stays in its channel and its thread, also when the page is reloaded at once", async ({
  page,
}) => {
  const comment = composer(page, "Add a comment...");
  const openThread = () =>
    page
      .getByRole("button", { name: /^Reply/ })
      .first()
      .click();
  await signIn(page);
  await composer(page).pressSequentially("The torch is");
  await openThread();
  await comment.pressSequentially("I come, if");
  await page.getByRole("button", { name: "Back" }).click();
  await expect(composer(page)).toHaveValue("The torch is");

  await openChannel(page, "Provisions");
  await expect(composer(page)).toHaveValue("");
  await composer(page).pressSequentially("Six eggs and");
  // There is no pause after the last key on purpose: a draft that is saved only after some delay
  // would be lost here.
  await page.reload();
  await expect(composer(page)).toHaveValue("Six eggs and");
  await openChannel(page, "Boat Shed");
  await expect(composer(page)).toHaveValue("The torch is");
  await openThread();
  await expect(comment).toHaveValue("I come, if");
});

test("what nothing leads to any more is shown to whoever wrote it, also if they were away", async ({
  page,
  server,
}) => {
  const tomas = await TestClient.signIn(server.url, "tomasokafor", PASSWORD);
  const { id: team_id } = await tomas.get<TeamRecord>("/teams/name/boathouse");
  const regatta = { team_id, name: "regatta", display_name: "Regatta", type: "O" };
  const { body: channel } = await tomas.send<ChannelRecord>("POST", "/channels", regatta);
  const question = await tomas.say(channel.id, "Who comes?");
  await signIn(page);
  // This client only serves to learn the user's id, which the other user needs in order to add
  // them to the channel.
  const { userId } = await TestClient.signIn(server.url, "maralindqvist", PASSWORD);
  await tomas.send("POST", `/channels/${channel.id}/members`, { user_id: userId });
  const read = async (text: string, place = "Regatta") => {
    await expect(page.getByRole("alertdialog", { name: place })).toContainText(text);
    await button(page, "OK").click();
    // Each text has to be gone before the next step, since another dialog with the same button may
    // follow at once.
    await expect(page.getByRole("alertdialog").getByText(text)).toBeHidden();
  };

  await openChannel(page, "Regatta");
  await choose(page, "Who comes?", "Reply");
  await composer(page, "Add a comment...").fill("I come, if");
  // Losing the message that a thread hangs on doesn't take the text from under the writer's hands.
  // It stays in its field and is shown in a dialog only after they have gone back.
  await tomas.send("DELETE", `/posts/${question.id}`);
  await expect(page.getByText("(message deleted)").first()).toBeVisible();
  await expect(composer(page, "Add a comment...")).toHaveValue("I come, if");
  await button(page, "Back").click();
  await read("I come, if");

  // The failed message and the new draft are two texts for one channel, and both have to come back
  // when that channel is deleted.
  await server.controls.failNext({ method: "POST", path: "/posts" });
  await composer(page).fill("The torch is gone");
  await send(page);
  await expect(button(page, "Unable to send your message")).toBeVisible();
  await composer(page).fill("Who has seen the anchor?");
  await openChannel(page, "Provisions");
  // The app is closed while the channel is deleted, so it can't hear of that as an event and must
  // find out at its next start.
  await page.goto("about:blank");
  await tomas.send("DELETE", `/channels/${channel.id}`);
  await page.goto("/");
  await read("Who has seen the anchor?");
  await read("The torch is gone");

  const answer = await holdBack(page, /\/api\/v4\/posts$/, 1);
  await composer(page).fill("Six eggs, please");
  await send(page);
  const { id } = await tomas.get<ChannelRecord>(`/teams/${team_id}/channels/name/provisions`);
  await tomas.send("DELETE", `/channels/${id}/members/${userId}`);
  // The answer is released only after the page has moved to another channel, so the message was
  // still on its way when its channel was lost.
  await expect(composer(page, "Write to Boat Shed")).toBeVisible();
  answer();
  await read("Six eggs, please", "Provisions");

  await openChannel(page, "Tomas Okafor");
  await composer(page).fill("I come, Tomas");
  // Only the event says that the account is closed. The server's own record stays as it is, and
  // the page must act on the event alone.
  const user = { ...(await tomas.get<UserRecord>("/users/me")), delete_at: Date.now() };
  await server.controls.pushEvent({ event: "user_updated", data: { user } });
  await read("I come, Tomas", "Tomas Okafor");
  // Texts that have been shown and answered must not stay in the saved state, or they would come
  // up again at a later start.
  await expect
    .poll(() => readStorage(page))
    .not.toMatch(/I come, |Who has seen|The torch is gone|Six eggs, please/);
});

test("what was written for a channel that one has left comes at each start until it is answered", async ({
  page,
  server,
}) => {
  await signIn(page, undefined, "/boathouse/channels/provisions");
  await server.controls.postAs("tomasokafor", "provisions", "Which eggs?");
  await composer(page).fill("Six eggs, please");
  await choose(page, "Which eggs?", "Reply");
  await composer(page, "Add a comment...").fill("Brown ones");
  await page.goto("about:blank");
  const mara = await TestClient.signIn(server.url, "maralindqvist", PASSWORD);
  const { id: teamId } = await mara.get<TeamRecord>("/teams/name/boathouse");
  const { id } = await mara.get<ChannelRecord>(`/teams/${teamId}/channels/name/provisions`);
  // The user leaves through another client while the app is closed, with one draft in the channel
  // and one in a thread of it.
  await mara.send("DELETE", `/channels/${id}/members/${mara.userId}`);

  const question = (text: string) => page.getByRole("alertdialog").filter({ hasText: text });
  // Nobody answers during these starts. Showing a text must not count as an answer, so one of the
  // two has to be there each time.
  for (let start = 0; start < 3; start += 1) {
    await page.goto("/");
    await expect(question("Six eggs, please").or(question("Brown ones")).first()).toBeVisible();
    // Until it is saved that the channel is gone.
    await page.waitForTimeout(1500);
  }
  // The second may be asked only after the first has been answered.
  const ok = button(page, "OK").last();
  // Answers whatever is open and looks at the saved state again, until neither text is left. The
  // short limit on the click lets a round fail quickly if the dialog closes in between.
  await expect(async () => {
    if (await ok.isVisible()) {
      await ok.click({ timeout: 1000 });
    }
    expect(await readStorage(page)).not.toMatch(/Six eggs, please|Brown ones/);
  }).toPass();
});

test("two taps on Send send once, and leave the text field ready for the next message", async ({ page }) => {
  await signIn(page);
  await composer(page).tap();
  await page.keyboard.type("Is the key there?");
  // Without a box the position falls back to the corner of the page, where the taps would hit
  // nothing and the checks below fail.
  const { x = 0, y = 0 } = (await page.getByRole("button", { name: "Send" }).boundingBox()) ?? {};
  await doubleTap(page, [x + 20, y + 22]);
  // Typed without touching the field again, so it must have kept the focus through both taps.
  await page.keyboard.type("I need it.");
  await expect(composer(page)).toHaveValue("I need it.");
  await expect(page.getByRole("article").getByText("Is the key there?")).toHaveCount(1);
});

test("a tap on somebody's name puts it into the message, which can be written on", async ({ page }) => {
  await signIn(page);
  await composer(page).tap();
  await page.keyboard.type("Please ask ");
  // The tap adds the name and a space behind what is there, so the next words can follow without
  // another tap into the field.
  await page.getByRole("article").getByRole("link", { name: "Otto Wexler", exact: true }).last().tap();
  await expect(composer(page)).toHaveValue("Please ask @ottowexler ");
  await page.keyboard.type("for the plan.");
  await expect(composer(page)).toHaveValue("Please ask @ottowexler for the plan.");
});

test("a channel that was chosen with a finger opens without the keyboard", async ({ page }) => {
  await signIn(page);
  await page.getByRole("button", { name: "Provisions" }).tap();
  await expect(composer(page)).toHaveAccessibleName("Write to Provisions");
  await expect(page.getByRole("article").first()).toBeVisible();
  // On a touch screen the focus would bring up the keyboard, which would cover part of the
  // messages that were just asked for.
  await expect(composer(page)).not.toBeFocused();
});

test("a refused command comes back to where it was written, and disturbs nothing else", async ({ page }) => {
  const answer = await holdBack(page, "**/commands/execute");
  await signIn(page);
  await composer(page).fill("/pole Tea or rum?");
  await send(page);
  // The field is emptied at once and not only when the answer comes, which is why a refused
  // command has to be put back.
  await expect(composer(page)).toHaveValue("");
  await openChannel(page, "Provisions");
  await composer(page).fill("Six eggs");
  // The refusal arrives while another channel is open with a draft of its own. The alert shows
  // there, but the command goes back only to the channel it came from.
  answer();

  const alert = page.getByRole("alertdialog", { name: "Error Executing Command" });
  await expect(alert).toContainText("Command with a trigger of '/pole' not found.");
  await alert.getByRole("button", { name: "OK" }).click();
  await expect(composer(page)).toHaveValue("Six eggs");
  await openChannel(page, "Boat Shed");
  await expect(composer(page)).toHaveValue("/pole Tea or rum?");

  // Where something else stands by then, the alert shows it, however long it is.
  const lateAnswer = await holdBack(page, "**/commands/execute");
  // Twelve characters repeated 150 times make 1800 behind the command's name, enough to push the
  // alert's button off the screen if its text didn't scroll or wasn't cut.
  await composer(page).fill(`/pole ${"Tea or rum? ".repeat(150)}`);
  await send(page);
  // The field is taken again before the refusal comes, so putting the command back would destroy
  // this text.
  await composer(page).fill("Six eggs");
  lateAnswer();
  await expect(alert).toContainText("Tea or rum?");
  await expect(alert.getByRole("button", { name: "OK" })).toBeInViewport({ ratio: 1 });
});

test("somebody who is writing is announced until the message is there", async ({ page, openAs }) => {
  await signIn(page);
  const other = await openAs("tomasokafor");
  // The line, and not its text, which is as high while the line is closed.
  const notice = page.getByRole("status").filter({ hasText: "Tomas Okafor is typing..." });
  // Pressed again in each round, because a single key could come before both pages are connected
  // and go unnoticed.
  await expect(async () => {
    await composer(other).press("x");
    await expect(notice).toBeVisible({ timeout: 500 });
  }).toPass();
  await composer(other).fill("I have the key.");
  await send(other);
  await expect(page.getByRole("article").getByText("I have the key.")).toBeVisible();
  // The message itself has to end the notice.
  await expect(notice).toBeHidden();
});

test.describe("with a keyboard", () => {
  test.use({ hasTouch: false });

  test("who chooses a channel can write in it at once", async ({ page }) => {
    const channel = (name: string) => page.getByRole("navigation").getByRole("button", { name });
    const write = async (name: string, text: string) => {
      // Nobody's hands are as quick as a script.
      await expect(composer(page, `Write to ${name}`)).toBeFocused();
      // The first letters are typed as soon as the field has the focus, and the rest once the
      // heading has changed. "Six eggs" comes as "Six" and " eggs", and a field that is replaced
      // or emptied in between would lose the beginning.
      await page.keyboard.type(text.slice(0, 3));
      await expect(page.getByRole("heading", { name, exact: true })).toBeVisible();
      await page.keyboard.type(text.slice(3));
      await expect(composer(page, `Write to ${name}`)).toHaveValue(text);
    };
    await signIn(page);
    await channel("Boat Shed").click();
    await write("Boat Shed", "The torch");
    // A slip of the hand comes first.
    await channel("Restoration").click();
    // Follows the wrong choice without waiting, so the channel that was chosen first must not take
    // the focus or the text when it is ready late.
    await channel("Provisions").click();
    await write("Provisions", "Six eggs");
    await channel("Restoration").press("Enter");
    await write("Restoration", "Calm");
  });

  test("Enter sends, but neither a line break nor half a word", async ({ page, context }) => {
    await signIn(page);
    const field = composer(page);
    await field.pressSequentially("From the harbour office:");
    await field.press("Shift+Enter");
    // Playwright's keyboard can't compose text, so the steps of an input method are sent through
    // the DevTools protocol, which ties this test to Chromium.
    const keyboard = await context.newCDPSession(page);
    await keyboard.send("Input.imeSetComposition", { text: "みな", selectionStart: 2, selectionEnd: 2 });
    // This is the Enter with which somebody confirms a composition. Key code 229 is what browsers
    // report for keys that an input method handles, and such a key must not send the message.
    await keyboard.send("Input.dispatchKeyEvent", {
      type: "rawKeyDown",
      key: "Enter",
      windowsVirtualKeyCode: 229,
    });
    // The finished character takes the place of the two that were being composed, so the message
    // ends with it alone below the line break.
    await keyboard.send("Input.insertText", { text: "港" });
    await expect(field).toHaveValue("From the harbour office:\n港");
    // Nothing is being composed any more, so the same key now sends.
    await field.press("Enter");
    await expect(field).toHaveValue("");
    await expect(page.getByRole("article").getByText("港")).toBeVisible();
  });
});
