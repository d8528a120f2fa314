/*
 * Follows messages from the server to what a reader sees and can do with them: formatting, links,
 * selecting, copying, changes and pictures. Most tests have another user post something through
 * the server's controls, sign in, open the channel and work on the last article there. Cards and
 * menus opened from a post are closed again before the test goes on, because they lie over the
 * channel and repeat some of its content.
 */
import type { Locator, Page } from "@playwright/test";
import type { ControlClient } from "../server/control_client";
import { TestClient } from "../server/test_client";
import { expect, goBack, hold, openChannel, PASSWORD, settle, signIn, test } from "./fixtures";

/** Signs in and goes to a channel in which somebody has just written this. */
async function read(page: Page, controls: ControlClient, message: string) {
  const { id } = await controls.postAs("tomasokafor", "provisions", message);
  await signIn(page);
  await openChannel(page, "Provisions");
  // The locator is looked up anew at each use, so once another post arrives it means that one.
  // Only the first five characters are awaited, as later ones may be markup that is shown
  // differently.
  const post = page.getByRole("article").last();
  await expect(post).toContainText(message.slice(0, 5));
  return { id, post };
}

const back = (page: Page) => page.getByRole("button", { name: "Back" }).click();

/**
 * The list begins at 9, so its second number has two digits. The code has five lines, one more
 * than the post shows.
 */
const MESSAGE = `Bread for @clara, **rye** of course :bread:

9. flour
10. salt

\`\`\`ts
const loaves = 4;
bake(loaves);
cool(loaves);
cut(loaves);
share(loaves);
\`\`\`

| Flour | Kilos |
|:------|------:|
| rye   |     3 |
| loaf  | ![a loaf](/demo/boatshed.png) |
`;

test("a message with a mention, a list, code and a table opens each of them", async ({ page, server }) => {
  // The full stop right after the username isn't part of it: the name is still found and the stop
  // stays behind it as text.
  const { post } = await read(page, server.controls, MESSAGE.replace("@clara", "@claramonnet."));
  await expect(post).toContainText("Bread for @Clara Monnet., rye of course");
  await expect(post.getByRole("img", { name: ":bread:" })).toBeVisible();
  await expect(post).toContainText("10.salt");

  await post.getByRole("link", { name: "@Clara Monnet" }).press("Enter");
  await expect(page.getByRole("heading", { name: "Profile" })).toBeVisible();
  await back(page);

  await expect(post).toContainText("+1 more line");
  await post.getByRole("button", { name: /bake/ }).click();
  await expect(page.getByRole("heading", { name: "TypeScript Code" })).toBeVisible();
  await expect(page.getByText("share(loaves);")).toBeVisible();
  const selected = () => page.evaluate(() => String(getSelection()));
  // Selecting everything while the card is open must take in only the card, so the selection
  // begins with its title and not with the channel behind it.
  await page.keyboard.press("ControlOrMeta+a");
  expect(await selected()).toMatch(/^TypeScript Code\s+const loaves/);
  await back(page);
  // Closing the card must not leave its selection behind.
  expect(await selected()).toBe("");

  await post.getByRole("group", { name: "Table" }).click();
  await expect(page.getByRole("heading", { name: "Table" })).toBeVisible();
  await expect(page.getByText("rye", { exact: true }).last()).toBeVisible();
  // The table stands both in the post and on the card. The card comes later in the document, so
  // the last link is the one on it.
  await page.getByRole("link", { name: "a loaf" }).last().click();
  await expect(page.getByRole("img", { name: "boatshed.png" })).toBeVisible();
});

test("a message written to do harm is only text", async ({ page, server }) => {
  const message =
    'Look <img src=x onerror="document.title=1"> [here](javascript:document.title=2) \u202eexe.gpj';
  const { post } = await read(page, server.controls, message);
  await expect(post).toContainText(message.replace("\u202e", ""));
  await expect(post.getByRole("link", { name: "here" })).toHaveCount(0);
  // Entities are decoded once and stay text, so &lt; shows as < and makes no element. An HTML
  // parser would read the beginning of &section; as the sign for a section, but here it has to
  // stay as written.
  await server.controls.postAs(
    "tomasokafor",
    "provisions",
    "Caf&eacute; &lt;img src=x onerror=document.title=3&gt; &section;",
  );
  await expect(page.getByRole("article").last()).toContainText(
    "Café <img src=x onerror=document.title=3> &section;",
  );
  await expect(page).toHaveTitle(/Velmora$/);
});

test("a long message is cut, and shown whole on a card that the back key closes", async ({
  page,
  server,
}) => {
  const lines = Array.from({ length: 80 }, (_, place) => `Item ${place + 1}`);
  const { post } = await read(page, server.controls, lines.join("\n"));
  await post.getByRole("button", { name: "Show more" }).click();
  const title = page.getByRole("heading", { name: "Provisions - Post" });
  await expect(title).toBeVisible();
  const text = page.getByText("Item 80").last();
  await text.scrollIntoViewIfNeeded();
  await expect(text).toBeInViewport();
  await goBack(page);
  await expect(title).toBeHidden();
  // The exact name matters, since the title of the card begins with the same word.
  await expect(page.getByRole("heading", { name: "Provisions", exact: true })).toBeVisible();
});

test("links into the chat stay in the app, and others open beside it", async ({ page, server }) => {
  const outside = `${server.url}/demo/error-messages`;
  const inside = `${server.url}/boathouse/channels/restoration`;
  const { post } = await read(page, server.controls, `Links: [errors](${outside}) [planks](${inside})`);
  const opened = page.waitForEvent("popup");
  await post.getByRole("link", { name: "errors" }).click();
  const other = await opened;
  expect(other.url()).toBe(outside);
  // The new page must have no hold on the app's window and must not learn from which address it
  // was opened.
  expect(await other.evaluate(() => [window.opener, document.referrer])).toEqual([null, ""]);

  await post.getByRole("link", { name: "planks" }).click();
  await expect(page.getByRole("heading", { name: "Restoration", exact: true })).toBeVisible();
});

test("a message is selected with the mouse from its author's name on, and only a click mentions them", async ({
  page,
  server,
}) => {
  const { post } = await read(page, server.controls, "Who has the ladder?");
  const author = post.getByRole("link", { name: "Tomas Okafor" });
  // The box is measured only once the page rests, since the mouse goes to fixed points worked out
  // from it.
  await settle(page);
  const { x = 0, y = 0 } = (await author.boundingBox()) ?? {};
  await page.mouse.move(x + 2, y + 10);
  await page.mouse.down();
  // The drag starts inside the name and ends lower down in the message. The steps give the page
  // moves in between, as a hand would.
  await page.mouse.move(x + 90, y + 30, { steps: 5 });
  await page.mouse.up();
  expect(await page.evaluate(() => String(getSelection()))).toContain("Who has");
  // Letting go after a drag must neither open the profile nor write a mention. The double click
  // further down does write one, and only one.
  await expect(page.getByRole("button", { name: "Back" })).toHaveCount(0);
  const draft = page.getByRole("textbox", { name: "Write to Provisions" });
  await expect(draft).toHaveValue("");
  await author.dblclick();
  await expect(draft).toHaveValue("@tomasokafor ");
});

/** Copies the address of the link in a message with a finger that rests on it. */
async function copyAddress(page: Page, post: Locator): Promise<void> {
  const copy = page.getByRole("button", { name: "Copy URL" });
  await hold(page, post.getByRole("link").last(), copy);
  await copy.tap();
  // The menu has to be gone before the next use, or a second call could find the old button.
  await expect(copy).toBeHidden();
}

test("the address of a link is copied by a finger that rests on it", async ({ page, context, server }) => {
  await context.grantPermissions(["clipboard-read", "clipboard-write"]);
  const { post } = await read(page, server.controls, "The tides: https://tides.invalid/today");
  await copyAddress(page, post);
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe("https://tides.invalid/today");
});

test("without https an address is copied, too, or else the user hears that it isn't", async ({
  page,
  server,
}) => {
  // Browsers offer navigator.clipboard only to secure pages, so taking it away before the page
  // loads stands for a page served without https.
  await page.addInitScript(() => Object.defineProperty(navigator, "clipboard", { value: undefined }));
  const { post } = await read(page, server.controls, "The tides: https://tides.invalid/today");
  await copyAddress(page, post);
  const composer = page.getByRole("textbox", { name: /^Write/ });
  // The clipboard can't be read by script here, so what was copied is seen by pasting it.
  await composer.press("ControlOrMeta+v");
  await expect(composer).toHaveValue("https://tides.invalid/today");

  await page.evaluate(() => {
    // By returning false execCommand says that nothing was copied. With the clipboard gone too, no
    // way is left, and the user must be told.
    document.execCommand = () => false;
  });
  await copyAddress(page, post);
  await expect(page.getByRole("status").getByText("The text couldn't be copied.")).toBeVisible();
});

test("a channel in which nobody has written yet says how it began", async ({ page }) => {
  const nothing = { order: [], posts: {} };
  // The route is set before signing in, so the first channel is already empty when it loads.
  await page.route(/\/channels\/\w+\/posts/, (route) => route.fulfill({ json: nothing }));
  await signIn(page);
  await expect(page.getByRole("log")).toContainText("Beginning of Boat Shed");
});

test("what its author changes or takes back changes for those who read it", async ({ page, server }) => {
  const { id, post } = await read(page, server.controls, "The tide comes at seven");
  // The author works through a client of their own, so the reader's page learns of the changes
  // only from the server.
  const tomas = await TestClient.signIn(server.url, "tomasokafor", PASSWORD);
  await tomas.send("PUT", `/posts/${id}/patch`, { message: "The tide comes at *eight*" });
  await expect(post).toContainText("The tide comes at eight (edited)");

  await tomas.send("DELETE", `/posts/${id}`);
  await expect(post).toContainText("(message deleted)");
  // A click on the notice takes it away.
  await post.click();
  await expect(post).not.toContainText("(message deleted)");
});

test("a portrait that couldn't be loaded comes while its place is on screen", async ({
  page,
  server: { controls },
}) => {
  const { user_id } = await controls.postAs("tomasokafor", "general", "Here I am");
  const portrait = { path: `/users/${user_id}/image` };
  // The second time the page shows the address itself.
  await controls.failNext({ ...portrait, times: 2 });
  await signIn(page, "maralindqvist", "/tidewatch/channels/general");
  // Two requests fail and the third succeeds. It has to come without a reload or any action of the
  // user, and a fourth would mean that loading went on after the success.
  await expect.poll(async () => (await controls.requests(portrait)).length).toBe(3);
});

test("on a desk, a picture from a table is no wider than the card on which it opens", async ({
  page,
  server,
}) => {
  await page.setViewportSize({ width: 1440, height: 900 });
  const message = `| map |\n|---|\n| ![the harbour](${server.url}/demo/harbour_morning.png) |`;
  await server.controls.postAs("tomasokafor", "provisions", message);
  await signIn(page, "maralindqvist", "/boathouse/channels/provisions");
  await page.getByRole("link", { name: "the harbour" }).click();
  const picture = page.getByRole("img", { name: "harbour_morning.png" });
  await expect(picture).toBeVisible();
  // The card is found two levels above the picture. If there is none, the width counts as 0 and
  // the check fails.
  const isWithinCard = (image: Element) =>
    image.getBoundingClientRect().width <= (image.parentElement?.parentElement?.clientWidth ?? 0);
  expect(await picture.evaluate(isWithinCard)).toBe(true);
});
