/*
 * Checks the suggestions that open while somebody writes a message, a comment or a search. Small
 * locators find the list, an option by its exact text, and the selected option; the tests type,
 * choose and compare the text that results. The first group taps, and the group with a keyboard
 * switches touch off, since there Enter either chooses or sends. Several tests hold back or block
 * the server's answers, to tell what the page knows by itself from what arrives later.
 */
import type { Page } from "@playwright/test";
import { choose, composer, expect, findFaults, holdBack, settle, signIn, test } from "./fixtures";

const list = (page: Page) => page.getByRole("listbox", { name: "Suggestions" });
/**
 * Filtered by an element with exactly this text instead of by the option's whole name, so an
 * option may show more beside it.
 */
const option = (page: Page, name: string) =>
  list(page)
    .getByRole("option")
    .filter({ has: page.getByText(name, { exact: true }) });
const selected = (page: Page) => list(page).getByRole("option", { selected: true });

/** The first suggestion in the frame that shows the next character. */
const readNextFrame = (page: Page) =>
  page.evaluateHandle(() => {
    // Listens for a single input event and reads the first option in the animation frame that
    // follows. It has to be set up before the key is pressed. With no option there, the text is
    // undefined and the comparison fails.
    const text = new Promise<string | null | undefined>((resolve) =>
      addEventListener(
        "input",
        () => requestAnimationFrame(() => resolve(document.querySelector("[role=option]")?.textContent)),
        { once: true },
      ),
    );
    // The promise is wrapped in an object on purpose. A bare one would be awaited by
    // evaluateHandle itself, which would then wait for a key that is pressed only after it
    // returns.
    return { text };
  });

test("each sign opens its list in the frame that shows the sign", async ({ page }) => {
  // Both waits begin before the sign-in, because the app may ask for people and commands as soon
  // as it starts.
  const answers = ["users", "commands"].map((path) => page.waitForResponse(`**/${path}/autocomplete?*`));
  await signIn(page);
  await Promise.all(answers);
  // Whatever the server could add now comes too late.
  await page.route(/autocomplete/, () => {});
  // A string has to be contained in the option's text, while the pattern for "/" also fixes its
  // start.
  const first = { "@": "Clara Monnet", "~": "Boat Shed (~general)", ":": ":+1:", "/": /^\/away/ };
  for (const [sign, name] of Object.entries(first)) {
    const frame = await readNextFrame(page);
    await composer(page).press(sign);
    expect(await frame.evaluate(({ text }) => text)).toMatch(name);
    expect(await findFaults(page)).toEqual([]);
    // Empties the field again, so that the next sign is typed at the start of a text, where "/"
    // can begin a command.
    await composer(page).press("Backspace");
    await expect(list(page)).toBeHidden();
  }
});

test("a late answer for another name changes nothing about the suggestions", async ({ page }) => {
  await signIn(page);
  // The word boundary keeps the pattern to "ott" itself; a request for "otto" would not be held.
  const request = /users\/autocomplete.*name=ott\b/;
  const answer = await holdBack(page, request);
  const isAsked = page.waitForRequest(request);
  await composer(page).pressSequentially("@ott");
  await isAsked;
  await composer(page).fill("@yuk");
  await expect(list(page).getByRole("option")).toHaveText(["Yuki Morikawa"]);
  // Waiting starts before the release, or the answer could slip through unseen. The same single
  // name is then expected after it as before.
  const late = page.waitForResponse(request);
  answer();
  await late;
  await expect(list(page).getByRole("option")).toHaveText(["Yuki Morikawa"]);
});

test("a tap chooses, and the text can be written on", async ({ page }) => {
  await signIn(page);
  const field = composer(page);
  await field.tap();
  // Each line break is typed as Enter, which with touch makes a new line instead of sending. The
  // field grows to four lines, and the list must still find room above it.
  await page.keyboard.type("One\nTwo\nThree\n@o");
  await expect(page.getByRole("status").getByText("Suggestions: 6")).toBeAttached();
  const { y = 0, height = 0 } = (await list(page).boundingBox()) ?? {};
  // The lower edge of the list may touch the field but not cover it: a list at 300 with a height
  // of 200 needs a field that starts at 500 or below.
  expect(y + height).toBeLessThanOrEqual((await field.boundingBox())?.y ?? 0);
  await option(page, "Otto Wexler").tap();
  await page.keyboard.type("comes.");
  await expect(field).toHaveValue("One\nTwo\nThree\n@OttoWexler comes.");
});

test("who has no other name is mentioned by the one that they sign in with", async ({ page, server }) => {
  // With both names empty there is nothing to build a mention from, and the name for signing in
  // takes their place.
  await server.controls.overwrite("user", "hanakubik", { first_name: "", last_name: "" });
  await signIn(page);
  await composer(page).pressSequentially("@han");
  await option(page, "hanakubik").tap();
  await expect(composer(page)).toHaveValue("@hanakubik ");
});

test("a mention by first and last name leads to the person, whatever they sign in with", async ({
  page,
  server,
}) => {
  await server.controls.overwrite("user", "hanakubik", { first_name: "Håna", last_name: "van Škoda" });
  await signIn(page);
  await composer(page).pressSequentially("@han");
  await option(page, "Håna van Škoda").tap();
  await expect(composer(page)).toHaveValue("@HånavanŠkoda ");
  await page.getByRole("button", { name: "Send" }).tap();
  await page.getByRole("link", { name: "@Håna van Škoda" }).tap();
  await expect(page.getByRole("heading", { name: "Profile" })).toBeVisible();
  await expect(page.getByText("hanakubik", { exact: true })).toBeVisible();
});

test("a comment gets the same suggestions, with the text in sight", async ({ page, server }) => {
  await server.controls.postAs("maralindqvist", "provisions", "Six eggs for");
  await signIn(page, "maralindqvist", "/boathouse/channels/provisions");
  const comment = page.getByRole("textbox", { name: "Add a comment..." });
  // Used for both sizes of the field. The locators look the elements up anew each time, so the
  // second call measures the field as it is after the change.
  const mention = async () => {
    await comment.pressSequentially(" @yuk");
    await expect(option(page, "Yuki Morikawa")).toBeInViewport({ ratio: 1 });
    const [text, suggestions] = [await comment.boundingBox(), await list(page).boundingBox()];
    // The list has to end where the text begins or higher. With the text at 400 and the list at
    // 250, the list may be at most 150 high.
    expect((text?.y ?? 0) - (suggestions?.y ?? 0)).toBeGreaterThanOrEqual(suggestions?.height ?? 0);
    await option(page, "Yuki Morikawa").tap();
  };
  await choose(page, "Six eggs for", "Reply");
  await mention();
  await expect(comment).toHaveValue(" @YukiMorikawa ");
  await page.setViewportSize({ width: 320, height: 568 });
  await page.getByRole("button", { name: "Large text field" }).tap();
  await mention();
});

test("a search can be told from whom, where and when without typing it", async ({ page }) => {
  await signIn(page);
  await page.getByRole("button", { name: "Search" }).tap();
  const field = page.getByRole("textbox", { name: "Search" });
  await field.pressSequentially("from:");
  await option(page, "Otto Wexler").tap();
  // Goes on typing without a click, which works only if the choice left the focus in the field and
  // a blank behind the name.
  await page.keyboard.type("in:Res");
  await option(page, "Restoration (~restoration)").tap();
  await page.keyboard.type("BEFORE:");
  await page.getByRole("button", { name: "Previous month" }).tap();
  // By the clock of the browser, which stands in another time zone.
  const { month, date } = await page.evaluate(() => {
    const today = new Date();
    // Date.UTC carries a month below zero into the year before: in January 2024 it is given month
    // -1 and yields 1 December 2023. Formatting in UTC as well keeps the day from slipping to a
    // neighbour.
    const last = new Date(Date.UTC(today.getFullYear(), today.getMonth() - 1, 1));
    return {
      month: last.toLocaleDateString("en", { month: "long", year: "numeric", timeZone: "UTC" }),
      date: last.toISOString().slice(0, 10),
    };
  });
  await expect(page.getByText(month, { exact: true })).toBeVisible();
  // The weekday is left open, as it depends on the month: "Friday 1 December 2023" fits.
  await page.getByRole("button", { name: new RegExp(`^\\w+day 1 ${month}$`) }).tap();
  await expect(field).toHaveValue(`from: OttoWexler in: restoration BEFORE: ${date} `);
});

test.describe("with a keyboard", () => {
  test.use({ hasTouch: false });

  test("people are mentioned without leaving the text", async ({ page }) => {
    await signIn(page);
    const field = composer(page);
    await field.pressSequentially("Ask @");
    await expect(selected(page)).toHaveText("Clara Monnet");
    // Up from the first suggestion goes round to the last one, which also has to be scrolled into
    // sight. The first step down returns to Clara Monnet, the second reaches Hana Kubik.
    await field.press("ArrowUp");
    await expect(selected(page)).toHaveText(/@here/);
    await expect(selected(page)).toBeInViewport({ ratio: 1 });
    await field.press("ArrowDown");
    await field.press("ArrowDown");
    await expect(selected(page)).toHaveText("Hana Kubik");
    // The focus stays in the text, so this attribute is what tells assistive technology which
    // option is selected.
    await expect(field).toHaveAttribute(
      "aria-activedescendant",
      `${await selected(page).getAttribute("id")}`,
    );
    await field.press("Tab");
    await expect(field).toHaveValue("Ask @HanaKubik ");
    await field.pressSequentially("or @ott");
    await field.press("Enter");
    await expect(field).toHaveValue("Ask @HanaKubik or @OttoWexler ");
    // A choice can be undone in one step, back to the letters that were typed.
    await field.press("ControlOrMeta+z");
    await expect(field).toHaveValue("Ask @HanaKubik or @ott");
    // Held so long that it repeats itself.
    await page.keyboard.down("Enter");
    // A second press without a release in between counts as a repeat. The first one chooses; the
    // repeated one must not send the message.
    await page.keyboard.down("Enter");
    await page.keyboard.up("Enter");
    await expect(field).toHaveValue("Ask @HanaKubik or @OttoWexler ");
    await field.pressSequentially("or @to");
    await field.press("Escape");
    await field.pressSequentially("m");
    await expect(list(page)).toBeHidden();
    await field.press("Enter");
    await expect(
      page.getByRole("article").getByText("Ask @Hana Kubik or @Otto Wexler or @tom"),
    ).toBeVisible();
  });

  test("Enter sends what is meant as it stands", async ({ page }) => {
    await signIn(page);
    const field = composer(page);
    // Each text opens a list, yet Enter has to send it and not choose. An empty field afterwards
    // is the proof, since a choice would have left its text there.
    for (const text of [
      "The list :",
      "Fine :-p",
      "Costs ~",
      "To @here",
      "Ask @yukimorikawa",
      "At :30",
      "/away",
    ]) {
      await field.pressSequentially(text);
      await expect(list(page)).toBeVisible();
      await field.press("Enter");
      await expect(field).toHaveValue("");
    }
    await expect(page.getByRole("article").getByText("You are now away.")).toBeVisible();

    const release = await holdBack(page, /search_autocomplete/);
    const asked = page.waitForRequest(/search_autocomplete/);
    await field.pressSequentially("~5 euros");
    await asked;
    // The answer is still held here, so this shows that no list opens on a mere "~5 euros" while
    // the server is being asked.
    await settle(page);
    await expect(list(page)).toBeHidden();
    release();
  });

  test("channels, emoji and commands are written by their names", async ({ page }) => {
    await signIn(page);
    const field = composer(page);
    await field.pressSequentially("/po");
    // The server may still be telling its commands.
    await expect(list(page)).toBeVisible();
    await field.press("Enter");
    await expect(field).toHaveValue("/poll ");
    await field.fill("");
    await field.pressSequentially("At ~Boat S");
    // The channel is found by its title but written by the name in its address: "~Boat S" turns
    // into "~general".
    await field.press("Enter");
    // A channel's name may hold blanks, and so the rest of the line looks like one.
    await field.pressSequentially("tomorrow :bread");
    // One group means that just the emoji are offered, and not channels for "general tomorrow
    // :bread" as well.
    await expect(list(page).getByRole("group")).toHaveCount(1);
    await field.press("Enter");
    await expect(field).toHaveValue("At ~general tomorrow :bread: ");
  });

  test("a day is chosen with the arrows, and Escape leaves the search as it is", async ({ page }) => {
    await signIn(page);
    await page.getByRole("button", { name: "Search" }).click();
    const field = page.getByRole("textbox", { name: "Search" });
    await expect(field).toBeFocused();
    await field.pressSequentially("boat before:");
    await field.press("ArrowDown");
    // Starting from today, four steps up go back 28 days and one to the right comes forward a day,
    // which makes the 27 days subtracted below. On 10 March 2024 that is 12 February.
    for (const key of ["ArrowUp", "ArrowUp", "ArrowUp", "ArrowUp", "ArrowRight", "Enter"]) {
      await page.keyboard.press(key);
    }
    const date = await page.evaluate(() => {
      const day = new Date();
      // A day below one is carried into the month before by Date.UTC, so the start of a month
      // needs no case of its own.
      return new Date(Date.UTC(day.getFullYear(), day.getMonth(), day.getDate() - 27)).toISOString();
    });
    await expect(field).toHaveValue(`boat before: ${date.slice(0, 10)} `);
    await page.keyboard.type("after:");
    await page.keyboard.press("ArrowDown");
    // Escape is pressed with the focus in the calendar; it has to close that and hand the focus
    // back to the field.
    await page.keyboard.press("Escape");
    await expect(page.getByRole("button", { name: "Previous month" })).toBeHidden();
    await expect(field).toBeFocused();
  });

  test("an emoji after a plus is a reaction to the latest post, and costs no other text", async ({
    page,
  }) => {
    await signIn(page);
    await composer(page).fill("I have the key.");
    // The cursor goes to the start, so that the reaction is typed in front of text that is already
    // there. Choosing takes away "+:lighth" and leaves the rest unsent.
    await composer(page).press("Home");
    await composer(page).pressSequentially("+:lighth");
    await expect(selected(page)).toHaveText(":lighthouse:");
    await composer(page).press("Enter");
    await expect(composer(page)).toHaveValue("I have the key.");
    await expect(
      page
        .getByRole("article")
        .last()
        .getByRole("checkbox", { name: /:lighthouse:/ }),
    ).toBeChecked();
  });
});
