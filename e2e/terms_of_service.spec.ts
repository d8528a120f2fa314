/*
 * Two browser tests put custom terms of service in front of a user, once at the start and once in
 * the middle of reading. Each switches the terms on through the server's controls and answers them
 * on the page. What the page shows, what it has saved and which requests the server got then tell
 * whether the answer took effect.
 */
import { expect, readStorage, signIn, test } from "./fixtures";

const TERMS = "Everything here lives in memory";

test("new terms stand before everything else until the server knows that they are accepted", async ({
  page,
  server,
}) => {
  await server.controls.setConfig({ EnableCustomTermsOfService: "true" });
  const post = await server.controls.postAs("tomasokafor", "harbour-log", "A link leads here");
  // The first load of the terms fails, so there is nothing to agree to yet and the button has to
  // stay disabled until Try Again has fetched them.
  await server.controls.failNext({ path: "/terms_of_service" });
  await signIn(page, "maralindqvist", `/tidewatch/pl/${post.id}`);
  const agree = page.getByRole("button", { name: "I Agree" });
  await expect(agree).toBeDisabled();
  await page.getByRole("button", { name: "Try Again" }).click();

  await expect(page.getByText(TERMS)).toBeVisible();
  expect(await page.getByRole("heading").allTextContents()).not.toContain("");
  await page.keyboard.press("Escape");
  await server.controls.failNext({ path: "/users/me/terms_of_service" });
  await agree.click();
  await page.getByRole("alertdialog").getByRole("button", { name: "Try Again" }).click();
  await expect(page.getByText("A link leads here").first()).toBeVisible();

  // The character class accepts escaped quotes too, as the saved state may hold JSON inside a JSON
  // string.
  await expect.poll(() => readStorage(page)).toMatch(/terms_of_service_id[\\":]+harbour-rules/);
  await page.reload();
  await expect(page.getByRole("textbox", { name: /^Write/ })).toBeVisible();
  await expect(agree).toBeHidden();
});

test("terms that come while somebody reads are refused, which signs out", async ({ page, server }) => {
  await signIn(page);
  // Only who is connected hears of it.
  await expect(async () => {
    await server.controls.setConfig({ EnableCustomTermsOfService: "true" });
    await expect(page.getByText(TERMS)).toBeVisible({ timeout: 3000 });
  }).toPass();
  await page.getByRole("button", { name: "Close" }).click();
  await page.getByRole("alertdialog").getByRole("button", { name: "OK" }).click();
  await expect(page.getByRole("textbox", { name: "Password" })).toBeVisible();
  expect(await readStorage(page)).not.toContain("server:");
  const [answer] = await server.controls.requests({ path: "/users/me/terms_of_service" });
  expect(answer?.body).toMatchObject({ accepted: false });
});
