import { AxeBuilder } from "@axe-core/playwright";
import {
  type BrowserContext,
  test as base,
  expect,
  type Locator,
  type Page,
  type Route,
} from "@playwright/test";
import type { NodeResult } from "axe-core";
import { type ControlClient, createControlClient } from "../server/control_client";
import { DEMO_PASSWORD as PASSWORD } from "../server/seed/demo";
import { startServer } from "../server/start";

export { expect, PASSWORD };

export interface DemoServer {
  url: string;
  controls: ControlClient;
}

interface Fixtures {
  server: DemoServer;
  /** Signs somebody in, in a browser of their own. */
  openAs(username: string, address?: string): Promise<Page>;
}

/** Has all timers of a page wait so many times longer. Run in the page. */
export function stretchTimers(factor: number): void {
  for (const name of ["setTimeout", "setInterval"] as const) {
    const start = window[name] as (handler: TimerHandler, ms?: number, ...values: unknown[]) => number;
    Object.assign(window, {
      [name]: (handler: TimerHandler, ms = 0, ...values: unknown[]) => start(handler, ms * factor, ...values),
    });
  }
}

/** Every worker has a chat server of its own, with the built app on it, and every test finds it as new. */
export const test = base.extend<Fixtures, { webRoot: string; workerServer: DemoServer }>({
  // With longer timers, the machine and the server seem that much quicker to the app.
  browser: [
    async ({ browser }, use) => {
      const factor = Number(process.env.STRETCH_TIMERS ?? 1);
      const openContext = browser.newContext.bind(browser);
      browser.newContext = async (options) => {
        const context = await openContext(options);
        if (factor !== 1) {
          await context.addInitScript(stretchTimers, factor);
        }
        return context;
      };
      await use(browser);
    },
    { scope: "worker" },
  ],
  webRoot: [process.env.WEB_ROOT ?? "dist", { scope: "worker", option: true }],
  workerServer: [
    async ({ webRoot }, use) => {
      const server = await startServer({ port: 0, controls: true, webRoot });
      await use({ url: server.url, controls: createControlClient(server.url) });
      await server.close();
    },
    { scope: "worker" },
  ],
  server: async ({ workerServer }, use) => {
    await workerServer.controls.reset();
    await use(workerServer);
  },
  baseURL: async ({ server }, use) => use(server.url),
  openAs: async ({ browser, baseURL }, use) => {
    const contexts: BrowserContext[] = [];
    await use(async (username, address) => {
      const context = await browser.newContext({ baseURL });
      contexts.push(context);
      const page = await context.newPage();
      await signIn(page, username, address);
      return page;
    });
    // Pages that stay open would go on to ask the server, in the midst of the next test.
    await Promise.all(contexts.map((context) => context.close()));
  },
});

export const button = (page: Page, name: string | RegExp) => page.getByRole("button", { name });
export const title = (page: Page, name: string | RegExp) => page.getByRole("heading", { name, exact: true });
export const composer = (page: Page, name: string | RegExp = /^Write to/) =>
  page.getByRole("textbox", { name });
export const post = (page: Page, text: string | RegExp) =>
  page.getByRole("article").filter({ hasText: text });
/** With the colour that a phone gives its own bar above the app. */
export const themeColor = (page: Page) => page.locator('meta[name="theme-color"]');
/** In the list of channels. */
export const row = (page: Page, name: string | RegExp) =>
  page.getByRole("navigation").getByRole("button", { name });

/** All that the browser keeps for the app, but for the app itself. */
export const readStorage = (page: Page): Promise<string> =>
  page.evaluate(async () => {
    const ask = <T>(request: IDBRequest<T>) =>
      new Promise<T>((resolve) => {
        request.onsuccess = () => resolve(request.result);
      });
    const database = await ask(indexedDB.open("velmora"));
    const texts = [document.cookie, JSON.stringify({ ...localStorage, ...sessionStorage })];
    for (const table of database.objectStoreNames) {
      const store = database.transaction(table).objectStore(table);
      const [keys, values] = await Promise.all([ask(store.getAllKeys()), ask(store.getAll())]);
      texts.push(JSON.stringify(keys), JSON.stringify(values));
    }
    database.close();
    return texts.join("\n");
  });

/** The addresses of what the browser keeps for a start without a network. */
export const keptFiles = (page: Page) =>
  page.evaluate(async () => {
    const kept = await Promise.all(
      (await caches.keys()).map(async (name) => (await caches.open(name)).keys()),
    );
    return kept.flat().map(({ url }) => url);
  });

/** Themes and servers bring pairs of colours that are hard to tell apart, but none that are harder than this. */
const LEAST_GIVEN_CONTRAST = 2.75;

/** Texts beside elements. React loses them when the browser translates the page: see `platform/views/text_run`. */
const findLooseTexts = (page: Page) =>
  page.evaluate(() => {
    const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
    const loose: string[] = [];
    while (walker.nextNode()) {
      const { parentNode, textContent } = walker.currentNode;
      if (textContent?.trim() && parentNode && parentNode.childNodes.length > 1) {
        loose.push(`Text beside elements: ${textContent}`);
      }
    }
    return loose;
  });

/** What keeps people with a keyboard, a screen reader, a translator or tired eyes from using the page as it is. */
export async function findFaults(page: Page, { hasGivenColors = true } = {}): Promise<string[]> {
  const axe = new AxeBuilder({ page })
    .options({ resultTypes: ["violations"] })
    // Five times as quick, as long as the page has no frames.
    .setLegacyMode();
  const { violations } = await axe.analyze();
  const isAccepted = ({ any }: NodeResult) =>
    hasGivenColors && any.some(({ data }) => data?.contrastRatio >= LEAST_GIVEN_CONTRAST);
  const faults = violations
    .filter(({ impact }) => impact === "serious" || impact === "critical")
    .flatMap(({ help, nodes }) =>
      nodes.filter((node) => !isAccepted(node)).map(({ html }) => `${help}: ${html}`),
    );
  return [...faults, ...(await findLooseTexts(page))];
}

/** Fills in the sign-in. */
export async function enter(page: Page, username: string): Promise<void> {
  await page.getByRole("textbox", { name: /Username/ }).fill(username);
  await page.getByRole("textbox", { name: "Password" }).fill(PASSWORD);
  await button(page, "Sign in").click();
}

/** Signs in through the screens; from then on the session outlives a reload. */
export async function signIn(page: Page, username = "maralindqvist", address = "/"): Promise<void> {
  // The first of all routes takes a moment to reach a page that is there already.
  await page.route("**/no-such-address", (route) => route.abort());
  await page.goto(address);
  await enter(page, username);
  await expect(page.getByRole("textbox", { name: "Password" })).toBeHidden();
  // Of what a page asks while its service worker takes over, the tests would hear nothing.
  const hasWorker = () => !isSecureContext || navigator.serviceWorker.controller?.state === "activated";
  await expect.poll(() => page.evaluate(hasWorker)).toBe(true);
}

/** Rests a finger on something until that has opened what it should. */
export async function hold(page: Page, target: Locator, opened: Locator): Promise<void> {
  // Waits until it is in sight and stands still.
  await target.click({ trial: true });
  const { x = 0, y = 0, width = 0, height = 0 } = (await target.boundingBox()) ?? {};
  const touch = await page.context().newCDPSession(page);
  await touch.send("Input.dispatchTouchEvent", {
    type: "touchStart",
    touchPoints: [{ x: x + width / 2, y: y + height / 2 }],
  });
  await expect(opened).toBeVisible();
  await touch.send("Input.dispatchTouchEvent", { type: "touchEnd", touchPoints: [] });
}

/** Until the list has stood still for a while. */
export const settle = (page: Page) =>
  page.getByRole("log").evaluate(async (list) => {
    let last = Number.NaN;
    for (let frames = 0; frames < 20; frames += 1) {
      await new Promise(requestAnimationFrame);
      const { scrollTop, scrollHeight } = list;
      frames = scrollHeight - scrollTop === last ? frames : 0;
      last = scrollHeight - scrollTop;
    }
  });

/** Presses the browser's Back as people do, who see first what they go back from. */
export async function goBack(page: Page): Promise<void> {
  await page.waitForTimeout(100);
  await page.goBack();
}

/** Shows the list of channels on a phone. */
export async function openDrawer(page: Page): Promise<void> {
  await button(page, /^My Channels/).click();
  await expect(page.getByRole("navigation")).toBeVisible();
}

/** Goes to a channel or a conversation by way of the list on a phone. */
export async function openChannel(page: Page, name: string): Promise<void> {
  await openDrawer(page);
  await row(page, new RegExp(`^${name}`)).click();
  await expect(title(page, name)).toBeVisible();
}

export async function openSettings(page: Page): Promise<void> {
  await button(page, /^Settings/).click();
  // The drawer's, which may not be there at once.
  await page.getByRole("button").getByText("Settings", { exact: true }).click();
  await expect(button(page, "Advanced Settings")).toBeVisible();
}

/** Takes an option from the menu of a message. */
export async function choose(page: Page, text: string, option: string): Promise<void> {
  await post(page, text).click({ button: "right" });
  await page.getByRole("menuitem", { name: option, exact: true }).click();
}

/** Keeps requests from the server until the returned function is called. */
export async function holdBack(page: Page, url: string | RegExp, times?: number): Promise<() => void> {
  let release = () => {};
  const isReleased = new Promise<void>((resolve) => {
    release = resolve;
  });
  const pass = async (route: Route) => {
    await isReleased;
    await route.fallback();
  };
  await page.route(url, pass, { times });
  return release;
}

type Point = readonly [x: number, y: number];

/** However late a busy machine sends the second tap, the browser takes it for one that followed at once. */
export async function doubleTap(page: Page, [x, y]: Point): Promise<void> {
  const session = await page.context().newCDPSession(page);
  const pause = 100;
  const start = Date.now();
  for (const time of [start, start + pause]) {
    const timestamp = time / 1000;
    await session.send("Input.dispatchTouchEvent", {
      type: "touchStart",
      touchPoints: [{ x, y }],
      timestamp,
    });
    await session.send("Input.dispatchTouchEvent", { type: "touchEnd", touchPoints: [], timestamp });
    await page.waitForTimeout(pause);
  }
}

/** A finger that goes from one point to another, and may rest there before it lets go. */
export async function drag(page: Page, [fromX, fromY]: Point, [toX, toY]: Point, restMs = 0): Promise<void> {
  const session = await page.context().newCDPSession(page);
  const touch = (type: "touchStart" | "touchMove", share: number) => {
    const point = { x: fromX + share * (toX - fromX), y: fromY + share * (toY - fromY) };
    return session.send("Input.dispatchTouchEvent", { type, touchPoints: [point] });
  };
  await touch("touchStart", 0);
  for (let step = 1; step <= 10; step += 1) {
    await touch("touchMove", step / 10);
  }
  await page.waitForTimeout(restMs);
  await session.send("Input.dispatchTouchEvent", { type: "touchEnd", touchPoints: [] });
}

export interface Owner {
  /** Whether the person at the device can prove to own it. */
  accept(isOwner: boolean): Promise<void>;
}

/** Gives the device an owner who can be asked, and who agrees at first. */
export async function addOwner(page: Page): Promise<Owner> {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send("WebAuthn.enable");
  const { authenticatorId } = await devtools.send("WebAuthn.addVirtualAuthenticator", {
    options: {
      protocol: "ctap2",
      transport: "internal",
      hasResidentKey: true,
      hasUserVerification: true,
      isUserVerified: true,
    },
  });
  return {
    accept: async (isUserVerified) => {
      await devtools.send("WebAuthn.setUserVerified", { authenticatorId, isUserVerified });
    },
  };
}
