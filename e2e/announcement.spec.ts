/*
 * Sets the text of a banner in the configuration of the server and follows one user through it:
 * reading it, following its link, putting it away for good and meeting the next one. The page is
 * reloaded after a change to bring the new text in.
 */
import { expect, signIn, test } from "./fixtures";

test("an announcement shows until the user has had enough of it, and the next one shows again", async ({
  page,
  server: { controls },
}) => {
  const announce = (BannerText: string) => controls.setConfig({ EnableBanner: "true", BannerText });
  const again = page.getByRole("button", { name: "Don't show again" });
  await announce("The *crane* is out of order. :cry:\n\n- Ask in ~incidents");
  await signIn(page, "maralindqvist", "/tidewatch/channels/harbour-log");
  const banner = page.getByRole("button", { name: /crane/ });
  await expect(banner).toHaveText(/^The crane is out of order\./);
  await banner.click();
  await page.getByRole("link", { name: "~Incidents" }).click();
  await expect(page.getByRole("heading", { name: "Incidents", exact: true })).toBeVisible();

  await page.reload();
  await banner.click();
  await again.click();
  await expect(banner).toBeHidden();
  await page.reload();
  // Waits for the messages, since right after a reload the banner would be missing anyway.
  await expect(page.getByRole("article").first()).toBeVisible();
  await expect(banner).toBeHidden();

  await announce("The crane works.");
  await controls.setConfig({ AllowBannerDismissal: "false" });
  await page.reload();
  await banner.click();
  await expect(page.getByRole("dialog").or(page.getByRole("main"))).toContainText("The crane works.");
  await expect(again).toBeHidden();
});
