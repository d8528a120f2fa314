/*
 * Takes channels through creation, membership, changes, leaving and archiving, by way of the
 * screens a user would open. Mara acts on one page, and where others are concerned Tomas's page
 * stays open beside it, so that what he sees has arrived without a reload. The helpers lead from
 * the drawer or the title to the screen a test needs, and the steps after them rely on that screen
 * being in front. Failures are ordered from the server right before the click that is to meet
 * them.
 */
import type { Page } from "@playwright/test";
import { test as base, button, expect, findFaults, openDrawer, row, signIn, title } from "./fixtures";

/** The harness is the app there, and can open any screen: nothing leads to the form that changes a channel. */
const APP = "/?app";

/**
 * A character from the private use area, which the title holds as an icon while the channel is
 * muted.
 */
const STRUCK_BELL = "\uf1f7";

/** Tomas follows in a browser of his own what is done on the page. */
const test = base.extend<{ tomas: Page }>({
  // Playwright makes a fixture just for tests that name it, so the test of refusals runs without a
  // second browser.
  tomas: async ({ openAs }, use) => use(await openAs("tomasokafor", APP)),
});
test.use({ webRoot: "dist-harness" });

const field = (page: Page, name: string) => page.getByRole("textbox", { name, exact: true });
/**
 * Part of the label is enough here, unlike for fields, so a row may hold more than the person's
 * name.
 */
const person = (page: Page, name: string) => page.getByRole("checkbox", { name });

/**
 * The title of the channel is itself the button to Info. Waiting for the heading keeps the next
 * click from landing on the channel below.
 */
async function openInfo(page: Page, name: string) {
  await title(page, name).getByRole("button").click();
  await expect(page.getByRole("heading", { name: "Info" })).toBeVisible();
}

/**
 * Ends with the click and doesn't wait for the channel, so it also serves where the server refuses
 * the name.
 */
async function createPrivateChannel(page: Page, name: string) {
  await openDrawer(page);
  await button(page, "New Private Channel").click();
  await field(page, "Name").fill(name);
  await button(page, "Create").click();
}

test("a public channel is created, filled with people, left, found again and archived", async ({
  page,
  tomas,
  server,
}) => {
  await signIn(page, "maralindqvist", APP);
  await openDrawer(page);
  await button(page, "More Channels").click();
  // This button leads to the form, and the one of the same name further down sends it.
  await button(page, "Create").click();
  await field(page, "Name").fill("Regatta");
  await field(page, "Purpose").fill("Boats, and who sails them");
  expect(await findFaults(page)).toEqual([]);
  await button(page, "Create").click();

  await openInfo(page, "Regatta");
  await expect(page.getByText("Boats, and who sails them")).toBeVisible();
  expect(await findFaults(page)).toEqual([]);
  await button(page, "Add Members").click();
  await person(page, "Hana Kubik").click();
  await person(page, "Jonas Hallberg").click();
  // The search narrows the list after two people have been chosen, and their choice has to outlast
  // it.
  await field(page, "Search").fill("okaf");
  await person(page, "Tomas Okafor").click();
  await button(page, "Add").click();
  // The three who were added and Mara herself make 4.
  await expect(button(page, /Manage Members/)).toHaveAccessibleName(/4/);
  await openDrawer(tomas);
  await row(tomas, "Regatta").click();
  await expect(title(tomas, "Regatta")).toBeVisible();

  await page.getByRole("switch", { name: "Favorite" }).click();
  await expect(page.getByRole("switch", { name: "Favorite" })).toBeChecked();
  await button(page, "Leave Channel").click();
  await expect(page.getByText("Are you sure you want to leave the public channel Regatta?")).toBeVisible();
  await button(page, "Yes").click();
  await expect(title(page, "Boat Shed")).toBeVisible();
  await openDrawer(page);
  await expect(row(page, "Regatta")).toBeHidden();
  // A public channel can be entered again by whoever has left it, and Mara has to be inside to
  // archive it.
  await button(page, "More Channels").click();
  await button(page, "Regatta").click();

  await openInfo(page, "Regatta");
  // Typed but not sent, so that the archiving meets a draft.
  await field(tomas, "Write to Regatta").fill("Who has seen the anchor?");
  await button(page, "Archive Channel").click();
  // The server does it all the same.
  await server.controls.halveNext({ method: "DELETE" });
  await button(page, "Yes").click();
  await expect(title(page, "Boat Shed")).toBeVisible();
  // The draft is handed back in the alert, as the field it was typed in goes away with the
  // channel.
  await expect(tomas.getByRole("alertdialog", { name: "Regatta" })).toContainText("Who has seen the anchor?");
  await button(tomas, "OK").click();
  await expect(title(tomas, "Boat Shed")).toBeVisible();
  await openDrawer(tomas);
  await expect(row(tomas, "Regatta")).toBeHidden();
});

test("a private channel is renamed and described for everybody in it", async ({ page, tomas }) => {
  await signIn(page, "maralindqvist", APP);
  await createPrivateChannel(page, "Winter storage");
  await openInfo(page, "Winter storage");
  await button(page, "Add Members").click();
  await person(page, "Tomas Okafor").click();
  await button(page, "Add").click();
  await openDrawer(tomas);
  await row(tomas, "Winter storage").click();
  // Tomas keeps Info open, where the new purpose and header have to appear while he looks on.
  await openInfo(tomas, "Winter storage");

  await button(page, "Back").click();
  await page.evaluate(() => window.openScreen("EditChannel"));
  // Nothing has been changed yet, so there is nothing to save.
  await expect(button(page, "Save")).toBeDisabled();
  // Two characters with the space but one without it. The refusal shows that the space doesn't
  // count towards the least length of 2.
  await field(page, "Name").fill(" W");
  await button(page, "Save").click();
  await expect(page.getByRole("alert")).toHaveText("Channel name must be 2 or more characters");
  await field(page, "Name").fill("Winter sheds");
  await field(page, "Purpose").fill("Who sleeps where");
  await field(page, "Header").fill("**Full** until March");
  await button(page, "Save").click();
  await expect(title(page, "Winter sheds")).toBeVisible();
  await expect(tomas.getByText("Who sleeps where", { exact: true })).toBeVisible();
  // The asterisks are gone because the header is shown as Markdown, so the text is looked for
  // without them.
  await expect(tomas.getByText("Full until March", { exact: true })).toBeVisible();
  await button(tomas, "Back").click();
  await expect(title(tomas, "Winter sheds")).toBeVisible();

  await page.getByRole("textbox", { name: /^Write/ }).fill("/mute");
  await button(page, "Send").click();
  // A muted channel has this added to its title's accessible name, and the icon beside it.
  await expect(title(page, "Winter sheds, Muted")).toContainText(STRUCK_BELL);
});

test("what the server refuses is told, and nothing that was typed or chosen is lost", async ({
  page,
  server,
}) => {
  await signIn(page, "maralindqvist", APP);
  // The name is already taken by a channel the server starts with, so the form stays open with the
  // refusal.
  await createPrivateChannel(page, "Provisions");
  await expect(page.getByRole("alert")).toHaveText(/already exists/);
  await expect(field(page, "Name")).toHaveValue("Provisions");
  await field(page, "Name").fill("Secret provisions");
  await button(page, "Create").click();

  await openInfo(page, "Secret provisions");
  await button(page, "Add Members").click();
  await person(page, "Hana Kubik").click();
  await person(page, "Jonas Hallberg").click();
  // People are added by a request each, and one of the two fails. The other person is in, and just
  // the failed one must stay chosen for the second try.
  await server.controls.failNext({ method: "POST", path: "/channels/*/members" }, { message: "Too many." });
  await button(page, "Add").click();
  await expect(page.getByText("Too many.")).toBeVisible();
  await button(page, "OK").click();
  // One of the two was added all the same.
  await expect(page.getByRole("checkbox", { checked: true })).toHaveCount(1);
  // Sends the one who is still chosen, after which both are members and can be taken out below.
  await button(page, "Add").click();

  await button(page, /Manage Members/).click();
  await person(page, "Hana Kubik").click();
  await person(page, "Jonas Hallberg").click();
  // The same half failure for removal: one member goes, the other stays in the list and stays
  // chosen.
  await server.controls.failNext(
    { method: "DELETE", path: "/channels/*/members/*" },
    { message: "Not now." },
  );
  await button(page, "Remove").click();
  await button(page, "Yes").click();
  await expect(page.getByText("Not now.")).toBeVisible();
  await button(page, "OK").click();
  // The other row is the user's own, which can't be chosen.
  await expect(page.getByRole("checkbox", { disabled: false })).toHaveCount(1);
  await expect(page.getByRole("checkbox", { disabled: false })).toBeChecked();
  await button(page, "Back").click();

  // A single star stands for the channel itself, where the longer path above and below stands for
  // a member of it.
  await server.controls.failNext({ method: "DELETE", path: "/channels/*" }, { message: "The tide is out." });
  await button(page, "Archive Channel").click();
  await button(page, "Yes").click();
  await expect(page.getByText("The tide is out.")).toBeVisible();
  await button(page, "OK").click();

  await server.controls.failNext(
    { method: "DELETE", path: "/channels/*/members/*" },
    { status: 403, message: "Somebody must stay." },
  );
  await button(page, "Leave Channel").click();
  await button(page, "Yes").click();
  await expect(page.getByText("Somebody must stay.")).toBeVisible();
  await button(page, "OK").click();
  await openDrawer(page);
  // Neither the failed archiving nor the failed leaving may have taken the channel out of the
  // drawer.
  await expect(row(page, "Secret provisions")).toBeVisible();
});

test("somebody who leaves is no longer chosen to be taken out", async ({ page, tomas }) => {
  await signIn(page, "maralindqvist", APP);
  await createPrivateChannel(page, "Night watch");
  await openInfo(page, "Night watch");
  await button(page, "Add Members").click();
  await person(page, "Tomas Okafor").click();
  await button(page, "Add").click();
  await openDrawer(tomas);
  await row(tomas, "Night watch").click();

  await button(page, /Manage Members/).click();
  await person(page, "Tomas Okafor").click();
  await button(page, "Remove").click();
  const question = page.getByText("Are you sure you want to remove the selected members");
  await expect(question).toBeVisible();
  // Escape answers the question with no, which leaves Tomas a member and still chosen.
  await page.keyboard.press("Escape");
  await expect(question).toBeHidden();

  await openInfo(tomas, "Night watch");
  await button(tomas, "Leave Channel").click();
  await button(tomas, "Yes").click();
  // He has left from his own page, and his row goes from Mara's open list.
  await expect(person(page, "Tomas Okafor")).toBeHidden();
  // The choice has to go along with the row. If it stayed, the question would come again instead
  // of this notice, for somebody who is no longer there.
  await button(page, "Remove").click();
  await expect(page.getByText("You must select at least one member")).toBeVisible();
});
