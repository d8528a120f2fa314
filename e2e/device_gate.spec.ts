/*
 * Puts the app on a pretended managed device and checks when the button "Secured by Acme" covers
 * it and when it goes. The extended `test` replaces `navigator.managed` and counts rejected
 * credential requests on the html element, before the page's own scripts run. The tests then
 * choose through `owner.accept` what the owner answers, send `pagehide` and `pageshow` themselves,
 * and move the page's clock between the two.
 */
import type { Page } from "@playwright/test";
import { addOwner, test as base, composer, expect, type Owner, signIn } from "./fixtures";

/** A device whose owner wants to be asked before the app shows anything. */
const test = base.extend<{ owner: Owner }>({
  // Browsers know the owner of a device only to pages with a name.
  baseURL: async ({ server }, use) => use(server.url.replace("127.0.0.1", "localhost")),
  // Playwright sets this up for tests that name `owner`, so each test here has to, even for the
  // faked settings alone. The script runs anew with every document, which means that a reload
  // starts with fresh settings and a count from zero.
  owner: async ({ page }, use) => {
    await page.addInitScript(() => {
      // Each call of `getManagedConfiguration` hands out this same object, so a test can change
      // the settings in place.
      const settings = { inAppPinCode: "true", vendor: "Acme" };
      const managed = Object.assign(new EventTarget(), { getManagedConfiguration: async () => settings });
      Object.defineProperty(navigator, "managed", { value: managed });
      const ask = CredentialsContainer.prototype.get;
      let refusals = 0;
      CredentialsContainer.prototype.get = function (options) {
        const answer = ask.call(this, options);
        // The catch hangs on a side branch: the app still gets the original promise and sees the
        // rejection itself.
        answer.catch(() => {
          refusals += 1;
          document.documentElement.dataset.refusals = String(refusals);
        });
        return answer;
      };
    });
    await use(await addOwner(page));
  },
});

const lock = (page: Page) => page.getByRole("button", { name: "Secured by Acme" });
/** Somebody who is still being asked would profit from what the device learns next. */
const expectRefusals = (page: Page, count: number) =>
  expect(page.locator("html")).toHaveAttribute("data-refusals", String(count));

/** By the page's clock, which stands still however long the test takes. */
async function leaveFor(page: Page, milliseconds: number): Promise<void> {
  const start = Date.now();
  await page.clock.setFixedTime(start);
  await page.evaluate(() => window.dispatchEvent(new PageTransitionEvent("pagehide")));
  // The lock has to be there before the clock moves on, or the app might note the later time as
  // the moment of leaving.
  await expect(lock(page)).toBeVisible();
  await page.clock.setFixedTime(start + milliseconds);
  await page.evaluate(() => window.dispatchEvent(new PageTransitionEvent("pageshow")));
}

test("only the owner of the device reads on, and is asked again after five seconds", async ({
  page,
  owner,
}) => {
  await signIn(page);
  await expect(composer(page)).toBeVisible();

  // With an owner who refuses, a lock that goes after 4000 ms shows that nobody was asked.
  await owner.accept(false);
  await leaveFor(page, 4000);
  await expect(lock(page)).toBeHidden();
  await expect(composer(page)).toBeEditable();

  await leaveFor(page, 10_000);
  await expect.poll(() => page.locator("#root").getAttribute("inert")).toBe("");
  // One refusal came without a press, from the return after ten seconds; the press on the lock
  // brings the second.
  await expectRefusals(page, 1);
  await lock(page).click();
  await expectRefusals(page, 2);
  await expect(lock(page)).toBeVisible();

  await owner.accept(true);
  await lock(page).click();
  await expect(lock(page)).toBeHidden();
});

test("the app opens again when its lock is lifted while the user is away", async ({ page, owner }) => {
  await signIn(page);
  await expect(composer(page)).toBeVisible();
  // The owner would refuse, so the changed setting must be what opens the app.
  await owner.accept(false);
  await page.evaluate(async () => {
    window.dispatchEvent(new PageTransitionEvent("pagehide"));
    const settings = await navigator.managed?.getManagedConfiguration([]);
    Object.assign(settings ?? {}, { inAppPinCode: "false" });
    Object(navigator.managed).dispatchEvent(new Event("managedconfigurationchange"));
  });
  await page.clock.setSystemTime(Date.now() + 10_000);
  await page.evaluate(() => window.dispatchEvent(new PageTransitionEvent("pageshow")));
  await expect(lock(page)).toBeHidden();
  await expect(composer(page)).toBeEditable();
});

test("a device that can't check its owner shows nothing", async ({ page, owner }) => {
  await signIn(page);
  await expect(composer(page)).toBeVisible();
  await owner.accept(true);
  // Takes effect with the reload below. As the owner would accept, a lock that stays is due to the
  // failing check.
  await page.addInitScript(() => {
    const fail = () => Promise.reject(new Error("Out of order"));
    Object.assign(PublicKeyCredential, { isUserVerifyingPlatformAuthenticatorAvailable: fail });
  });
  await page.reload();
  await expect(lock(page)).toBeVisible();
  // The messages are in the document behind the lock, so the test can't pass merely because
  // nothing was loaded.
  await expect(page.locator("[role=log]")).toBeAttached();
  await lock(page).click();
  await expect(lock(page)).toBeVisible();
  await expect(page.locator("#root")).toHaveAttribute("inert");
});
