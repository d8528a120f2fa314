import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { type BrowserContext, chromium, type Page } from "@playwright/test";
import { findChromium } from "../scripts/chromium";
import { button, composer, expect, post, signIn, test } from "./fixtures";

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
  const id = processInfo.find(({ type }) => type === "browser")?.id;
  if (!id) {
    throw new Error("The browser's process isn't known.");
  }
  return {
    page,
    context,
    async kill() {
      const closed = context.waitForEvent("close");
      process.kill(id, "SIGKILL");
      await closed;
    },
  };
}

const send = (page: Page) => button(page, "Send").click();
const failed = (page: Page) => button(page, "Unable to send your message");

test("whatever somebody has written or sent is there once after their browser was killed", async ({
  server,
}) => {
  const profile = await mkdtemp(join(tmpdir(), "velmora-"));
  const first = await openBrowser(profile, server.url);
  await signIn(first.page, undefined, "/tidewatch/channels/harbour-log");
  await composer(first.page).fill("Sent before");
  await first.page.waitForTimeout(1500);
  await send(first.page);
  await expect(post(first.page, "Sent before")).toBeVisible();
  await first.page.waitForTimeout(3000);
  await composer(first.page).pressSequentially("Written without a pause ".repeat(3), { delay: 50 });
  await first.page.waitForTimeout(1000);
  await first.kill();

  const second = await openBrowser(profile, server.url);
  await second.page.goto("/");
  await expect(composer(second.page)).toHaveValue("Written without a pause ".repeat(3));
  await expect(post(second.page, "Sent before")).toHaveCount(1);
  await expect(failed(second.page)).toHaveCount(0);
  await second.context.close();
  await rm(profile, { recursive: true });
});
