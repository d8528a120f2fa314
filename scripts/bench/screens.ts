import { type Browser, type CDPSession, chromium, type Page } from "@playwright/test";
import { startServer } from "../../server/start";
import type { BenchRow } from "../bench";
import { buildBarePage, buildWeb, WEB_ROOT } from "../build_web";
import { requireChromium } from "../chromium";
import { lowerQuartile, median } from "../samples";
import {
  findLongestFrame,
  inTime,
  measureTyping,
  openPage,
  signIn,
  slowDown,
  typingRows,
} from "../slow_phone";

const SWITCHES = 12;
/** The first ones are slower in any page, as the browser has yet to compile what runs. */
const WARM_UP = 4;
/** So long the drawer takes to close. */
const SLIDE_MS = 200;
const CHARACTERS = 40;
const STRETCHES = 5;
/** In pixels a second: about three screens. */
const SCROLL_SPEED = 2000;
const STRETCH_MS = 8000;
const WORK_DISTANCE = 10_000;
/** In a hurry, in pixels a second. */
const SEARCH_SPEED = 3000;

/** From the next click to the end of the frame that shows rows of another list, with nothing over them. */
const timeNewRows = (page: Page): Promise<number> =>
  inTime(
    "The change to another list",
    page.evaluate(async () => {
      const last = document.querySelector("[role=article]");
      const { timeStamp } = await new Promise<Event>((resolve) =>
        addEventListener("click", resolve, { capture: true, once: true }),
      );
      let isShown = false;
      while (!isShown) {
        await new Promise(requestAnimationFrame);
        isShown =
          !last?.isConnected &&
          [...document.querySelectorAll("[role=article]")].some((row) => {
            const { x, y, width, height } = row.getBoundingClientRect();
            const uppermost = document.elementFromPoint(x + width / 2, y + height / 2);
            return row.contains(uppermost) && row.checkVisibility({ opacityProperty: true });
          });
      }
      // Until the frame is painted.
      await scheduler.yield();
      return performance.now() - timeStamp;
    }),
  );

const openDrawer = (page: Page) => page.getByRole("button", { name: /^My Channels/ }).click();

/** Goes through the unread channels from the top. Gives the texts that were there, too. */
async function measureSwitches(page: Page) {
  const times: number[] = [];
  const channels: string[][] = [];
  for (let count = 0; count < WARM_UP + SWITCHES; count += 1) {
    await openDrawer(page);
    await page.waitForTimeout(700);
    const answer = page.waitForResponse(/\/posts\?/);
    const time = timeNewRows(page);
    await page
      .getByRole("button", { name: /^Person \d+ .*\d$/ })
      .first()
      .click();
    times.push(await time);
    const { order, posts } = await (await answer).json();
    channels.push(order.map((id: string) => posts[id].message).reverse());
    await page.waitForTimeout(700);
  }
  return { times: times.slice(WARM_UP), channels };
}

const scrollUp = (client: CDPSession, yDistance: number, speed: number) =>
  inTime(
    "The scrolling",
    client.send("Input.synthesizeScrollGesture", {
      x: 200,
      y: 300,
      yDistance,
      speed,
      gestureSourceType: "mouse",
    }),
  );

/** The longest times between two frames while somebody looks for something above, past some loads of older posts. */
async function measureScrolling(page: Page, client: CDPSession): Promise<number[]> {
  const frames: number[] = [];
  for (let stretch = 0; stretch < STRETCHES; stretch += 1) {
    const longest = page.evaluate(findLongestFrame, STRETCH_MS);
    await scrollUp(client, (SCROLL_SPEED * STRETCH_MS) / 1000, SCROLL_SPEED);
    frames.push(await inTime("The count of the frames", longest));
  }
  return frames;
}

/** What it takes to read back, in milliseconds of the processor, which are as many when others keep it busy. */
async function measureWork(client: CDPSession): Promise<number> {
  await client.send("Performance.enable", { timeDomain: "threadTicks" });
  const read = async () => {
    const { metrics } = await client.send("Performance.getMetrics");
    return metrics.find(({ name }) => name === "TaskDuration")?.value ?? Number.NaN;
  };
  const before = await read();
  await scrollUp(client, WORK_DISTANCE, SCROLL_SPEED);
  return 1000 * ((await read()) - before);
}

/**
 * In how many of a hundred frames somebody who looks for something far above meets nothing new: they stand at the top
 * while older posts are on their way, or a part of the list is empty.
 */
async function measureWaits(page: Page, client: CDPSession): Promise<{ stops: number; blanks: number }> {
  const waits = page.getByRole("log").evaluate(async (list, duration) => {
    const { left, top, width, height } = list.getBoundingClientRect();
    let frames = 0;
    let stops = 0;
    let blanks = 0;
    for (const end = performance.now() + duration; performance.now() < end; frames += 1) {
      await new Promise(requestAnimationFrame);
      stops += Number(list.scrollTop <= 0);
      const shown = [0.1, 0.3, 0.5, 0.7, 0.9].map((share) =>
        document.elementFromPoint(left + width / 2, top + height * share),
      );
      blanks += Number(shown.some((element) => element === list || element?.parentElement === list));
    }
    return { stops: (100 * stops) / frames, blanks: (100 * blanks) / frames };
  }, STRETCH_MS);
  await scrollUp(client, (SEARCH_SPEED * STRETCH_MS) / 1000, SEARCH_SPEED);
  return inTime("The count of the waits", waits);
}

async function measureBareList(browser: Browser, channels: string[][]) {
  const server = await startServer({ port: 0, webRoot: buildBarePage("scripts/bench/bare_list.tsx") });
  const { page, client } = await openPage(browser, server.url);
  const long = Array.from({ length: STRETCHES }, () => channels.flat()).flat();
  await page.evaluate(
    (texts) => {
      window.channels = texts;
    },
    [...channels, long],
  );
  await slowDown(client);
  const showNext = () => page.getByRole("button").click();
  const times: number[] = [];
  for (const _channel of channels) {
    const time = timeNewRows(page);
    await showNext();
    times.push(await time);
    await page.waitForTimeout(300);
  }
  await showNext();
  await page.waitForTimeout(1000);
  const frames = await measureScrolling(page, client);
  await page.close();
  await server.close();
  return { times: times.slice(WARM_UP), frames };
}

/** What the hand feels, on a processor slowed down to that of an old phone. */
export async function benchScreens(): Promise<BenchRow[]> {
  buildWeb();
  const server = await startServer({ port: 0, seed: "large", webRoot: WEB_ROOT });
  const browser = await chromium.launch({ executablePath: requireChromium() });
  const { page, client } = await openPage(browser, server.url);
  await signIn(page);
  const work = await measureWork(client);
  await slowDown(client);
  const frames = await measureScrolling(page, client);
  const waits = await measureWaits(page, client);
  const characters = await measureTyping(page, "e".repeat(CHARACTERS));
  const { times, channels } = await measureSwitches(page);
  await page.goto(`${server.url}/large/channels/pictures`);
  await page.getByRole("button", { name: /\.png/ }).last().waitFor();
  const framesWithPictures = await measureScrolling(page, client);
  await page.close();

  const bareList = await measureBareList(browser, channels);
  const bare = lowerQuartile(bareList.times);
  await browser.close();
  await server.close();
  const stretch = `${STRETCH_MS / 1000} seconds of scrolling up`;
  return [
    { name: "From a tap to the texts of a channel in a bare list", value: bare, unit: "ms" },
    {
      name: "From a tap on the channel to its posts",
      value: lowerQuartile(times),
      unit: "ms",
      goal: SLIDE_MS + 2 * bare,
    },
    ...typingRows("A typed character", characters),
    {
      name: `Frames at the top, waiting, at ${SEARCH_SPEED} pixels a second`,
      value: waits.stops,
      unit: "%",
      goal: 2,
    },
    { name: "Frames with an empty part meanwhile", value: waits.blanks, unit: "%", goal: 0 },
    {
      name: `Processor time for ${WORK_DISTANCE} pixels of a channel, not slowed down`,
      value: work,
      unit: "ms",
    },
    { name: `Longest frame in ${stretch} a bare list`, value: median(bareList.frames), unit: "ms" },
    { name: `Longest frame in ${stretch} a channel`, value: median(frames), unit: "ms", goal: 50 },
    {
      name: `Longest frame in ${stretch} a channel full of new pictures`,
      value: median(framesWithPictures),
      unit: "ms",
      goal: 50,
    },
  ];
}
