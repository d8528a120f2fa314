/*
 * Tests the lists of posts outside the usual channel view: flagged ones, pinned ones, recent
 * mentions and a look into an unread channel. The tests drive the harness build, either through
 * its buttons or by opening a screen by name, while the demo server's controls write posts, make
 * requests fail, hold answers back or cut the sockets. What they look for is that a change in one
 * list reaches the others and that late or failed answers are shown where they belong.
 */
import type { Page } from "@playwright/test";
import { TestClient } from "../server/test_client";
import {
  button,
  choose,
  expect,
  goBack,
  holdBack,
  openChannel,
  PASSWORD,
  post,
  signIn,
  test,
  title,
} from "./fixtures";

/** The harness is the app there, and can open any screen: nothing leads to some of these. */
const PROVISIONS = "/boathouse/channels/provisions?app";
const ENGINEERING = "/tidewatch/channels/engineering?app";
test.use({ webRoot: "dist-harness" });

async function openFlagged(page: Page) {
  await button(page, "Settings").click();
  await button(page, "Flagged Posts").click();
}

/**
 * The channel's title leads to its Info screen, from which the pinned posts are opened. That is
 * why it takes two steps back to reach the channel again.
 */
async function openPinned(page: Page, channel = "Provisions") {
  await title(page, channel).getByRole("button").click();
  await button(page, "Pinned Posts").click();
}

test("what is flagged or pinned in one list shows in the others", async ({ page, server }) => {
  const { id } = await server.controls.postAs("tomasokafor", "provisions", "Bread comes at six #breakfast");
  await signIn(page, "maralindqvist", PROVISIONS);
  await choose(page, "Bread comes", "Pin to Channel");
  await openPinned(page);
  await choose(page, "Bread comes", "Flag");
  await expect(post(page, "Bread comes")).toContainText("Flagged");
  await button(page, "Back").click();
  await expect(title(page, "Info")).toBeVisible();
  await button(page, "Back").click();
  await expect(post(page, "Bread comes")).toContainText("Pinned and Flagged");

  await openFlagged(page);
  await expect(page.getByRole("dialog", { name: "Flagged Posts" }).getByText("Provisions")).toBeVisible();
  // In the list of flagged posts the mark is left out, though the post carries it.
  await expect(post(page, "Bread comes")).not.toContainText("Flagged");
  await choose(page, "Bread comes", "Unpin from Channel");
  await choose(page, "Bread comes", "Unflag");
  await expect(title(page, "No Flagged Posts")).toBeVisible();
  await button(page, "Close").click();
  await expect(post(page, "Bread comes")).not.toContainText(/Pinned|Flagged/);
  await openPinned(page);
  await expect(title(page, "No Pinned Posts")).toBeVisible();

  // New sockets are refused before the open ones are dropped, or the app could connect again at
  // once. The pin then happens while it is cut off and no event tells of it, so the open list must
  // catch up after the connection returns.
  await server.controls.refuseSockets();
  await server.controls.dropSockets();
  const tomas = await TestClient.signIn(server.url, "tomasokafor", PASSWORD);
  await tomas.send("POST", `/posts/${id}/pin`);
  await server.controls.refuseSockets(false);
  await expect(post(page, "Bread comes")).toBeVisible();
});

test("a list that can't be loaded says so, and tries again", async ({ page, server: { controls } }) => {
  await signIn(page, "maralindqvist", ENGINEERING);
  await controls.failNext({ path: "/users/*/posts/flagged" }, { status: 500 });
  await openFlagged(page);
  await expect(title(page, "No internet connection")).toBeVisible();
  // The answer is held until answer is called, so the loading sign stays long enough to be seen.
  const answer = await holdBack(page, /\/posts\/flagged/);
  await button(page, "Try Again").click();
  await expect(page.getByRole("progressbar", { name: "Loading" })).toBeVisible();
  answer();
  await expect(page.getByRole("article").first()).toBeVisible();
});

test("an answer for a list that has been left says nothing of the next one", async ({ page, server }) => {
  await signIn(page, "maralindqvist", PROVISIONS);
  const answer = await holdBack(page, /\/pinned$/, 1);
  // The wait is set up before the list is opened, so that the request can't slip by.
  const first = page.waitForRequest(/\/pinned$/);
  await openPinned(page);
  await first;
  // The failure is arranged while the first request is held, so it is there when that one goes on.
  // The request of the second list is held back further down and can't use it up.
  await server.controls.failNext({ path: "/channels/*/pinned" });
  await goBack(page);
  await goBack(page);
  await openChannel(page, "Restoration");
  await holdBack(page, /\/pinned$/);
  await openPinned(page, "Restoration");
  answer();
  await (await (await first).response())?.finished();
  // This gives the page time to show a wrong message. If the list for Restoration is still loading
  // afterwards, the failure of the earlier list hasn't been taken for its own.
  await page.waitForTimeout(500);
  await expect(page.getByRole("progressbar", { name: "Loading" })).toBeVisible();
});

test("the posts that mean the user are listed, but not those for everybody", async ({ page, server }) => {
  // The first post addresses everybody in the channel and so the user too, but only the one with
  // the user's own name may be listed.
  await server.controls.postAs("tomasokafor", "releases", "@channel Out now");
  await server.controls.postAs("tomasokafor", "releases", "Thank you, @maralindqvist");
  await signIn(page, "maralindqvist", ENGINEERING);
  await expect(title(page, "Engineering")).toBeVisible();
  await page.evaluate(() => window.openScreen("RecentMentions"));
  await expect(post(page, "Thank you")).toBeVisible();
  await expect(post(page, "Out now")).toHaveCount(0);
});

test("a look into a channel leaves it unread until the user says otherwise", async ({
  page,
  server: { controls },
}) => {
  const VIEWS = { method: "POST", path: "/channels/members/me/view" } as const;
  for (let line = 1; line <= 20; line += 1) {
    await controls.postAs("tomasokafor", "releases", `Line ${line}.`);
  }
  const { channel_id: channelId } = await controls.postAs("tomasokafor", "releases", "The last line");
  await signIn(page, "maralindqvist", ENGINEERING);
  await expect(title(page, "Engineering")).toBeVisible();
  // The failures are in place before the screen opens, so that its first loading fails and the
  // Refresh button has something to do.
  await controls.failNext({ path: `/channels/${channelId}/posts`, times: 3 });
  await page.evaluate(
    (passProps) =>
      window.openScreen("ChannelPeek", {
        passProps,
        navigatorButtons: { right: { id: "action-mark-as-read", title: "Mark As Read" } },
      }),
    { channelId },
  );
  await button(page, "Refresh").click();
  await expect(post(page, "The last line")).toBeVisible();
  // There are 21 new posts in the channel, and the look shows 15 of them.
  await expect(page.getByRole("article")).toHaveCount(15);
  // Other channels are marked as read as well, such as the one that is opened first, so only
  // requests that name this channel are counted.
  const readViews = async () =>
    (await controls.requests(VIEWS)).filter(({ body }) => JSON.stringify(body).includes(channelId));
  expect(await readViews()).toEqual([]);
  await button(page, "Mark As Read").click();
  // Exactly one request must follow the button, where there was none before.
  await expect.poll(readViews).toHaveLength(1);
});
