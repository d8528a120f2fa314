/*
 * Drives the settings screens in a browser and checks that a change shows on the page, reaches the
 * server and outlives a reload, and what happens when a save is refused or cut off. The steps go
 * from screen to screen through `open`, which presses a row and waits for the title to change.
 * `asksBeforeLeaving` and `background` read the page's state directly, while the server's controls
 * make requests fail and list those that came in. Some tests hold a second page of the same user,
 * to see what one device's save does to the other. Locators often end in `last()`, because the
 * headings and Back buttons of several screens can be in the page at once.
 */
import type { Page } from "@playwright/test";
import { expect, goBack, holdBack, openSettings, signIn, test } from "./fixtures";

/**
 * Presses the rows one after another, each on the screen that the one before it opened. With
 * "Display" and "Theme", the second row is looked for only when the title differs from the one
 * that stood there before the first press.
 */
async function open(page: Page, ...rows: (string | RegExp)[]): Promise<void> {
  for (const name of rows) {
    const heading = page.getByRole("heading", { level: 1 });
    const before = await heading.last().textContent();
    await page.getByRole("button", { name }).last().click();
    // Without this wait, the next row could be sought on the screen that is being left. A row that
    // leads to a screen with the same title would time out here.
    await expect(heading.last()).not.toHaveText(before ?? "");
  }
}

/**
 * `dispatchEvent` gives false when a listener has cancelled the event, so true means that the app
 * wants the browser to ask. The event is only simulated, and the page stays where it is.
 */
const asksBeforeLeaving = (page: Page) =>
  page.evaluate(() => !window.dispatchEvent(new Event("beforeunload", { cancelable: true })));

/**
 * Takes the colour of the element around the title, or of the title itself if it has no parent. A
 * computed colour comes in the form "rgb(r, g, b)", so `DARK` has to be written that way, too.
 */
const background = (page: Page) =>
  page
    .getByRole("heading", { level: 1 })
    .last()
    .evaluate((title) => getComputedStyle(title.parentElement ?? title).backgroundColor);

const DARK = "rgb(27, 44, 62)";

test("a theme holds at once, after a reload and on the user's other device; a refused one gives way", async ({
  page,
  server,
  openAs,
}) => {
  const [other] = await Promise.all([openAs("maralindqvist"), signIn(page)]);
  await Promise.all([openSettings(page), openSettings(other)]);
  await open(page, "Display", "Theme");
  // Measured before anything is chosen, to be compared at the end with the team that never got the
  // dark theme.
  const light = await background(page);
  await page.getByRole("radio", { name: "Corvane Dark" }).click();
  await expect.poll(() => background(page)).toBe(DARK);
  await expect.poll(() => background(other)).toBe(DARK);
  await page.reload();
  await openSettings(page);
  // One look without polling: the theme has to be there as soon as the settings are open, and one
  // that came late would fail.
  expect(await background(page)).toBe(DARK);

  await open(page, "Display", "Theme");
  const refusal = { status: 403, message: "Not today" };
  // Has to be in place before the click, since choosing a theme saves it without a further button.
  await server.controls.failNext({ method: "PUT", path: "/users/*/preferences" }, refusal);
  // Names match by substring, so without `exact` this would find "Corvane Dark" as well, and the
  // click would fail on two radios.
  await page.getByRole("radio", { name: "Corvane", exact: true }).click();
  await expect(page.getByText("Not today")).toBeVisible();
  await page.getByRole("button", { name: "OK" }).click();
  await expect.poll(() => background(page)).toBe(DARK);
  // If both themes had the same background, the checks against `DARK` would prove nothing.
  expect(light).not.toBe(DARK);

  // Each team has colours of its own.
  await other.goto("/tidewatch/channels/general");
  await openSettings(other);
  await expect.poll(() => background(other)).toBe(light);
});

test("notification settings are saved when their screen is left, and only if something has changed", async ({
  page,
  server,
}) => {
  // Asks the server anew with each call, so it can be polled as well as read once.
  const saves = async () =>
    (await server.controls.requests({ method: "PUT", path: "/users/me/patch" })).map(({ body }) => body);
  await signIn(page);
  await openSettings(page);
  await open(page, "Notifications", "Mentions and Replies");
  await page.getByRole("button", { name: "Back" }).last().click();
  await open(page, "Mobile");
  await page.getByRole("button", { name: "Back" }).last().click();
  await open(page, "Mentions and Replies");
  // Two screens have been opened and left without a change by now, and neither may have sent
  // anything.
  expect(await saves()).toEqual([]);

  await page.getByRole("button", { name: /^Keywords/ }).click();
  await page.getByRole("textbox", { name: "Other words that trigger a mention" }).fill("anchor, high tide");
  await page.getByRole("button", { name: "SAVE" }).click();
  await page.getByRole("button", { name: /^Reply notifications/ }).click();
  await page.getByRole("radio", { name: "Threads that I start", exact: true }).click();
  await page.getByRole("button", { name: "SAVE" }).click();
  await expect(page.getByRole("dialog", { name: "Send Reply notifications for" })).toBeHidden();
  // SAVE only closes the dialogs of this screen, and the request goes out when the screen is left.
  // It is therefore held back just before that, and while it hangs the page has to ask before it
  // is left.
  const release = await holdBack(page, "**/users/me/patch");
  await goBack(page);
  await expect.poll(() => asksBeforeLeaving(page)).toBe(true);
  release();
  // Keywords and reply notifications were both changed, yet they travel in a single request.
  await expect.poll(saves).toHaveLength(1);
  // The reload has to wait for this, or it could cut the save off.
  await expect.poll(() => asksBeforeLeaving(page)).toBe(false);
  await page.reload();
  await openSettings(page);
  await open(page, "Notifications", "Mentions and Replies");
  // The words come back without their spaces, even the one inside a phrase: "anchor, high tide"
  // has become "anchor,hightide".
  await expect(page.getByRole("button", { name: /^Keywords anchor,hightide/ })).toBeVisible();
  await expect(page.getByRole("button", { name: /Threads that I start$/ })).toBeVisible();

  const pressBack = () => page.getByRole("button", { name: "Back" }).last().click();
  // Starts from the list of notification settings and ends on the Mobile screen, so the caller has
  // to go back before using it again.
  const chooseNever = async () => {
    await open(page, "Mobile");
    await page.getByRole("button", { name: /^Send notifications/ }).click();
    await page.getByRole("radio", { name: "Never" }).click();
    await page.getByRole("button", { name: "SAVE" }).click();
  };
  await pressBack();
  // Only one request is cut off, so the save of the second round gets through to the server.
  await page.route("**/users/me/patch", (route) => route.abort(), { times: 1 });
  await chooseNever();
  await expect(page.getByRole("alertdialog", { name: "Connection issue" })).toBeVisible();
  await page.getByRole("button", { name: "OK" }).click();
  // The choice that couldn't be saved is taken back, and the row doesn't stay at "Never".
  await expect(page.getByRole("button", { name: /Only for mentions and direct messages/ })).toBeVisible();

  await pressBack();
  await server.controls.failNext({ method: "PUT", path: "/users/me/patch" }, { message: "Not today" });
  // Keeps the refusal from arriving until the user has gone back twice, out of Mobile and out of
  // Notifications. The message has to appear although the screen it belongs to is gone.
  const answer = await holdBack(page, "**/users/me/patch");
  await chooseNever();
  await pressBack();
  await pressBack();
  answer();
  await expect(page.getByRole("alertdialog", { name: "Mobile Notifications" })).toContainText("Not today");
});

test("e-mails can be switched off, and a problem can be reported", async ({ page, server }) => {
  await signIn(page);
  await openSettings(page);
  await open(page, "Notifications", "Email");
  const PATCHES = { method: "PUT", path: "/users/me/patch" } as const;
  const interval = page.getByRole("button", { name: /^Send email notifications/i });
  const chooseNever = async () => {
    await interval.click();
    await page.getByRole("radio", { name: "Never" }).click();
    await page.getByRole("button", { name: "SAVE" }).click();
  };
  // Only the first save fails, so the same choice is made twice: once to see it taken back, once
  // to see it stay.
  await server.controls.failNext(PATCHES);
  await chooseNever();
  await page.getByRole("alertdialog").getByRole("button", { name: "OK" }).click();
  await expect(interval).not.toContainText("Never");
  await chooseNever();
  await expect(interval).toContainText("Never");
  // The refused save is listed as well, hence two equal bodies. `toMatchObject` lets them hold
  // further fields.
  expect((await server.controls.requests(PATCHES)).map(({ body }) => body)).toMatchObject([
    { notify_props: { email: "false" } },
    { notify_props: { email: "false" } },
  ]);
  await page.getByRole("button", { name: "Back" }).last().click();
  await page.getByRole("button", { name: "Back" }).last().click();

  // Not awaited here, because the promise resolves only when a link is clicked further down.
  // Waiting at once would never end.
  const mail = page.evaluate(
    () =>
      new Promise<string>((resolve) =>
        document.addEventListener(
          "click",
          ({ target }) => target instanceof HTMLAnchorElement && resolve(target.href),
        ),
      ),
  );
  await page.evaluate(() => {
    // A link that was made for a click stands nowhere in the page.
    const click = HTMLAnchorElement.prototype.click;
    // Clicks on an element outside the document don't bubble up to it, so the listener above would
    // miss them. Putting the link into the page first lets it hear the click.
    HTMLAnchorElement.prototype.click = function () {
      document.body.append(this);
      click.call(this);
    };
  });
  await page.getByRole("button", { name: "Report a Problem" }).click();
  expect(await mail).toMatch(/^mailto:\?subject=Report%20a%20Problem&body=/);
});

test("automatic replies make the user out of office, and a new text is saved while they stay so", async ({
  page,
}) => {
  await signIn(page);
  await openSettings(page);
  await open(page, "Notifications", "Automatic Direct Message Replies");
  await page.getByRole("switch", { name: "Enabled" }).click();
  await page.getByRole("textbox", { name: "Message" }).fill("At sea until Monday.");
  await page.getByRole("button", { name: "Back" }).last().click();
  await open(page, "Automatic Direct Message Replies");
  await expect(page.getByRole("textbox", { name: "Message" })).toHaveValue("At sea until Monday.");
  // The switch is left alone this time, so the text is the only change that can cause a save.
  await page.getByRole("textbox", { name: "Message" }).fill("At sea until Friday.");
  await page.getByRole("button", { name: "Back" }).last().click();
  await expect.poll(() => asksBeforeLeaving(page)).toBe(false);
  await page.reload();
  await openSettings(page);
  await open(page, "Notifications", "Automatic Direct Message Replies");
  await expect(page.getByRole("textbox", { name: "Message" })).toHaveValue("At sea until Friday.");
});

test("what one device saves, another one with the same screen open shows and keeps", async ({
  page,
  server,
  openAs,
}) => {
  const [other] = await Promise.all([openAs("maralindqvist"), signIn(page)]);
  await Promise.all([openSettings(page), openSettings(other)]);
  // Both pages have to show the screen before one of them saves, since a screen that is opened
  // later could simply load the new values.
  await Promise.all([page, other].map((each) => open(each, "Notifications", "Mentions and Replies")));
  await page.getByRole("button", { name: /^Keywords/ }).click();
  await page.getByRole("textbox", { name: "Other words that trigger a mention" }).fill("anchor");
  await page.getByRole("button", { name: "SAVE" }).click();
  await page.getByRole("button", { name: "Back" }).last().click();
  const keywords = other.getByRole("button", { name: "Keywords anchor" });
  await expect(keywords).toBeVisible();
  // The other page leaves a screen whose values changed under it. It must not take that for a
  // change of its own and send it.
  await other.getByRole("button", { name: "Back" }).last().click();

  await Promise.all([page, other].map((each) => open(each, "Automatic Direct Message Replies")));
  await page.getByRole("switch", { name: "Enabled" }).click();
  await page.getByRole("textbox", { name: "Message" }).fill("At sea");
  await page.getByRole("button", { name: "Back" }).last().click();
  await expect(other.getByRole("textbox", { name: "Message" })).toHaveValue("At sea");
  await other.getByRole("button", { name: "Back" }).last().click();

  await open(other, "Mentions and Replies");
  await expect(keywords).toBeVisible();
  // One save for the keywords and one for the reply, both from `page`. A third would come from the
  // other device.
  expect(await server.controls.requests({ method: "PUT", path: "/users/me/patch" })).toHaveLength(2);
});

test("clock and time zone change the times of messages that are on screen", async ({ page, server }) => {
  await server.controls.setConfig({ ExperimentalTimezone: "true" });
  await signIn(page);
  await expect(page.getByText(/^\d\d:\d\d (AM|PM)$/).last()).toBeVisible();
  await openSettings(page);
  await open(page, "Display");
  await page.getByRole("button", { name: "Clock display" }).click();
  await page.getByRole("radio", { name: /^24-hour clock/ }).click();
  await page.getByRole("button", { name: "SAVE" }).click();
  await open(page, "Timezone");
  const automatic = page.getByRole("switch", { name: "Set automatically" });
  // A click turns the switch over whatever its state, so it is pressed only if it is on.
  if (await automatic.isChecked()) {
    await automatic.click();
  }
  await server.controls.failNext({ path: "/system/timezones" });
  await open(page, /^Change timezone/);
  await page.getByRole("button", { name: "Try Again" }).click();
  await page.getByRole("textbox", { name: "Search" }).fill("new york");
  await page.getByRole("button", { name: "America/New_York" }).click();
  // The row's name holds the chosen zone, so this press also proves that the choice was taken. The
  // list then has to open with that zone already in view.
  await open(page, /^Change timezone New York/);
  await expect(page.getByRole("button", { name: "America/New_York" })).toBeInViewport();
  await page.getByRole("textbox", { name: "Search" }).fill("africa");
  await expect(page.getByRole("button", { name: "Africa/Abidjan" })).toBeInViewport();
  await page.reload();
  // Anchored at both ends, so "14:05" matches but "02:05 PM" doesn't.
  await expect(page.getByText(/^\d\d:\d\d$/).last()).toBeVisible();
});

test("the times on screen follow a device that travels", async ({ browser, server }) => {
  // A zone given to the context would be fixed for its whole life. Through the devtools session it
  // can change while the page is open.
  const context = await browser.newContext({ baseURL: server.url, timezoneId: undefined });
  const page = await context.newPage();
  const devtools = await context.newCDPSession(page);
  const travelTo = (timezoneId: string) => devtools.send("Emulation.setTimezoneOverride", { timezoneId });
  await travelTo("Europe/Berlin");
  await signIn(page);
  const time = page
    .getByRole("article")
    .getByText(/^\d+:\d\d/)
    .last();
  const atHome = await time.innerText();
  await travelTo("");
  await travelTo("Asia/Kolkata");
  await server.controls.postAs("tomasokafor", "provisions", "Have a good journey");
  // Kolkata is three and a half or four and a half hours ahead of Berlin, so 9:00 becomes 12:30 or
  // 13:30. The minutes change too, and no clock format can make the two times look alike.
  await expect(time).not.toHaveText(atHome);
  await context.close();
});

test("whoever deletes what the app keeps goes on where they were, and sees every picture again", async ({
  page,
}) => {
  await signIn(page);
  const portraits = page.getByRole("article").getByRole("button", { name: /^Profile/ });
  // `naturalWidth` is 0 for a picture that hasn't loaded or is broken. The length is checked
  // because `every` is true for an empty list, which would pass before any message is drawn.
  const areShown = () =>
    portraits.evaluateAll(
      (all) => all.length > 0 && all.every((each) => (each.querySelector("img")?.naturalWidth ?? 0) > 0),
    );
  await expect.poll(areShown).toBe(true);
  await openSettings(page);
  await open(page, "Advanced Settings");
  await page.getByRole("button", { name: /^Delete Documents & Data/ }).click();
  await page.getByRole("button", { name: "Delete", exact: true }).click();
  await expect(page.getByRole("button", { name: /^Delete Documents/ })).toBeHidden();
  await expect.poll(areShown).toBe(true);
});
