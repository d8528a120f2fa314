/*
 * Cuts the page off from the server and checks what the user is told meanwhile and what is made up
 * for afterwards. Either the socket alone fails while requests still work, or the whole browser
 * context goes offline. The bar in the main area is what the user sees, and the status beside it
 * is for screen readers. "Connected" shows so briefly that its watcher has to start before the
 * connection is let back. What was written, renamed or read in between must then have arrived on
 * both sides.
 */
import type { Page } from "@playwright/test";
import { TestClient } from "../server/test_client";
import { button, composer, expect, openChannel, openDrawer, PASSWORD, row, signIn, test } from "./fixtures";

/** What the bar over the messages says, and not what screen readers are told beside them. */
const bar = (page: Page, text: string) => page.getByRole("main").getByText(text, { exact: true });

/** Looks at every frame: the good news is gone after half a second, and `expect` may blink for as long. */
const seeConnected = (page: Page) =>
  page.waitForFunction(() =>
    [...document.querySelectorAll("[role=main] *")].some(
      (element) => element.textContent === "Connected" && element.checkVisibility(),
    ),
  );

test("a lost connection is shown, comes back by itself, and has cost nothing", async ({ page, server }) => {
  await signIn(page);
  // The app has to be up before its connection is cut, or this would test a start instead of a
  // loss.
  await page.getByText("Mara Lindqvist").first().waitFor();
  // Refusal comes before the drop, because the page could otherwise connect again at once and show
  // nothing.
  await server.controls.refuseSockets();
  await server.controls.dropSockets();
  await expect(bar(page, "Connecting...")).toBeVisible();

  const [{ path = "" } = {}] = await server.controls.requests({ path: "/channels/*/posts" });
  // A path such as "/channels/abc/posts" splits into an empty part, "channels", "abc" and "posts",
  // so the id is at index 2.
  const channelId = path.split("/")[2] ?? "";
  // The message and the new name below come while no socket is open, so the page can't hear of
  // them live and has to fetch them once it is back.
  await server.controls.postAs("tomasokafor", channelId, "Who has the key?");
  const tomas = await TestClient.signIn(server.url, "tomasokafor", PASSWORD);
  await tomas.send("PUT", `/channels/${channelId}/patch`, { display_name: "Dry Dock" });
  // Not awaited yet: the watcher must already be looking at frames when sockets are let in again.
  const isBack = seeConnected(page);
  await server.controls.refuseSockets(false);
  await isBack;
  await expect(page.getByText("Who has the key?")).toBeVisible();
  await expect(page.getByRole("heading", { name: "Dry Dock", exact: true })).toBeVisible();
  await expect(bar(page, "Connected")).toBeHidden();
});

test("a start without a live connection says so, though nothing fails", async ({ page }) => {
  await signIn(page);
  // Opens, and is never heard of.
  await page.routeWebSocket(/websocket/, () => {});
  // The silent socket is given to connections made from now on, so the page has to start once
  // more.
  await page.reload();
  // Messages come by ordinary requests and show up although the socket stays silent.
  await expect(page.getByRole("article").last()).toBeVisible();
  await expect(bar(page, "Connecting...")).toBeVisible();
});

test("without a network the bar says so, and emoji are missing, until there is one again", async ({
  page,
  context,
}) => {
  await signIn(page);
  await page.getByText("Mara Lindqvist").first().waitFor();
  await context.setOffline(true);
  await composer(page).fill(":sailboat:");
  await button(page, "Send").click();
  const emoji = page.getByRole("img", { name: ":sailboat:" });
  // An image without any loaded picture has a natural width of 0.
  const isMissing = () => emoji.evaluate((image: HTMLImageElement) => image.naturalWidth === 0);
  await expect.poll(isMissing).toBe(true);
  await expect(bar(page, "No internet connection")).toBeVisible();
  // Asks for presence and not visibility, since this text is meant for screen readers.
  await expect(page.getByRole("status").getByText("No internet connection")).toBeAttached();
  // The first requests after that may still fail.
  const { pathname } = new URL(await emoji.evaluate((image: HTMLImageElement) => image.src));
  let failures = 0;
  // Counts requests for the image, and not just the failed ones: the first and second are cut off,
  // the third goes through.
  await context.route(`**${pathname}`, (route) => {
    failures += 1;
    return failures < 3 ? route.abort() : route.continue();
  });
  await context.setOffline(false);
  await expect(page.getByRole("status").getByText("Connected")).toBeAttached();
  await expect.poll(isMissing).toBe(false);
  // A count of at least 3 shows that the image was asked for again after failing with the network
  // already back.
  expect(failures).toBeGreaterThan(2);
  await expect(bar(page, "No internet connection")).toBeHidden();
  await expect(bar(page, "Connected")).toBeHidden();
});

test("a moment without a network doesn't leave the user shown as offline", async ({ page, context }) => {
  await page.emulateMedia({ reducedMotion: "no-preference" });
  await signIn(page);
  await page.getByRole("button", { name: "Settings" }).click();
  await context.setOffline(true);
  await expect(bar(page, "No internet connection")).toBeVisible();
  const isBack = seeConnected(page);
  await context.setOffline(false);
  await isBack;
  await expect(bar(page, "Connected")).toBeHidden();
  // Settings is still open and has a button named after the user's status.
  await expect(page.getByRole("button", { name: /^Online$/ })).toBeVisible();
});

test("what was read without a network stays read, also after a reload", async ({ page, context, server }) => {
  await signIn(page);
  await openChannel(page, "Provisions");
  await expect(page.getByRole("article").last()).toBeVisible();
  await openChannel(page, "Boat Shed");
  const { channel_id: channelId } = await server.controls.postAs(
    "tomasokafor",
    "provisions",
    "@maralindqvist, it is out!",
  );
  // Splitting at the channel's id gives one piece more than there are mentions of it: 1 for none,
  // 3 for two. The number grows when a view of this channel is reported.
  const readViews = async () =>
    JSON.stringify(await server.controls.requests({ path: "/channels/members/me/view" })).split(channelId);
  const viewsBefore = (await readViews()).length;
  await openDrawer(page);
  const provisions = row(page, /^Provisions/);
  // The digit at the end of the row shows that the mention has arrived. Going offline earlier
  // could leave the page without the message.
  await expect(provisions).toHaveText(/\d$/);
  await context.setOffline(true);
  await provisions.click();
  await expect(page.getByText("it is out!")).toBeVisible();
  await openChannel(page, "Boat Shed");
  await context.setOffline(false);
  // The view couldn't be sent while offline, so it has to be made up for once the network is back.
  await expect.poll(async () => (await readViews()).length).toBeGreaterThan(viewsBefore);
  // The first round looks at what the open page remembers, the second at what it shows after
  // starting anew.
  for (const isReloaded of [false, true]) {
    if (isReloaded) {
      await page.reload();
    }
    await openDrawer(page);
    await expect(provisions).not.toHaveText(/\d$/);
    await page.keyboard.press("Escape");
  }
});
