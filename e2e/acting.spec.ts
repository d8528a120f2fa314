import type { Browser, Page } from "@playwright/test";
import { expect, signIn, test } from "./fixtures";

const PROVISIONS = "/boathouse/channels/provisions";

const post = (page: Page, text: string | RegExp) => page.getByRole("article").filter({ hasText: text });

/** Somebody else who looks at the same channel. */
async function openAs(browser: Browser, username: string, baseURL = ""): Promise<Page> {
  const page = await (await browser.newContext({ baseURL })).newPage();
  await signIn(page, username, PROVISIONS);
  return page;
}

test("two people see each other's reactions come and go, also with an emoji that one of them has never met", async ({
  page,
  browser,
  baseURL,
}) => {
  await signIn(page, "maralindqvist", PROVISIONS);
  const tomas = await openAs(browser, "tomasokafor", baseURL);
  const reaction = (person: Page, name: string) =>
    post(person, "Shopping for Thursday").getByRole("checkbox", { name, exact: true });

  await post(page, "Shopping for Thursday").getByRole("button", { name: "Add Reaction" }).click();
  await page.getByRole("textbox", { name: "Search" }).fill("rope");
  await page.getByRole("button", { name: ":old_rope:" }).dblclick();
  await expect(reaction(page, ":old_rope: 1")).toBeChecked();
  await expect(reaction(tomas, ":old_rope: 1")).not.toBeChecked();
  await expect(reaction(tomas, ":old_rope: 1").getByRole("img")).toBeVisible();

  await reaction(tomas, ":old_rope: 1").click();
  await expect(reaction(tomas, ":old_rope: 2")).toBeChecked();
  await reaction(page, ":old_rope: 2").click();
  await expect(reaction(page, ":old_rope: 1")).not.toBeChecked();
  await expect(reaction(tomas, ":old_rope: 1")).toBeChecked();

  await post(page, "Shopping for Thursday").getByRole("button", { name: "Add Reaction" }).click();
  await expect(page.getByRole("heading", { level: 2 }).first()).toHaveText("RECENTLY USED");
  await page.getByRole("button", { name: "FLAGS" }).click();
  await expect(page.getByRole("button", { name: ":flag-ac:" })).toBeInViewport();
});
