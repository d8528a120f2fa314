import { setTimeout as wait } from "node:timers/promises";
import type { Browser, CDPSession, Page } from "@playwright/test";
import { DEMO_PASSWORD } from "../server/seed/demo";
import { GENERATED_USER } from "../server/seed/generated";
import type { BenchRow } from "./bench";
import { lowerQuartile } from "./samples";

/** A phone of some years ago. */
export const SLOWDOWN = 4;
const LONGEST_WAIT_MS = 60_000;

/** What runs in a page has no time limit of its own. */
export function inTime<Result>(what: string, work: Promise<Result>): Promise<Result> {
  const isLate = wait(LONGEST_WAIT_MS, undefined, { ref: false }).then(() => {
    throw new Error(`${what} has not ended after ${LONGEST_WAIT_MS / 1000} seconds.`);
  });
  return Promise.race([work, isLate]);
}

export async function openPage(browser: Browser, url: string): Promise<{ page: Page; client: CDPSession }> {
  const page = await browser.newPage({ viewport: { width: 390, height: 844 }, hasTouch: true });
  page.setDefaultTimeout(LONGEST_WAIT_MS);
  await page.goto(url);
  return { page, client: await page.context().newCDPSession(page) };
}

/** The longest time between two frames from now on. Runs in the page. */
export async function findLongestFrame(duration: number): Promise<number> {
  let longest = 0;
  let last = performance.now();
  for (const end = last + duration; last < end; ) {
    const time = await new Promise<number>(requestAnimationFrame);
    longest = Math.max(longest, time - last);
    last = time;
  }
  return longest;
}

export const slowDown = (client: CDPSession) =>
  client.send("Emulation.setCPUThrottlingRate", { rate: SLOWDOWN });

export async function signIn(page: Page): Promise<void> {
  await page.getByRole("textbox", { name: /Username/ }).fill(GENERATED_USER);
  await page.getByRole("textbox", { name: "Password" }).fill(DEMO_PASSWORD);
  // Where a mouse has been, the page is searched for what lies there at every picture. A phone has none.
  await page.getByRole("button", { name: "Sign in" }).tap();
  await page.getByRole("article").first().waitFor();
  await page.waitForTimeout(3000);
}

export interface TypedKey {
  /** From the key to the picture that shows what it does. */
  felt: number;
  /** The same without the wait for the screen's next picture, which depends on the screen alone. */
  work: number;
}

export const typingRows = (name: string, keys: TypedKey[]): BenchRow[] => [
  { name, value: lowerQuartile(keys.map(({ felt }) => felt)), unit: "ms" },
  { name: "Of it, work", value: lowerQuartile(keys.map(({ work }) => work)), unit: "ms", goal: 16 },
];

export async function measureTyping(page: Page, text: string): Promise<TypedKey[]> {
  await page.getByRole("textbox", { name: /^Write to/ }).tap();
  const measured = await page.evaluateHandle(() => {
    const keys: TypedKey[] = [];
    const end = new AbortController();
    const settings = { capture: true, signal: end.signal };
    let pressed = 0;
    addEventListener(
      "keydown",
      ({ timeStamp }) => {
        pressed = timeStamp;
      },
      settings,
    );
    addEventListener(
      "input",
      async () => {
        // The next key may come before the picture.
        const start = pressed;
        await scheduler.yield();
        const handled = performance.now();
        await new Promise(requestAnimationFrame);
        const frame = performance.now();
        await scheduler.yield();
        const felt = performance.now() - start;
        keys.push({ felt, work: felt - (frame - handled) });
      },
      settings,
    );
    return { keys, end };
  });
  await page.keyboard.type(text, { delay: 100 });
  return measured.evaluate(({ keys, end }) => {
    end.abort();
    return keys;
  });
}
