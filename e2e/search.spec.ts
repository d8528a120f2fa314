/*
 * Covers searching from the field to the results, and from a result to its thread or channel and
 * back. The tests first post what is to be found, then sign in, open the search and send terms
 * through `search`. Requests are held back or made to fail on purpose, to show that late answers
 * are ignored and failed ones can be repeated. Results are compared as ordered lists of texts,
 * newest first.
 */
import type { Locator, Page } from "@playwright/test";
import { button, expect, goBack, holdBack, signIn, test, title } from "./fixtures";

const SEARCHES = { method: "POST", path: "/teams/*/posts/search" } as const;

const posts = (page: Page) => page.getByRole("article");
const field = (page: Page) => page.getByRole("textbox", { name: "Search" });

async function openSearch(page: Page, username?: string) {
  await signIn(page, username, "/tidewatch/channels/general");
  await button(page, "Search").click();
  await expect(field(page)).toBeFocused();
}

/**
 * The app adds a space behind the terms once they are entered: "kite" becomes "kite ". Waiting for
 * it shows that Enter has been taken up.
 */
async function search(page: Page, terms: string) {
  await field(page).fill(terms);
  await field(page).press("Enter");
  await expect(field(page)).toHaveValue(`${terms} `);
}

/**
 * In seconds, 19,800, for the zone set below, which is five and a half hours ahead of UTC. The two
 * have to change together.
 */
const ZONE_OFFSET = 5.5 * 3600;
test.use({ timezoneId: "Asia/Kolkata" });

/** As a search names it. */
const day = (fromToday: number) => new Date(Date.now() + fromToday * 86_400_000).toISOString().slice(0, 10);

test("words, phrases, people, channels and dates find what they should", async ({ page, server }) => {
  const { postAs } = server.controls;
  await postAs("tomasokafor", "harbour-log", "Lost: a green paddle");
  await postAs("leilasabri", "design", "Green, like a paddle in spring");
  await openSearch(page);
  const LOST = /Lost/;
  const SPRING = /spring/;
  // SPRING was posted after LOST and so stands before it. Without quotes both words may stand
  // apart, as in "Green, like a paddle"; with quotes only the exact phrase counts. `day` reckons
  // in UTC and the page in its own zone, so the dates keep well away from today: two days ahead
  // finds both posts, one day back finds none.
  for (const [terms, found] of [
    ["green paddle", [SPRING, LOST]],
    ['"green paddle"', [LOST]],
    ["paddle from:leilasabri", [SPRING]],
    ["paddle in:harbour-log", [LOST]],
    [`paddle before:${day(2)}`, [SPRING, LOST]],
    [`paddle before:${day(-1)}`, []],
  ] as const) {
    await search(page, terms);
    // A list of patterns also fixes the number and order of the results, and an empty one demands
    // that there are none.
    await expect(posts(page)).toHaveText([...found]);
  }
  await expect(page.getByText("No Results Found")).toBeVisible();
  const sent = await server.controls.requests(SEARCHES);
  expect(sent.at(-1)?.body).toMatchObject({ time_zone_offset: ZONE_OFFSET });

  await button(page, /^Remove: "green paddle"/).click();
  await button(page, "green paddle").first().click();
  await expect(posts(page)).toHaveCount(2);
  await button(page, "Cancel").click();
  await button(page, "Search").click();
  // The search is closed and opened again first, so this shows that the others are remembered and
  // the removed one stays away.
  await expect(button(page, "Remove: paddle in:harbour-log")).toBeVisible();
  await expect(button(page, /"green paddle"/)).toBeHidden();
});

test("an older, slower answer never takes the place of a newer one", async ({
  page,
  server: { controls },
}) => {
  await controls.postAs("tomasokafor", "harbour-log", "A green paddle");
  await controls.postAs("tomasokafor", "harbour-log", "A red kite");
  await openSearch(page);
  // Holds back one answer only: "paddle" waits while "kite", sent after it, gets through.
  const answer = await holdBack(page, "**/posts/search", 1);
  await search(page, "paddle");
  await expect(page.getByLabel("Loading")).toBeVisible();
  await search(page, "kite");
  await expect(posts(page)).toHaveText([/kite/]);
  // Listens before the answer is let go, then waits until its body has arrived as well.
  const late = page.waitForResponse("**/posts/search");
  answer();
  await (await late).finished();
  // Loaded after the late answer, this shows that the app has had the time to take it in.
  await posts(page).click({ position: { x: 200, y: 5 } });
  await expect(title(page, "Harbour Log")).toBeVisible();
  await button(page, "Close").click();
  await expect(posts(page)).toHaveText([/kite/]);
});

test("a result opens in its place, and the way back leads to the same results", async ({ page }) => {
  await openSearch(page);
  await search(page, "berth in:harbour-log");
  await expect(posts(page).first()).toBeVisible();
  const list = await posts(page).first().boundingBox();
  // The wheel turns what is under the mouse, so the mouse has to be over the results.
  await page.mouse.move(200, list?.y ?? 0);
  /** Goes on until results are in sight that came with the second page. */
  const seen = new Set<string>();
  await expect(async () => {
    await page.mouse.wheel(0, 600);
    // Texts are gathered over several rounds, so a result still counts after it has been scrolled
    // out of the document.
    for (const text of await posts(page).allTextContents()) {
      seen.add(text);
    }
    expect(seen.size).toBeGreaterThan(30);
  }).toPass();
  const readResults = () =>
    posts(page).evaluateAll((rows) =>
      rows
        .map((row) => ({ top: row.getBoundingClientRect().top, text: row.textContent }))
        .filter(({ top }) => top > 200),
    );
  let inSight: Awaited<ReturnType<typeof readResults>> = [];
  // Compares two readings in a row and is polled until they agree. The first round compares with
  // an empty list, so it can't succeed while there are results in sight. Without this, the places
  // noted below could still be moving.
  const standsStill = async () => {
    const before = inSight;
    inSight = await readResults();
    return JSON.stringify(before) === JSON.stringify(inSight);
  };
  await expect.poll(standsStill).toBe(true);
  // Looks a result up by its text, not its position, so that the same one is found after the list
  // has been left and drawn again.
  const find = (index: number) => posts(page).filter({ hasText: inSight[index]?.text ?? "" });
  const first = find(0);
  const second = find(1);
  const readPlace = async (post: Locator) => (await post.boundingBox())?.y ?? 0;
  const place = await readPlace(first);
  await first.getByRole("button", { name: "Reply" }).click();
  await expect(title(page, "Harbour Log Thread")).toBeVisible();
  await button(page, "Back").click();
  // Compares exactly: coming back must not shift the result by even a pixel.
  expect(await readPlace(first)).toBe(place);
  // Clicks near the upper edge, away from the text and the buttons, to open the post itself.
  await first.click({ position: { x: 200, y: 5 } });
  await expect(title(page, "Harbour Log")).toBeVisible();
  await goBack(page);
  await expect(title(page, "Harbour Log")).toBeHidden();
  expect(await readPlace(first)).toBe(place);

  await second.click({ position: { x: 200, y: 5 } });
  await button(page, "Jump to recent messages").click();
  await expect(page.getByRole("textbox", { name: "Write to Harbour Log" })).toBeVisible();
});

test("a hashtag is searched for from every list, and a search that fails is tried again", async ({
  page,
  server: { controls },
}) => {
  await controls.postAs("tomasokafor", "design", "Warm buns #breakfast");
  await controls.postAs("tomasokafor", "design", "Cold tea #breakfast #regret");
  await openSearch(page);
  await search(page, "harbour");
  await expect(posts(page).first()).toBeVisible();
  // Fails a single search, so that Refresh finds "buns" with the same terms.
  await controls.failNext(SEARCHES, { status: 500 });
  await search(page, "buns");
  await button(page, "Refresh").click();
  await posts(page).getByRole("link", { name: "#breakfast" }).click();
  await expect(field(page)).toHaveValue("#breakfast ");
  await expect(posts(page)).toHaveText([/tea/, /buns/]);
  await posts(page).first().getByText("Tomas Okafor").click();
  await expect(title(page, "Profile")).toBeVisible();
  await goBack(page);

  await posts(page).first().click({ button: "right" });
  await page.getByRole("menuitem", { name: "Flag" }).click();
  await expect(posts(page).first()).toContainText("Flagged");
  // Leaves the search, so that the next hashtag is tapped in the list of flagged posts and has to
  // open the search from there.
  await button(page, "Cancel").click();
  await button(page, "Settings").click();
  await button(page, "Flagged Posts").click();
  await posts(page).getByRole("link", { name: "#regret" }).click();
  await expect(field(page)).toHaveValue("#regret ");
  await expect(posts(page)).toHaveText([/tea/]);
});

test("a thread of another channel loads what is missing of it, at a tap or once there is a connection again", async ({
  page,
  server: { controls },
}) => {
  const { id } = await controls.postAs("tomasokafor", "design", "Who has the quokka?");
  await controls.postAs("ottowexler", "design", "It is with me", { root_id: id });
  await openSearch(page);
  await search(page, "quokka");
  // The reply is missing at first, since loading the thread fails once. Only Refresh can bring it.
  await controls.failNext({ path: `/posts/${id}/thread` });
  await posts(page).getByRole("button", { name: /Reply/ }).click();
  await expect(title(page, "Design Thread")).toBeVisible();
  await button(page, "Refresh").click();
  await expect(posts(page).last()).toContainText("It is with me");

  // Refusing comes before dropping, because the page could otherwise connect again at once and
  // hear of the next reply as it is posted. As it is, the reply is written while the page is cut
  // off and has to be fetched later.
  await controls.refuseSockets();
  await controls.dropSockets();
  await controls.postAs("ottowexler", "design", "It has eaten the plans", { root_id: id });
  await controls.refuseSockets(false);
  await expect(posts(page).last()).toContainText("It has eaten the plans");
});
