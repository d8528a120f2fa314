/*
 * Goes through the ways to reach a channel, a conversation, the settings or a team, with finger,
 * mouse and keyboard and at several window sizes. Most tests sign in, open a drawer or resize the
 * window, and then check which title, row or drawer is left on the screen. Where the order of
 * answers matters, a test holds requests back or lets the server fail, and releases them once the
 * user has moved on. Fixed waits stand before checks that something has not happened, since there
 * is no event to wait for.
 */
import type { Locator, Page, Route } from "@playwright/test";
import {
  button,
  doubleTap,
  drag,
  expect,
  holdBack,
  openChannel,
  openDrawer,
  openSettings,
  row,
  signIn,
  test,
  themeColor,
  title,
} from "./fixtures";

/**
 * The name goes on with a count, as in "My Channels (9)", so the pattern fixes just its beginning.
 */
const menu = (page: Page) => page.getByRole("button", { name: /^My Channels/ });

test("news elsewhere shows at once, and is gone once it is read", async ({ page, server }) => {
  await signIn(page);
  await expect(title(page, "Boat Shed")).toBeVisible();
  await expect(menu(page)).toHaveAccessibleName("My Channels (9)");

  // The mention raises the count from 9 to 10, and opening the channel brings it back to 9.
  await server.controls.postAs("ottowexler", "provisions", "@maralindqvist, is there any rope left?");
  await expect(menu(page)).toHaveAccessibleName("My Channels (10)");
  await openDrawer(page);
  // Beside the name, where there is still row.
  await row(page, "Provisions 1").click({ position: { x: 250, y: 17 } });
  await expect(title(page, "Provisions")).toBeVisible();
  await expect(page.getByText("is there any rope left?")).toBeVisible();
  await expect(menu(page)).toHaveAccessibleName("My Channels (9)");

  await openDrawer(page);
  // The row was called "Provisions 1" while the message was unread. The pattern with both ends
  // fixed matches once the count has left the name.
  await expect(row(page, /^Provisions$/)).toHaveAttribute("aria-current", "page");
});

test("a search finds people and channels that the user has nothing to do with yet", async ({ page }) => {
  await signIn(page);
  const find = async (term: string) => {
    await openDrawer(page);
    await page.getByRole("textbox", { name: "Jump to..." }).fill(term);
  };
  // Capitals and half a surname have to be enough to find "Otto Wexler".
  await find("OTTO WEX");
  await row(page, "Otto Wexler").click();
  await expect(title(page, "Otto Wexler")).toBeVisible();

  await openDrawer(page);
  await row(page, /^Accounts/).click();
  await row(page, "Tidewatch").click();
  await expect(title(page, "General")).toBeVisible();
  await find("data");
  await expect(page.getByRole("heading", { name: "NOT A MEMBER" })).toBeVisible();
  await row(page, "Data Questions").click();
  await expect(title(page, "Data Questions")).toBeVisible();
  // The search must not outlive the choice: the field is empty again, and the channel just joined
  // is now listed without a search.
  await openDrawer(page);
  await expect(page.getByRole("textbox", { name: "Jump to..." })).toHaveValue("");
  await expect(row(page, "Data Questions")).toBeVisible();
});

test("a channel that can't be joined leaves the user where they are, and says so", async ({
  page,
  server,
}) => {
  await signIn(page);
  // Has to be set before the row is pressed, since that press sends the request. The message given
  // here is the one the user must get to read.
  await server.controls.failNext(
    { method: "POST", path: "/channels/direct" },
    { message: "Otto is at sea." },
  );
  await openDrawer(page);
  await page.getByRole("textbox", { name: "Jump to..." }).fill("otto");
  await row(page, "Otto Wexler").click();
  await expect(page.getByText("Otto is at sea.")).toBeVisible();
  await page.getByRole("button", { name: "OK" }).click();
  await expect(title(page, "Boat Shed")).toBeVisible();
});

test("a search that fails doesn't say that there is nobody", async ({ page }) => {
  await signIn(page);
  await page.route(/\/search$/, (route) => route.abort());
  await openDrawer(page);
  await page.getByRole("textbox", { name: "Jump to..." }).fill("sea so");
  await expect(page.getByText("a problem with your internet connection")).toBeVisible();
  // Lifts the failure for the next search. Its term differs from the last one, so the field really
  // changes and doesn't just keep a text that has already failed.
  await page.unroute(/\/search$/);
  await page.getByRole("textbox", { name: "Jump to..." }).fill("sea son");
  await expect(row(page, "Sea Songs")).toBeVisible();
});

test("whoever goes elsewhere while a channel is joined stays there, even if that fails", async ({
  page,
  server,
}) => {
  await signIn(page);
  // Keeps the request to join from being answered until `answer` is called, which leaves time to
  // open another channel meanwhile.
  const answer = await holdBack(page, /\/channels\/direct$/);
  await openDrawer(page);
  await page.getByRole("textbox", { name: "Jump to..." }).fill("otto");
  // Waiting starts before the press, because a request sent sooner would be missed and the test
  // would hang.
  const request = page.waitForRequest(/\/channels\/direct$/);
  await row(page, "Otto Wexler").click();
  await request;
  // The failure is tied to the path of the held request, so opening Provisions in between doesn't
  // use it up.
  await server.controls.failNext({ path: "/channels/direct" });
  await openChannel(page, "Provisions");
  const answered = page.waitForResponse(/\/channels\/direct$/);
  answer();
  await answered;
  // As long as a switch takes.
  await page.waitForTimeout(500);
  // Neither a late switch to the conversation nor a message about its failure may disturb the
  // channel chosen since.
  await expect(title(page, "Provisions")).toBeVisible();
  await expect(page.getByRole("alertdialog")).toBeHidden();
});

test("whoever chooses somebody else while a conversation is opened gets to the second one", async ({
  page,
}) => {
  await signIn(page);
  const choose = async (name: string) => {
    await openDrawer(page);
    await page.getByRole("textbox", { name: "Jump to..." }).fill(name);
    // Each choice ends only when its request is out, so the first entry in `requests` is Otto's
    // and the second Clara's.
    const request = page.waitForRequest(/\/channels\/direct$/);
    await row(page, name).click();
    await request;
  };
  const requests: Route[] = [];
  // Collects the requests without answering them, so both stay open until the test continues them.
  // `void` drops the number that `push` returns.
  await page.route(/\/channels\/direct$/, (request) => void requests.push(request));
  await choose("Otto Wexler");
  await choose("Clara Monnet");
  // Otto's answer gets half a second to do harm before Clara's is let through. Whatever it does in
  // that time, the later choice has to win.
  await requests[0]?.continue();
  // As long as a switch takes.
  await page.waitForTimeout(500);
  await requests[1]?.continue();
  await expect(title(page, "Clara Monnet")).toBeVisible();
});

test("the screens leave room for what the system has beside a phone that lies on its side", async ({
  page,
}) => {
  const devtools = await page.context().newCDPSession(page);
  // Different widths left and right make it show if the two sides are mixed up.
  await devtools.send("Emulation.setSafeAreaInsetsOverride", { insets: { left: 32, right: 48 } });
  await page.setViewportSize({ width: 844, height: 390 });
  await signIn(page);
  // Until the screen has come to rest it takes no finger.
  await menu(page).click({ trial: true });
  expect((await menu(page).boundingBox())?.x).toBeGreaterThanOrEqual(32);
  // A swipe to the left from near the right edge brings in the settings, where the logout is.
  await drag(page, [780, 300], [500, 300]);
  const logout = button(page, "Logout");
  await expect(logout).toBeVisible();
  // Without a box both values fall back to 0, and the check below fails with a plain number
  // instead of a type error.
  const { x = 0, width = 0 } = (await logout.boundingBox()) ?? {};
  // The button has to end exactly where the right inset begins, at 844 - 48 = 796.
  expect(x + width).toBe(844 - 48);
});

test("the drawer can be used by keyboard", async ({ page }) => {
  await signIn(page);
  await menu(page).press("Enter");
  // While the drawer is open the button that opened it is hidden from assistive technology or from
  // view, so the tabs below must land in the drawer.
  await expect(menu(page)).toBeHidden();
  await page.keyboard.press("Tab");
  await expect(row(page, /^Accounts/)).toBeFocused();
  await page.keyboard.press("Tab");
  await page.keyboard.type("rest");
  // Escape works in two steps: the first empties the search and leaves the drawer open, the second
  // closes it and gives the focus back to the button that opened it.
  await page.keyboard.press("Escape");
  await expect(page.getByRole("textbox", { name: "Jump to..." })).toHaveValue("");
  await page.keyboard.press("Escape");
  await expect(menu(page)).toBeFocused();
});

test("a status is shown once it is set, and a logout ends at the sign-in", async ({ page }) => {
  await signIn(page);
  const settings = page.getByRole("button", { name: "Settings" });
  await settings.click();
  await button(page, /^Online$/).click();
  await page.getByRole("menuitem", { name: "Do Not Disturb" }).click();
  await expect(button(page, /^Do Not Disturb$/)).toBeVisible();
  await button(page, "Logout").click();
  await expect(page.getByRole("button", { name: "Sign in" })).toBeVisible();
  await expect(themeColor(page)).toHaveAttribute("content", "#1d4f91");
});

test.describe("while things move", () => {
  // Lets the page run its animations, which these tests need because they act while something is
  // still moving.
  test.use({ contextOptions: { reducedMotion: "no-preference" } });

  test("a drawer goes where the finger sends it", async ({ page }) => {
    await signIn(page);
    const logout = button(page, "Logout");
    const drawer = page.getByRole("navigation");

    // A trial does all the checks of a tap, including that the button stands still, but doesn't
    // touch it.
    await menu(page).tap({ trial: true });
    // The second tap must not undo the first: the row has to end up wholly in view, which is what
    // a ratio of 1 asks for.
    await doubleTap(page, [20, 28]);
    await expect(row(page, "Provisions")).toBeInViewport({ ratio: 1 });
    // The browser takes a tap soon after a quick swipe for one that stops it.
    await drag(page, [385, 400], [100, 400], 200);
    await expect(drawer).toBeHidden();
    // A swipe to the left also brings in the settings when the drawer is closed, so closing the
    // drawer must not go on to open them.
    await expect(logout).toBeHidden();
    // Nearer to the edge a phone takes it for "back".
    await drag(page, [40, 400], [300, 400], 200);
    await expect(row(page, "Provisions")).toBeInViewport({ ratio: 1 });
    // A swipe back that stops after 100 pixels, with a tap right behind it. The row must still
    // take the tap.
    await drag(page, [300, 400], [200, 400], 150);
    await row(page, "Provisions").tap();
    await expect(title(page, "Provisions")).toBeVisible();
    await expect(drawer).toBeHidden();

    await page.getByRole("button", { name: "Settings" }).tap();
    await expect(logout).toBeInViewport({ ratio: 1 });
    await drag(page, [10, 400], [300, 400]);
    await expect(logout).toBeHidden();
    // The swipe to the right that closes the settings is also the one that opens the drawer, so it
    // must not do both.
    await expect(drawer).toBeHidden();
  });

  test("a tap too many doesn't reach what the first one has opened", async ({ page }) => {
    await signIn(page);
    await page.getByRole("button", { name: "Settings" }).tap();
    await expect(button(page, /^Online$/)).toBeInViewport({ ratio: 1 });
    await button(page, /^Online$/).tap({ trial: true });
    // The first tap opens the choice of statuses, and the second falls on the same spot while that
    // is appearing. If it chose something there, "Away" might no longer be on offer for the tap
    // below.
    await doubleTap(page, [250, 110]);
    await page.getByRole("menuitem", { name: "Away" }).tap();
    await expect(button(page, /^Away$/)).toBeVisible();
  });

  test("the keyboard doesn't push the channel aside for a drawer that has yet to come", async ({ page }) => {
    await signIn(page);
    // Gives the keys the time to arrive while the drawer is on its way.
    const session = await page.context().newCDPSession(page);
    await session.send("Animation.enable");
    // At a tenth of the speed, a movement of 300 ms would take 3 seconds, so the keys below arrive
    // well before its end.
    await session.send("Animation.setPlaybackRate", { playbackRate: 0.1 });
    await page.getByRole("button", { name: "Settings" }).tap();
    for (const key of ["Tab", "Tab", "Escape"]) {
      await page.keyboard.press(key);
    }
    await expect(button(page, "Logout")).toBeHidden();
    // Browsers scroll a newly focused element into view. If the focus went to a drawer still
    // outside the window, the channel would be shifted sideways and this button with it.
    await expect(menu(page)).toBeInViewport({ ratio: 1 });
  });
});

test.describe("on a tablet", () => {
  const size = { width: 1024, height: 768 };
  test.use({ viewport: size, screen: size });

  test("a channel stays among the unread ones until another is opened", async ({ page }) => {
    await signIn(page);
    const drawer = page.getByRole("navigation");
    // The name of a row is made of the person, the status and the number of unread messages. The
    // number is gone from the name two lines on, once the conversation has been opened.
    await row(page, "Gregor Walsh Away 1").click();
    await expect(title(page, "Gregor Walsh")).toBeVisible();
    await expect(row(page, "Gregor Walsh Away")).toHaveAttribute("aria-current", "page");
    // The order of the words shows the section: the conversation stands between the two headings
    // although it has been read. After another channel is opened, it must come behind the second
    // heading.
    await expect(drawer).toHaveText(/UNREADS.*Gregor Walsh.*PUBLIC CHANNELS/);
    await row(page, "Restoration").click();
    await expect(drawer).toHaveText(/PUBLIC CHANNELS.*Gregor Walsh/);
  });
});

test.describe("on a laptop", () => {
  test.use({ hasTouch: false });

  test("the channels stand beside the messages while the window has room for both", async ({ page }) => {
    await page.setViewportSize({ width: 1280, height: 500 });
    await signIn(page);
    const composer = page.getByRole("textbox", { name: /^Write/ });
    await expect(composer).toBeVisible();
    // The list's width tells where the channel begins, so the press below lands 5 pixels inside
    // it.
    const list = await page.getByRole("navigation").boundingBox();
    // Where the menu's button is in a narrow window, a press has nothing to open, and keeps nobody from the channel.
    await page.mouse.click((list?.width ?? 0) + 5, 20);
    await page.waitForTimeout(500);
    await composer.fill("Half a thought");

    await page.setViewportSize({ width: 420, height: 500 });
    await expect(menu(page)).toBeVisible();
    await expect(page.getByRole("navigation")).toBeHidden();
    // Polled because the layout may still be settling after the change of size. The field must not
    // stay squeezed beside a list that is no longer shown.
    await expect.poll(async () => (await composer.boundingBox())?.width).toBeGreaterThan(250);
    await openDrawer(page);
    // Widening the window while the drawer is open turns it into the standing list. The text typed
    // before has to survive each change of layout.
    await page.setViewportSize({ width: 1280, height: 500 });
    await expect(menu(page)).toBeHidden();
    await expect(page.getByRole("navigation")).toBeVisible();
    await expect(composer).toHaveValue("Half a thought");
    // Back in a narrow window, nobody has asked for the drawer.
    await page.setViewportSize({ width: 420, height: 500 });
    await expect(menu(page)).toBeVisible();
    await expect(page.getByRole("navigation")).toBeHidden();
  });

  test("in a scrolled list the channel under the mouse stays there while others get new messages", async ({
    page,
    server,
  }) => {
    await page.setViewportSize({ width: 1280, height: 500 });
    await signIn(page, "maralindqvist", "/tidewatch/channels/general");
    const list = page.getByRole("navigation").locator("[data-rows]");
    const aimed = row(page, "Design");
    await list.hover();
    await page.mouse.wheel(0, 250);
    await aimed.hover();
    // Until the list has come to rest.
    await page.waitForTimeout(500);
    // Both values are taken once the scrolling has ended, as everything below is measured against
    // them.
    const place = await aimed.boundingBox();
    const start = await list.evaluate(({ scrollTop }) => scrollTop);
    for (const [index, channel] of ["incidents", "coffee-corner"].entries()) {
      await server.controls.postAs("tomasokafor", channel, "Ahoy @maralindqvist");
      // Each mention adds 34 pixels above the aimed row, and the list must scroll by as much to
      // keep that row in place. From a start of 200 it would go to 234 and then to 268.
      await expect.poll(() => list.evaluate(({ scrollTop }) => scrollTop)).toBe(start + 34 * (index + 1));
      expect(await aimed.boundingBox()).toEqual(place);
    }
    // Presses wherever the pointer already is. A click on the locator would look for the row again
    // and move the mouse to it, and so would hide a row that had slipped away.
    await page.mouse.down();
    await page.mouse.up();
    await expect(title(page, "Design")).toBeVisible();

    // Another search is read from its beginning.
    const jump = page.getByRole("textbox", { name: "Jump to..." });
    // A locator is resolved at each use, so this means the last such list at that moment, also
    // after the search has changed what is shown.
    const found = list.last();
    await jump.fill("a");
    // Hovering scrolls the row into view, which moves the list away from its beginning. The next
    // line makes sure that it did, or the return to 0 would prove nothing.
    await row(page, /^Yuki/).hover();
    expect(await found.evaluate(({ scrollTop }) => scrollTop)).toBeGreaterThan(0);
    await jump.fill("");
    await expect.poll(() => found.evaluate(({ scrollTop }) => scrollTop)).toBe(0);
  });

  test("what is opened lies over the channel, and a press beside it leads back unless something would be lost", async ({
    page,
  }) => {
    await page.setViewportSize({ width: 1440, height: 900 });
    await signIn(page);
    const list = await page.getByRole("navigation").boundingBox();
    const beside = { x: 1300, y: 400 };
    // Gives undefined for something without a box, which the comparison below doesn't accept, so a
    // missing menu fails the test.
    const findLeft = async (target: Locator) => (await target.boundingBox())?.x;

    await page.getByRole("article").last().click({ button: "right" });
    expect(await findLeft(page.getByRole("menu"))).toBeGreaterThan(list?.width ?? 0);
    await page.getByRole("menuitem", { name: "Reply" }).click();
    await expect(title(page, /Thread$/)).toBeVisible();
    // The channel's own messages are still in the document under the thread, so the thread's log
    // is the last one.
    expect((await page.getByRole("log").last().boundingBox())?.width).toBe(760);
    await page.mouse.click(beside.x, beside.y);
    await expect(title(page, /Thread$/)).toBeHidden();

    await openSettings(page);
    await button(page, "Display").click();
    await button(page, "Theme").click();
    // Nothing has been entered in the settings, so one press beside them is enough to leave, even
    // from two levels down.
    await page.mouse.click(beside.x, beside.y);
    await expect(title(page, "Settings")).toBeHidden();

    await button(page, "More Channels").click();
    const name = page.getByRole("textbox", { name: "Name" });
    await button(page, "Create").click();
    await name.fill("Half a name");
    const question = page.getByRole("alertdialog", { name: "New Public Channel" });
    // The last press was meant for the settings.
    await page.waitForTimeout(500);
    await expect(question).toBeHidden();
    // Now there is a name to lose, so the same press has to bring up the question, and cancelling
    // it must leave the form with its text.
    await page.mouse.click(beside.x, beside.y);
    await question.getByText("Cancel").click();
    await expect(name).toHaveValue("Half a name");
  });

  test("a search goes on while the window changes, and leaves a drawer that can be closed", async ({
    page,
  }) => {
    const wide = { width: 1280, height: 500 };
    const narrow = { width: 420, height: 500 };
    await page.setViewportSize(wide);
    await signIn(page);
    const jump = page.getByRole("textbox", { name: "Jump to..." });
    await jump.fill("otto");
    // Goes through both directions and back to the narrow window. In each size the field must keep
    // the focus and the term, although it moves between the standing list and a dialog.
    for (const size of [narrow, wide, narrow]) {
      await page.setViewportSize(size);
      const drawer = page.getByRole("dialog", { name: "My Channels" });
      // Compares the objects themselves, which works because the loop runs over the very constants
      // defined above.
      await expect(drawer).toBeVisible({ visible: size === narrow });
      await expect(jump).toBeFocused();
      await expect(jump).toHaveValue("otto");
    }
    await page.keyboard.press("Escape");
    // Repeats the press until the drawer is gone. The short limit inside ends a vain attempt after
    // 500 ms, so that the next press comes soon.
    await expect(async () => {
      // A press that comes too soon counts as the second of a double tap.
      await page.mouse.click(410, 250);
      await expect(page.getByRole("navigation")).toBeHidden({ timeout: 500 });
    }).toPass();
  });
});

test("somebody without a team joins one", async ({ page }) => {
  // Switches the faked answer off: until the user joins a team, the app is told that there is
  // none.
  let hasTeam = false;
  await page.route(/\/users\/me\/teams(\/\w+)?$/, (route) =>
    hasTeam ? route.continue() : route.fulfill({ json: [] }),
  );
  await page.route(/\/teams\/\w+\/members$/, (route) => {
    // Set before the request goes on, so that whatever the app asks after joining already gets the
    // server's real list. The joining itself is done by the server.
    hasTeam = true;
    return route.continue();
  });
  await signIn(page, "inesduarte");
  await button(page, "Boathouse").click();
  await expect(title(page, "Boat Shed")).toBeVisible();
});

test("teams that could not be loaded are asked for again", async ({ page, server }) => {
  // Set before signing in, because the app asks for the teams right afterwards. The failure is
  // used up by that request, and the one sent by "Try Again" gets through.
  await server.controls.failNext({ path: "/users/me/teams" });
  await signIn(page);
  await button(page, "Try Again").click();
  await expect(title(page, "Boat Shed")).toBeVisible();
});
