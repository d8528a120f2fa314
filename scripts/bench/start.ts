/*
 * Measures how long a cold start of the web app takes with saved data, and how much a visit has to
 * load. A profile is signed in once and then reused, so each timed start of the app finds what
 * that visit left; a bare page, started in turn with it, shows what browser and toolkit cost
 * alone. Both servers close before the answers are weighed with a server and browser of their own,
 * so that work can't slow the timed starts.
 */
import { mkdtempSync, readFileSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { gzipSync } from "node:zlib";
import { chromium, type Page } from "@playwright/test";
import { DEMO_PASSWORD, DEMO_USER } from "../../server/seed/demo";
import { startServer } from "../../server/start";
import type { BenchRow } from "../bench";
import { buildBarePage, buildWeb, WEB_ROOT } from "../build_web";
import { requireChromium } from "../chromium";
import { prepareProfile, timeColdStart } from "../cold_browser";
import { median } from "../samples";
import { openPage, signIn as signInToLarge } from "../slow_phone";

const STARTS = 9;

async function signIn(page: Page): Promise<void> {
  await page.goto("/");
  await page.getByRole("textbox", { name: /Username/ }).fill(DEMO_USER);
  await page.getByRole("textbox", { name: "Password" }).fill(DEMO_PASSWORD);
  await page.getByRole("button", { name: "Sign in" }).click();
  await page.getByRole("article").first().waitFor();
  // Until everything is saved.
  await page.waitForTimeout(5000);
}

/** What has to arrive before a first visit shows anything, in kilobytes. */
function weighFirstScript(): number {
  // In `src="/_expo/static/js/web/a.js"` the match runs from `_expo` to `.js`, without the leading
  // slash. With no match the path is empty, and reading the folder itself throws.
  const [path = ""] = /_expo[^"]+\.js/.exec(readFileSync(join(WEB_ROOT, "index.html"), "utf8")) ?? [];
  return gzipSync(readFileSync(join(WEB_ROOT, path)), { level: 9 }).length / 1000;
}

/** What the chat server sends at a sign-in and at the next start in a community of 2,000 channels, in kilobytes. */
async function weighAnswers(): Promise<{ signIn: number; start: number }> {
  const server = await startServer({ port: 0, seed: "large", webRoot: WEB_ROOT });
  const browser = await chromium.launch({ executablePath: requireChromium() });
  const { page } = await openPage(browser, server.url);
  let bytes = 0;
  page.on("requestfinished", async (request) => {
    if (request.url().includes("/api/")) {
      // The size is awaited before the sum is read. As one expression, `bytes += (await …)` would
      // read the sum first, and answers that finish together would overwrite each other's share.
      const { responseBodySize } = await request.sizes();
      bytes += responseBodySize;
    }
  });
  const weigh = async (open: () => Promise<unknown>) => {
    bytes = 0;
    await open();
    // Answers may still come in after `open` has returned, and their sizes later still, so the sum
    // is read after a pause.
    await page.waitForTimeout(5000);
    return bytes / 1000;
  };
  const signIn = await weigh(() => signInToLarge(page));
  // The same page reloads, so this start finds what the sign-in left in the browser.
  const start = await weigh(() => page.reload());
  await browser.close();
  await server.close();
  return { signIn, start };
}

/** A start of the browser with saved data, against that with an empty page made with the same toolkit. */
export async function benchStart(): Promise<BenchRow[]> {
  buildWeb();
  const app = await startServer({ port: 0, webRoot: WEB_ROOT });
  const bare = await startServer({ port: 0, webRoot: buildBarePage("scripts/bench/empty_page.tsx") });
  const profiles = mkdtempSync(join(tmpdir(), "velmora-start-"));
  const [appProfile, bareProfile] = [join(profiles, "app"), join(profiles, "bare")];
  await prepareProfile(appProfile, app.url, signIn);

  const times = { empty: [] as number[], channel: [] as number[] };
  for (let start = 0; start < STARTS; start += 1) {
    // Taking turns spreads a busy spell of the machine over both lists.
    times.empty.push(await timeColdStart(bareProfile, bare.url, "[role=note]"));
    times.channel.push(await timeColdStart(appProfile, app.url, "[role=main]:has(textarea) [role=article]"));
  }
  await Promise.all([app.close(), bare.close()]);
  rmSync(profiles, { recursive: true });

  const empty = median(times.empty);
  const answers = await weighAnswers();
  return [
    { name: "First script, compressed", value: weighFirstScript(), unit: "kB", goal: 430 },
    { name: "Answers to a sign-in, with 2,000 channels", value: answers.signIn, unit: "kB", goal: 1700 },
    { name: "Answers to the next start", value: answers.start, unit: "kB", goal: 1500 },
    { name: "Start of an empty page", value: empty, unit: "ms" },
    {
      name: "Start with the saved channel on screen",
      value: median(times.channel),
      unit: "ms",
      goal: 2 * empty,
    },
  ];
}
