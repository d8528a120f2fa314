/*
 * Checks that forms don't lose what somebody has written, and that a late answer does no harm to
 * another form. A table of forms is crossed with a table of ways to leave them; further tests
 * cover the focus after a cancelled exit and forms that an integration opens over the live
 * connection. For those, the answer to a command and a pushed event bear the same `trigger_id`,
 * and `holdBack` lets the test decide what happens before an answer comes.
 */
import type { Page } from "@playwright/test";
import { button, choose, composer, expect, goBack, holdBack, signIn, test, title } from "./fixtures";

/**
 * What a test needs to handle a form without regard to its kind: how to reach it from the channel,
 * and the accessible name of the text box to write in.
 */
interface Form {
  open(page: Page): Promise<void>;
  field: string;
  /** What keeps the text, in the form and in the question. */
  save: string;
}

/**
 * Each key is also looked up as the title of its form and as the name of the question, so it has
 * to match the app's wording.
 */
const forms: Record<string, Form> = {
  "New Private Channel": {
    open: (page) => button(page, "New Private Channel").click(),
    field: "Name",
    save: "Create",
  },
  "Edit Profile": {
    open: async (page) => {
      await button(page, /^Settings/).click();
      await button(page, "Edit Profile").click();
    },
    field: "Nickname",
    save: "Save",
  },
  "Editing Message": {
    // Needs the post that the test sends beforehand in the name of the user who signs in.
    open: (page) => choose(page, "Paint on the hull", "Edit"),
    field: "Edit the post...",
    save: "Save",
  },
  "New poll": {
    open: async (page) => {
      await page.getByRole("textbox", { name: /^Write to/ }).fill("/poll Tea or rum?");
      await button(page, "Send").click();
    },
    field: "Answers",
    save: "Ask",
  },
};

const waysOut: Record<string, (page: Page) => Promise<void>> = {
  Escape: (page) => page.keyboard.press("Escape"),
  "the browser's Back": goBack,
  "its button": (page) => button(page, "Close").click(),
  "a press beside it": (page) => page.mouse.click(5, 400),
};

for (const [name, { open, field, save }] of Object.entries(forms)) {
  test(`"${name}" asks before it drops what somebody has written, and only then, whichever way they leave`, async ({
    page,
    server,
  }) => {
    // Wide enough to leave room beside a form, where the click at x = 5 lands.
    await page.setViewportSize({ width: 1024, height: 768 });
    await server.controls.postAs("maralindqvist", "provisions", "Paint on the hull");
    await signIn(page, undefined, "/boathouse/channels/provisions");
    await open(page);
    const written = page.getByRole("textbox", { name: field, exact: true });
    const question = page.getByRole("alertdialog", { name });
    // May be filled already, as where a post is edited. Putting it back leaves nothing to lose, so
    // Escape has to close the form without a question.
    const original = await written.inputValue();
    await written.fill("Night watch");
    await written.fill(original);
    await page.keyboard.press("Escape");
    await expect(title(page, name)).toBeHidden();
    await open(page);
    // Each question is cancelled, so the form stays open for the next way out and its text has to
    // survive all four.
    for (const leave of Object.values(waysOut)) {
      await written.fill("Night watch");
      await leave(page);
      await question.getByRole("button", { name: "Cancel" }).click();
      await expect(written).toHaveValue("Night watch");
    }
    await page.keyboard.press("Escape");
    await expect(question.getByRole("button", { name: save })).toBeVisible();
    await question.getByRole("button", { name: "Close" }).click();
    await expect(title(page, name)).toBeHidden();
  });
}

test("who presses beside a form by mistake can write on", async ({ page }) => {
  await page.setViewportSize({ width: 1024, height: 768 });
  await signIn(page);
  await button(page, "New Private Channel").click();
  const name = page.getByRole("textbox", { name: "Name", exact: true });
  await name.fill("Night ");
  await page.mouse.click(1020, 400);
  await page.getByRole("alertdialog").getByRole("button", { name: "Cancel" }).click();
  await expect(page.getByRole("alertdialog")).toBeHidden();
  // Typed without a click, so the keys arrive only if the focus has come back to the field, with
  // the caret after `Night `.
  await page.keyboard.type("watch");
  await expect(name).toHaveValue("Night watch");
});

test("what is saved late closes no other form that was opened since", async ({
  page,
  server: { controls },
}) => {
  await signIn(page);
  // The pushed event below bears the same `trigger_id`, which ties its dialog to this command.
  await page.route("**/commands/execute", (route) => route.fulfill({ json: { trigger_id: "late" } }));
  await composer(page).fill("/berth");
  await button(page, "Send").click();
  await forms["Edit Profile"]?.open(page);
  await page.getByRole("textbox", { name: "Nickname" }).fill("Captain");
  // Held from before the press on Save until `answer()`, by which time the other form is open and
  // filled.
  const answer = await holdBack(page, "**/users/me/patch");
  await button(page, "Save").click();
  const elements = [{ type: "text", name: "boat", display_name: "Boat" }];
  const dialog = JSON.stringify({ trigger_id: "late", dialog: { title: "Ask for a berth", elements } });
  await controls.pushEvent({ event: "open_dialog", data: { dialog } }, ["maralindqvist"]);
  await page.getByRole("status").getByRole("button", { name: "Ask for a berth" }).click();
  const boat = page.getByRole("textbox", { name: "Boat", exact: true });
  await boat.fill("Petrel");
  answer();
  // Hidden dialogs count as well, since the profile form could otherwise remain beneath the other
  // one and pass for closed.
  await expect(page.getByRole("dialog", { name: "Edit Profile", includeHidden: true })).toHaveCount(0);
  await expect(boat).toHaveValue("Petrel");
});

/**
 * One refusal comes with a status of success and a fault for the field, the other as a server
 * error. Both bear the same words, so one test serves for the two.
 */
const refusals = {
  "finds fault with it": { status: 200, json: { errors: { boat: "It has sunk." } } },
  "can't take it": { status: 500, json: { message: "It has sunk." } },
};

for (const [name, answer] of Object.entries(refusals)) {
  test(`whoever has closed a form that was under way hears when an integration ${name}`, async ({
    page,
    server: { controls },
  }) => {
    await signIn(page);
    await page.route("**/commands/execute", (route) => route.fulfill({ json: { trigger_id: "berth" } }));
    await composer(page).fill("/berth");
    await button(page, "Send").click();
    const elements = [{ type: "text", name: "boat", display_name: "Boat" }];
    // With `notify_on_cancel`, closing the form could send a cancellation as well. That would be a
    // second entry in `sent` and fail the last check.
    const form = { title: "Ask for a berth", notify_on_cancel: true, elements };
    const dialog = JSON.stringify({ trigger_id: "berth", dialog: form });
    await controls.pushEvent({ event: "open_dialog", data: { dialog } }, ["maralindqvist"]);
    await page.getByRole("textbox", { name: "Boat", exact: true }).fill("Petrel");
    const sent: unknown[] = [];
    await page.route("**/dialogs/submit", (route) => {
      sent.push(route.request().postDataJSON());
      return route.fulfill(answer);
    });
    const release = await holdBack(page, "**/dialogs/submit");
    await button(page, "Submit").click();
    await button(page, "Close").click();
    await expect(title(page, "Ask for a berth")).toBeHidden();
    release();
    const told = page.getByRole("alertdialog", { name: "Ask for a berth" });
    await expect(told).toContainText("It has sunk.");
    await expect(told).toContainText("Petrel");
    // Nobody has taken back what they had sent.
    expect(sent).toEqual([expect.objectContaining({ submission: { boat: "Petrel" } })]);
  });
}
