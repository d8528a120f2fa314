/*
 * Browser tests of what integrations can put before a user: dialogs opened by a command, and menus
 * and buttons within a message. The steps go through the page as a user would, while the server's
 * controls make chosen requests fail and tell which requests arrived, and with what body. So each
 * story is checked at both ends, by what the page shows and by what was sent. The last test feeds
 * the page malformed data through faked answers and a pushed event, to see that the usable part
 * still works.
 */
import type { Page } from "@playwright/test";
import { expect, findFaults, readStorage, signIn, test, title } from "./fixtures";

/**
 * The exact match keeps `Ask` from also finding a button with a longer name that contains it. It
 * has no effect on a regular expression, which is why those are anchored where it matters.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole("button", { name, exact: true });
const field = (page: Page, name: string) => page.getByRole("textbox", { name, exact: true });

/**
 * One description serves both to make the next submission fail and to list the submissions that
 * were made.
 */
const SUBMIT = { method: "POST", path: "/actions/dialogs/submit" } as const;

test("a command opens a dialog that says what is wrong and keeps what was typed until it is accepted", async ({
  page,
  server: { controls },
}) => {
  await signIn(page, "maralindqvist", "/boathouse/channels/provisions");
  // Used twice, once for a dialog that is sent and once for one that is closed. It needs the
  // Provisions channel on screen, as it looks for that channel's composer.
  const ask = async () => {
    await field(page, "Write to Provisions").fill("/berth Petrel");
    await button(page, "Send").click();
    await expect(title(page, "Ask for a berth")).toBeVisible();
  };
  await ask();
  await expect(field(page, "Boat")).toHaveValue("Petrel");

  const length = field(page, "Length in metres");
  // Typed key by key, so that the field can refuse the `x` alone: `9x9` leaves `99`. That number
  // also serves further down as a length that is too great.
  await length.pressSequentially("9x9");
  await expect(length).toHaveValue("99");
  await field(page, "The skipper's e-mail address").fill("skipper");
  await button(page, "Ask").click();
  await expect(field(page, "The skipper's e-mail address")).toHaveAccessibleDescription(/valid email/);
  await expect(button(page, /^Arrives/)).toHaveAccessibleDescription("This field is required.");
  // Both faults are found within the page: a bad address and a missing arrival are shown after one
  // press, and no request has gone out.
  expect(await controls.requests(SUBMIT)).toEqual([]);
  expect(await findFaults(page)).toEqual([]);

  await field(page, "The skipper's e-mail address").fill("skipper@petrel.test");
  await button(page, /^Arrives/).click();
  // The search ignores case: `TO` is found in `Tonight` but nowhere in `With the next high water`.
  await field(page, "Search").fill("TO");
  await expect(button(page, "With the next high water")).toBeHidden();
  await button(page, "Tonight").click();
  await button(page, /^Who takes the lines/).click();
  await field(page, "Search").fill("hana");
  await button(page, /^Hana Kubik/).click();

  // Two kinds of refusal follow each other. The first submission fails as a whole and brings an
  // alert; the second gets through and is answered with a fault of one field, since 99 lies
  // outside 1 to 24.
  await controls.failNext(SUBMIT, { status: 500, message: "The harbour office is closed." });
  await button(page, "Ask").click();
  await expect(page.getByRole("alertdialog")).toContainText("The harbour office is closed.");
  await button(page, "OK").click();
  await button(page, "Ask").click();
  await expect(length).toHaveAccessibleDescription(/boats of 1 to 24 metres/);
  // The choice made before both refusals is still there.
  await expect(button(page, "Arrives: Tonight")).toBeVisible();
  await length.fill("11");
  await field(page, "Boat").fill("Curlew");
  // Forty lines make the resulting message long enough to be cut short, which the check for `Show
  // more` below depends on.
  await field(page, "Anything else?").fill("Woof!\n".repeat(40));
  await button(page, "Ask").click();
  await expect(title(page, "Ask for a berth")).toBeHidden();
  const getLastAnswer = async () => (await controls.requests(SUBMIT)).at(-1)?.body;
  // The length was typed as text but goes out as the number 11, a field left empty goes out as
  // null, and the person chosen goes out as an id of 26 characters, not as a name.
  expect(await getLastAnswer()).toMatchObject({
    submission: {
      boat: "Curlew",
      length: 11,
      arrival: "Tonight",
      telephone: null,
      helper: expect.stringMatching(/^\w{26}$/),
    },
  });

  const request = page.getByRole("article").filter({ hasText: "Curlew" });
  const showMore = request.getByRole("button", { name: "Show more" });
  await expect(showMore).toBeVisible();
  await request.getByRole("button", { name: /^Confirm/ }).click();
  await expect(request).toContainText("is yours");
  // The confirmation replaces the long text by a short one, so there is nothing left to unfold.
  await expect(showMore).toBeHidden();

  await ask();
  await button(page, "Close").click();
  // Closing the dialog is reported to the server as well. Nothing on the page tells when that
  // request has arrived, hence the poll.
  await expect.poll(getLastAnswer).toMatchObject({ callback_id: "berth", cancelled: true });
});

test("people answer an integration with the menus and buttons in its message", async ({
  page,
  server: { controls },
}) => {
  await signIn(page, "maralindqvist", "/tidewatch/channels/visitors");
  const request = page.getByRole("article").filter({ hasText: "Petrel" }).filter({ hasText: "Skipper" });
  const action = { path: "/posts/*/actions/*" };
  // Just the next action fails, so the first choice brings the alert and the second goes through.
  await controls.failNext(action, { message: "It has gone for a walk." });
  await request.getByRole("button", { name: "Berth 5, up to 12 m" }).click();
  await button(page, "Berth 7, up to 16 m").click();
  await expect(page.getByRole("alertdialog", { name: "Choose a berth" })).toContainText("gone for a walk");
  await button(page, "OK").click();
  // The menu is named after what was chosen last, and it keeps that name although the request
  // failed.
  await request.getByRole("button", { name: "Berth 7, up to 16 m" }).click();
  await button(page, "Berth 11, up to 24 m").click();
  const menu = request.getByRole("button", { name: "Berth 11, up to 24 m" });
  await expect(menu).toBeVisible();
  // As the one that was chosen, not as one of several.
  await expect.poll(() => readStorage(page)).toMatch(/:\{[\\"]+text[\\":]+Berth 11, up to 24 m/);
  // The reload waits for the choice to be in storage; done earlier, it could lose what the next
  // line looks for.
  await page.reload();
  await expect(menu).toBeVisible();
  expect(await findFaults(page)).toEqual([]);

  // A double click must count as one press: the list of requests below has a single `refuse`.
  await request.getByRole("button", { name: "Refuse" }).dblclick();
  await field(page, "Reason").fill("The berth has gone for a walk.");
  await button(page, "Refuse").click();
  await expect(request).toContainText(
    "There is no room, says @Mara Lindqvist. The berth has gone for a walk.",
  );
  await expect(request.getByRole("button", { name: "Refuse" })).toBeHidden();
  const pressed = await controls.requests(action);
  // The last part of the path is the action's name, so `/posts/…/actions/berth` gives `berth`. The
  // failed choice of Berth 7 is listed too, as it did reach the server.
  expect(pressed.map(({ path, body }) => [path.split("/").at(-1), body])).toEqual([
    ["berth", { selected_option: "Berth 7" }],
    ["berth", { selected_option: "Berth 11" }],
    ["refuse", { selected_option: "" }],
  ]);
});

test("a dialog that comes late waits for whoever has gone on writing, and may have any shape", async ({
  page,
  server: { controls },
}) => {
  // Entries that are no elements at all stand beside two that are usable in part: a menu with one
  // complete option, and a text field whose default is a number.
  const elements = [
    null,
    7,
    {},
    {
      type: "select",
      name: "boat",
      display_name: { a: 1 },
      options: [null, "Petrel", {}, { text: "Curlew", value: 8 }],
    },
    { type: "text", name: "length", display_name: "Length", default: 9, help_text: [], max_length: "many" },
  ];
  const dialog = JSON.stringify({ trigger_id: "late", dialog: { title: "Ask for a berth", elements } });
  await signIn(page, "maralindqvist", "/boathouse/channels/provisions");
  // The command is answered here without reaching the server, so no dialog follows until the test
  // pushes one with the same `trigger_id`.
  await page.route("**/commands/execute", (route) => route.fulfill({ json: { trigger_id: "late" } }));
  const writing = field(page, "Write to Provisions");
  await writing.fill("/berth");
  await button(page, "Send").click();
  // Writing goes on before the dialog arrives. One that opened by itself would now take the keys
  // away, so it is merely offered in the status.
  await writing.pressSequentially("Who ");
  await controls.pushEvent({ event: "open_dialog", data: { dialog } }, ["maralindqvist"]);
  const offer = page.getByRole("status").getByRole("button", { name: "Ask for a berth" });
  await expect(offer).toBeVisible();
  // A trial click checks that the button could be pressed, without pressing it: nothing lies over
  // the page.
  await button(page, "Search").click({ trial: true });
  // These keys go to whatever has the focus, so the whole sentence in the composer shows that the
  // offer didn't move it.
  await page.keyboard.type("sails?");
  await expect(writing).toHaveValue("Who sails?");

  await offer.click();
  await expect(field(page, "Length")).toHaveValue("9");
  await button(page, /^Select an option/).click();
  await button(page, "Curlew").click();
  // The errors are as odd as the elements: an object for one field and a number for the other. The
  // number is shown as text.
  await page.route("**/dialogs/submit", (route) =>
    route.fulfill({ json: { errors: { length: {}, boat: 5 } } }),
  );
  await button(page, "Submit").click();
  await expect(button(page, /Curlew/)).toHaveAccessibleDescription("5");
});
