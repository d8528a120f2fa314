/*
 * Checks how conversations are started with people inside and outside the organisation, and how
 * changes to one's own profile reach others. The helpers open the dialog, the profile form and the
 * file chooser, and wait until each is ready for the next step. Requests that are made to fail
 * show that a refused choice or entry stays on screen. Pictures are told apart by their true width
 * in pixels, since both appear in the same place.
 */
import type { Locator, Page } from "@playwright/test";
import { composer, expect, openDrawer, signIn, test } from "./fixtures";

/** Opens the list of people in the organisation, or of those outside, from the drawer. */
async function startConversation(page: Page, isOutside = false): Promise<void> {
  await openDrawer(page);
  const buttons = page.getByRole("button", { name: "New Conversation" });
  // The drawer has a button of the same name for each of the two groups. The one for people
  // outside comes last.
  await (isOutside ? buttons.last() : buttons.first()).click();
  await expect(page.getByRole("dialog", { name: "New Conversation" })).toBeVisible();
}

test("a conversation starts with one person, with seven at the most, and with somebody outside", async ({
  page,
  server,
}) => {
  await signIn(page);
  await startConversation(page);
  await expect(page.getByRole("button", { name: "Start" })).toBeDisabled();
  // Eight names for seven places, so that the limit is exceeded by one.
  const people = ["Clara", "Hana", "Ines", "Jonas", "Leila", "Nadia", "Otto", "Ravi"];
  for (const name of people) {
    await page.getByRole("textbox", { name: "Search" }).fill(name);
    await page.getByRole("checkbox", { name: new RegExp(`^${name}`) }).click();
    // The field is emptied after each press, also after the one that is too many. The next name
    // thus starts from an empty search.
    await expect(page.getByRole("textbox", { name: "Search" })).toHaveValue("");
  }
  // The eighth, Ravi, has not been added.
  await expect(page.getByRole("button", { name: /^Remove / })).toHaveCount(7);
  await expect(page.getByText("You cannot add more users")).toBeVisible();
  // Taking two of the seven away leaves five, hence the two more that may be added.
  for (const name of ["Otto Wexler", "Nadia Ostrov"]) {
    await page.getByRole("button", { name: `Remove ${name}` }).click();
  }
  await expect(page.getByText("You can add 2 more users")).toBeVisible();
  await page.getByRole("button", { name: "Start" }).click();
  await expect(composer(page)).toHaveAttribute("aria-label", /Clara Monnet, Hana Kubik, Ines Duarte/);

  await startConversation(page);
  await page.getByRole("checkbox", { name: /^Samuel/ }).click();
  await page.getByRole("button", { name: "Start" }).click();
  await expect(composer(page)).toHaveAttribute("aria-label", "Write to Samuel Odili");
  // The answer to the message comes 300 ms late, so for a while the post exists on this side
  // alone.
  await server.controls.delayNext({ method: "POST", path: "/posts" }, 300);
  await composer(page).fill("Hello");
  await page.getByRole("button", { name: "Send" }).click();
  // Without a filter this has to match a single article, as the conversation is new and holds
  // nothing else.
  await expect(page.getByRole("article")).toContainText("Hello");
  await expect(page.getByText("This is the start of your direct message history")).toBeVisible();

  await startConversation(page, true);
  await page.getByRole("textbox", { name: "Search" }).fill("sig");
  // People from outside are buttons rather than checkboxes: one press opens the conversation,
  // without Start.
  await page.getByRole("button", { name: "Signe Halvard" }).click();
  await expect(composer(page)).toHaveAttribute("aria-label", "Write to Signe Halvard");
});

test("a conversation that can't be opened says so and leaves the choice as it was", async ({
  page,
  server,
}) => {
  await signIn(page);
  // Kept to show at the end that the failed attempt has not led away from the channel.
  const before = await composer(page).getAttribute("aria-label");
  await startConversation(page);
  await page.getByRole("checkbox", { name: /^Clara/ }).click();
  await page.getByRole("checkbox", { name: /^Hana/ }).click();
  await server.controls.failNext({ method: "POST", path: "/channels/group" }, { message: "No groups today" });
  await page.getByRole("button", { name: "Start" }).click();
  await expect(page.getByText("No groups today")).toBeVisible();
  await page.getByRole("button", { name: "OK" }).click();
  // Both people are still chosen after the refusal, so that nobody has to be looked up again.
  await expect(page.getByRole("button", { name: /^Remove / })).toHaveCount(2);
  await page.getByRole("button", { name: "Close" }).click();
  await page.keyboard.press("Escape");
  await expect(composer(page)).toHaveAttribute("aria-label", before ?? "");
});

async function openOwnProfile(page: Page): Promise<void> {
  await page.getByRole("button", { name: "Settings" }).click();
  await page.getByRole("button", { name: "Edit Profile" }).click();
  await expect(page.getByRole("textbox", { name: "Nickname" })).toBeVisible();
}

/**
 * The widths of the picture that the user has at first and of the photo that is chosen below.
 */
const PORTRAIT_WIDTH = 160;
const PHOTO_WIDTH = 1200;

/**
 * The natural width belongs to the file and not to its size on screen. It is 0 until the picture
 * has loaded, which is why callers poll.
 */
const getPictureWidth = (target: Locator) =>
  target.locator("img").evaluate((picture: HTMLImageElement) => picture.naturalWidth);

async function choosePhoto(page: Page): Promise<void> {
  // The wait begins before the presses, as the chooser's event would otherwise be missed.
  const choosing = page.waitForEvent("filechooser");
  const photo = page.getByRole("button", { name: "Change Photo" });
  await photo.click();
  await page.getByRole("menuitem", { name: "Photo Library" }).click();
  await (await choosing).setFiles("server/seed/pictures/boatshed.png");
  // The button shows the chosen photo already before anything is saved.
  await expect.poll(() => getPictureWidth(photo)).toBe(PHOTO_WIDTH);
}

test("others see a new name and picture at once; what is refused stays to be mended", async ({
  page,
  server,
  openAs,
}) => {
  // A second user is signed in at the same time and watches. Nothing is loaded again in that
  // session later on.
  const [other] = await Promise.all([openAs("hanakubik"), signIn(page)]);
  await openOwnProfile(page);
  const save = page.getByRole("button", { name: "Save" });
  await expect(save).toBeDisabled();
  await page.getByRole("textbox", { name: "Position" }).fill("Captain");
  await page.getByRole("textbox", { name: "Last Name" }).fill("Lind");
  await server.controls.failNext({ method: "PUT", path: "/users/me/patch" }, { message: "Not at sea" });
  await save.click();
  await expect(page.getByText("Not at sea")).toBeVisible();
  await expect(page.getByRole("textbox", { name: "Position" })).toHaveValue("Captain");

  const saves = await server.controls.requests({ method: "PUT", path: "/users/me/patch" });
  // A single request that holds just the two fields that were changed, and not the whole profile.
  expect(saves.map(({ body }) => body)).toEqual([{ position: "Captain", last_name: "Lind" }]);

  const refusal = { status: 500, message: "No room on the wall" };
  // Now the picture is refused while the name goes through: the portraits below carry the new name
  // but still the old picture.
  await server.controls.failNext({ method: "POST", path: "/users/*/image" }, refusal);
  await choosePhoto(page);
  await save.click();
  await expect(page.getByText("No room on the wall")).toBeVisible();
  await page.getByRole("button", { name: "OK" }).click();
  // Gives both readers a fresh post with a portrait beside it. The last one on the page is the one
  // that is checked.
  await server.controls.postAs("maralindqvist", "general", "Good morning from the new captain");
  const portraits = [page, other].map((reader) =>
    reader.getByRole("button", { name: "Profile: Mara Lind" }).last(),
  );
  for (const portrait of portraits) {
    await expect.poll(() => getPictureWidth(portrait)).toBe(PORTRAIT_WIDTH);
  }

  await openOwnProfile(page);
  await choosePhoto(page);
  await save.click();
  // The same elements as before have to change from 160 to 1200 pixels, for the user and for the
  // onlooker alike, with no new post and no reload.
  for (const portrait of portraits) {
    await expect.poll(() => getPictureWidth(portrait)).toBe(PHOTO_WIDTH);
  }
});
