import type { Page } from "@playwright/test";
import { expect, signIn, test } from "./fixtures";

const PROVISIONS = "/boathouse/channels/provisions";

const button = (page: Page, name: string) => page.getByRole("button", { name });
const title = (page: Page, name: string) => page.getByRole("heading", { name, exact: true });
const post = (page: Page, text: string) => page.getByRole("article").filter({ hasText: text });

async function choose(page: Page, text: string, option: string) {
  await post(page, text).click({ button: "right" });
  await page.getByRole("menuitem", { name: option, exact: true }).click();
}

async function openFlagged(page: Page) {
  await button(page, "Settings").click();
  await button(page, "Flagged Posts").click();
}

async function openPinned(page: Page) {
  await title(page, "Provisions").getByRole("button").click();
  await button(page, "Pinned Posts").click();
}

test("what is flagged or pinned in one list shows in the others", async ({ page, server }) => {
  await server.controls.postAs("tomasokafor", "provisions", "Bread comes at six #breakfast");
  await signIn(page, "maralindqvist", PROVISIONS);
  await choose(page, "Bread comes", "Pin to Channel");
  await openPinned(page);
  await choose(page, "Bread comes", "Flag");
  await expect(post(page, "Bread comes")).toContainText("Flagged");
  await button(page, "Back").click();
  await expect(title(page, "Info")).toBeVisible();
  await button(page, "Back").click();
  await expect(post(page, "Bread comes")).toContainText("Pinned and Flagged");

  await openFlagged(page);
  await expect(page.getByRole("dialog", { name: "Flagged Posts" }).getByText("Provisions")).toBeVisible();
  await expect(post(page, "Bread comes")).not.toContainText("Flagged");
  await choose(page, "Bread comes", "Unpin from Channel");
  await choose(page, "Bread comes", "Unflag");
  await expect(title(page, "No Flagged Posts")).toBeVisible();
  await button(page, "Close").click();
  await expect(post(page, "Bread comes")).not.toContainText(/Pinned|Flagged/);
  await openPinned(page);
  await expect(title(page, "No Pinned Posts")).toBeVisible();
});

test("a list that can't be loaded says so, and tries again", async ({ page, server: { controls } }) => {
  await signIn(page, "maralindqvist", "/tidewatch/channels/engineering");
  const FLAGGED = { path: "/users/*/posts/flagged" };
  await controls.failNext(FLAGGED, { status: 500 });
  await openFlagged(page);
  await expect(title(page, "No internet connection")).toBeVisible();
  await controls.delayNext(FLAGGED, 1000);
  await button(page, "Try Again").click();
  await expect(page.getByRole("progressbar", { name: "Loading" })).toBeVisible();
  await expect(page.getByRole("article").first()).toBeVisible();
});
