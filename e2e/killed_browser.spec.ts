/*
 * Checks that what somebody has written outlives a browser that gets no chance to save anything on
 * its way out. One browser runs on a profile directory, where the test leaves a sent post, a
 * refused one, one without an answer and a draft before the process is killed. A second browser on
 * the same profile then has to show each post once and the draft in full.
 */
import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { type BrowserContext, chromium, type Page } from "@playwright/test";
import { findChromium } from "../scripts/chromium";
import { button, composer, expect, holdBack, post, signIn, test } from "./fixtures";

/** A browser that keeps its profile, and that can be killed from one moment to the next. */
interface Browser {
  page: Page;
  context: BrowserContext;
  kill(): Promise<void>;
}

async function openBrowser(profile: string, baseURL: string | undefined): Promise<Browser> {
  const context = await chromium.launchPersistentContext(profile, {
    baseURL,
    executablePath: findChromium(),
    viewport: { width: 390, height: 844 },
    reducedMotion: "reduce",
    hasTouch: true,
    locale: "en-GB",
  });
  const [page = await context.newPage()] = context.pages();
  const devtools = await context.browser()?.newBrowserCDPSession();
  const { processInfo = [] } = (await devtools?.send("SystemInfo.getProcessInfo")) ?? {};
  // Without a browser or an answer the list is empty, so `id` stays undefined and the check below
  // stops the test before a signal is sent.
  const id = processInfo.find(({ type }) => type === "browser")?.id;
  if (!id) {
    throw new Error("The browser's process isn't known.");
  }
  return {
    page,
    context,
    async kill() {
      // Listened for before the kill, since the event could otherwise pass before anybody waits
      // for it.
      const closed = context.waitForEvent("close");
      process.kill(id, "SIGKILL");
      await closed;
    },
  };
}

async function write(page: Page, message: string): Promise<void> {
  await composer(page).fill(message);
  await page.getByRole("button", { name: "Send", exact: true }).click();
}

const failed = (page: Page) => button(page, "Unable to send your message");

test("whatever somebody has written or sent is there once after their browser was killed", async ({
  server,
}) => {
  const profile = await mkdtemp(join(tmpdir(), "velmora-"));
  const { page, context, kill } = await openBrowser(profile, server.url);
  await signIn(page, undefined, "/tidewatch/channels/harbour-log");
  await write(page, "Sent");
  await expect(post(page, "Sent")).toBeVisible();
  await server.controls.failNext({ method: "POST", path: "/posts" });
  await write(page, "Refused");
  await expect(failed(page)).toBeVisible();
  // The function that would let the request go on is dropped, so this post is still without an
  // answer at the kill.
  await holdBack(page, /\/api\/v4\/posts$/);
  await write(page, "On its way");

  const other = await context.newPage();
  await other.goto("/");
  await expect(post(other, "Refused")).toBeVisible();
  await expect(post(other, "Sent")).toBeVisible();
  // A message has failed only once its page is gone.
  await expect(failed(other)).toHaveCount(1);
  // 24 characters three times over are 72 keys, 50 ms apart: at least 3.6 seconds in which the
  // draft keeps changing.
  const text = "Written without a pause ".repeat(3);
  await composer(other).pressSequentially(text, { delay: 50 });
  await other.waitForTimeout(1000);
  await kill();

  const next = await openBrowser(profile, server.url);
  await next.page.goto("/");
  await expect(composer(next.page)).toHaveValue(text);
  // The refused post, and the one under way, whose page has gone with the browser.
  await expect(failed(next.page)).toHaveCount(2);
  for (const message of ["Sent", "Refused", "On its way"]) {
    await expect(post(next.page, message)).toHaveCount(1);
  }
  await next.context.close();
  await rm(profile, { recursive: true });
});
