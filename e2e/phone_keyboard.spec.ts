/*
 * Opens every text field listed in a table as a phone user would reach it, and checks that its
 * first line stays in sight while a keyboard takes up room. One test is generated per entry, and
 * it runs through several screen sizes, with a keyboard that shrinks the window, one that covers
 * it, and one that also moves the page. A replacement for window.visualViewport has to be in place
 * before the page's scripts run, and the measuring reads the same replacement, so the page and the
 * test go by the same numbers. The last tests look at suggestions, at larger letters and at a
 * desktop window without that replacement.
 */
import type { Locator, Page } from "@playwright/test";
import {
  button,
  choose,
  composer,
  type DemoServer,
  enter,
  expect,
  openDrawer,
  openSettings,
  row,
  signIn,
  test,
} from "./fixtures";

declare global {
  interface Window {
    /** Lays a keyboard over the page, as iPhones do, and gives back how far the page will have to move for it. */
    coverPage(height: number): number;
    /** The page's part in sight moves down. */
    movePage(way: number): void;
  }
}

/** Lets a test change what is in sight of the page, which keeps its size. */
function takeSight(): void {
  const real = window.visualViewport ?? new VisualViewport();
  let [covered, moved] = [0, 0];
  // The getters work out their values at each read, so a real zoom or a new window size still
  // comes through, with only the covered height and the shift added to it.
  const sight = Object.defineProperties(new EventTarget(), {
    width: { get: () => real.width },
    height: { get: () => real.height - covered },
    scale: { get: () => real.scale },
    offsetLeft: { get: () => real.offsetLeft },
    offsetTop: { get: () => real.offsetTop + moved },
  });
  // The page listens on the replacement, so what the real viewport reports has to be sent on to
  // it.
  for (const name of ["resize", "scroll"]) {
    real.addEventListener(name, () => sight.dispatchEvent(new Event(name)));
  }
  Object.defineProperty(window, "visualViewport", { value: sight });
  window.coverPage = (height) => {
    // The field's place is read before the resize event goes out, because listeners run at once
    // and may move the field. Without a focused element both values are 0.
    const { top = 0, height: fieldHeight = 0 } = document.activeElement?.getBoundingClientRect() ?? {};
    covered = height;
    sight.dispatchEvent(new Event("resize"));
    // With 290 of 640 covered, 350 are seen. A field at 330 that is 40 high ends at 370, below
    // that edge, so the way is 370 - 175 = 195. One that ends at 300 needs no move and gives 0.
    // The way is never longer than the keyboard is high.
    const [lineEnd, seen] = [top + Math.min(fieldHeight, 44), innerHeight - height];
    return lineEnd > seen ? Math.min(height, lineEnd - seen / 2) : 0;
  };
  // Nothing is scrolled in the document. Only offsetTop changes, and the scroll event tells the
  // page of it.
  window.movePage = (way) => {
    moved = way;
    sight.dispatchEvent(new Event("scroll"));
  };
}

/** Lets the page's own styles for iPhones hold. */
function dressAsIphone(): void {
  for (const sheet of document.styleSheets) {
    // The condition on touch-callout holds in Safari on iOS but not in desktop browsers, so the
    // rules inside it are taken out to stand without it. Only blocks at the top level of a sheet
    // are found, not those nested in other rules.
    const rules = [...sheet.cssRules].flatMap((rule) =>
      rule instanceof CSSSupportsRule && rule.conditionText.includes("touch-callout")
        ? [...rule.cssRules]
        : [],
    );
    for (const { cssText } of rules) {
      // Added at the end, a rule wins over earlier ones of equal weight in the same sheet. The
      // list was gathered beforehand, so it doesn't grow while it is walked through.
      sheet.insertRule(cssText, sheet.cssRules.length);
    }
  }
}

/** How much of a field is in sight, if its first line is. */
function measure(field: Element): number {
  const { top, left, width, height } = field.getBoundingClientRect();
  const { offsetTop = 0, height: seen = 0 } = window.visualViewport ?? {};
  // A point counts only if the field itself is the topmost element there, so a bar or a card lying
  // over the field hides it as much as the keyboard does.
  const isSeen = (y: number) =>
    y > offsetTop && y < offsetTop + seen && document.elementFromPoint(left + width / 2, y) === field;
  // The first line is taken to be at most 44 high. For a field at 100 that is 40 high, its middle
  // is 120, and the points 112 and 128 must both be seen.
  const line = top + Math.min(height, 44) / 2;
  if (!isSeen(line - 8) || !isSeen(line + 8)) {
    return 0;
  }
  // This is the overlap of the field with the part in sight. A field from 100 to 400 with 350 seen
  // and no shift gives 350 - 100 = 250.
  return Math.min(top + height, offsetTop + seen) - Math.max(top, offsetTop);
}

const getWidth = (field: Element) => field.getBoundingClientRect().width;

/**
 * The name is matched exactly against the textboxes of the page, and the last match is used. An
 * entry without open must have its field on the first screen.
 */
interface Field {
  name: string | RegExp;
  isBeforeSignIn?: boolean;
  open?(page: Page, server: DemoServer): Promise<unknown>;
  /** How much of it is in sight at least while the phone is upright. */
  least?: number;
}

/**
 * The names are pressed in order, since a button may only appear after the one before it. Where
 * several share a name, the last in the document is meant.
 */
const press = async (page: Page, ...names: (string | RegExp)[]) => {
  for (const name of names) {
    await button(page, name).last().click();
  }
};

const fields: Record<string, Field> = {
  "a password": { name: "Password", isBeforeSignIn: true },
  "a code": { name: "MFA Token", isBeforeSignIn: true, open: (page) => enter(page, "nadiaostrov") },
  "a message": { name: /^Write to/ },
  "a long message": {
    name: /^Write to/,
    open: (page) => press(page, "Large text field"),
    least: 180,
  },
  "a comment": {
    name: "Add a comment...",
    open: (page) =>
      page
        .getByRole("article")
        .last()
        .click({ position: { x: 200, y: 5 } }),
  },
  "an edited message": {
    name: "Edit the post...",
    // The message is sent first so that there is a post of the user's own to edit.
    async open(page) {
      await composer(page).fill("Paint on the hull");
      await press(page, "Send");
      await choose(page, "Paint on the hull", "Edit");
    },
    least: 240,
  },
  "a search": { name: "Search", open: (page) => press(page, "Search") },
  "the name of a reaction": {
    name: "Search",
    async open(page) {
      await page.getByRole("article").last().click({ button: "right" });
      await page.getByRole("menuitem", { name: "Add Reaction" }).click();
    },
  },
  "the name of an open channel": { name: "Jump to...", open: openDrawer },
  "the name of another channel": {
    name: "Search",
    async open(page) {
      await openDrawer(page);
      await press(page, "More Channels");
    },
  },
  "what a channel is for": {
    name: "Purpose",
    async open(page) {
      await openDrawer(page);
      await press(page, "New Private Channel");
    },
  },
  "somebody's position": { name: "Position", open: (page) => press(page, /^Settings/, "Edit Profile") },
  "answers for a poll": {
    name: "Answers",
    async open(page) {
      await composer(page).fill("/poll Tea or rum?");
      await press(page, "Send");
    },
  },
  keywords: {
    name: "Other words that trigger a mention",
    async open(page) {
      await openSettings(page);
      await press(page, "Notifications", "Mentions and Replies", /^Keywords/);
    },
  },
  "an automatic reply": {
    name: "Message",
    async open(page) {
      await openSettings(page);
      await press(page, "Notifications", "Automatic Direct Message Replies");
      await page.getByRole("switch", { name: "Enabled" }).click();
    },
  },
  "how long somebody is ignored": {
    name: "Ignore For",
    // This loads a new page, which also drops anything put into the old one. The replaced viewport
    // survives because init scripts run again at each load.
    async open(page) {
      await page.goto("/tidewatch/channels/general");
      await openDrawer(page);
      await row(page, /Gregor Walsh/).click();
      await page.getByRole("radio", { name: "Ignore" }).check();
    },
  },
  "what is shared": {
    name: /^Write to/,
    async open(page) {
      // A worker that controls the page is active, and so is able to answer the navigation that
      // the form sets off.
      await page.waitForFunction(() => navigator.serviceWorker.controller);
      await page.evaluate(() => {
        // Sharing arrives as a multipart post that loads a page. A plain goto can't send one, so a
        // form is built and submitted.
        const form = Object.assign(document.createElement("form"), { method: "post", action: "/share" });
        form.enctype = "multipart/form-data";
        form.append(Object.assign(document.createElement("input"), { name: "title", value: "Tide table" }));
        document.body.append(form);
        form.submit();
      });
      // Without this wait the search for a field named "Write to" could still find the one on the
      // page being left.
      await expect(page.getByRole("heading", { name: "Share in Velmora" })).toBeVisible();
    },
  },
};

/**
 * The keyboard is given as the height that it takes away: 350, 308 and 142 are left.
 */
const SIZES = [
  { width: 360, height: 640, keyboard: 290 },
  { width: 320, height: 568, keyboard: 260 },
  // On its side.
  { width: 800, height: 332, keyboard: 190 },
];

/** Until a field stands still. */
const settle = (field: Locator) =>
  field.evaluate(async (element) => {
    // NaN equals nothing, so the first frame always counts as a movement.
    let last = Number.NaN;
    for (let frames = 0; frames < 3; frames += 1) {
      await new Promise(requestAnimationFrame);
      const { top } = element.getBoundingClientRect();
      // Any movement sets the count back, and the loop then makes it 1. Two more frames with the
      // same top bring it to 3 and end the wait. A field that never rests is waited for until the
      // test times out.
      frames = top === last ? frames : 0;
      last = top;
    }
  });

for (const [what, { name, isBeforeSignIn, open, least = 0 }] of Object.entries(fields)) {
  test(`above the keyboard of a phone one sees ${what} as one writes`, async ({ page, server }) => {
    await page.setViewportSize({ width: 360, height: 640 });
    // This must come before the first load, or the page's scripts would already hold the real
    // viewport.
    await page.addInitScript(takeSight);
    await (isBeforeSignIn ? page.goto("/") : signIn(page));
    await open?.(page, server);
    const field = page.getByRole("textbox", { name, exact: true }).last();
    await field.waitFor();
    // The added rules live only in the present document, so this waits until open has made its
    // last page load.
    await page.evaluate(dressAsIphone);
    const devtools = await page.context().newCDPSession(page);
    // This zooms as two fingers do: the part in sight gets smaller while the layout keeps its
    // size.
    const enlarge = (pageScaleFactor: number) =>
      devtools.send("Emulation.setPageScaleFactor", { pageScaleFactor });

    await field.tap();
    await settle(field);
    const place = await field.boundingBox();
    await enlarge(2);
    await settle(field);
    // At twice the size the visual viewport is only half as high, much as if a keyboard had come
    // up. The field must not move for that, and only the scale tells the two apart.
    expect.soft(await field.boundingBox(), "enlarged").toEqual(place);
    await enlarge(1);

    for (const { keyboard, ...size } of SIZES) {
      await page.setViewportSize(size);
      await field.fill("7");
      await field.tap();
      await settle(field);
      // The width is kept from before the keyboard comes. A window of 360 x 640 that shrinks to
      // 360 x 350 is wider than it is high, and a layout that took this for a turned phone would
      // change the field's width.
      const width = await field.evaluate(getWidth);
      const check = async (kind: string) => {
        const message = `${size.width} x ${size.height}, ${kind}`;
        await settle(field);
        // Each check writes the next digit, 8 after 7 and 0 after 9. The value stays one character
        // long, so one Backspace empties it, and an old value can't pass for the new one.
        const written = String((Number(await field.inputValue()) + 1) % 10);
        for (const key of ["End", "Backspace", written]) {
          await page.keyboard.press(key);
        }
        await expect.soft(field, message).toHaveValue(written);
        // The phone has not been turned.
        expect.soft(await field.evaluate(getWidth), message).toBe(width);
        // The size here is that of the whole phone, not of the window shrunk by the keyboard, so
        // an upright phone stays upright. On its side any visible height above 0 is enough.
        const room = size.width < size.height ? least : 0;
        await expect.soft.poll(() => field.evaluate(measure), { message }).toBeGreaterThan(room);
      };
      await page.setViewportSize({ ...size, height: size.height - keyboard });
      await check("the keyboard makes the window smaller");
      await page.setViewportSize(size);
      await settle(field);
      // coverPage asks for the focused element, so the field needs the focus again before it is
      // called.
      await field.tap();
      const way = await page.evaluate((height) => window.coverPage(height), keyboard);
      await check("the keyboard covers the page");
      // The page is moved only if the keyboard would have hidden the first line.
      if (way > 0) {
        await page.evaluate((way) => window.movePage(way), way);
        await check("the keyboard moves the page");
        await page.evaluate(() => window.movePage(0));
      }
      // The shift and the covered height are both back at 0 before the next size, as they would
      // otherwise carry over.
      await page.evaluate(() => window.coverPage(0));
    }
    // Safari on iPhones zooms in on a focused field whose letters are smaller than 16 pixels.
    const letters = await field.evaluate((element) => getComputedStyle(element).fontSize);
    expect(Number.parseFloat(letters)).toBeGreaterThanOrEqual(16);
  });
}

test("what is suggested lies above the keyboard as well", async ({ page }) => {
  await page.setViewportSize({ width: 360, height: 640 });
  await page.addInitScript(takeSight);
  await signIn(page);
  const suggestions = page.getByRole("listbox");
  const getEnd = () => suggestions.evaluate((element) => element.getBoundingClientRect().bottom);
  await composer(page).tap();
  await page.evaluate(() => window.coverPage(290));
  await page.keyboard.type("@");
  // The window is 640 high and 290 are covered, so the list has to end at 350 or above.
  await expect.poll(getEnd).toBeLessThanOrEqual(350);
  await page.evaluate(() => window.coverPage(0));
  await press(page, "Search");
  await page.getByRole("textbox", { name: "Search" }).tap();
  await page.evaluate(() => window.coverPage(290));
  await page.keyboard.type("from:");
  await expect.poll(getEnd).toBeLessThanOrEqual(350);
});

test("the field of a message has room for the larger letters that it has on an iPhone", async ({ page }) => {
  await signIn(page);
  await page.evaluate(dressAsIphone);
  // The widest letter is added one at a time, so that the lengths pass through the point at which
  // the text breaks into another line. A field that grew too late would have hidden height at one
  // of them.
  for (let letters = 10; letters < 30; letters += 1) {
    await composer(page).fill("m".repeat(letters));
    const hidden = await composer(page).evaluate((field) => field.scrollHeight - field.clientHeight);
    expect(hidden, `${letters} letters`).toBe(0);
  }
});

test.describe("at a desk", () => {
  test.use({ hasTouch: false, viewport: { width: 1024, height: 900 } });

  test("a lower window is not taken for a keyboard", async ({ page }) => {
    await signIn(page);
    await press(page, "Large text field");
    await composer(page).click();
    await page.setViewportSize({ width: 1024, height: 600 });
    // The replaced viewport isn't installed here, so measure reads the browser's own. Of the 600
    // that are left, the large field must keep more than 450.
    await expect.poll(() => composer(page).evaluate(measure)).toBeGreaterThan(450);
  });
});
