/*
 * These tests compare what the page shows as new with what the server counts as unread for the
 * user. Posts and mentions come from another user through the server's controls, while routes in
 * the browser make loads fail or wait and cut or delay the websocket. The count is then read
 * through a separate client, so the page's own opinion can't hide a mistake. The common rule is
 * that a message becomes read only once it has really been shown to somebody at its place in the
 * list, and that the view neither jumps away from the end nor past the first new message.
 */
import type { Page } from "@playwright/test";
import type { ChannelMemberRecord } from "@/model/types/channels";
import { TestClient } from "../server/test_client";
import {
  button,
  type DemoServer,
  expect,
  holdBack,
  openChannel,
  openDrawer,
  openSettings,
  PASSWORD,
  post,
  row,
  signIn,
  test,
  title,
} from "./fixtures";

/**
 * Matches only requests with a query, which load a channel's posts. Writing a post goes to an
 * address without one and isn't touched.
 */
const POSTS = /\/channels\/\w{26}\/posts\?/;
const CALL = "@maralindqvist, it is out!";

/** How many messages call for the user, as all their devices are told. */
async function countCalls({ url }: DemoServer, channelId: string): Promise<number> {
  // A client of its own asks the server afresh each time, so the number doesn't depend on anything
  // that the page believes.
  const phone = await TestClient.signIn(url, "maralindqvist", PASSWORD);
  const member = await phone.get<ChannelMemberRecord>(`/channels/${channelId}/members/me`);
  return member.mention_count;
}

const call = async ({ controls }: DemoServer, channel: string) =>
  (await controls.postAs("tomasokafor", channel, CALL)).channel_id;

/** Until the server has answered all that a switch asks for. */
const calmDown = (page: Page) => page.waitForTimeout(1000);

test("what could not be loaded is still new when the user has left its channel, and read once it has come", async ({
  page,
  server,
}) => {
  const channelId = await call(server, "provisions");
  await signIn(page);
  // The browser answers in place of the server, so the channel opens while none of its messages
  // can come.
  await page.route(POSTS, (route) => route.fulfill({ status: 500, json: {} }));
  await openChannel(page, "Provisions");
  await expect(page.getByRole("button", { name: "Refresh", exact: true })).toBeVisible();
  await openChannel(page, "Boat Shed");
  await calmDown(page);
  // The call must have survived both opening the channel and leaving it, as nobody has seen it.
  expect(await countCalls(server, channelId)).toBe(1);
  await openDrawer(page);
  await expect(row(page, /^Provisions/)).toHaveText(/1$/);

  await page.unroute(POSTS);
  await row(page, /^Provisions/).click();
  await expect(post(page, "it is out!")).toBeVisible();
  await expect.poll(() => countCalls(server, channelId)).toBe(0);
  await openDrawer(page);
  // A string has to match the whole text of the row, so a number left behind the name would fail
  // here.
  await expect(row(page, /^Provisions/)).toHaveText("Provisions");
});

test("whoever leaves a channel whose connection has died unnoticed has not read what it kept back", async ({
  page,
  server,
}) => {
  let isDead = false;
  // Has to be in place before the sign-in, as it catches only sockets that are opened later. What
  // the page sends still goes through by itself. Messages from the server pass through the
  // handler, which drops them silently once the flag is set, and the connection itself stays open.
  await page.routeWebSocket(/websocket/, (socket) => {
    const line = socket.connectToServer();
    line.onMessage((message) => {
      if (!isDead) {
        socket.send(message);
      }
    });
  });
  await signIn(page);
  await openChannel(page, "Provisions");
  await server.controls.postAs("tomasokafor", "provisions", "Can you hear me?");
  await expect(post(page, "Can you hear me?")).toBeVisible();
  // What the page still asks for to read this one would bring the next one, too.
  await calmDown(page);
  isDead = true;
  const channelId = await call(server, "provisions");
  // The page knows nothing of the call, so leaving must not mark the channel as read up to the
  // present moment.
  await openChannel(page, "Boat Shed");
  await calmDown(page);
  expect(await countCalls(server, channelId)).toBe(1);
});

/** As a browser does that is short of room, or another version of the app. */
async function loseSavedState(page: Page): Promise<void> {
  // Where the app isn't there to save it again.
  await page.goto("/robots.txt");
  await page.evaluate(async () => {
    const database = await new Promise<IDBDatabase>((resolve) => {
      const request = indexedDB.open("velmora");
      request.onsuccess = () => resolve(request.result);
    });
    const emptying = database.transaction("changes", "readwrite");
    emptying.objectStore("changes").clear();
    await new Promise((resolve) => {
      // Waits for the whole transaction and not just for the request to clear, since the page is
      // left right after this and the emptying must have been written by then.
      emptying.oncomplete = resolve;
    });
    database.close();
  });
}

// Each of the two answers is delayed in a test of its own, as the app might fall back on another
// channel while it waits for either.
for (const slow of ["/teams/name/*", "/config/client"]) {
  test(`a link that starts the app without a saved state reads its own channel alone, however slow ${slow} is`, async ({
    page,
    server,
  }) => {
    // The bodies become strings, so that a channel's id can be searched for without regard to the
    // field it stands in.
    const readViews = async () =>
      (await server.controls.requests({ path: "/channels/members/me/view" })).map(({ body }) =>
        JSON.stringify(body),
      );
    await signIn(page);
    await expect(title(page, "Boat Shed")).toBeVisible();
    // The report for Boat Shed has to be there before the count is taken below, or it would be
    // blamed on the second start.
    await expect.poll(readViews).not.toEqual([]);
    await loseSavedState(page);
    // Only what comes after this is judged: with two reports now and three later, the slice keeps
    // just the third.
    const viewsBefore = await readViews();
    await server.controls.delayNext({ path: slow }, 1500);
    await page.goto("/tidewatch/channels/harbour-log");
    await expect(title(page, "Harbour Log")).toBeVisible();
    await expect(page.getByRole("article").last()).toBeVisible();
    await calmDown(page);
    const views = (await readViews()).slice(viewsBefore.length);
    // This post serves to learn the channel's id. It is written after the reports were collected,
    // so it can't cause one of them.
    const { channel_id } = await server.controls.postAs("tomasokafor", "harbour-log", "Ahoy");
    // Without this, a start that reports nothing at all would pass the next check.
    expect(views).not.toEqual([]);
    expect(views.filter((body) => !body.includes(channel_id))).toEqual([]);
  });
}

test("what comes into the channel while another screen lies over it is read when that has gone", async ({
  page,
  server,
}) => {
  await signIn(page);
  await openChannel(page, "Provisions");
  await openSettings(page);
  const channelId = await call(server, "provisions");
  // A number in the title shows that the page has heard of the call, so the count below tests its
  // restraint and not its ignorance.
  await expect(page).toHaveTitle(/^\(\d+\) /);
  await calmDown(page);
  expect(await countCalls(server, channelId)).toBe(1);
  await page.keyboard.press("Escape");
  await expect(post(page, "it is out!")).toBeVisible();
  await expect.poll(() => countCalls(server, channelId)).toBe(0);
});

test("what was written during an outage comes by itself, though it can't be loaded at first", async ({
  page,
  server,
}) => {
  await signIn(page);
  await openChannel(page, "Provisions");
  await expect(page.getByRole("article").last()).toBeVisible();
  await page.route(POSTS, (route) => route.fulfill({ status: 500, json: {} }));
  // New sockets are refused before the open ones are dropped. The other way round, the page could
  // connect again before the call is written and hear of it live.
  await server.controls.refuseSockets();
  await server.controls.dropSockets();
  await call(server, "provisions");
  await server.controls.refuseSockets(false);
  // The page is connected again, but its load still fails. The long limit leaves room for the
  // pauses between its attempts to connect.
  await expect(button(page, /^Refreshing messages failed/)).toBeVisible({ timeout: 40_000 });
  await page.unroute(POSTS);
  await expect(post(page, "it is out!")).toBeVisible({ timeout: 40_000 });
  await expect(button(page, /^Refreshing messages failed/)).toBeHidden();
});

test("whoever follows a channel at its end stays there after an outage, however far up its first new message stands", async ({
  page,
  server: { controls },
}) => {
  // Written before the sign-in, so that the channel opens with the line for new messages, which
  // the posts below then push far up.
  await controls.postAs("tomasokafor", "provisions", "Good morning");
  await signIn(page);
  await openChannel(page, "Provisions");
  await expect(page.getByText("New Messages", { exact: true })).toBeInViewport();
  for (let hour = 1; hour <= 24; hour += 1) {
    await controls.postAs("tomasokafor", "provisions", `Hour ${hour}.\n\nQuiet`);
  }
  await expect(post(page, "Hour 24.")).toBeInViewport({ ratio: 1 });
  // The last post is written while the page is cut off, so it has to come with the catching up
  // after the outage. That must not take the reader back to the line for new messages.
  await controls.dropSockets();
  await controls.postAs("tomasokafor", "provisions", "Good night");
  await expect(post(page, "Good night")).toBeVisible({ timeout: 40_000 });
  await calmDown(page);
  await expect(post(page, "Good night")).toBeInViewport({ ratio: 1 });
});

test("whoever goes to the end of a channel while its news are on their way stays there", async ({
  page,
  server: { controls },
}) => {
  await signIn(page);
  await openChannel(page, "Provisions");
  await openChannel(page, "Boat Shed");
  // Written while another channel is open, and enough of them that the first and the last new one
  // don't fit on the screen together.
  for (let hour = 1; hour <= 24; hour += 1) {
    await controls.postAs("tomasokafor", "provisions", `Hour ${hour}.\n\nQuiet`);
  }
  const release = await holdBack(page, POSTS);
  await openChannel(page, "Provisions");
  // The channel opens further up, so it is the key below that brings the reader to the end.
  await expect(post(page, "Hour 24.")).not.toBeInViewport();
  await page.getByRole("log", { name: "Messages" }).press("End");
  await expect(post(page, "Hour 24.")).toBeInViewport({ ratio: 1 });
  await controls.postAs("tomasokafor", "provisions", "Good night");
  await expect(post(page, "Good night")).toBeInViewport({ ratio: 1 });
  // The answer that was held back comes last, after the reader has moved and a newer post has
  // arrived. Neither may be undone by it.
  release();
  await calmDown(page);
  await expect(post(page, "Good night")).toBeInViewport({ ratio: 1 });
});

test("a call that comes in below somebody who reads further up waits until they come to it", async ({
  page,
  server,
}) => {
  await signIn(page, "maralindqvist", "/tidewatch/channels/harbour-log");
  await expect(page.getByRole("article").last()).toBeVisible();
  const list = page.getByRole("log", { name: "Messages" });
  // Scrolls away from the end, so the call arrives out of sight and has to stay unread although
  // its channel is open.
  await list.press("Home");
  const channelId = await call(server, "harbour-log");
  await calmDown(page);
  expect(await countCalls(server, channelId)).toBe(1);
  await list.press("End");
  await expect.poll(() => countCalls(server, channelId)).toBe(0);

  // The second round leaves the channel without going to the end. The call must still be waiting
  // in the list of channels, and opening the channel again must lead to it.
  await list.press("Home");
  await call(server, "harbour-log");
  await openChannel(page, "General");
  await openDrawer(page);
  await expect(row(page, /^Harbour Log/)).toHaveText(/1$/);
  await row(page, /^Harbour Log/).click();
  await expect(page.getByText("New Messages", { exact: true })).toBeInViewport();
  await expect.poll(() => countCalls(server, channelId)).toBe(0);
});

test("a call that was taken back during an outage isn't waiting for whoever has come to the end", async ({
  page,
  server,
}) => {
  await signIn(page, "maralindqvist", "/tidewatch/channels/engineering");
  await expect(page.getByRole("article").last()).toBeVisible();
  const list = page.getByRole("log", { name: "Messages" });
  await list.press("Home");
  const tomas = await TestClient.signIn(server.url, "tomasokafor", PASSWORD);
  // Both the post and its deletion fall into the gap, so the page can't show the message that its
  // count speaks of.
  await server.controls.dropSockets();
  const { id, channel_id } = await server.controls.postAs("tomasokafor", "engineering", CALL);
  await tomas.send("DELETE", `/posts/${id}`);
  await openDrawer(page);
  await expect(row(page, /^Engineering/)).toHaveText(/1$/, { timeout: 40_000 });
  await page.keyboard.press("Escape");
  await calmDown(page);
  // The server keeps counting the deleted call, so only reaching the end of the channel can bring
  // the number down to zero.
  expect(await countCalls(server, channel_id)).toBe(1);
  await list.press("End");
  await expect.poll(() => countCalls(server, channel_id)).toBe(0);
});

const turn = (page: Page, state: "hidden" | "visible") =>
  page.evaluate((state) => {
    // The property is laid over the browser's own one on this document. It must be configurable,
    // since the next turn defines it again and would throw otherwise. The event has to be sent by
    // hand, as the real visibility doesn't change.
    Object.defineProperty(document, "visibilityState", { configurable: true, get: () => state });
    document.dispatchEvent(new Event("visibilitychange"));
  }, state);

test("whoever keeps a channel open finds the first message that they have not seen, each time they come back", async ({
  page,
  server,
}) => {
  let isAsleep = false;
  let wakeUp: (() => void)[] = [];
  await page.routeWebSocket(/websocket/, (socket) => {
    socket.connectToServer().onMessage((message) => {
      const hear = () => socket.send(message);
      // While the page sleeps, each message is kept as a function in order of arrival, and
      // otherwise it is passed on at once.
      return isAsleep ? wakeUp.push(hear) : hear();
    });
  });
  await signIn(page);
  await openChannel(page, "Provisions");
  await expect(page.getByRole("article").last()).toBeVisible();
  for (const day of ["Monday", "Tuesday"]) {
    await turn(page, "hidden");
    // Pages that phones put to sleep hear of it all when they wake up.
    isAsleep = day === "Tuesday";
    for (let hour = 1; hour <= 24; hour += 1) {
      await server.controls.postAs("tomasokafor", "provisions", `${day}, hour ${hour}.\n\nQuiet`);
    }
    const channelId = await call(server, "provisions");
    // On Monday the page has heard everything while hidden. On Tuesday it becomes visible first
    // and gets the kept messages only afterwards, so it must find the same place from both orders.
    await turn(page, "visible");
    isAsleep = false;
    for (const hear of wakeUp) {
      hear();
    }
    wakeUp = [];
    await expect(page.getByText("New Messages", { exact: true })).toBeInViewport();
    await expect(post(page, `${day}, hour 1.`)).toBeInViewport({ ratio: 1 });
    await calmDown(page);
    // Checked again after the requests have settled, because a late answer could still move the
    // list.
    await expect(post(page, `${day}, hour 1.`)).toBeInViewport({ ratio: 1 });
    // The call stands below 24 posts and hasn't been in view, so returning to the channel alone
    // leaves it unread.
    expect(await countCalls(server, channelId)).toBe(1);
    await page.getByRole("log", { name: "Messages" }).press("End");
    await expect.poll(() => countCalls(server, channelId)).toBe(0);
  }
});
