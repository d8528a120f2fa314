/*
 * Follows links in the running app and checks where they lead: to a channel, to one post among its
 * neighbours, or to a notice that the post can't be had. The server's controls plant posts and
 * links, the page clicks a link or starts at its address, and titles, focus and the marked post
 * tell where it has come to. Where the order of answers matters, a request is held back until the
 * user has moved on. Ids exist once a post is planted, so the target comes before the post that
 * links to it.
 */
import type { Page } from "@playwright/test";
import { choose, expect, goBack, holdBack, openChannel, post, signIn, test, title } from "./fixtures";

const HARBOUR_LOG = "/tidewatch/channels/harbour-log";
/**
 * Picks out of the server's record the requests by which the page reports a channel as viewed.
 */
const VIEWS = { method: "POST", path: "/channels/members/me/view" } as const;

// Whoever follows a link with a mouse or keys can write at once.
test.use({ hasTouch: false });

test("a link in a thread shows the channel, and not the thread above it", async ({ page, server }) => {
  // One post holds both kinds of link: a name with a tilde, and the full address, whose text stays
  // the address and is therefore found by a pattern.
  const links = `Ask in ~design or ${server.url}/tidewatch/channels/data-questions`;
  await server.controls.postAs("tomasokafor", "harbour-log", links);
  await signIn(page, "maralindqvist", HARBOUR_LOG);
  for (const [link, name] of [
    ["~Design", "Design"],
    [/data-questions/, "Data Questions"],
  ] as const) {
    // The click lands near the top of the post, beside the links, because a click on a link would
    // lead away instead of opening the thread.
    await page
      .getByRole("article")
      .filter({ hasText: "Ask in" })
      .click({ position: { x: 200, y: 10 } });
    await expect(title(page, "Harbour Log Thread")).toBeVisible();
    // With the thread open the post stands on the page twice, and the last of the two links is the
    // one in the thread.
    await page.getByRole("link", { name: link }).last().click();
    await expect(title(page, name)).toBeVisible();
    await expect(title(page, "Harbour Log Thread")).toBeHidden();
    await expect(page.getByRole("textbox", { name: `Write to ${name}` })).toBeFocused();
    // Starts again from the channel, so that the second link is tried from the same place as the
    // first.
    await page.goto(HARBOUR_LOG);
  }
});

for (const address of ["~data-questions", "/tidewatch/channels/data-questions"]) {
  test(`whoever goes elsewhere while ${address} opens its channel stays there`, async ({ page, server }) => {
    // The path becomes a full address on this server, while the tilde form goes into the message
    // as it is.
    const link = address.startsWith("/") ? server.url + address : address;
    await server.controls.postAs("tomasokafor", "harbour-log", `Ask in ${link}`);
    await signIn(page, "maralindqvist", HARBOUR_LOG);
    // Answers to requests for a channel's members stay back until `answer` is called, which leaves
    // the link half followed for as long as the test needs.
    const answer = await holdBack(page, /\/channels\/\w{26}\/members$/);
    // The wait is set up before the click, or a quick request could be over before anybody
    // listens.
    const request = page.waitForRequest(/\/channels\/\w{26}\/members$/);
    // The dot in the pattern stands for a hyphen as well as a space, so it fits the address and a
    // link that shows the channel's display name.
    await page
      .getByRole("article")
      .filter({ hasText: "Ask in" })
      .getByRole("link", { name: /data.questions/i })
      .first()
      .click();
    await request;
    // The user moves on while the link's request is still unanswered, and then opens a thread, so
    // that a late switch would have something to cover.
    await openChannel(page, "Design");
    await page
      .getByRole("article")
      .last()
      .click({ position: { x: 200, y: 10 } });
    await expect(title(page, "Design Thread")).toBeVisible();
    const answered = page.waitForResponse(/\/channels\/\w{26}\/members$/);
    answer();
    await answered;
    // As long as a switch takes.
    await page.waitForTimeout(500);
    // The thread was visible before the answer came too, so this check means something only after
    // the pause, when a late switch would have shown itself.
    await expect(title(page, "Design Thread")).toBeVisible();
  });
}

test("a link that starts the app marks no other channel as read", async ({ page, server: { controls } }) => {
  await signIn(page);
  await expect(title(page, "Boat Shed")).toBeVisible();
  // The first start has to report its own view before the count is taken, or that view would be
  // taken for one of the second start.
  await expect.poll(() => controls.requests(VIEWS)).not.toHaveLength(0);
  // Where the last page can't ask any more.
  await page.goto("about:blank");
  // Serves as an offset into the record: with two views so far, `slice(2)` below leaves just those
  // of the start by link.
  const seenBefore = (await controls.requests(VIEWS)).length;
  await page.goto(HARBOUR_LOG);
  await expect(title(page, "Harbour Log")).toBeVisible();
  await expect.poll(async () => (await controls.requests(VIEWS)).length).toBeGreaterThan(seenBefore);
  // The channels of the team come later, and must not lead elsewhere.
  await page.waitForLoadState("networkidle");
  const views = (await controls.requests(VIEWS)).slice(seenBefore);
  // Bodies are compared as text because a Set tells objects apart by identity. A repeated report
  // of the same channel is fine, and a size of 1 rules out a second channel.
  expect(new Set(views.map(({ body }) => JSON.stringify(body)))).toHaveProperty("size", 1);
  expect(views[0]?.body).toMatchObject({ prev_channel_id: "" });
});

/** As the post is that a link has led to, among those around it. */
const isMarked = (page: Page, text: string) =>
  expect(post(page, text)).not.toHaveCSS("background-color", "rgba(0, 0, 0, 0)");

test("a link to a post starts the app with it, and leads on into a channel of another team", async ({
  page,
  server,
}) => {
  const { id } = await server.controls.postAs("ravikelkar", "data-questions", "How many boats?");
  // Runs from 1 to 29, so "Boat 29" is the newest post and the linked one lies 29 posts further
  // up.
  for (let line = 1; line < 30; line += 1) {
    await server.controls.postAs("ravikelkar", "data-questions", `Boat ${line}`);
  }
  await signIn(page, "maralindqvist", `/tidewatch/pl/${id}`);
  await expect(title(page, "Data Questions")).toBeVisible();
  await expect(post(page, "How many boats?")).toBeInViewport();
  await isMarked(page, "How many boats?");
  // The page has started around the linked post, so the newest one isn't shown until the jump.
  await expect(post(page, "Boat 29")).toBeHidden();
  await page.getByRole("button", { name: "Jump to recent messages" }).click();
  await expect(post(page, "Boat 29")).toBeInViewport();
  await expect(page.getByRole("textbox", { name: "Write to Data Questions" })).toBeFocused();
  await page.keyboard.type("Twenty-nine");
  await page.getByRole("button", { name: "Send" }).click();
  await expect(post(page, "Twenty-nine")).toBeVisible();
  // Once the user has jumped and written, a reload has to begin at the newest posts and not at the
  // linked one again.
  await page.reload();
  await expect(post(page, "Twenty-nine")).toBeInViewport();
  await expect(page.getByRole("button", { name: "Jump to recent messages" })).toBeHidden();
});

test("a post that was linked to can be closed in every way, and opened again", async ({ page, server }) => {
  const { id } = await server.controls.postAs("tomasokafor", "design", "Blue or green?");
  // Kept as functions, since each has to run in its own round, when the linked post is open.
  const waysOut = [
    () => goBack(page),
    () => page.keyboard.press("Escape"),
    () => page.getByRole("button", { name: "Close" }).click(),
  ];
  // Plants one link for each way out. They share the same id, which is why the loop below tells
  // them apart by their place.
  for (const _way of waysOut) {
    await server.controls.postAs("tomasokafor", "harbour-log", `${server.url}/tidewatch/pl/${id}`);
  }
  await signIn(page, "maralindqvist", HARBOUR_LOG);
  for (const [place, close] of waysOut.entries()) {
    await page
      .getByRole("link", { name: new RegExp(id) })
      .nth(place)
      .click();
    await isMarked(page, "Blue or green?");
    await post(page, "Blue or green?").click({ position: { x: 200, y: 10 } });
    await expect(title(page, "Design Thread")).toBeVisible();
    // Closes the thread first, so that `close` then acts on the screen the link has opened.
    await page.getByRole("button", { name: "Back" }).click();
    await expect(title(page, "Design")).toBeVisible();
    await close();
    await expect(title(page, "Design")).toBeHidden();
  }
});

test("a post that is deleted where a link has led to it leaves its neighbours, and the way to them", async ({
  page,
  server: { controls, url },
}) => {
  // The post is by the user who signs in below, who can therefore delete it.
  const { id } = await controls.postAs("maralindqvist", "design", "Blue or green?");
  await controls.postAs("tomasokafor", "harbour-log", `${url}/tidewatch/pl/${id}`);
  await signIn(page, "maralindqvist", HARBOUR_LOG);
  await page.getByRole("link", { name: new RegExp(id) }).click();
  await choose(page, "Blue or green?", "Delete");
  await page.getByRole("alertdialog").getByRole("button", { name: "Delete" }).click();
  await expect(post(page, "Blue or green?")).toBeHidden();
  // This neighbour isn't planted here: the channel has to hold it from the start.
  await expect(post(page, "Looks like wet sand now")).toBeVisible();
  await page.getByRole("button", { name: "Jump to recent messages" }).click();
  await expect(page.getByRole("textbox", { name: "Write to Design" })).toBeVisible();
});

test("a link to a post that is gone or closed to the user says so", async ({ page, server }) => {
  // Tomas, who signs in below, can't see this channel, so the post exists but is closed to him.
  const secret = await server.controls.postAs("leilasabri", "release-crew", "Between us");
  // Twenty-six letters have the length of an id, yet belong to no post.
  for (const id of [secret.id, "x".repeat(26)]) {
    await server.controls.postAs("leilasabri", "harbour-log", `${server.url}/tidewatch/pl/${id}`);
  }
  await signIn(page, "tomasokafor", HARBOUR_LOG);
  for (const id of [secret.id, "x".repeat(26)]) {
    await page.getByRole("link", { name: new RegExp(id) }).click();
    await expect(title(page, "No Results Found")).toBeVisible();
    // Both cases get the same words, so the notice doesn't give away that the closed post exists.
    await expect(page.getByText("Permalink belongs to a deleted message")).toBeVisible();
    await page.getByRole("button", { name: "Close" }).click();
  }

  const { id } = await server.controls.postAs("leilasabri", "releases", "Out now");
  await server.controls.postAs("leilasabri", "harbour-log", `${server.url}/tidewatch/pl/${id}`);
  // Just the next request for this thread fails, so the link first ends in an error, and Refresh
  // asks again and gets the post.
  await server.controls.failNext({ path: `/posts/${id}/thread` }, { status: 503 });
  await page.getByRole("link", { name: new RegExp(id) }).click();
  await page.getByRole("button", { name: "Refresh" }).click();
  await isMarked(page, "Out now");
});

test("a link to a post works in a whole table as well", async ({ page, server }) => {
  const { id } = await server.controls.postAs("tomasokafor", "design", "Blue or green?");
  // A table needs its heading, the line of dashes and a row, each on a line of its own. The link
  // is called "open" and is found by that name.
  const table = `| paint | decision |\n|---|---|\n| hull | [open](${server.url}/tidewatch/pl/${id}) |`;
  await server.controls.postAs("tomasokafor", "harbour-log", table);
  await signIn(page, "maralindqvist", HARBOUR_LOG);
  await page.getByRole("group", { name: "Table" }).click({ position: { x: 20, y: 20 } });
  await expect(title(page, "Table")).toBeVisible();
  // The channel below still holds the same table, so the last link is the one on the table's own
  // screen.
  await page.getByRole("link", { name: "open" }).last().click();
  await isMarked(page, "Blue or green?");
});
