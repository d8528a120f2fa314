/*
 * Drives a list of messages in a browser with real mouse, wheel and keyboard input. One server
 * runs per worker, and its address reaches the tests as `url`. The first test lets several pages
 * take seeds from one queue; each seed goes to `tryList` with hands bound to that page, and an
 * empty report means that nothing went wrong. The second opens a fixed list and checks that a
 * selected row stays in the document only while it is selected.
 */
import { test as base, expect, type Page } from "@playwright/test";
import { findChromium } from "../scripts/chromium";
import { serveList } from "./harness/list_server";
import { type Hands, tryList } from "./harness/list_trial";

/** `SEED=7` runs one seed, `SEED=1-100` many; `WITHOUT=dragScrollbar,grow` leaves out kinds of steps. */
const [FROM = 1, TO = FROM] = (process.env.SEED ?? "1-5").split("-").map(Number);
/** A larger window, also at the beginning, a wheel that turns at once, a beginning that fills all or most of it. */
const TELLING = process.env.SEED ? [] : [33, 187, 55, 174, 17];
const PAGES_AT_ONCE = 4;
const NOTCH = 100;

const test = base.extend<object, { url: string }>({
  url: [
    // biome-ignore lint/correctness/noEmptyPattern: fixtures must destructure their first argument
    async ({}, use) => {
      const server = await serveList();
      await use(server.url);
      await server.close();
    },
    { scope: "worker" },
  ],
});
test.use({
  hasTouch: false,
  launchOptions: { executablePath: findChromium(), ignoreDefaultArgs: ["--hide-scrollbars"] },
});

const getHands = (page: Page, url: string): Hands => ({
  async open({ width, height, hasMotion, hasScrollbar }) {
    await page.setViewportSize({ width, height });
    await page.emulateMedia({ reducedMotion: hasMotion ? "no-preference" : "reduce" });
    await page.goto(`${url}${hasScrollbar ? "" : "?bare"}`);
    await page.waitForFunction(() => "list" in window);
  },
  // The work travels as source text and its values as JSON, so it can't use variables from around
  // it.
  run: (work, ...values) => page.evaluate(`(${work})(...${JSON.stringify(values)})`),
  press: (key) => page.keyboard.press(key),
  notch: NOTCH,
  async turnWheel(notches) {
    await page.mouse.move(150, 100);
    for (let notch = 0; notch < Math.abs(notches); notch += 1) {
      await page.mouse.wheel(0, Math.sign(notches) * NOTCH);
    }
  },
  async drag(x, from, to, steps) {
    await page.mouse.move(x, from);
    await page.mouse.down();
    await page.mouse.move(x, to, { steps });
    await page.mouse.up();
  },
  resize: (height) => page.setViewportSize({ width: page.viewportSize()?.width ?? 0, height }),
});

test("whatever happens to a list of messages, its reader sees what they should", async ({ browser, url }) => {
  // `SEED=1-100` gives 90,000 + 99 * 5000 = 585,000 ms.
  test.setTimeout(90_000 + (TO - FROM) * 5000);
  const seeds = [...TELLING, ...Array.from({ length: TO - FROM + 1 }, (_, place) => FROM + place)];
  const reports: string[] = [];
  const work = async () => {
    const page = await browser.newPage();
    // Taking a seed is synchronous, so no two pages get the same one.
    for (let seed = seeds.shift(); seed !== undefined; seed = seeds.shift()) {
      reports.push((await tryList(getHands(page, url), seed)) ?? "");
    }
    await page.close();
  };
  await Promise.all(Array.from({ length: PAGES_AT_ONCE }, work));
  expect(reports.filter(Boolean).join("\n\n")).toBe("");
});

test("messages can be selected from afar, and stay drawn no longer than that", async ({ page, url }) => {
  await page.goto(url);
  await page.waitForFunction(() => "list" in window);
  await page.evaluate(() => {
    const rows = Array.from({ length: 150 }, (_, place) => ({ id: `0.${place}`, height: 100, late: 0 }));
    window.list.open({ rows, beginning: 60 });
  });
  const row = (name: string) => page.getByText(name, { exact: true });
  await row("0.149").dblclick();
  for (let screen = 0; screen < 6; screen += 1) {
    await page.mouse.wheel(0, -800);
    await page.evaluate(() => window.list.settle());
  }
  // Extends the selection that began at 0.149, which six turns of 800 have left far behind. Its
  // text is only complete if that row is still in the document.
  await row("0.98").click({ modifiers: ["Shift"] });
  const copied = await page.evaluate(() => getSelection()?.toString().split(/\s+/));
  expect(copied?.slice(-50)).toEqual(Array.from({ length: 50 }, (_, place) => `0.${place + 100}`));

  // A plain click ends the selection, and with it the reason to keep 0.149.
  await row("0.98").click();
  await expect(row("0.149")).toHaveCount(0);
});
