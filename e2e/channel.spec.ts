/*
 * Reads channels as people do and checks that what they read stays in place, while messages come
 * in, change their height or fail to load. `scrollBack` turns the wheel, `watchPosts` notes
 * movements no reader made, and `failRefreshes` lets the newest messages through once. Other
 * people write through the controls of the server or a `TestClient`. Before positions are
 * compared, the tests wait until the change has reached the page or its storage, as they would
 * otherwise measure too early.
 */
import type { Locator, Page } from "@playwright/test";
import type { ChannelRecord } from "@/model/types/channels";
import type { TeamRecord } from "@/model/types/teams";
import { TestClient } from "../server/test_client";
import {
  expect,
  holdBack,
  openChannel,
  openDrawer,
  PASSWORD,
  readStorage,
  settle,
  signIn,
  test,
  title,
} from "./fixtures";

const HARBOUR_LOG = "/tidewatch/channels/harbour-log";

/**
 * Within the list of messages only, so that posts shown elsewhere are not counted.
 */
const posts = (page: Page) => page.getByRole("log").getByRole("article");

/**
 * Returns once the drawer is closed, which can be before the channels of the team are there. The
 * name becomes part of a pattern, so it should be plain words.
 */
async function goToTeam(page: Page, name: string): Promise<void> {
  await openDrawer(page);
  const drawer = page.getByRole("navigation");
  await drawer.getByRole("button", { name: /^Accounts/ }).click();
  await drawer.getByRole("button", { name: new RegExp(name) }).click();
  await expect(drawer).toBeHidden();
}

/** Turns the wheel until the condition holds, as somebody who wants to see what came before. */
async function scrollBack(page: Page, isDone: () => Promise<boolean>): Promise<void> {
  // Not through `page.mouse`, which would note down the whole page at each of many steps.
  const mouse = await page.context().newCDPSession(page);
  // One turn goes 500 pixels towards older messages.
  const turn = { type: "mouseWheel", x: 200, y: 400, deltaX: 0, deltaY: -500 } as const;
  do {
    // Ten turns with a rest after each come before the condition is asked. Even one that holds at
    // once costs a full round, which some tests use to scroll just once. Only the timeout of the
    // test ends a condition that never holds.
    for (let step = 0; step < 10; step += 1) {
      await mouse.send("Input.dispatchMouseEvent", turn);
      await page.waitForTimeout(30);
    }
  } while (!(await isDone()));
}

/**
 * Follows the posts on screen from frame to frame. What it collects are movements that no reader makes: against the
 * direction of reading, or not all posts alike.
 */
async function watchPosts(page: Page) {
  // The handle points to an array that goes on filling inside the page; a test reads it at the
  // end.
  return page.getByRole("log").evaluateHandle((list) => {
    const jumps: number[][] = [];
    let shown = new Map<Element, number>();
    const look = () => {
      const { top, bottom } = list.getBoundingClientRect();
      const now = new Map<Element, number>();
      for (const post of list.querySelectorAll("[role=article]")) {
        const place = post.getBoundingClientRect();
        // A post counts if some part of it is within the list.
        if (place.bottom > top && place.top < bottom) {
          now.set(post, place.top);
        }
      }
      // A post that was not shown in the last frame has no former place. It yields NaN and is
      // dropped.
      const moves = [...now]
        .map(([post, place]) => place - (shown.get(post) ?? Number.NaN))
        .filter(Number.isFinite);
      // Reading back moves posts down, so [12, 12] is fine, [-5, -5] goes the wrong way and [0,
      // 40] tears them apart. One pixel is allowed for rounding. Without moves the minimum is
      // Infinity and the maximum -Infinity, and nothing is noted.
      if (Math.min(...moves) < -1 || Math.max(...moves) - Math.min(...moves) > 1) {
        jumps.push(moves);
      }
      shown = now;
    };
    // A message sent while a frame is made arrives right after it, when the page is as the reader sees it.
    const frame = new MessageChannel();
    frame.port1.onmessage = () => {
      look();
      requestAnimationFrame(() => frame.port2.postMessage(""));
    };
    // Sets the loop going; from then on each look asks for the next frame.
    frame.port2.postMessage("");
    return jumps;
  });
}

test("two thousand messages can be read back to the first one, whatever comes in meanwhile", async ({
  page,
  server,
}) => {
  test.setTimeout(180_000);
  await signIn(page, "maralindqvist", HARBOUR_LOG);
  await expect(title(page, "Harbour Log")).toBeVisible();
  const jumps = await watchPosts(page);

  // One round, to get away from the end of the channel, where new messages would be followed.
  await scrollBack(page, async () => true);
  // Holds on to the element itself and not to a description of it, as the same post must be
  // measured before and after.
  const inSight = await page
    .getByRole("log")
    .evaluateHandle((list) =>
      [...list.querySelectorAll("[role=article]")].find((post) => post.getBoundingClientRect().top > 200),
    );
  const isRead = inSight.asElement();
  const place = await isRead?.boundingBox();
  expect(place).toBeTruthy();
  for (const message of ["One", "Two", "The last one"]) {
    await server.controls.postAs("tomasokafor", "harbour-log", message);
  }
  // Once the last message is in storage, the app has taken it in, and the place can be compared.
  await expect.poll(() => readStorage(page)).toContain("The last one");
  expect(await isRead?.boundingBox()).toEqual(place);

  await scrollBack(page, () => title(page, "Beginning of Harbour Log").isVisible());
  // Covers the whole way back, not just the moment when the messages came in.
  expect(await jumps.jsonValue()).toEqual([]);

  await page.getByRole("log").press("End");
  await expect(posts(page).last()).toContainText("The last one");
  await expect(posts(page).last()).toBeInViewport({ ratio: 1 });
  await server.controls.postAs("tomasokafor", "harbour-log", "One more");
  await expect(posts(page).last()).toContainText("One more");
  await expect(posts(page).last()).toBeInViewport({ ratio: 1 });
});

/** The newest messages of the channel that is opened first come once, and never again. */
async function failRefreshes(page: Page): Promise<void> {
  // Older messages are asked for with `before=`, so whatever lacks it is a request for the newest.
  const newest = /\/posts\?(?!.*before=)/;
  await page.route(newest, (route) => route.fulfill({ status: 500, json: {} }));
  // The route set last is tried first. It lets one request through and is then used up, which
  // leaves the failing one above.
  await page.route(newest, (route) => route.continue(), { times: 1 });
}

test("older messages that fail to load are asked for again at a tap, not at every movement", async ({
  page,
}) => {
  // Each of them that went well would be a reason to try again.
  await failRefreshes(page);
  await signIn(page, "maralindqvist", HARBOUR_LOG);
  await expect(title(page, "Harbour Log")).toBeVisible();
  let requests = 0;
  await page.route(/\/posts\?.*before=/, (route) => {
    requests += 1;
    return route.fulfill({ status: 500, json: {} });
  });

  // Three failures are what the app takes before it stops asking by itself.
  await scrollBack(page, async () => requests >= 3);
  // Another round of turning must not add a request.
  await scrollBack(page, async () => true);
  expect(requests).toBe(3);

  await page.getByText("Load older messages").click();
  await expect.poll(() => requests).toBeGreaterThan(3);
});

test("a failed refresh doesn't end the reading of older messages", async ({ page, server }) => {
  await failRefreshes(page);
  await signIn(page, "maralindqvist", HARBOUR_LOG);
  await expect(posts(page).first()).toBeVisible();
  // Losing the connection makes the app refresh, and by now that fails.
  await server.controls.dropSockets();
  await expect(page.getByRole("button", { name: /^Refreshing messages failed/ })).toBeVisible();
  // Each press must bring a page of older messages, which shows in another first post.
  for (let press = 0; press < 3; press += 1) {
    const first = await posts(page).first().textContent();
    await page.getByRole("log").press("Home");
    await expect(posts(page).first()).not.toHaveText(first ?? "");
  }
});

test("nothing is said of more messages above where there are none", async ({ page, server }) => {
  const yuki = await TestClient.signIn(server.url, "yukimorikawa", PASSWORD);
  const mara = await TestClient.signIn(server.url, "maralindqvist", PASSWORD);
  const people = [mara.userId, yuki.userId];
  const { body: channel } = await mara.send<ChannelRecord>("POST", "/channels/direct", people);
  // Marks the conversation as read while it is still empty, so that both messages are new and
  // nothing older lies above them.
  await mara.send("POST", "/channels/members/me/view", { channel_id: channel.id });
  for (const message of ["Hello", "Are you there?"]) {
    await server.controls.postAs("yukimorikawa", channel.id, message);
  }
  await signIn(page);
  await openChannel(page, "Yuki Morikawa");
  await expect(posts(page).last()).toContainText("Are you there?");
  // The exact text leaves no room for a remark about more messages above.
  await expect(page.getByText("New Messages", { exact: true })).toBeVisible();
});

test.describe("on a low screen", () => {
  test.use({ viewport: { width: 390, height: 480 } });

  test("the newest message stays in sight when the beginning of the channel appears", async ({ page }) => {
    await signIn(page);
    await openChannel(page, "Provisions");
    await expect(page.getByText("Beginning of Provisions")).toBeAttached();
    await expect(posts(page).last()).toBeInViewport({ ratio: 1 });
  });
});

test.describe("on a tablet", () => {
  test.use({ viewport: { width: 1024, height: 768 } });

  test("the newest message stays in sight when the tablet is turned", async ({ page, server }) => {
    // Ninety lines that wrap differently in each width, so that turning the tablet changes the
    // height above the newest message.
    const lines = Array.from({ length: 90 }, (_, place) => `Item ${place} of a list that has to be folded`);
    await server.controls.postAs("tomasokafor", "design", lines.join("\n"));
    await server.controls.postAs("tomasokafor", "design", "That is all");
    await signIn(page, "maralindqvist", "/tidewatch/channels/design");
    const newest = posts(page).filter({ hasText: "That is all" });
    await expect(newest).toBeAttached();
    await page.getByRole("log").press("End");
    await expect(newest).toBeInViewport({ ratio: 1 });
    // Turned upright and back again, as either change of width can push the message out of sight.
    for (const [width, height] of [[768, 1024] as const, [1024, 768] as const]) {
      await page.setViewportSize({ width, height });
      // The long message is folded anew some frames later.
      await settle(page);
      await expect(newest).toBeInViewport({ ratio: 1 });
    }
  });
});

test("what is read stays where it is while messages above it change their height", async ({
  page,
  server,
}) => {
  const { controls } = server;
  // Keeps what the server returns, since the ids are needed to edit some of these posts later.
  const written = [];
  for (let place = 0; place < 50; place += 1) {
    written.push(await controls.postAs("tomasokafor", "design", `Number ${place}.\n\nAnd what it is about`));
  }
  await signIn(page, "maralindqvist", "/tidewatch/channels/design");
  await expect(posts(page).last()).toContainText("Number 49.");
  await page.getByRole("log").press("End");
  // The first presses may come before older messages do.
  await expect(async () => {
    await page.getByRole("log").press("PageUp");
    await expect(posts(page).last()).not.toBeInViewport({ timeout: 1000 });
  }).toPass();
  await settle(page);

  // Takes the posts that begin within or below the list; the first of them is the uppermost one
  // that isn't cut off.
  const texts = await page.getByRole("log").evaluate((list) => {
    const { top } = list.getBoundingClientRect();
    const all = [...list.querySelectorAll("[role=article]")];
    return all.filter((post) => post.getBoundingClientRect().top >= top).map((post) => post.textContent);
  });
  const number = Number(texts[0]?.match(/Number (\d+)/)?.[1]);
  // With the full stop "Number 4." doesn't match "Number 41." as well.
  const read = posts(page).filter({ hasText: `Number ${number}.` });
  const place = await read.boundingBox();
  const tomas = await TestClient.signIn(server.url, "tomasokafor", PASSWORD);
  // Both lie above the post that is read: for number 30 they are 29, right above it, and 26.
  for (const post of written.filter((_, index) => index === number - 1 || index === number - 4)) {
    await tomas.send("PUT", `/posts/${post.id}/patch`, { message: "Longer\n\n".repeat(9) });
  }
  await expect(posts(page).filter({ hasText: "Longer" })).toHaveCount(2);
  // Until the frame is drawn, the list has yet to make up for the change.
  await settle(page);
  expect(await read.boundingBox()).toEqual(place);
});

test("a line shows where the new messages begin, until the channel is opened again", async ({
  page,
  server,
}) => {
  const line = page.getByText("New Messages");
  await signIn(page, "maralindqvist", "/tidewatch/channels/design");
  await expect(title(page, "Design")).toBeVisible();
  // Leaves the channel after it has been read, so that what comes in next counts as new.
  await openChannel(page, "Incidents");
  for (const message of ["First", "Second"]) {
    await server.controls.postAs("jonashallberg", "design", message);
  }

  await openChannel(page, "Design");
  await expect(posts(page).last()).toContainText("Second");
  // Counted from the end: "Second" is the last, "First" the one before it, and above that is the
  // last message already read.
  const [above, below] = [posts(page).nth(-3), posts(page).nth(-2)];
  await expect(below).toContainText("First");
  // A missing box gives NaN, which fails either comparison instead of passing by chance.
  const height = async (place: Locator) => (await place.boundingBox())?.y ?? Number.NaN;
  expect(await height(line)).toBeGreaterThan(await height(above));
  expect(await height(line)).toBeLessThan(await height(below));

  await openChannel(page, "Incidents");
  await openChannel(page, "Design");
  await expect(posts(page).last()).toContainText("Second");
  // The second visit found everything read, so there is nothing left to mark.
  await expect(line).toBeHidden();
});

test("many short messages are read from the first new one on", async ({ page, server }) => {
  await signIn(page, "maralindqvist", "/tidewatch/channels/design");
  await expect(title(page, "Design")).toBeVisible();
  await openChannel(page, "Incidents");
  for (let place = 1; place <= 40; place += 1) {
    await server.controls.postAs("jonashallberg", "design", `Number ${place}.`);
  }
  await openChannel(page, "Design");
  await expect(page.getByText("New Messages", { exact: true })).toBeInViewport();
  await settle(page);
  // The full stop keeps out numbers 10 to 19.
  await expect(posts(page).filter({ hasText: "Number 1." })).toBeInViewport({ ratio: 1 });
  await expect(page.getByText("Number 40.")).not.toBeInViewport();
});

test("a channel that was read to its end stands there after a reload", async ({ page, server }) => {
  await signIn(page, "maralindqvist", HARBOUR_LOG);
  await page.getByRole("log").press("End");
  await expect(posts(page).last()).toBeInViewport({ ratio: 1 });
  for (let hour = 0; hour < 12; hour += 1) {
    // Several paragraphs each, so that twelve of them need more room than the screen has.
    await server.controls.postAs("nadiaostrov", "harbour-log", `Hour ${hour}\n\nQuiet\n\nNo wind\n\nNo rain`);
  }
  await expect(posts(page).last()).toContainText("Hour 11");
  // The reload starts from what is stored, so the last message must have got there before.
  await expect.poll(() => readStorage(page)).toContain("Hour 11");
  await page.reload();
  await expect(posts(page).last()).toContainText("Hour 11");
  await expect(posts(page).last()).toBeInViewport({ ratio: 1 });
  await expect(page.getByText("New Messages")).toHaveCount(0);
});

test("a message leads to its thread, which follows what is answered", async ({ page, server }) => {
  const { controls } = server;
  const root = await controls.postAs("ottowexler", "harbour-log", "Who has the key of the crane?");
  // Sixty messages push the question out of the first ones that are loaded.
  for (let hour = 0; hour < 60; hour += 1) {
    await controls.postAs("nadiaostrov", "harbour-log", `Quiet hour ${hour}`);
  }
  // Listens before the sign-in, or the socket could open unnoticed. Its first frame shows that the
  // answer posted later can arrive live.
  const isLive = page.waitForEvent("websocket").then((socket) => socket.waitForEvent("framereceived"));
  await signIn(page, "maralindqvist", HARBOUR_LOG);
  await expect(title(page, "Harbour Log")).toBeVisible();
  await page.getByRole("log").press("End");
  await expect(posts(page).last()).toContainText("Quiet hour 59");
  await isLive;
  // Neither with the answer nor with the tap on it does the question come, which is too old to be there.
  await controls.failNext({ path: `/posts/${root.id}/thread`, times: 2 });
  await controls.postAs("tomasokafor", "harbour-log", "Found it", { root_id: root.id });
  await posts(page).filter({ hasText: "Found it" }).click();
  await expect(title(page, "Harbour Log Thread")).toBeVisible();
  // Both failures are used up by now, so this request brings the question.
  await page.getByRole("button", { name: "Refresh" }).click();
  await expect(posts(page)).toContainText(["Who has the key of the crane?", "Found it"]);

  await controls.postAs("jonashallberg", "harbour-log", "It was in the lock", { root_id: root.id });
  await expect(posts(page).last()).toContainText("It was in the lock");
  await page.getByRole("button", { name: "Back" }).click();
  await expect(title(page, "Harbour Log")).toBeVisible();
});

test("a team whose channels come late does not take the place of the one chosen since", async ({ page }) => {
  await signIn(page);
  await expect(title(page, "Boat Shed")).toBeVisible();
  const channels = /\/users\/me\/teams\/\w+\/channels$/;
  // Holds the channels of Tidewatch back until Boathouse has been chosen again.
  const release = await holdBack(page, channels, 1);
  const late = page.waitForResponse(channels);
  await goToTeam(page, "Tidewatch");
  await goToTeam(page, "Boathouse");
  release();
  await (await late).finished();
  // Until this is open, the app has had the time to take the answer in.
  await openChannel(page, "Provisions");
});

test("a team whose channels can't be loaded shows no other team's, and loads them when it is chosen again", async ({
  page,
  server,
}) => {
  await signIn(page);
  await expect(title(page, "Boat Shed")).toBeVisible();
  const reader = await TestClient.signIn(server.url, "maralindqvist", PASSWORD);
  // The path holds the id of the team, so that the failure hits this team and not the one already
  // open.
  const { id } = await reader.get<TeamRecord>("/teams/name/tidewatch");
  await server.controls.failNext({ method: "GET", path: `/users/me/teams/${id}/channels`, times: 1 });
  await goToTeam(page, "Tidewatch");
  await expect(page.getByRole("button", { name: "Refresh" })).toBeVisible();
  await expect(title(page, "Boat Shed")).toBeHidden();
  await goToTeam(page, "Tidewatch");
  await expect(title(page, "General")).toBeVisible();
  const general = await reader.get<ChannelRecord>(`/teams/${id}/channels/name/general`);
  // The failed attempt must not have asked for posts, nor the second one twice.
  expect(await server.controls.requests({ path: `/channels/${general.id}/posts` })).toHaveLength(1);
});

test("keys lead a page up and to the first message, and both a key and what is written lead back", async ({
  page,
}) => {
  await signIn(page, "maralindqvist", "/tidewatch/channels/engineering");
  await expect(posts(page).first()).toBeVisible();
  const list = page.getByRole("log", { name: "Messages" });
  /** In heights of the list. */
  const fromEnd = () =>
    list.evaluate(
      ({ scrollHeight, clientHeight, scrollTop }) => (scrollHeight - scrollTop) / clientHeight - 1,
    );
  await list.press("End");
  // At the end of a list 3000 high, 600 of it in sight, scrollTop is 2400: 600 / 600 - 1 gives 0.
  // A page further up it would be 1.
  await expect.poll(fromEnd).toBe(0);
  await list.press("PageUp");
  await expect.poll(fromEnd).toBeGreaterThan(0.8);
  await list.press("Home");
  await expect(title(page, "Beginning of Engineering")).toBeInViewport();
  await list.press("End");
  await expect(posts(page).last()).toBeInViewport({ ratio: 1 });
  await expect.poll(fromEnd).toBe(0);

  // Also from a message that is too far away by then to be drawn.
  await posts(page).last().focus();
  await page.keyboard.press("Home");
  await expect(title(page, "Beginning of Engineering")).toBeInViewport();
  await page.keyboard.press("End");
  await expect.poll(fromEnd).toBe(0);
  await page.keyboard.press("ArrowUp");
  // The post had the focus when it was left out of the drawing; the keys still find their way back
  // to it.
  await expect(posts(page).last()).toBeFocused();

  await list.press("Home");
  await expect(title(page, "Beginning of Engineering")).toBeInViewport();
  await page.getByRole("textbox", { name: /^Write to/ }).fill("From far above");
  await page.getByRole("button", { name: "Send" }).click();
  // Sending leads back to the end, or the writer would not see the message.
  await expect(posts(page).filter({ hasText: "From far above" })).toBeInViewport({ ratio: 1 });
});
