/*
 * Browser tests of what stays in view in a channel's list of messages: one's own message while the
 * channel loads or fails to load, the newest ones after a jump, and the line above what is new.
 * Each test signs in as one user and lets the server post as another, so that messages arrive from
 * outside the page. The helpers prepare the two starting points: a channel with thirty more
 * messages than before, or one that has been read to its end. What counts is nearly always the
 * viewport, since a message can be in the list and still be scrolled away.
 */
import type { Page } from "@playwright/test";
import {
  button,
  composer,
  type DemoServer,
  expect,
  holdBack,
  openChannel,
  post,
  settle,
  signIn,
  test,
} from "./fixtures";

/**
 * The closing `\?` demands a query string, so a request whose address ends at `posts` is neither
 * held back nor failed.
 */
const POSTS = /\/channels\/\w{26}\/posts\?/;
const newest = (page: Page) => page.getByRole("article").last();

/** More than fits on the screen, and more than the user has read. */
async function fill({ controls }: DemoServer, channel: string): Promise<void> {
  // Each post is awaited before the next is sent, so `Message 30` is the last of them, and the
  // tests take it for the end of what was filled in.
  for (let number = 1; number <= 30; number += 1) {
    await controls.postAs("tomasokafor", channel, `Message ${number}`);
  }
}

async function write(page: Page, text: string): Promise<void> {
  await composer(page).fill(text);
  await button(page, "Send").click();
}

/** Signs in and goes to a channel in which nothing is new. */
async function readUp(page: Page): Promise<void> {
  await signIn(page, "maralindqvist", "/tidewatch/channels/harbour-log");
  await expect(newest(page)).toBeVisible();
  await openChannel(page, "General");
  await openChannel(page, "Harbour Log");
  await expect(newest(page)).toBeVisible();
  await settle(page);
}

test("what is written while a channel loads stands below the placeholder, and then at the end of the list", async ({
  page,
  server,
}) => {
  await fill(server, "harbour-log");
  await signIn(page, "maralindqvist", "/tidewatch/channels/general");
  await expect(newest(page)).toBeVisible();
  // This waits until General shows its messages, as its own request would match the pattern too.
  // It has to come before the channel is opened, or the answer could arrive before anything is
  // written.
  const release = await holdBack(page, POSTS);
  await openChannel(page, "Harbour Log");
  await write(page, "Is anybody there?");
  await expect(post(page, "Is anybody there?")).toBeInViewport({ ratio: 1 });
  // The indicator is still there, which proves that the message above was seen before the answer
  // was let through.
  await expect(page.getByRole("progressbar", { name: "Loading" })).toBeVisible();
  release();
  await expect(post(page, "Message 30")).toBeInViewport({ ratio: 1 });
  await expect(post(page, "Is anybody there?")).toBeInViewport({ ratio: 1 });
  await settle(page);
  await expect(newest(page)).toContainText("Is anybody there?");
  await expect(newest(page)).toBeInViewport({ ratio: 1 });
});

test("what is written where the channel can't be loaded stands below the way to try again", async ({
  page,
  server,
}) => {
  await fill(server, "harbour-log");
  await signIn(page, "maralindqvist", "/tidewatch/channels/general");
  await expect(newest(page)).toBeVisible();
  await page.route(POSTS, (route) => route.fulfill({ status: 500, json: {} }));
  await openChannel(page, "Harbour Log");
  const refresh = page.getByRole("button", { name: "Refresh", exact: true });
  await expect(refresh).toBeVisible();
  await write(page, "Is anybody there?");
  await expect(post(page, "Is anybody there?")).toBeInViewport({ ratio: 1 });
  // The route answers with status 500 for as long as it stands, so it has to go before the press
  // on Refresh, which would otherwise fail again.
  await page.unroute(POSTS);
  await refresh.click();
  await expect(post(page, "Message 30")).toBeInViewport({ ratio: 1 });
  await expect(post(page, "Is anybody there?")).toBeInViewport({ ratio: 1 });
});

test("the way to the recent messages of the channel on screen leads to them", async ({ page, server }) => {
  await readUp(page);
  const { id } = await server.controls.postAs("tomasokafor", "harbour-log", "The first");
  // The link names the very first message by its id. Its text begins with the server's address, by
  // which the test finds it again below.
  await server.controls.postAs("tomasokafor", "harbour-log", `See ${server.url}/tidewatch/pl/${id}`);
  await fill(server, "harbour-log");
  await expect(post(page, "Message 30")).toBeInViewport({ ratio: 1 });
  const link = page.getByRole("link", { name: server.url });
  await link.scrollIntoViewIfNeeded();
  // Without this the test could pass with nothing to jump back from: the newest message must
  // really have left the view.
  await expect(post(page, "Message 30")).not.toBeInViewport();
  await link.click();
  await expect(button(page, "Jump to recent messages")).toBeVisible();
  // Forty paragraphs make one very tall message. It and the last one arrive while the list stands
  // at the old message, so the button has to lead to something that came after the link was
  // followed.
  await server.controls.postAs("tomasokafor", "harbour-log", "And then?\n\n".repeat(40));
  const last = await server.controls.postAs("tomasokafor", "harbour-log", "The last");
  await button(page, "Jump to recent messages").click();
  await expect(post(page, "The last")).toBeInViewport({ ratio: 1 });

  const list = page.getByRole("log", { name: "Messages" });
  await list.press("Home");
  await expect(post(page, "The last")).not.toBeInViewport();
  // As after a press on a notification of the system's.
  await page.evaluate((data) => {
    // The event is dispatched on the page's own service worker container, so its listeners hear it
    // without any real notification. The data is the post that the server returned for the last
    // message.
    const message = { type: "notification_opened", notification: { data } };
    navigator.serviceWorker.dispatchEvent(new MessageEvent("message", { data: message }));
  }, last);
  await expect(post(page, "The last")).toBeInViewport({ ratio: 1 });
});

test("the line of new messages stands clear of an announcement, and above nothing that came before one's eyes", async ({
  page,
  server,
}) => {
  await server.controls.setConfig({ EnableBanner: "true", BannerText: "The harbour is closed" });
  await readUp(page);
  const line = page.getByText("New Messages", { exact: true });
  await server.controls.postAs("tomasokafor", "harbour-log", "Right now");
  await expect(post(page, "Right now")).toBeVisible();
  // A message that arrives while the channel is open and in view is not marked as new.
  await expect(line).toBeHidden();

  await openChannel(page, "General");
  // These arrive while General is open, so the line has something to stand above on the return.
  await fill(server, "harbour-log");
  await openChannel(page, "Harbour Log");
  await expect(line).toBeVisible();
  const banner = await button(page, /The harbour is closed/).boundingBox();
  // Polled, because a box is measured once while the list may still be moving. A banner at 50 with
  // a height of 40 asks for a line at 90 or lower.
  await expect
    .poll(async () => (await line.boundingBox())?.y)
    .toBeGreaterThanOrEqual((banner?.y ?? 0) + (banner?.height ?? 0));
});
