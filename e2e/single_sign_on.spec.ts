/*
 * Signs in through an identity provider that opens in a popup, against a demo server on which both
 * providers are switched on before a test begins. One helper opens the popup from the app's page
 * and hands it over once its heading names the provider; another fills in its form. The results
 * are then read from the page that opened it: a composer after success, an alert with the reason
 * after failure. Storage tells whether a session was kept.
 */
import type { Page } from "@playwright/test";
import { expect, PASSWORD, readStorage, test } from "./fixtures";

test.beforeEach(async ({ page, server }) => {
  await server.controls.setConfig({ EnableSignUpWithGitLab: "true", EnableSaml: "true" });
  await page.goto(server.url);
});

async function begin(page: Page, provider: string): Promise<Page> {
  // The wait starts before the click and is awaited after it, because a popup that opened during
  // the click would otherwise be missed.
  const opening = page.waitForEvent("popup");
  await page.getByRole("button", { name: provider }).click();
  const pages = await opening;
  await expect(pages.getByRole("heading")).toContainText(provider);
  return pages;
}

async function finish(pages: Page, password = PASSWORD): Promise<void> {
  await pages.getByRole("textbox", { name: "Username" }).fill("hanakubik");
  await pages.getByRole("textbox", { name: "Password" }).fill(password);
  await pages.getByRole("button", { name: "Sign in" }).click();
}

test("somebody whom the organisation vouches for gets to a channel, and stays signed in", async ({
  page,
}) => {
  const pages = await begin(page, "GitLab");
  await pages.close();
  const reopening = page.waitForEvent("popup");
  await page.getByRole("button", { name: "Show the Sign-In Page" }).click();
  await finish(await reopening);
  const composer = page.getByRole("textbox", { name: /^Write/ });
  await expect(composer).toBeVisible();
  await expect.poll(() => readStorage(page)).toContain("server:");
  await page.reload();
  await expect(composer).toBeVisible();
});

test("a sign-in page that takes its time is waited for, also where the app is kept", async ({
  page,
  server,
}) => {
  // The start page has to be in the cache first, so that the slow answer meets an app that is
  // already kept by the browser.
  await expect.poll(() => page.evaluate(() => caches.match("/").then(Boolean))).toBe(true);
  await server.controls.delayNext({ path: "/oauth/*" }, 4000);
  await begin(page, "GitLab");
});

/**
 * Each entry holds the title, a part of the alert's text, and what is done in the popup. The last
 * function also gets the server's address, for the ending that navigates by itself.
 */
const ENDINGS: [string, string, (pages: Page, url: string) => Promise<unknown>][] = [
  ["a wrong password", "no account with these", (pages) => finish(pages, "harbour-light")],
  ["cancelling", "have cancelled", (pages) => pages.getByRole("link", { name: "Cancel" }).click()],
  [
    "taking too long",
    "has expired",
    async (pages) => {
      // The password that follows is right, so the missing cookie alone brings about the expiry.
      await pages.context().clearCookies({ name: "VESIGNON" });
      await finish(pages);
    },
  ],
  [
    "an answer that somebody else has begun",
    "begun elsewhere",
    (pages, url) =>
      pages.goto(`${url}/login/sso/saml?state=made-up&username=ottowexler&password=${PASSWORD}`),
  ],
];
for (const [title, reason, end] of ENDINGS) {
  test(`${title} ends the sign-in with a reason and without a session`, async ({ page, server }) => {
    const pages = await begin(page, "SAML");
    await end(pages, server.url);
    await expect(page.getByRole("alert")).toContainText(reason);
    expect(await readStorage(page)).not.toMatch(/server:|CVAUTHTOKEN/);
    // This is read once, without retrying: the popup has to be gone by the time the alert is seen.
    expect(pages.isClosed()).toBe(true);
    await page.getByRole("button", { name: "Back" }).click();
    await expect(page.getByRole("button", { name: "GitLab" })).toBeVisible();
  });
}

test("a session that the server keeps from the browser ends, and its owner learns why", async ({ page }) => {
  // The route belongs to the context, as the popup makes requests of its own that a route on the
  // opening page wouldn't catch.
  await page.context().route("**/signup/gitlab/complete", async (route) => {
    const answer = await route.fetch();
    const cookies = answer.headersArray().filter(({ name }) => name.toLowerCase() === "set-cookie");
    // The matched cookie is put back whole with the attribute behind it: "CVAUTHTOKEN=abc; Path=/"
    // becomes "CVAUTHTOKEN=abc; Path=/; HttpOnly". Cookies of other names don't match and stay as
    // they are.
    const hidden = cookies.map(({ value }) => value.replace(/^CVAUTHTOKEN=.*/, "$&; HttpOnly"));
    await route.fulfill({
      response: answer,
      headers: { ...answer.headers(), "set-cookie": hidden.join("\n") },
    });
  });
  await finish(await begin(page, "GitLab"));
  await expect(page.getByRole("alert")).toContainText("keeps your session from the browser");
  const cookies = await page.context().cookies();
  expect(cookies.map(({ name }) => name)).not.toContain("CVAUTHTOKEN");
});

test("a session whose user the server doesn't name is given up", async ({ page, server }) => {
  await server.controls.failNext({ path: "/users/me" }, { message: "Out of order" });
  await finish(await begin(page, "GitLab"));
  await expect(page.getByRole("alert")).toHaveText("Out of order");
  expect(await readStorage(page)).not.toMatch(/server:|CVAUTHTOKEN/);
});
