/*
 * Tries the whole app in windows of WebKit and Firefox, with real key presses, clicks and turns of
 * the wheel. Each test starts a server of its own, and `visit` opens a screen and a browser on it
 * and puts both away again. The page is only read through functions that run in it, and since
 * nothing tells when it is done, nearly every step polls until the expected state is there. The
 * long test ends by closing the server, so that the app has to start from what the browser kept.
 */
import { expect, test } from "@playwright/test";
import { createControlClient } from "../../server/control_client";
import { DEMO_PASSWORD } from "../../server/seed/demo";
import { type RunningServer, startServer } from "../../server/start";
import { type Driver, openFirefox, openWebKit } from "./drivers";
import { openScreen, type Screen } from "./screen";

const MESSAGES = 1000;
const CLICKS = 120;
const TAB = "\uE004";
const ENTER = "\uE007";
const ARROW_DOWN = "\uE015";

/**
 * The order counts: the test of scrolling by keys takes the first two and leaves out Firefox's
 * private window.
 */
const WINDOWS: [name: string, open: (env: NodeJS.ProcessEnv, profile: string) => Promise<Driver>][] = [
  ["a private window of Safari's engine", openWebKit],
  ["a window of Firefox", (env, profile) => openFirefox(env, profile, {})],
  [
    "a private window of Firefox",
    (env, profile) => openFirefox(env, profile, { "browser.privatebrowsing.autostart": true }),
  ],
];

/**
 * Presses and releases one key after the other, in whatever has the focus. Keys without a
 * character, such as TAB, are single characters of the protocol and can stand in the same text.
 */
const type = (driver: Driver, text: string) =>
  driver.act([
    {
      type: "key",
      id: "keyboard",
      actions: [...text].flatMap((value) => [
        { type: "keyDown", value },
        { type: "keyUp", value },
      ]),
    },
  ]);

/** Clicks on the middle of the first element that has this text or name, as soon as there is one. */
async function click(driver: Driver, selector: string, name = ""): Promise<void> {
  const find = () =>
    driver.run(
      async (selector, name) => {
        // The middle of the element, in whole pixels: one that begins at 100 and is 45 wide gives
        // 123. Without an element everything is 0, which never counts as standing still.
        const measure = () => {
          const element = [...document.querySelectorAll(selector)].find((each) =>
            `${each.getAttribute("aria-label")} ${each.textContent}`.includes(name),
          );
          const { x = 0, y = 0, width = 0, height = 0 } = element?.getBoundingClientRect() ?? {};
          return { x: Math.round(x + width / 2), y: Math.round(y + height / 2) };
        };
        // It may still be on its way into sight, and a busy browser shows few frames of that.
        const before = measure();
        for (let frame = 0; frame < 3; frame += 1) {
          await new Promise(requestAnimationFrame);
        }
        const place = measure();
        return { ...place, standsStill: place.x > 0 && place.x === before.x && place.y === before.y };
      },
      selector,
      name,
    );
  // Kept out here because the poll only hands on whether the element stands still, while the click
  // needs to know where.
  let place = { x: 0, y: 0 };
  const isFound = async () => {
    const { standsStill, ...found } = await find();
    place = found;
    return standsStill;
  };
  await expect.poll(isFound).toBe(true);
  const actions = [
    { type: "pointerMove", ...place },
    { type: "pointerDown", button: 0 },
    { type: "pointerUp", button: 0 },
  ];
  await driver.act([{ type: "pointer", id: "mouse", parameters: { pointerType: "mouse" }, actions }]);
}

/**
 * Gives back a function, which a poll can call again for the text of that moment.
 */
const readPage = (driver: Driver) => () => driver.run(() => document.body.textContent ?? "");

/**
 * Keys go to what has the focus, so each field is clicked before its text is typed. ENTER after
 * the password sends the form.
 */
async function signIn(driver: Driver, address: string): Promise<void> {
  await driver.goTo(address);
  await click(driver, "input");
  await type(driver, "maralindqvist");
  await click(driver, "input[type=password]");
  await type(driver, DEMO_PASSWORD + ENTER);
}

/** From the sign-in to a start without a network. */
async function tryApp(driver: Driver, { filmWheel }: Screen, server: RunningServer): Promise<void> {
  const text = readPage(driver);

  await signIn(driver, `${server.url}/boathouse/channels/provisions`);
  // Counting began at 0, so this is the newest message, 999 loaves.
  await expect.poll(text).toContain(`${MESSAGES - 1} loaves`);

  const moves: number[] = [];
  // A busy browser shows few of them at a time.
  const countMoves = async () => {
    // The moves of all attempts are added up. Turning the wheel away from the user moves the text
    // down, which counts as more than 0.
    moves.push(...(await filmWheel(CLICKS)));
    return moves.filter((move) => move > 0).length;
  };
  // With 120 clicks, more than 40 frames have to show a move. One attempt films for over seven
  // seconds, hence the longer time.
  await expect.poll(countMoves, { timeout: 90_000 }).toBeGreaterThan(CLICKS / 3);
  // Once in a while the list itself has to move.
  expect(moves.filter((move) => move < 0).length).toBeLessThan(3);

  await click(driver, "textarea");
  await type(driver, `Two of them are mine.${ENTER}`);
  await expect.poll(text).toContain("Two of them are mine.");

  // A dialog of the system is out of reach.
  await driver.run(() => {
    // Clicking a file input in the page would open the system's dialog. Instead the input gets a
    // file at once and reports the change, as if somebody had chosen it. This has to be in place
    // before Browse Files is clicked.
    HTMLInputElement.prototype.click = function () {
      const chosen = new DataTransfer();
      chosen.items.add(new File(["high and low"], "tides.txt", { type: "text/plain" }));
      this.files = chosen.files;
      this.dispatchEvent(new Event("change"));
    };
  });
  await click(driver, "[role=button], button", "Attach a file");
  await click(driver, "[role=menuitem]", "Browse Files");
  // Send doesn't fit the selector while it is disabled, so the click waits until the message can
  // go.
  await click(driver, "[aria-label=Send]:not([aria-disabled=true], :disabled)");
  // Only messages are searched, since the file's name elsewhere on the page would not show that it
  // was sent.
  await expect
    .poll(() =>
      driver.run(() =>
        [...document.querySelectorAll("[role=article]")].some(({ textContent }) =>
          textContent.includes("tides.txt"),
        ),
      ),
    )
    .toBe(true);

  // From here on the app has to come from the browser's own storage. The test that calls this
  // doesn't close the server again.
  await server.close();
  await driver.goTo(server.url);
  // Private windows may keep nothing.
  await expect.poll(text).toMatch(/Two of them are mine|Velmora can't be reached/);
}

/** Opens a window, and closes it whatever happens in it. */
async function visit(
  open: (env: NodeJS.ProcessEnv, profile: string) => Promise<Driver>,
  work: (driver: Driver, screen: Screen) => Promise<void>,
): Promise<void> {
  // The screen comes first, as the browser needs its display. The outer `finally` closes it even
  // when the browser fails to open.
  const screen = await openScreen();
  try {
    const driver = await open(screen.env, test.info().outputPath());
    try {
      await work(driver, screen);
    } finally {
      await driver.close();
    }
  } finally {
    await screen.close();
  }
}

for (const [name, open] of WINDOWS.slice(0, 2)) {
  test(`a list in which there is nothing to press can be scrolled by keys in ${name}`, async () => {
    const server = await startServer({ port: 0, webRoot: "dist" });
    await visit(open, async (driver) => {
      await signIn(driver, `${server.url}/boathouse/channels/general`);
      await click(driver, "h1 button", "Boat Shed");
      await click(driver, "button", "View Members");
      const readDialogs = () =>
        driver.run(() =>
          [...document.querySelectorAll("[role=dialog]")].map(({ textContent }) => textContent).join(" "),
        );
      await expect.poll(readDialogs).toContain("Yuki Morikawa");
      // As little of it is in sight as in a low window.
      await driver.run(() => {
        document.getElementById("root")?.setAttribute("style", "flex: none; height: 300px");
      });
      // Each attempt moves the focus on by one and presses the arrow. It doesn't matter how many
      // stops come before the list, as long as the list is one of them.
      const isScrolled = async () => {
        await type(driver, TAB + ARROW_DOWN);
        return driver.run(() =>
          [...document.querySelectorAll("[role=dialog] [data-rows]")].some(({ scrollTop }) => scrollTop > 0),
        );
      };
      await expect.poll(isScrolled).toBe(true);
    });
    await server.close();
  });
}

for (const [name, open] of WINDOWS) {
  test(`people read, write, attach files and come back without a network in ${name}`, async () => {
    const server = await startServer({ port: 0, controls: true, webRoot: "dist" });
    const { postAs } = createControlClient(server.url);
    // Posted one after the other, so that the numbers follow the order in the channel. The long
    // fractions make each row look different: the film is compared at every possible shift, and
    // rows that look alike would fit at several.
    for (let count = 0; count < MESSAGES; count += 1) {
      const author = count % 3 === 0 ? "maralindqvist" : "tomasokafor";
      await postAs(
        author,
        "provisions",
        `${count} loaves, ${Math.tan(count)} of rye and ${Math.sin(count)} of oats`,
      );
    }
    await visit(open, (driver, screen) => tryApp(driver, screen, server));
  });
}
