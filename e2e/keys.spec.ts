/*
 * Browser tests of going through the app by keyboard: whatever takes the focus must be named,
 * visible and marked, and what closes must hand the focus back to what opened it. Screens are
 * opened either directly, with sample props, or by the steps a user would take, and are then
 * searched for faults. The last tests press keys at random from a fixed seed. They note inside the
 * page which element had the focus at each depth of layers, and compare that with where the focus
 * lands after a layer closes.
 */
import type { Page } from "@playwright/test";
import { sampleProps } from "../phone/sample_props";
import { createRandom } from "../server/random";
import { TestClient } from "../server/test_client";
import type { ScreenName } from "../src/components/navigator/screen_props";
import type { UserRecord } from "../src/model/types/users";
import { button, composer, expect, PASSWORD, signIn, test, title } from "./fixtures";
import { findKeyFaults, LAYERS } from "./focus";

const WIDE = { width: 1280, height: 800 };
const NARROW = { width: 420, height: 800 };
/** The harness is the app there, and can open any screen. */
const APP = "/boathouse/channels/provisions?app";
// These tests need the harness build, which provides the means to open any screen, unless the
// environment names another root. Touch is off and the window is wide, as for somebody at a desk.
test.use({ webRoot: process.env.WEB_ROOT ?? "dist-harness", hasTouch: false, viewport: WIDE });

test("whatever the keys reach on any screen has a name, shows the focus and can be seen", async ({
  page,
  server,
}) => {
  test.slow();
  const post = await server.controls.postAs("tomasokafor", "provisions", "Rope is in.");
  // A second sign-in, outside the browser, fetches the user's record, because the sample props are
  // made from a real post and a real user.
  const client = await TestClient.signIn(server.url, "maralindqvist", PASSWORD);
  const user = await client.get<UserRecord>("/users/me");
  await signIn(page, "maralindqvist", APP);
  await expect(page.getByText("Rope is in.")).toBeVisible();
  // The names come from the sample props themselves, so a screen that is given props there is
  // tested here without further work.
  const screens = Object.keys(sampleProps(post, user)) as ScreenName[];
  for (const screen of screens.filter((name) => name !== "Root" && name !== "Channel")) {
    // The function runs in the page and sees nothing of this scope, so the values are handed over
    // as arguments. `as const` keeps them a tuple, each with its own type.
    await page.evaluate(([screen, post, user]) => window.openSample(screen, post, user), [
      screen,
      post,
      user,
    ] as const);
    // Not by its title, which some replace by that of what they show.
    await expect(page.getByRole("dialog")).toHaveCount(1);
    // A soft check lets the loop go on to the other screens after a fault, and the message tells
    // which screen had it.
    expect.soft(await findKeyFaults(page), screen).toEqual([]);
  }
});

/**
 * Each entry pairs the words for a test's title with the steps that lead there from the open
 * channel. The steps end with something visible or usable, so that the search for faults doesn't
 * start too early.
 */
const OPENED: [what: string, open: (page: Page) => Promise<unknown>][] = [
  ["the channel", (page) => expect(composer(page)).toBeFocused()],
  [
    "the calendar of a search",
    async (page) => {
      await button(page, "Search").click();
      await page.getByRole("textbox", { name: "Search" }).fill("on:");
      await expect(button(page, "Previous month")).toBeVisible();
    },
  ],
  [
    "a search for a channel",
    async (page) => {
      await page.getByRole("textbox", { name: "Jump to..." }).fill("o");
      await expect(page.getByRole("heading", { name: "MEMBERS" })).toBeVisible();
    },
  ],
  [
    "a list that can only be read",
    async (page) => {
      await page.goto("/boathouse/channels/general?app");
      await page.setViewportSize({ width: 1280, height: 400 });
      await title(page, "Boat Shed").getByRole("button").click();
      await button(page, /View Members/).click();
      await expect(page.getByRole("dialog", { name: /Members/ }).getByText("Mara Lindqvist")).toBeVisible();
    },
  ],
  ["the teams", (page) => button(page, /^Accounts/).click()],
  [
    "the settings",
    async (page) => {
      await button(page, "Settings").click();
      // Just after it has opened, a shield lies over the drawer.
      await button(page, "Logout").click({ trial: true });
    },
  ],
  [
    "a menu",
    async (page) => {
      await page.getByRole("article").last().click({ button: "right" });
      await expect(page.getByRole("menu")).toBeVisible();
    },
  ],
  [
    "a question",
    async (page) => {
      // A logout asks whether to drop it.
      await composer(page).fill("Half a thought");
      await button(page, "Settings").click();
      await button(page, "Logout").click();
      await expect(page.getByRole("alertdialog")).toBeVisible();
    },
  ],
];

// One test for each entry, so each starts from a fresh page and a failure in one place doesn't
// hide the others.
for (const [what, open] of OPENED) {
  test(`whatever the keys reach in ${what} has a name, shows the focus and can be seen`, async ({ page }) => {
    await signIn(page, "maralindqvist", APP);
    await open(page);
    expect(await findKeyFaults(page)).toEqual([]);
  });
}

test("what closes leaves the focus to the nearest thing in sight that led there", async ({ page }) => {
  const { keyboard } = page;
  await signIn(page, "maralindqvist", "/tidewatch/channels/general?app");
  await composer(page).fill("Half a thought");
  await button(page, "Settings").press("Enter");
  await button(page, "Logout").press("Enter");
  await expect(page.getByRole("alertdialog")).toBeFocused();
  await keyboard.press("Escape");
  // Logout was pressed last, but it lay in the drawer that Settings had opened. With that gone,
  // Settings is the nearest one left.
  await expect(button(page, "Settings")).toBeFocused();

  const picture = page.getByRole("button", { name: /harbour_morning/ });
  await picture.press("Enter");
  const viewer = page.getByRole("dialog", { name: "harbour_morning.png" });
  await expect(viewer).toBeVisible();
  // A menu over the viewer makes two layers, and each Escape takes away one: first back to the
  // button of the menu, then to the picture.
  await button(page, "More options").press("Enter");
  await expect(page.getByRole("menuitem", { name: "Download" })).toBeFocused();
  await keyboard.press("Escape");
  await expect(button(page, "More options")).toBeFocused();
  await keyboard.press("Escape");
  await expect(picture).toBeFocused();
});

test("the key that takes back half a word closes nothing", async ({ page, context }) => {
  await signIn(page, "maralindqvist", APP);
  await page.getByRole("article").last().press("Enter");
  const thread = page.getByRole("dialog", { name: "Provisions Thread" });
  await composer(page, "Add a comment...").click();
  // The usual way to press a key can't set the key code, so the event is sent through the
  // browser's debugging protocol, which needs Chromium. Code 229 marks a key that an input method
  // is handling.
  const keyboard = await context.newCDPSession(page);
  await keyboard.send("Input.dispatchKeyEvent", {
    type: "rawKeyDown",
    key: "Escape",
    windowsVirtualKeyCode: 229,
  });
  // As long as a key takes that does something.
  await page.waitForTimeout(300);
  await expect(thread).toBeVisible();
  // An ordinary Escape does close the thread, which shows that the earlier one was ignored for
  // what it was and not because the key has no effect here.
  await page.keyboard.press("Escape");
  await expect(thread).toBeHidden();
});

/** `SEED=12` plays that one alone. */
const SEEDS = process.env.SEED ? [Number(process.env.SEED)] : [1, 2, 3, 4];
/**
 * For each seed, so the four default seeds make 160 deeds in all.
 */
const DEEDS = 40;
/** Where the focus is when nothing has it. */
const TOP = "top";
/** Presses of these end more than they open. */
const ENDS = /Send|Remove|Cancel|OK|Accounts|Tidewatch|Boathouse|http/;

/** Where somebody is who goes by keys: how much lies over the channel, and on what they stand. */
function findPlace({ layers, isOpening }: { layers: string; isOpening: boolean }) {
  // This function runs in the page and can't see the constants here, hence the selector passed in
  // and `top` written out below. The list on the window has one place for each depth: `openers[1]`
  // is what last had the focus while one layer was open.
  const openers = (window as unknown as { openers: Element[] }).openers;
  const { activeElement } = document;
  // An opener that was removed, lies in an inert part or has no box can't take the focus back, so
  // nothing is expected of it.
  const isReachable = (element: Element | undefined) =>
    element?.isConnected && !element.closest("[inert]") && element.getClientRects().length > 0;
  // Elements can't leave the page, so the beginning of their HTML stands for them, both in
  // comparisons and in failure messages.
  const describe = (element: Element | null | undefined) => element?.outerHTML.slice(0, 300);
  const depth = document.querySelectorAll(layers).length;
  const opener = openers[depth];
  // Noted before a deed and not after it, or the place where the focus landed would overwrite the
  // opener it is compared with. The body is no opener, so an earlier entry stays.
  if (isOpening && activeElement && activeElement !== document.body) {
    openers[depth] = activeElement;
  }
  return {
    depth,
    name: (activeElement as { computedName?: string } | null)?.computedName ?? "",
    focused: activeElement === document.body ? "top" : describe(activeElement),
    opener: isReachable(opener) ? describe(opener) : undefined,
  };
}

for (const seed of SEEDS) {
  test(`what closes leaves the focus to what led there, seed ${seed}`, async ({ page }) => {
    test.slow();
    // The choices come from the seed alone, so a failing run can be played again by its number.
    const random = createRandom(seed);
    // Repeating an item makes it likelier: of the eight deeds below, `go` has two chances and
    // `resize` one.
    const among = <Item>(items: readonly Item[]) => items[Math.floor(random() * items.length)] as Item;
    const deeds: string[] = [];
    const press = async (key: string) => {
      deeds.push(key);
      await page.keyboard.press(key);
    };
    await signIn(page, "maralindqvist", APP);
    await composer(page).fill("Half a thought");
    // The list has to exist before the first look at the page, which reads from it. It lives as
    // long as the page isn't loaded anew.
    await page.evaluate(() => Object.assign(window, { openers: [] }));
    for (let count = 0; count < DEEDS; count += 1) {
      const before = await page.evaluate(findPlace, { layers: LAYERS, isOpening: true });
      const deed = among(["go", "go", "open", "open", "menu", "close", "close", "resize"]);
      if (deed === "go") {
        const key = among(["Tab", "Tab", "Shift+Tab", "ArrowUp", "ArrowDown", "ArrowRight"]);
        // One to six presses of the same key.
        for (let presses = 1 + Math.floor(random() * 6); presses > 0; presses -= 1) {
          await press(key);
        }
      } else if (deed === "resize") {
        const size = among([WIDE, NARROW]);
        deeds.push(`${size.width}`);
        await page.setViewportSize(size);
      } else if (deed === "close") {
        await press("Escape");
      } else if (!ENDS.test(before.name)) {
        deeds.push(before.name);
        await press(deed === "menu" ? "Shift+F10" : "Enter");
      }
      // The deeds have no common sign of being finished, so each gets the same fixed time before
      // the focus is looked at.
      await page.waitForTimeout(500);
      const after = await page.evaluate(findPlace, { layers: LAYERS, isOpening: false });
      // The whole path so far goes into the message, as a fault may stem from a step long before
      // the one that shows it.
      const told = deeds.join(", ");
      // Only the Tab key itself may lead there, past the end of the page.
      if (deed !== "go" && before.focused !== TOP) {
        expect(after.focused, told).not.toBe(TOP);
      }
      // Escape may have closed nothing, so the depth must have gone down. When it falls from 2 to
      // 1, the focus must be on what `openers[1]` holds, provided that it can still be reached.
      if (deed === "close" && after.depth < before.depth && after.opener) {
        expect(after.focused, told).toBe(after.opener);
      }
    }
  });
}
