/*
 * Opens the About screen through a function on the window, follows a link there into a popup and
 * finds the licence notice of react in it.
 */
import { expect, signIn, test } from "./fixtures";

test.use({ webRoot: "dist-harness" });

test("the app leads to the notices of those whose work it carries", async ({ page }) => {
  await signIn(page, "maralindqvist", "/?app");
  await page.evaluate(() => window.openScreen("About"));
  const opening = page.waitForEvent("popup");
  await page.getByRole("link", { name: "mobile apps" }).click();
  const notices = (await opening).locator("body");
  await expect(notices).toContainText(/react, .*\n\nMIT License\n\nCopyright \(c\) Meta/);
});
