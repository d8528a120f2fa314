/*
 * Brings screens up one after another and looks for accessibility faults in them, then works the
 * app by keys alone. `check` waits for a sign that a screen is there and then collects its faults
 * softly, so a walk through many screens goes on past them. The keyboard tests go through
 * `moveTo`, which asks `findKey` inside the page for one key at a time and presses it until the
 * target has the focus. Server failures, settings and routes are put in place before the step that
 * is to meet them.
 */
import type { Locator, Page } from "@playwright/test";
import {
  button,
  composer,
  expect,
  findFaults,
  openChannel,
  openDrawer,
  openSettings,
  PASSWORD,
  row,
  signIn,
  test,
} from "./fixtures";

/**
 * Packs many kinds of markup into one post, so that a single look covers them. The tests below
 * find their way by its words: "loaves" leads to the code, "Bread" to the thread, and "kilos" is
 * what the search looks for.
 */
const MESSAGE = `# Bread

For @claramonnet, **rye** :bread: [recipe](https://bread.example) #bread ~restoration

> with salt

1. flour
   - rye
2. water
   ![A jug](/jug.png)

\`\`\`ts
const loaves = 4;
\`\`\`

| Flour | Kilos |
|:------|------:|
| rye   |     3 |
`;

// To note down so many pages takes longer than to look at them.
test.use({ trace: "off" });

/**
 * The tests of the first group run once for each look. The name is more than a label, since
 * "phone" decides below whether the drawer has to be opened.
 */
const LOOKS = [
  { device: "phone", size: { width: 390, height: 844 }, theme: "default" },
  { device: "tablet", size: { width: 1024, height: 768 }, theme: "windows10" },
];

/**
 * The exact name keeps "Provisions" from matching "Provisions Thread", and the level keeps out
 * headings of a lower rank.
 */
const title = (page: Page, name: string) => page.getByRole("heading", { name, exact: true, level: 1 });

/** The screen is as it will stay once the sign can be seen. */
async function check(page: Page, sign: Locator, options: { hasGivenColors?: boolean } = {}): Promise<void> {
  // This one is not soft: without its sign the screen isn't there, and a search for faults would
  // judge another one.
  await expect(sign).toBeVisible();
  // A soft failure is noted and the test goes on, so one run tells the faults of many screens. The
  // sign serves as the message that says which screen it was.
  expect.soft(await findFaults(page, options), String(sign)).toEqual([]);
}

for (const { device, size, theme } of LOOKS) {
  test.describe(`on a ${device}`, () => {
    test.use({ viewport: size, screen: size });

    test("the screens before the first channel can be used by everyone", async ({ page, server }) => {
      const { controls } = server;
      // Has to be in place before the page is opened, because the configuration is asked for as
      // the app starts.
      await controls.failNext({ path: "/config/client" }, { status: 500, message: "Out of order" });
      await page.goto("/");
      await check(page, page.getByText("Out of order"), { hasGivenColors: false });

      await controls.setConfig({ EnableSignUpWithGitLab: "true" });
      await page.reload();
      await check(page, button(page, "GitLab"));
      await button(page, "Email and Password").click();
      await check(page, button(page, "Sign in"), { hasGivenColors: false });
      // Both fields are still empty, which is what brings up the alert.
      await button(page, "Sign in").click();
      await check(page, page.getByRole("alert"), { hasGivenColors: false });

      // The right password is not enough for this account; it leads on to a field for a token.
      await page.getByRole("textbox", { name: /Username/ }).fill("nadiaostrov");
      await page.getByRole("textbox", { name: "Password" }).fill(PASSWORD);
      await button(page, "Sign in").click();
      await check(page, page.getByRole("textbox", { name: "MFA Token" }), { hasGivenColors: false });

      // Leaves the half-finished sign-in behind, so that somebody else can begin a new one.
      await page.reload();
      await controls.setConfig({ EnableSignUpWithGitLab: "false", DefaultTheme: theme });
      await controls.failNext({ path: "/users/me/teams" });
      await signIn(page, "inesduarte");
      await check(page, button(page, "Try Again"));
      // From here on the request succeeds with an empty list. "Try Again" therefore leads to what
      // somebody without a team sees, where Boathouse is offered.
      await page.route(/\/users\/me\/teams$/, (route) => route.fulfill({ json: [] }));
      await button(page, "Try Again").click();
      await check(page, button(page, "Boathouse"));
    });

    test("the screens around a channel can be used by everyone", async ({ page, server }) => {
      const { controls } = server;
      await controls.setConfig({ DefaultTheme: theme });
      // Eighty lines are enough for the post to be folded, which gives the "Show more" button used
      // further down. It is written first, so that the post with the markup stays the last one.
      await controls.postAs("tomasokafor", "provisions", "Long list\n".repeat(80));
      await controls.postAs("tomasokafor", "provisions", MESSAGE);
      await signIn(page, "maralindqvist", "/boathouse/channels/provisions");
      const post = page.getByRole("article").last();
      // The picture of the emoji is the sign here, as the text of a post can be there before it.
      await check(page, post.getByRole("img", { name: ":bread:" }));

      await post.getByRole("button", { name: /loaves/ }).click();
      await check(page, title(page, "TypeScript Code"));
      await button(page, "Back").click();
      await post.getByRole("group", { name: "Table" }).click();
      await check(page, title(page, "Table"));
      await button(page, "Back").click();
      await post.getByRole("heading", { name: "Bread" }).click();
      await check(page, title(page, "Provisions Thread"));
      await button(page, "Back").click();
      await button(page, "Show more").click();
      await check(page, title(page, "Provisions - Post"));
      await page.keyboard.press("Escape");

      // Five characters 4000 times over make 20,000, which is too long for a message and brings up
      // the alert dialog.
      await composer(page).fill("long ".repeat(4000));
      await check(page, page.getByRole("alertdialog"));
      await button(page, "OK").click();
      await composer(page).fill("");

      await button(page, "Settings").click();
      await check(page, button(page, "Logout"));
      // The anchors keep out buttons whose name merely contains the word.
      await button(page, /^Online$/).click();
      await check(page, page.getByRole("menu"));
      await page.keyboard.press("Escape");
      await button(page, "Flagged Posts").click();
      await check(page, page.getByRole("heading", { name: "No Flagged Posts" }));
      await button(page, "Close").click();
      await button(page, "Search").click();
      await page.getByRole("textbox", { name: "Search" }).fill("kilos");
      await page.keyboard.press("Enter");
      // A locator that matches several elements fails here, so the search must find one post, and
      // the posts of the channel must be out of reach behind it.
      await check(page, page.getByRole("article"));
      // Close to the upper edge the click meets the post itself. Further down it could land on the
      // code or the table, which open screens of their own.
      await page.getByRole("article").click({ position: { x: 200, y: 5 } });
      await check(page, button(page, "Jump to recent messages"));
      await button(page, "Close").click();
      await button(page, "Cancel").click();

      // On the tablet the list of channels is in sight without this step.
      if (device === "phone") {
        await openDrawer(page);
      }
      await check(page, button(page, "Restoration"));
      await page.getByRole("textbox", { name: "Jump to..." }).fill("o");
      await check(page, page.getByRole("heading", { name: "MEMBERS" }));
      await button(page, "Cancel").click();
      await button(page, /^Accounts/).click();
      await check(page, button(page, "Tidewatch"));
    });

    test("what people do with a message can be done by everyone", async ({ page, server }) => {
      await server.controls.setConfig({ DefaultTheme: theme });
      // Written by the one who signs in, because the menu has to offer "Edit".
      await server.controls.postAs("maralindqvist", "provisions", "Six eggs");
      await signIn(page, "maralindqvist", "/boathouse/channels/provisions");
      const post = page.getByRole("article").last();
      // Opens the menu of the post by a right click and looks it over for faults before it picks
      // an entry.
      const choose = async (name: string) => {
        await post.click({ button: "right" });
        await check(page, page.getByRole("menu"));
        await page.getByRole("menuitem", { name }).click();
      };
      await choose("Add Reaction");
      await check(page, button(page, ":grinning:").first());
      await page.getByRole("textbox", { name: "Search" }).fill("bread");
      await check(page, button(page, ":bread:"));
      await button(page, ":bread:").click();
      // The count is part of the name, so this matches as long as one person has reacted.
      const reaction = post.getByRole("checkbox", { name: ":bread: 1" });
      await check(page, reaction);
      // A right click on the reaction brings up who has reacted, not the menu of the post around
      // it.
      await reaction.click({ button: "right" });
      await check(page, page.getByRole("tab", { name: ":bread: 1" }));
      await page.keyboard.press("Escape");
      await choose("Edit");
      await check(page, page.getByRole("textbox", { name: "Edit the post..." }));
    });
  });
}

test("a channel in which nobody has written yet can be used by everyone", async ({ page }) => {
  // Answers requests for posts of whatever channel with nothing, so the screen is empty even
  // though the server has messages. It must be set before the sign-in, which opens the first
  // channel.
  await page.route(/\/channels\/\w+\/posts/, (route) => route.fulfill({ json: { order: [], posts: {} } }));
  await signIn(page);
  await check(page, page.getByRole("heading", { name: "Beginning of Boat Shed" }));
});

test("what others write is read out, also by a device whose clock is fast", async ({ page, server }) => {
  // The device is 3,600,000 milliseconds, one hour, ahead. Measured by its own clock a message
  // that comes in now would look an hour old, and must be read out all the same.
  await page.clock.setSystemTime(Date.now() + 3_600_000);
  await signIn(page);
  await openChannel(page, "Provisions");
  await composer(page).fill("Six eggs");
  await button(page, "Send").click();
  // Her own message has to be there first, so that the one from Tomas is news that comes after it.
  await expect(page.getByRole("article").last()).toContainText("Six eggs");
  await server.controls.postAs("tomasokafor", "provisions", "**Eight**, please");
  // Attached is enough, since text for a screen reader need not be visible. The stars of the
  // markup are gone from what is spoken.
  await expect(page.getByRole("status").getByText("Tomas Okafor: Eight, please")).toBeAttached();
});

test("failures, answers and who is there are told as well as shown", async ({ page, server }) => {
  const spoken = (text: string) => page.getByRole("status").getByText(text, { exact: true });
  await signIn(page);
  await server.controls.failNext({ method: "POST", path: "/posts" }, { status: 400 });
  await composer(page).fill("Six eggs");
  await button(page, "Send").click();
  await expect(spoken("Unable to send your message")).toBeAttached();
  await openDrawer(page);
  // Whether she is there belongs to the name of the button, so it is told and not just shown by a
  // colour.
  await expect(page.getByRole("button", { name: "Hana Kubik Away" })).toBeVisible();
  await page.getByRole("textbox", { name: "Jump to..." }).fill("hana");
  await expect(spoken("Search Results: 1")).toBeAttached();
  await page.getByRole("textbox", { name: "Jump to..." }).fill("hannah");
  await expect(spoken("No Results")).toBeAttached();
  // An aborted request fails like a lost connection, without an answer from a server. The text
  // typed next differs from the last, so that a new search is sent into this failure.
  await page.route(/\/search$/, (route) => route.abort());
  await page.getByRole("textbox", { name: "Jump to..." }).fill("hannah k");
  await expect(page.getByRole("status").getByText("a problem with your internet connection")).toBeAttached();
});

test("what is chosen stands out where the system chooses the colours", async ({ page }) => {
  // The browser now replaces the page's own colours by those of the system.
  await page.emulateMedia({ forcedColors: "active" });
  await page.setViewportSize({ width: 1280, height: 800 });
  await signIn(page);
  // Lets the browser turn the system colour into the computed form that `toHaveCSS` compares with,
  // so no fixed value has to be known here. The head isn't drawn, so colouring it changes nothing
  // on screen.
  const highlight = await page.evaluate(() => {
    document.head.style.color = "Highlight";
    return getComputedStyle(document.head).color;
  });
  await expect(row(page, "Boat Shed")).toHaveCSS("background-color", highlight);
  await expect(row(page, "Provisions")).not.toHaveCSS("background-color", highlight);
  await composer(page).fill("@o");
  await composer(page).press("ArrowDown");
  await expect(page.getByRole("option", { selected: true })).toHaveCSS("background-color", highlight);

  await openSettings(page);
  await button(page, "Display").click();
  await button(page, "Clock display").click();
  // Forced colours take away a background colour but leave a background image, so a gradient still
  // shows which one is chosen.
  await expect(page.getByRole("radio", { checked: true })).toHaveCSS("background-image", /gradient/);
});

/** The key that leads nearer to an element: in its list an arrow, or else one that goes from stop to stop. */
function findKey(element: Element, onwards: string): string | undefined {
  // Runs inside the page, where nothing of this module is at hand: it may use its arguments and
  // what the browser offers.
  const { activeElement } = document;
  // Without a key the walk is over, either because the element has the focus or because nothing is
  // active to start from.
  if (!activeElement || activeElement === element) {
    return undefined;
  }
  // Arrows help only within a list that holds both the element and the focus. An element outside
  // of lists gives undefined here, which is not true either, and so leads to the key for stops.
  if (element.closest("[data-rows]")?.contains(activeElement) !== true) {
    return onwards;
  }
  // For something inside a post the row is the post, so that arrows first lead to the post and
  // then into it.
  const row = element.closest("[role=article]") ?? element;
  // With the focus at 300 pixels and the row at 450 the way is down; at the same height or less it
  // is up. Once the row holds the focus, the arrow to the right leads on to what is inside.
  const isBelow = row.getBoundingClientRect().top > activeElement.getBoundingClientRect().top;
  return row.contains(activeElement) ? "ArrowRight" : isBelow ? "ArrowDown" : "ArrowUp";
}

/** Goes on until this has the focus, as somebody does who sees where it is. */
async function moveTo(page: Page, target: Locator, onwards = "Tab"): Promise<void> {
  for (let presses = 0; ; presses += 1) {
    // Asked anew after each key, because a key can change the list as well as the focus.
    const key = await target.evaluate(findKey, onwards);
    if (!key) {
      return;
    }
    // This is what ends the loop for a target that can't be reached. It stands before the press,
    // so twenty keys are allowed and a twenty-first fails with the name of the target.
    expect(presses, `Keys on the way to ${target}`).toBeLessThan(20);
    await page.keyboard.press(key);
  }
}

test.describe("with a keyboard", () => {
  test.use({ hasTouch: false });

  test("a day in the chat needs nothing else", async ({ page, server }) => {
    const { keyboard } = page;
    // Without a key, undefined is handed on and `moveTo` falls back to Tab.
    const press = async (target: Locator, key?: string) => {
      await moveTo(page, target, key);
      await keyboard.press("Enter");
    };
    await page.goto("/");
    await moveTo(page, page.getByRole("textbox", { name: /Username/ }));
    await keyboard.type("maralindqvist");
    const password = page.getByRole("textbox", { name: "Password" });
    await moveTo(page, password);
    // A wrong password first: the alert must leave the focus in the field for the next try.
    await keyboard.type("harbor-lights");
    await keyboard.press("Enter");
    await expect(page.getByRole("alert")).toBeVisible();
    await expect(password).toBeFocused();
    // Selects what is there, so that the right password replaces the wrong one and isn't added to
    // it.
    await keyboard.press("ControlOrMeta+a");
    await keyboard.type(PASSWORD);
    await keyboard.press("Enter");

    const menu = button(page, /^My Channels/);
    await press(menu);
    const drawer = page.getByRole("dialog", { name: "My Channels" });
    // The focus goes along into the drawer; the keys that follow start from there.
    await expect(drawer).toBeFocused();
    await expect(menu).toBeHidden();
    await press(drawer.getByRole("button", { name: "Provisions" }));
    await expect(title(page, "Provisions")).toBeVisible();
    await expect(composer(page)).toBeFocused();
    await keyboard.type("Six eggs");
    await keyboard.press("Enter");
    const posts = page.getByRole("article");
    await expect(posts.last()).toContainText("Six eggs");
    await server.controls.postAs("tomasokafor", "provisions", "**Eight**, please");
    await expect(page.getByRole("status").getByText("Tomas Okafor: Eight, please")).toBeAttached();

    // The posts come before the composer in the order of stops, so the way to them is backwards.
    await press(posts.last(), "Shift+Tab");
    await expect(page.getByRole("dialog", { name: "Provisions Thread" })).toBeFocused();
    await keyboard.press("Escape");
    await expect(posts.last()).toBeFocused();

    // Tomas has answered since, so her own post is no longer the last and an arrow has to lead up
    // to it.
    await moveTo(page, posts.filter({ hasText: "Six eggs" }));
    await keyboard.press("Shift+F10");
    await press(page.getByRole("menuitem", { name: "Delete" }));
    await press(page.getByRole("alertdialog").getByRole("button", { name: "Delete" }));
    // The post that had the focus is gone. The list takes it over, or a reader would have to start
    // again from the top of the page.
    await expect(page.getByRole("log")).toBeFocused();

    await press(menu, "Shift+Tab");
    await press(drawer.getByRole("button", { name: /^Accounts/ }));
    await press(drawer.getByRole("button", { name: "Boathouse" }));
    await expect(menu).toBeFocused();

    const settings = button(page, "Settings");
    await press(settings);
    await press(button(page, "Edit Profile"));
    await expect(page.getByRole("dialog", { name: "Edit Profile" })).toBeFocused();
    await keyboard.press("Escape");
    await expect(settings).toBeFocused();
    await keyboard.press("Enter");
    await expect(page.getByRole("dialog", { name: "Settings" })).toBeFocused();
    await press(button(page, /^Online$/));
    // The menu starts at the present state. One arrow leads to the next, and the button that
    // opened the menu has the focus again under its new name.
    await expect(page.getByRole("menuitem", { name: "Online" })).toBeFocused();
    await keyboard.press("ArrowDown");
    await keyboard.press("Space");
    await expect(button(page, /^Away$/)).toBeFocused();
    await press(button(page, "Logout"));
    await expect(button(page, "Sign in")).toBeVisible();
  });

  test("a search leads back to where it began, and a look at its field begins none", async ({ page }) => {
    await page.setViewportSize({ width: 1440, height: 900 });
    await signIn(page);
    const { keyboard } = page;
    const accounts = button(page, /^Accounts/);
    const jump = page.getByRole("textbox", { name: "Jump to..." });
    // This search begins with a click and ends in the composer; the next one begins at the
    // accounts button and ends there.
    await jump.click();
    await keyboard.type("o");
    await button(page, "Clear").click();
    await keyboard.press("Escape");
    await expect(composer(page)).toBeFocused();

    await accounts.focus();
    await keyboard.press("Tab");
    await expect(jump).toBeFocused();
    // Reaching the field by Tab is only a look. The search, with its button to cancel, begins at
    // the first letter.
    await expect(button(page, "Cancel")).toBeHidden();
    await keyboard.type("o");
    await moveTo(page, button(page, "Cancel"));
    await keyboard.press("Enter");
    await expect(accounts).toBeFocused();

    await keyboard.press("Enter");
    await expect(button(page, "Tidewatch")).toBeVisible();
    await keyboard.press("Escape");
    await expect(accounts).toBeFocused();
  });

  test("a list of people is one stop, and each choice leads back to the search", async ({ page }) => {
    await page.setViewportSize({ width: 1440, height: 900 });
    await signIn(page);
    await button(page, "New Conversation").first().click();
    const person = (name: RegExp) => page.getByRole("checkbox", { name });
    await moveTo(page, person(/^Clara/));
    await page.keyboard.press("ArrowDown");
    await expect(person(/^Hana/)).toBeFocused();
    // After a choice the focus is back in the search field, ready for the next name.
    await page.keyboard.press("Space");
    await expect(page.getByRole("textbox", { name: "Search" })).toBeFocused();
    await moveTo(page, person(/^Ines/));
    // One Tab leaves the whole list. If each person were a stop, the next checkbox would have the
    // focus now.
    await page.keyboard.press("Tab");
    await expect(page.locator("[role=checkbox]:focus")).toHaveCount(0);
  });

  test("a morning at a desk takes few keys", async ({ page }) => {
    await page.setViewportSize({ width: 1440, height: 900 });
    await signIn(page, "maralindqvist", "/tidewatch/channels/general");
    const { keyboard } = page;
    let presses = 0;
    // Bound, because it is called without the keyboard in front of it later on.
    const typeKey = keyboard.press.bind(keyboard);
    // `moveTo` presses through the same keyboard, so its keys are counted too. Text goes through
    // `type` and is not.
    keyboard.press = (key) => {
      presses += 1;
      return typeKey(key);
    };
    const press = async (target: Locator, onwards?: string) => {
      await moveTo(page, target, onwards);
      await keyboard.press("Enter");
    };
    const choose = async (option: string) => {
      await keyboard.press("Shift+F10");
      const item = page.getByRole("menuitem", { name: option, exact: true });
      // Until the menu has the focus, an arrow would still go to the post beneath it.
      await expect(page.getByRole("menuitem").first()).toBeFocused();
      await press(item, "ArrowDown");
    };
    const leave = async (screen: string) => {
      await keyboard.press("Escape");
      // Waits until the screen is gone, so that the next Escape meets the one below.
      await expect(page.getByRole("dialog", { name: screen })).toBeHidden();
    };
    const posts = page.getByRole("article");
    await expect(composer(page)).toBeFocused();

    await press(row(page, /^Jonas Hallberg, Yuki/), "Shift+Tab");
    await expect(composer(page, /^Write to Jonas/)).toBeFocused();
    await moveTo(page, posts.last(), "Shift+Tab");
    await choose("Reply");
    await expect(composer(page, "Add a comment...")).toBeFocused();
    await keyboard.type("I'll be there");
    await keyboard.press("Enter");
    await expect(posts.last()).toContainText("I'll be there");
    await leave("Thread");

    await moveTo(page, posts.last());
    await choose("Edit");
    await expect(page.getByRole("textbox", { name: "Edit the post..." })).toBeFocused();
    await keyboard.type(" at eight");
    // "Save" comes before the text field in the order of stops.
    await press(button(page, "Save"), "Shift+Tab");
    await expect(posts.last()).toContainText("at eight");
    await choose("Add Reaction");
    await press(button(page, ":grinning:").first());
    await expect(posts.last().getByRole("checkbox", { name: ":grinning: 1" })).toBeVisible();

    await press(button(page, "Search"), "Shift+Tab");
    await expect(page.getByRole("textbox", { name: "Search" })).toBeFocused();
    await keyboard.type("morning");
    await keyboard.press("Enter");
    await press(page.getByRole("button", { name: /harbour_morning/ }));
    await expect(page.getByRole("dialog", { name: "harbour_morning.png" })).toBeVisible();
    await leave("harbour_morning.png");
    await leave("Search");

    await press(button(page, "Settings"));
    await press(page.getByRole("dialog", { name: "Settings" }).getByRole("button", { name: "Settings" }));
    await press(button(page, "Display"));
    await press(button(page, "Theme"));
    await moveTo(page, page.getByRole("radio", { checked: true }));
    await keyboard.press("ArrowRight");
    await keyboard.press("Space");
    // The arrow alone doesn't choose. Had Space done nothing, the checked theme would still be the
    // former one, without the focus.
    await expect(page.getByRole("radio", { checked: true })).toBeFocused();
    await leave("Theme");
    await leave("Display");
    await leave("Settings");

    await press(button(page, "Settings"));
    await press(button(page, "Logout"));
    await expect(button(page, "Sign in")).toBeVisible();
    // Counts the whole morning from the first key on, so a few more stops on the way to something
    // used often can break it.
    expect(presses).toBeLessThan(95);
  });
});
