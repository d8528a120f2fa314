/*
 * Drives the app's screen stacks, modals, alerts, banners, menus and drawer on a harness page,
 * with sample screens in place of real ones. No server is needed: requests to localhost are
 * answered from the built files. The harness numbers its samples as they open and keeps a log in
 * `window.heard`, so the tests can compare the title on top with the order of events behind it.
 * Where the movement itself matters, scripts in the page watch animations and visibility while the
 * screens change.
 */
import { join } from "node:path";
import { test as base, expect, type Page } from "@playwright/test";
import { drag, goBack } from "./fixtures";

const BUNDLE = "dist-harness";

declare global {
  interface Window {
    /** How many things moved as each screen came. */
    movements: number[];
    isHiddenAfterCover?: boolean;
  }
}

const test = base.extend({
  page: async ({ page }, use) => {
    // Has to be in place before the first visit, since nothing listens at this address. "/"
    // becomes index.html, and other paths are looked up below the bundle's folder.
    await page.route("http://localhost/**", (route) => {
      const { pathname } = new URL(route.request().url());
      return route.fulfill({ path: join(BUNDLE, pathname === "/" ? "index.html" : pathname) });
    });
    await page.goto("http://localhost/");
    await use(page);
  },
});

const press = (page: Page, name: string) => page.getByRole("button", { name, exact: true }).click();
const title = (page: Page) => page.getByRole("heading", { level: 1 });
/**
 * Reads the log as it is at that moment. Tests poll it where an event may come after the screen
 * has already changed.
 */
const heard = (page: Page) => page.evaluate(() => window.heard);

test("a covered screen keeps what was done in it, and hears that it goes and comes back", async ({
  page,
}) => {
  // The tap makes the button read "1 taps", a state that would be lost if the covered screen were
  // built anew.
  await press(page, "0 taps");
  await press(page, "Push");
  await expect(title(page)).toHaveText("Sample 1");
  await expect(page.getByText("1 taps")).toBeHidden();
  await press(page, "Back");
  await expect(title(page)).toHaveText("Home");
  await expect(page.getByText("1 taps")).toBeVisible();
  await expect(page.getByRole("button", { name: "Push" })).toBeFocused();
  // The whole list is compared, so order and number count. Home is told that it has gone once
  // Sample 1 is coming, and each screen reports its own taps at the time it leaves.
  expect(await heard(page)).toEqual([
    "Home will appear",
    "Home will disappear with 1 taps",
    "Sample 1 will appear",
    "Home did disappear",
    "Sample 1 will disappear with 0 taps",
    "Home will appear",
  ]);
});

test("the first screen stands there at once, the next ones move in", async ({ page }) => {
  await page.emulateMedia({ reducedMotion: "no-preference" });
  // An init script runs before the page's own code, but only from the next load on, hence the
  // reload below.
  await page.addInitScript(() => {
    window.movements = [];
    // Notes the running animations once for each new screen: the first makes the count 1 against 0
    // entries, the second 2 against 1. Later changes with the same two screens add nothing.
    new MutationObserver(() => {
      const count = document.querySelectorAll("[role=main]").length;
      if (count > window.movements.length) {
        window.movements.push(document.getAnimations().length);
      }
    }).observe(document, { childList: true, subtree: true });
  });
  await page.reload();
  await press(page, "Push");
  await expect(title(page)).toHaveText("Sample 1");
  // Nothing was moving as the first screen came, and one thing as the second did.
  expect(await page.evaluate(() => window.movements)).toEqual([0, 1]);
});

test("a screen covers the one below before that is hidden, however busy the device is", async ({ page }) => {
  await page.emulateMedia({ reducedMotion: "no-preference" });
  await page.evaluate(() => {
    // Keeps the page's only thread busy for 400 milliseconds, so that timers and animations can
    // drift apart as on a slow device.
    const hold = () => {
      const start = performance.now();
      while (performance.now() - start < 400) {
        // Nothing is drawn meanwhile.
      }
    };
    // Looks at each frame until the lower screen is hidden, and keeps whether the upper one had
    // stopped moving by then. Without an upper screen the comparison gives false.
    const look = () => {
      const [below, above] = document.querySelectorAll<HTMLElement>("[role=main]");
      const isCovered = above?.getAnimations({ subtree: true }).length === 0;
      if (below?.style.visibility === "hidden") {
        window.isHiddenAfterCover = isCovered;
      } else {
        requestAnimationFrame(look);
      }
    };
    // The timeout lets the click's own work finish first, so the hold falls into the movement and
    // not before it.
    document.addEventListener("click", () => setTimeout(hold), { once: true });
    look();
  });
  await press(page, "Push");
  // The value is undefined until the lower screen is hidden, so it is polled. If the screen was
  // hidden too early it is false and stays so.
  await expect.poll(() => page.evaluate(() => window.isHiddenAfterCover)).toBe(true);
});

test("every modal has a stack of its own", async ({ page }) => {
  await press(page, "Open a modal");
  await press(page, "Push");
  await press(page, "Open a modal");
  await press(page, "Push");
  await press(page, "Push");
  await expect(title(page)).toHaveText("Sample 5");
  // Home, then a modal with samples 1 and 2, then one with 3, 4 and 5. The root is that of the
  // upper modal, hence Sample 3 and not Home.
  await press(page, "To the root");
  await expect(title(page)).toHaveText("Sample 3");
  await press(page, "Push");
  await press(page, "Dismiss the modal");
  // Dismissing takes the upper modal with both its screens, and shows the lower one where it was
  // left.
  await expect(title(page)).toHaveText("Sample 2");
  await expect.poll(() => heard(page)).toContain("dismissed");
  await press(page, "Pop");
  await press(page, "Close");
  await expect(title(page)).toHaveText("Home");
});

test("starting afresh drops all that is open", async ({ page }) => {
  await press(page, "Push");
  await press(page, "Open a modal");
  await press(page, "0 taps");
  await press(page, "Start afresh");
  await expect(title(page)).toHaveText("Afresh");
  // Screens that are dropped still hear that they go, with the tap that was made in the modal.
  expect(await heard(page)).toContain("Sample 2 will disappear with 1 taps");
  await expect(page.getByRole("button", { name: "Back" })).toHaveCount(0);
  // Covered screens stay in the page, so a count of 1 shows that they were removed and not just
  // hidden.
  await expect(page.getByRole("main")).toHaveCount(1);
});

test("the browser's Back and Escape close the uppermost screen, unless it keeps the key", async ({
  page,
}) => {
  await press(page, "Push");
  await press(page, "Open a modal");
  await press(page, "Push");
  await goBack(page);
  await expect(title(page)).toHaveText("Sample 2");
  // Sample 2 is the root of its modal, so going back from it closes the modal.
  await goBack(page);
  await expect(title(page)).toHaveText("Sample 1");
  // Forward must not bring a closed screen back.
  await page.goForward();
  await expect(title(page)).toHaveText("Sample 1");
  await press(page, "Open a careful modal");
  // Neither this nor Escape may close the careful modal, which takes the key for itself. Its own
  // button still works below.
  await goBack(page);
  await page.keyboard.press("Escape");
  await expect.poll(() => heard(page)).toContain("Careful keeps the back key");
  await expect(title(page)).toHaveText("Sample 4");
  await press(page, "Dismiss the modal");
  await page.keyboard.press("Escape");
  await expect(title(page)).toHaveText("Home");
});

test("a reload right after Back is not lost", async ({ page }) => {
  for (let time = 0; time < 3; time += 1) {
    await press(page, "Push");
    await goBack(page);
    // The reload follows while the step back may still be under way. One that doesn't come through
    // fails after ten seconds, and three rounds give it more chances to go wrong.
    await page.reload({ timeout: 10_000 });
  }
  await expect(title(page)).toHaveText("Home");
});

test("an alert is answered after the screens have crashed", async ({ page }) => {
  await press(page, "Break");
  const alert = page.getByRole("alertdialog", { name: "Unexpected error occurred" });
  // This alert can't be waved away, since there are no working screens behind it.
  await page.keyboard.press("Escape");
  await expect(alert).toBeVisible();
  await alert.getByRole("button", { name: "Relaunch" }).click();
  await expect(alert).toBeHidden();
  await expect(title(page)).toHaveText("Afresh");
});

test("an alert takes the focus, and gives it back with the answer", async ({ page }) => {
  const alert = page.getByRole("alertdialog", { name: "Leave the channel?" });
  await press(page, "Ask");
  await expect(alert).toBeFocused();
  await page.keyboard.press("Escape");
  await expect(alert).toBeHidden();
  // Escape closes the question without giving the answer that would do something.
  expect(await heard(page)).not.toContain("yes");
  await press(page, "Ask");
  await expect(alert).toBeFocused();
  // While the alert is open, what lies behind it is out of reach for a search by role, and so for
  // screen readers.
  await expect(page.getByRole("button", { name: "Ask" })).toBeHidden();
  // The alert itself holds the focus, so the first Tab goes to one answer and the second to the
  // next, which is yes.
  await page.keyboard.press("Tab");
  await page.keyboard.press("Tab");
  await page.keyboard.press("Enter");
  await expect(page.getByRole("button", { name: "Ask" })).toBeFocused();
  expect(await heard(page)).toContain("yes");
});

test("the in-app banner can be tapped, and goes by itself", async ({ page }) => {
  const banner = page.getByRole("button", { name: "Ada wrote" });
  await press(page, "Notify");
  await banner.click();
  await expect(banner).not.toBeInViewport();
  expect(await heard(page)).toContain("banner tapped");
  await press(page, "Notify");
  await expect(banner).toBeInViewport();
  // Nobody touches the second banner, so it has to leave by itself.
  await expect(banner).not.toBeInViewport();
});

test("the channel screen tells of news from other channels, and makes way when there is no team", async ({
  page,
}) => {
  // The function runs in the browser and can't see the variables here, so the notification is
  // handed over as an argument.
  const news = (channelId: string, message: string) =>
    page.evaluate((notification) => window.emit("NOTIFICATION_IN_APP", notification), {
      data: { channel_id: channelId },
      message,
    });
  await press(page, "Start afresh");
  await expect(title(page)).toHaveText("Afresh");
  await press(page, "Open a modal");
  await news("", "From the channel on screen");
  await expect(page.getByRole("status").getByRole("button")).toHaveCount(0);
  await news("harbour", "From another channel");
  await expect(page.getByRole("button", { name: "From another channel" })).toBeInViewport();
  await page.evaluate(() => window.emit("channel_visited", "harbour"));
  // Visiting a channel closes the modal that was open above the channel screen.
  await expect(title(page)).toHaveText("Afresh");
  await page.evaluate(() => window.emit("NAVIGATION_NO_TEAMS"));
  await expect(title(page)).toHaveText("Select Account");
  await expect(page.getByRole("button", { name: "Logout" })).toBeVisible();
  // The screen has taken the place of what was there, so no way leads back to a channel without a
  // team.
  await expect(page.getByRole("button", { name: "Back" })).toHaveCount(0);
});

test("options go away with the choice, and cancel beside the rows", async ({ page }) => {
  await press(page, "Show options");
  await page.getByRole("menuitem", { name: "Take Photo" }).click();
  await expect.poll(() => heard(page)).toContain("photo");
  await expect(page.getByRole("menu")).toHaveCount(0);
  await press(page, "Show options");
  // The corner lies beside the rows, and a click there counts as cancelling.
  await page.mouse.click(10, 10);
  await expect(page.getByRole("menu")).toHaveCount(0);
  expect(await heard(page)).toContain("options cancelled");
  await press(page, "Show the sheet");
  await press(page, "Copy");
  // The sheet reports the chosen row as a number, which is 0 for Copy.
  await expect.poll(() => heard(page)).toContain("sheet 0");
});

test("a drawer follows the finger in from the edge, and out again", async ({ page }) => {
  const inside = page.getByRole("button", { name: "Close the drawer" });
  await expect(title(page)).toHaveText("Home");
  // Starts 5 pixels from the left edge, since the drawer is drawn in from there. The way back
  // below runs from right to left.
  await drag(page, [5, 500], [230, 500]);
  await expect(inside).toBeInViewport();
  await expect.poll(() => heard(page)).toContain("drawer open");
  await drag(page, [280, 500], [20, 500]);
  await expect(inside).not.toBeInViewport();
  await expect.poll(() => heard(page)).toContain("drawer closed");
  await press(page, "Open the drawer");
  await expect(inside).toBeInViewport();
  // Right after the first tap it would be the second one of a double tap.
  await expect(async () => {
    // The point lies to the right of the drawer. The short limit lets a tap without effect be
    // repeated soon, instead of waiting out the usual time.
    await page.mouse.click(370, 500);
    await expect(inside).not.toBeInViewport({ timeout: 500 });
  }).toPass();
});
