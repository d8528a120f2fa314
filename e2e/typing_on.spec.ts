/*
 * These tests make sure that keystrokes end up where somebody means them to, even if the screen
 * changes under their hands. A table lists the changes: each entry prepares the page up to a
 * focused field and returns a function that sets off the change, and one loop at the end of the
 * table turns every entry into a test. The remaining tests cover the opposite case, in which a
 * field was opened on purpose and must have the focus at once, and a search whose late answer must
 * not take the focus away.
 */
import type { Locator, Page } from "@playwright/test";
import {
  button,
  composer,
  type DemoServer,
  enter,
  expect,
  holdBack,
  PASSWORD,
  post,
  row,
  signIn,
  test,
} from "./fixtures";

/** Somebody types, looking at their hands, while something else takes the place of what they had before them. */
interface Change {
  /** Goes as far as the field in which they type, and gives back what brings the change. */
  begin(page: Page, server: DemoServer): Promise<() => void | Promise<void>>;
  /** What shows then. */
  next(page: Page): Locator;
  /** Where the text belongs, if that is still there. */
  field?(page: Page): Locator;
}

const password = (page: Page) => page.getByRole("textbox", { name: "Password" });
const jump = (page: Page) => page.getByRole("textbox", { name: "Jump to..." });

async function fillIn(page: Page, username: string): Promise<void> {
  await page.goto("/");
  await page.getByRole("textbox", { name: /Username/ }).fill(username);
  await password(page).fill(PASSWORD);
}

const changes: Record<string, Change> = {
  "a slow sign-in ends": {
    async begin(page) {
      // The answer has to be held back before Enter is pressed, or the sign-in could be over
      // before anything is typed.
      const answer = await holdBack(page, "**/users/login");
      await fillIn(page, "maralindqvist");
      await password(page).press("Enter");
      return answer;
    },
    next: composer,
  },
  "a slow sign-in ends, begun with the mouse": {
    async begin(page) {
      const answer = await holdBack(page, "**/users/login");
      await fillIn(page, "maralindqvist");
      await button(page, "Sign in").click();
      return answer;
    },
    next: composer,
  },
  "a slow sign-in asks for a code": {
    async begin(page) {
      const answer = await holdBack(page, "**/users/login");
      await fillIn(page, "nadiaostrov");
      await password(page).press("Enter");
      return answer;
    },
    // This account gets a second step instead of the app, so what must stay empty here is the
    // field for the code and not a composer.
    next: (page) => page.getByRole("textbox", { name: "MFA Token" }),
  },
  "another tab signs in": {
    async begin(page) {
      await page.goto("/");
      const name = page.getByRole("textbox", { name: /Username/ });
      await name.fill("maralindqvist");
      // Enter in the name field only moves on to the password, which is where the typing starts.
      await name.press("Enter");
      await expect(password(page)).toBeFocused();
      const other = await page.context().newPage();
      await other.goto("/");
      await page.bringToFront();
      // Nothing is signed in yet: the other tab does so only when the test calls this function,
      // after the first letters.
      return () => enter(other, "maralindqvist");
    },
    next: composer,
  },
  "a slow team opens": {
    async begin(page) {
      await signIn(page);
      // Set up after signIn has returned, so that it is the switch of teams below that waits for
      // its channels.
      const answer = await holdBack(page, /\/users\/me\/teams\/\w+\/channels$/);
      await row(page, /^Accounts/).click();
      await row(page, /^Tidewatch/).click();
      await jump(page).click();
      return answer;
    },
    // The lookahead leaves out Boat Shed, whose composer could otherwise pass for that of the
    // newly opened team before the switch is done.
    next: (page) => composer(page, /^Write to (?!Boat Shed)/),
    field: jump,
  },
  "the session has ended, and the page starts anew with that of another tab": {
    async begin(page, { controls }) {
      await signIn(page);
      const other = await page.context().newPage();
      await other.goto("/");
      await expect(composer(other)).toBeVisible();
      await page.bringToFront();
      await jump(page).click();
      return async () => {
        // The sessions end first, so the other tab has to sign in anew, and this page can only go
        // on with the session that the other one gets.
        await controls.expireSessions();
        await enter(other, "maralindqvist");
        await expect(composer(other)).toBeVisible();
      };
    },
    next: composer,
  },
  "a form has been sent": {
    async begin(page) {
      await signIn(page);
      await composer(page).fill("/poll Tea or rum?");
      await composer(page).press("Enter");
      await page.getByRole("textbox", { name: "Answers" }).fill("Tea\nRum");
      const answer = await holdBack(page, "**/dialogs/submit");
      await button(page, "Ask").click();
      // The focus goes back into a field of the form that has just been sent, which vanishes with
      // the form once the answer is released.
      await page.getByRole("textbox", { name: "Answers" }).click();
      return answer;
    },
    next: composer,
  },
};

test.use({ hasTouch: false, viewport: { width: 1024, height: 768 } });

for (const [name, { begin, next, field }] of Object.entries(changes)) {
  test(`when ${name}, what somebody goes on typing gets nowhere else`, async ({ page, server }) => {
    const change = await begin(page, server);
    // Half of the word comes before the change and half after it. A field that outlives the change
    // must hold "lig" and "hts" together, and the new one must hold neither.
    await page.keyboard.type("lig");
    await change();
    await expect(next(page)).toBeVisible();
    // What would take the focus does so soon.
    await page.waitForTimeout(500);
    await page.keyboard.type("hts");
    await expect(next(page)).toHaveValue("");
    if (field) {
      await expect(field(page)).toHaveValue("lights");
    }
    // Enter would send whatever had slipped into a composer, so the server's list of posts is
    // checked after a short wait for a request on its way.
    await page.keyboard.press("Enter");
    await page.waitForTimeout(200);
    expect(await server.controls.requests({ method: "POST", path: "/posts" })).toEqual([]);
    // The new field may not refuse keys for good: a click into it shows intent, and from then on
    // it takes them.
    await next(page).click();
    await page.keyboard.type("123");
    await expect(next(page)).toHaveValue("123");
  });
}

test("a field that somebody opens takes what they type at once, also by keys or a screen reader", async ({
  page,
  server,
}) => {
  await server.controls.postAs("maralindqvist", "provisions", "Paint on the hull");
  await signIn(page, undefined, "/boathouse/channels/provisions");
  const field = page.getByRole("textbox", { name: "Search" });
  await button(page, "Search").press("Enter");
  await page.keyboard.type("torch");
  await expect(field).toHaveValue("torch");
  await page.keyboard.press("Escape");
  await page.keyboard.press("Escape");
  await expect(field).toBeHidden();

  // A screen reader's presses come without a pointer, and leave the focus where it was.
  const press = (target: Locator) => target.evaluate((element: HTMLElement) => element.click());
  // The composer holds the focus and some text, so the search field has to take the focus from it
  // although no pointer was involved.
  await composer(page).click();
  await page.keyboard.type("Half a thought");
  await press(button(page, "Search"));
  await expect(field).toBeFocused();
  await page.keyboard.press("Escape");
  await expect(field).toBeHidden();
  await composer(page).click();
  await post(page, "Paint on the hull").dispatchEvent("contextmenu", { bubbles: true, cancelable: true });
  await press(page.getByRole("menuitem", { name: "Edit" }));
  await expect(page.getByRole("textbox", { name: "Edit the post..." })).toBeFocused();
});

test.describe("with a keyboard on the screen", () => {
  test.use({ hasTouch: true, viewport: { width: 390, height: 844 } });

  test("a late answer leaves the search field to whoever goes on writing in it", async ({ page }) => {
    await signIn(page);
    await button(page, "Search").tap();
    const field = page.getByRole("textbox", { name: "Search" });
    await field.fill("torch");
    const answer = await holdBack(page, "**/posts/search");
    await field.press("Enter");
    await field.tap();
    await page.keyboard.type("or ");
    answer();
    await expect(page.getByRole("article").first()).toBeVisible();
    // Time for anything that would move the focus after the results have come. Had the field lost
    // it, the last word would be missing below.
    await page.waitForTimeout(1000);
    await page.keyboard.type("lamp");
    await expect(field).toHaveValue("torch or lamp");
  });
});
