import type { Page } from "@playwright/test";
import { expect, openDrawer, signIn, test } from "./fixtures";

const composer = (page: Page) => page.getByRole("textbox", { name: /^Write to/ });

/** Opens what the button beside a title of the drawer leads to. */
async function startConversation(page: Page, section: RegExp): Promise<void> {
  await openDrawer(page);
  await page.getByRole("button", { name: section }).first().click();
  await expect(page.getByRole("dialog", { name: "New Conversation" })).toBeVisible();
}

test("a conversation starts with one person, with seven at the most, and with somebody outside", async ({
  page,
}) => {
  await signIn(page);
  await startConversation(page, /^New Conversation/);
  await expect(page.getByRole("button", { name: "Start" })).toBeDisabled();
  const people = ["Clara", "Hana", "Ines", "Jonas", "Leila", "Nadia", "Otto", "Ravi"];
  for (const name of people) {
    await page.getByRole("textbox", { name: "Search" }).fill(name);
    await page.getByRole("checkbox", { name: new RegExp(`^${name}`) }).click();
    await expect(page.getByRole("textbox", { name: "Search" })).toHaveValue("");
  }
  await expect(page.getByRole("button", { name: /^Remove / })).toHaveCount(7);
  await expect(page.getByText("You cannot add more users")).toBeVisible();
  for (const name of ["Otto Wexler", "Nadia Ostrov"]) {
    await page.getByRole("button", { name: `Remove ${name}` }).click();
  }
  await expect(page.getByText("You can add 2 more users")).toBeVisible();
  await page.getByRole("button", { name: "Start" }).click();
  await expect(composer(page)).toHaveAttribute("aria-label", /Clara Monnet, Hana Kubik, Ines Duarte/);

  await startConversation(page, /^New Conversation/);
  await page.getByRole("checkbox", { name: /^Samuel/ }).click();
  await page.getByRole("button", { name: "Start" }).click();
  await expect(composer(page)).toHaveAttribute("aria-label", "Write to Samuel Odili");
});

test("a conversation that can't be opened says so and leaves the choice as it was", async ({
  page,
  server,
}) => {
  await signIn(page);
  const before = await composer(page).getAttribute("aria-label");
  await startConversation(page, /^New Conversation/);
  await page.getByRole("checkbox", { name: /^Clara/ }).click();
  await page.getByRole("checkbox", { name: /^Hana/ }).click();
  await server.controls.failNext({ method: "POST", path: "/channels/group" }, { message: "No groups today" });
  await page.getByRole("button", { name: "Start" }).click();
  await expect(page.getByText("No groups today")).toBeVisible();
  await page.getByRole("button", { name: "OK" }).click();
  await expect(page.getByRole("button", { name: /^Remove / })).toHaveCount(2);
  await page.getByRole("button", { name: "Close" }).click();
  await page.keyboard.press("Escape");
  await expect(composer(page)).toHaveAttribute("aria-label", before ?? "");
});

async function openOwnProfile(page: Page): Promise<void> {
  await expect(async () => {
    if (!(await page.getByRole("button", { name: "Edit Profile" }).isVisible())) {
      await page.getByRole("button", { name: "Settings" }).click({ timeout: 1000 });
    }
    await page.getByRole("button", { name: "Edit Profile" }).click({ timeout: 1000 });
    await expect(page.getByRole("textbox", { name: "Nickname" })).toBeVisible({ timeout: 1000 });
  }).toPass();
}

test("others see a new name and picture at once; what is refused stays to be mended", async ({
  page,
  server,
  browser,
}) => {
  const other = await (await browser.newContext({ baseURL: server.url })).newPage();
  await Promise.all([signIn(page), signIn(other, "hanakubik")]);
  await openOwnProfile(page);
  const save = page.getByRole("button", { name: "Save" });
  await expect(save).toBeDisabled();
  await page.getByRole("textbox", { name: "Position" }).fill("Captain");
  await page.getByRole("textbox", { name: "Last Name" }).fill("Lind");
  await server.controls.failNext({ method: "PUT", path: "/users/me/patch" }, { message: "Not at sea" });
  await save.click();
  await expect(page.getByText("Not at sea")).toBeVisible();
  await expect(page.getByRole("textbox", { name: "Position" })).toHaveValue("Captain");

  const choosing = page.waitForEvent("filechooser");
  await page.getByRole("button", { name: "Change Photo" }).click();
  await page.getByRole("menuitem", { name: "Photo Library" }).click();
  await (await choosing).setFiles("server/seed/pictures/boatshed.png");
  await save.click();
  await expect(page.getByRole("textbox", { name: "Position" })).toBeHidden();
  const uploads = () => server.controls.requests({ method: "POST", path: "/users/*/image" });
  await expect.poll(uploads).toHaveLength(1);
  await server.controls.postAs("maralindqvist", "general", "Good morning from the new captain");
  await expect(other.getByText("Mara Lind", { exact: true }).last()).toBeVisible();
});
