/*
 * Checks in a real browser how messages show links, pictures, films and attachments. Each test
 * posts as one person through the server's controls, then signs in as another and reads the
 * channel. Requests for pictures and film pages are caught on the way, so that the test decides
 * when they are answered and with what. Routes have to be in place before the sign-in, since that
 * is when the page starts to ask. The first test measures the messages before and after the
 * pictures come, and looks for anything too wide in the channel, the thread and the search.
 */
import type { Locator } from "@playwright/test";
import { expect, holdBack, signIn, test } from "./fixtures";

/**
 * The time at the end matters: the window that opens is compared with the whole address.
 */
const VIDEO = "https://www.youtube.com/watch?v=abcdefghijk&t=90";

const heightsOf = (posts: Locator) =>
  posts.evaluateAll((elements) => elements.map((element) => element.getBoundingClientRect().height));

/** What reaches out of the window, which is only as wide as a small phone. */
const findWide = (posts: Locator) =>
  posts.evaluateAll((elements) =>
    elements
      .flatMap((element) => [...element.querySelectorAll("*")])
      .filter((element) => element.getBoundingClientRect().right > innerWidth)
      .map(({ outerHTML }) => outerHTML.slice(0, 200)),
  );

test("a message shows what it links to, or what an integration added, and keeps its height while that arrives", async ({
  page,
  context,
  server: { url, controls },
}) => {
  const image_url = `${url}/demo/tide_curve.png`;
  const attachments = [{ title: "Office", fields: [{ title: "Closed until", value: 7 }], image_url }];
  // The second value is the name of the one picture or film the message must show. With undefined
  // it must show none. Where a link leads to a picture or film of its own, that wins over the
  // attachment's picture, which is the case for the short link, the picture and the film.
  const messages: [message: string, picture: string | undefined, props?: object][] = [
    [`A page: ${url}/demo/error-messages`, "How we write error messages"],
    [`A mere page: ${url}/demo/first-day`, undefined, { remove_link_preview: "true" }],
    [`A short link: ${url}/demo/pier`, "harbour_morning.png", { attachments }],
    [`A picture: ${url}/demo/coast_institute.png`, "coast_institute.png", { attachments }],
    [`A film: ${VIDEO}`, "Play", { attachments }],
    ["No link", "tide_curve.png", { attachments }],
    [`A lost picture: ${url}/demo/lost.png`, "tide_curve.png", { attachments }],
  ];
  for (const [message, , props] of messages) {
    await controls.postAs("tomasokafor", "provisions", message, { props });
  }
  await page.route(/img\.youtube/, (route) => route.fulfill({ path: "server/seed/pictures/coast.png" }));
  const release = await holdBack(page, /\/demo\/\w+\.png|img\.youtube/);
  await context.route(/www\.youtube/, (route) => route.fulfill({ body: "The film" }));
  await page.setViewportSize({ width: 320, height: 3000 });
  await signIn(page, "maralindqvist", "/boathouse/channels/provisions");

  const posts = page.getByRole("article");
  // Leaves out the buttons whose names begin with Profile or Reply, so that what remains in a
  // message is its picture or film.
  const pictureIn = (message: string) =>
    posts.filter({ hasText: message }).getByRole("button", { name: /^(?!Profile|Reply)/ });
  // The lost picture is left out here: "A lost picture" doesn't fit the pattern, so its message
  // may change its height.
  const whole = posts.filter({ hasText: /A (?:mere |short )?(?:page|link|picture|film)|No link/ });
  await expect(page.getByRole("link", { name: "How we write error messages" })).toBeVisible();
  await expect(pictureIn("A short link")).toBeVisible();
  // Measured while the pictures are still held back. The two checks above make sure that the
  // descriptions of the links are drawn already.
  const heights = await heightsOf(whole);
  release();
  for (const [message, picture] of messages) {
    await expect(pictureIn(message), message).toHaveCount(picture ? 1 : 0);
    if (picture) {
      await expect(pictureIn(message).locator("img").first()).toBeVisible();
      await expect(pictureIn(message)).toHaveAccessibleName(picture);
    }
  }
  expect(await heightsOf(whole)).toEqual(heights);
  expect(await findWide(posts)).toEqual([]);

  // The wait begins before the click, or a window that opens at once would be missed.
  const opened = page.waitForEvent("popup");
  await page.getByRole("button", { name: "Play" }).click();
  expect((await opened).url()).toBe(VIDEO);

  await posts.getByText("No link").click();
  await expect(page.getByRole("heading", { name: "Provisions Thread" })).toBeVisible();
  await expect(pictureIn("No link")).toBeVisible();
  expect(await findWide(posts)).toEqual([]);
  await page.getByRole("button", { name: "Back" }).click();
  await page.getByRole("button", { name: "Search" }).click();
  await page.getByRole("textbox", { name: "Search" }).fill("link");
  await page.keyboard.press("Enter");
  await expect(pictureIn("A short link")).toBeVisible();
  await expect(pictureIn("No link")).toBeVisible();
  expect(await findWide(posts)).toEqual([]);
});

test("where the server doesn't describe messages, the app asks what a link leads to", async ({
  page,
  server: { url, controls },
}) => {
  await controls.postAs(
    "tomasokafor",
    "provisions",
    `Two pages: ${url}/demo/first-day ${url}/demo/spring-tides`,
  );
  // Takes the server's real answer and removes the metadata of each post, which leaves the app to
  // find out about the links by itself.
  await page.route(/\/channels\/\w+\/posts/, async (route) => {
    const response = await route.fetch();
    const { order, posts } = await response.json();
    for (const id of order) {
      delete posts[id].metadata;
    }
    await route.fulfill({ response, json: { order, posts } });
  });
  await signIn(page, "maralindqvist", "/boathouse/channels/provisions");
  const post = page.getByRole("article").filter({ hasText: "Two pages" });
  await expect(post.getByRole("button", { name: "Your first day" }).locator("img")).toBeVisible();
  // This would come from the second link. Of two links only the first is described, and so a
  // single request is expected below.
  await expect(post).not.toContainText("Why the boats");
  expect(await controls.requests({ path: "/opengraph" })).toHaveLength(1);
});

test("whoever keeps a picture learns nothing of the server whose people look at it", async ({
  page,
  context,
  server: { controls },
}) => {
  const referrers = new Map<string, string | undefined>();
  // Set on the context, not the page, so that requests from other pages of it would be caught as
  // well.
  await context.route(/pictures\.example/, (route) => {
    const request = route.request();
    referrers.set(request.url(), request.headers().referer || undefined);
    return route.fulfill({ path: "server/seed/pictures/coast.png" });
  });
  const [message = "", thumb_url, image_url] = ["message", "thumb", "image"].map(
    (name) => `https://pictures.example/${name}.png`,
  );
  await controls.postAs("tomasokafor", "provisions", `![a](${message})`, {
    props: { attachments: [{ thumb_url, image_url }] },
  });
  await signIn(page, "maralindqvist", "/boathouse/channels/provisions");
  // The map is keyed by address, so a picture that is asked for twice counts once. Three means
  // that each of them was asked for.
  await expect.poll(() => referrers.size).toBe(3);
  expect([...referrers.values()]).toEqual([undefined, undefined, undefined]);
});
