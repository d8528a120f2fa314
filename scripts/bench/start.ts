import { type BrowserContext, chromium } from "@playwright/test";
import { DEMO_PASSWORD, DEMO_USER } from "../../server/seed/demo";
import { startServer } from "../../server/start";
import type { BenchRow } from "../bench";
import { buildBarePage, buildWeb, WEB_ROOT } from "../build_web";
import { requireChromium } from "../chromium";

const STARTS = 9;

/** Milliseconds from the navigation until the page shows what is looked for. */
async function timeStart(context: BrowserContext, url: string, content: string): Promise<number> {
  const page = await context.newPage();
  await page.goto(url, { waitUntil: "commit" });
  const shown = await page.waitForFunction(
    (selector) => document.querySelector(selector) && performance.now(),
    content,
    { polling: "raf" },
  );
  const time = Number(await shown.jsonValue());
  // What goes on behind the first picture must not disturb the next start.
  await page.waitForTimeout(2000);
  await page.close();
  return time;
}

async function signIn(context: BrowserContext): Promise<void> {
  const page = await context.newPage();
  await page.goto("/");
  await page.getByRole("textbox", { name: /Username/ }).fill(DEMO_USER);
  await page.getByRole("textbox", { name: "Password" }).fill(DEMO_PASSWORD);
  await page.getByRole("button", { name: "Sign in" }).click();
  await page.getByRole("article").first().waitFor();
  // Until everything is saved.
  await page.waitForTimeout(5000);
  await page.close();
}

const median = (times: number[]): number => times.sort((a, b) => a - b)[Math.floor(times.length / 2)] ?? 0;

/** A start with saved data, against that of an empty page made with the same toolkit. */
export async function benchStart(): Promise<BenchRow[]> {
  buildWeb();
  const app = await startServer({ port: 0, webRoot: WEB_ROOT });
  const bare = await startServer({ port: 0, webRoot: buildBarePage("scripts/bench/empty_page.tsx") });
  const browser = await chromium.launch({ executablePath: requireChromium() });
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    baseURL: app.url,
  });
  await signIn(context);

  const times = { empty: [] as number[], channel: [] as number[] };
  for (let start = 0; start < STARTS; start += 1) {
    times.empty.push(await timeStart(context, bare.url, "[role=note]"));
    times.channel.push(
      await timeStart(context, app.url, "[role=main]:has(textarea) [role=log] [role=article]"),
    );
  }
  await browser.close();
  await Promise.all([app.close(), bare.close()]);

  const empty = median(times.empty);
  return [
    { name: "Start of an empty page", value: empty, unit: "ms" },
    {
      name: "Start with the saved channel on screen",
      value: median(times.channel),
      unit: "ms",
      goal: 2 * empty,
    },
  ];
}
