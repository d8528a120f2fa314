import { type ChildProcess, spawn } from "node:child_process";
import { once } from "node:events";
import { readFileSync } from "node:fs";
import { join } from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import { chromium, type Page } from "@playwright/test";
import { requireChromium } from "./chromium";

const WINDOW = { width: 390, height: 844 };
/** Long enough for the page to have shown everything. */
const VISIT_MS = 4000;

/** Opens the profile as a test does, to prepare what the starts find there. */
export async function prepareProfile(
  profile: string,
  baseURL: string,
  prepare: (page: Page) => Promise<void>,
): Promise<void> {
  const context = await chromium.launchPersistentContext(profile, {
    baseURL,
    viewport: WINDOW,
    executablePath: requireChromium(),
  });
  await prepare(await context.newPage());
  await context.close();
}

/** A browser with a page at the address, which nobody watches yet. */
export function startBrowser(profile: string, url: string): ChildProcess {
  const { width, height } = WINDOW;
  return spawn(
    requireChromium(),
    [
      "--headless",
      "--no-sandbox",
      "--no-first-run",
      "--password-store=basic",
      "--disable-background-networking",
      "--disable-component-update",
      "--disable-sync",
      "--remote-debugging-port=0",
      `--user-data-dir=${profile}`,
      `--window-size=${width},${height}`,
      url,
    ],
    { stdio: "ignore" },
  );
}

/** Where a browser that has started can be steered. */
export function findDebugger(profile: string): string {
  const [port] = readFileSync(join(profile, "DevToolsActivePort"), "utf8").split("\n");
  return `http://127.0.0.1:${port}`;
}

/**
 * Starts the browser with the address and tells when the first text within `selector` was painted, in milliseconds
 * from the navigation. Nothing watches the page meanwhile: under a debugger each error that a script makes has the
 * whole script read again.
 */
export async function timeColdStart(profile: string, url: string, selector: string): Promise<number> {
  const browser = startBrowser(profile, url);
  const closed = once(browser, "exit");
  await wait(VISIT_MS);
  const visit = await chromium.connectOverCDP(findDebugger(profile));
  const page = visit
    .contexts()[0]
    ?.pages()
    .find((open) => open.url().startsWith(url));
  const time = await page?.evaluate(
    (content) =>
      new Promise<number>((resolve) => {
        new PerformanceObserver((list) => {
          const texts = list.getEntries() as (PerformanceEntry & { element?: Element })[];
          resolve(texts.find(({ element }) => element?.closest(content))?.startTime ?? Number.NaN);
        }).observe({ type: "largest-contentful-paint", buffered: true });
      }),
    selector,
  );
  const session = await visit.newBrowserCDPSession();
  await Promise.all([closed, session.send("Browser.close")]);
  return time ?? Number.NaN;
}
