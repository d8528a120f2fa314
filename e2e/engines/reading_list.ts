import { expect, test } from "@playwright/test";
import { serveList } from "../harness/list_server";
import { type Hands, tryList } from "../harness/list_trial";
import { type Driver, openFirefox, openWebKit } from "./drivers";
import { openScreen, type Screen } from "./screen";

const [FROM = 1, TO = FROM] = (process.env.SEED ?? "1-6").split("-").map(Number);
const MESSAGES = 300;
const CLICKS = 600;
const CLICK_MS = 12;
const RUNS = 10;
/** Further than the wheel leads in any frame, in pixels, on a busy machine as well. */
const LEAP = 9000;
/** In the words of the WebDriver protocol. */
const KEYS: Record<string, string> = { End: "\uE010", Home: "\uE011", PageUp: "\uE00E" };

const ENGINES: [name: string, open: (env: NodeJS.ProcessEnv, profile: string) => Promise<Driver>][] = [
  ["Safari's engine", openWebKit],
  // Else its wheel turns what it has turned last for another while, be it a page in which nothing moved.
  ["Firefox", (env, profile) => openFirefox(env, profile, { "mousewheel.transaction.timeout": 0 })],
];

async function openPage(driver: Driver, url: string): Promise<void> {
  await driver.goTo(url);
  await expect.poll(() => driver.run(() => "list" in window)).toBe(true);
}

const getHands = (driver: Driver, screen: Screen, url: string): Hands => ({
  open: () => openPage(driver, url),
  run: driver.run,
  press: (key) => {
    const value = KEYS[key];
    const actions = [
      { type: "keyDown", value },
      { type: "keyUp", value },
    ];
    return driver.act([{ type: "key", id: "keyboard", actions }]);
  },
  turnWheel: (notches) => screen.turnWheel(notches, CLICK_MS),
});

/** Reads back as quickly as the wheel turns, and gives back how far the text has moved in each frame. */
async function readBack(hands: Hands): Promise<number[]> {
  const rows = Array.from({ length: MESSAGES }, (_, place) => {
    return { id: `0.${place}`, height: 30 + ((place * 7) % 11) ** 2 * 6, late: 0 };
  });
  await hands.run((content) => window.list.open(content), { rows, beginning: 60 });
  await hands.run(() => window.list.settle());
  await hands.turnWheel(-CLICKS);
  const { frames } = await hands.run(() => window.list.settle());
  return frames.map(({ way }) => way);
}

for (const [name, open] of ENGINES) {
  test(`the list of messages keeps its place in a window of ${name}`, async () => {
    test.setTimeout(600_000);
    const server = await serveList();
    const screen = await openScreen();
    const driver = await open(screen.env, test.info().outputPath());
    const hands = getHands(driver, screen, server.url);
    try {
      await openPage(driver, server.url);
      for (let run = 0; run < RUNS; run += 1) {
        const ways = await readBack(hands);
        expect(ways.reduce((sum, way) => sum + way, 0)).toBeGreaterThan(LEAP);
        expect(ways.filter((way) => Math.abs(way) > LEAP)).toEqual([]);
      }
      for (let seed = FROM; seed <= TO; seed += 1) {
        expect.soft((await tryList(hands, seed)) ?? "").toBe("");
      }
    } finally {
      await driver.close();
      await screen.close();
      await server.close();
    }
  });
}
