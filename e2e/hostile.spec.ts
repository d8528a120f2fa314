/*
 * Feeds the app texts, records and links made to mislead or overwhelm it, and checks that it shows
 * them as plain content and stays usable. The tests write through the server's controls, either as
 * stored records and posts or as raw events pushed to the reader, and then look at the page. The
 * extended test fixture watches each test in the background and fails it for a foreign request, a
 * dialog, a popup or an uncaught error. Where a test expects something to be absent, it mostly
 * waits first for a later post that must be there.
 */
import type { Locator, Page } from "@playwright/test";
import type { ControlClient } from "../server/control_client";
import { TestClient } from "../server/test_client";
import { test as base, button, composer, expect, openDrawer, PASSWORD, post, row, signIn } from "./fixtures";

/** Whatever a text does beyond being shown ends up here, and fails the test. */
const test = base.extend<{ harm: string[] }>({
  harm: [
    async ({ page, context, server }, use) => {
      // Filled by the listeners while the test runs and compared only after use returns, so one
      // failure lists everything that happened. As the fixture is automatic, tests needn't name
      // it.
      const harm: string[] = [];
      const { hostname } = new URL(server.url);
      context.on("request", (request) => {
        const url = new URL(request.url());
        // Addresses such as data: have an empty hostname and don't count. Ports aren't compared,
        // so each port of the server's host is allowed.
        if (url.hostname && url.hostname !== hostname) {
          harm.push(`asked ${url.href}`);
        }
      });
      context.on("dialog", (dialog) => harm.push(`said ${dialog.message()}`));
      page.on("popup", (popup) => harm.push(`opened ${popup.url()}`));
      page.on("pageerror", (error) => harm.push(String(error)));
      await use(harm);
      expect(harm).toEqual([]);
    },
    { auto: true },
  ],
});

const MARKUP = '<img src="https://evil.example/a" onerror="alert(1)"> ![a](https://evil.example/b)';
const LINK = "[free](javascript:alert(1)) https://evil.example @claramonnet";
/**
 * U+202E turns the text after it from right to left, so "exe.gpj" would read as "jpg.exe". U+2067
 * opens an isolate that isn't closed, which could carry on into the text beside it.
 */
const REVERSED = "\u202eexe.gpj\u2067 harbour";
/**
 * 3000 combining accents on a single letter, which a browser may stack far above its line.
 */
const HEAP = `Z${"\u0301".repeat(3000)}algo`;
/**
 * Holds no place where a line may break, so only cutting or forced breaking keeps it within the
 * page.
 */
const ENDLESS = "W".repeat(10_000);
/**
 * Line feeds and U+2028, the line separator, for places that have room for one line.
 */
const LINES = "first\n\n\nsecond\u2028third";
/**
 * Three characters that take no room. The string isn't empty, so a mere check for an empty name
 * lets it through.
 */
const NOTHING = "\u200b\u2060\u200b";

/** By the username of the one who is called so. */
const NAMES = {
  tomasokafor: MARKUP,
  ottowexler: REVERSED,
  jonashallberg: HEAP,
  yukimorikawa: ENDLESS,
  hanakubik: LINES,
  claramonnet: NOTHING,
};

const WRITERS = Object.keys(NAMES);
const READER = "maralindqvist";

/**
 * Overwrites the stored records, so it has to run before the reader signs in and loads them.
 */
async function rename(controls: ControlClient): Promise<void> {
  for (const [username, name] of Object.entries(NAMES)) {
    // The same text goes into each field that may be shown as a name, and the last name is emptied
    // so that it adds nothing.
    const fields = { first_name: name, nickname: name, position: name, last_name: "" };
    await controls.overwrite("user", username, fields);
  }
  await controls.overwrite("user", READER, { first_name: LINK, last_name: REVERSED + ENDLESS });
  await controls.overwrite("team", "boathouse", { display_name: `Boat ${HEAP}${REVERSED}${ENDLESS}` });
  await controls.overwrite("team", "tidewatch", { display_name: NOTHING });
  const texts = { header: MARKUP + ENDLESS, purpose: LINK + ENDLESS };
  await controls.overwrite("channel", "provisions", {
    display_name: `Pro ${MARKUP}${LINES}${HEAP}`,
    ...texts,
  });
  await controls.overwrite("channel", "restoration", {
    display_name: `Rest ${REVERSED}${ENDLESS}`,
    ...texts,
  });
}

/** Nothing runs out of the page, turns the text beside it, or leads away. */
async function expectHarmless(page: Page): Promise<void> {
  // Collects the faults as texts instead of a yes or no, so a failing test prints what it found.
  const faults = await page.evaluate(() => {
    const text = document.body.textContent ?? "";
    const elements = [...document.querySelectorAll("a[href], img, iframe")].map(({ outerHTML }) => outerHTML);
    return [
      ...(document.documentElement.scrollWidth > innerWidth ? ["The page moves sideways."] : []),
      ...(text.match(/[\u202a-\u202e\u2066-\u2069].{0,20}/g) ?? []),
      ...elements.filter((html) => /(?:href|src)="(?:javascript|https:..evil)/.test(html)),
    ];
  });
  expect(faults).toEqual([]);
}

/**
 * Gives the distinct heights, rounded to whole pixels: 43.9 and 44.2 become [44]. One entry means
 * that all rows are equally high; no rows give an empty list, which fails such a check too. It
 * doesn't wait, so callers first wait for the rows.
 */
const getHeights = (rows: Locator) =>
  rows.evaluateAll((all) => [...new Set(all.map((row) => Math.round(row.getBoundingClientRect().height)))]);

/** As the service worker hands on what the push service sends. */
const notify = (page: Page, notification: object) =>
  page.evaluate((received) => {
    // The event is built inside the page, because only plain data can be handed over to evaluate.
    const data = { type: "notification_received", notification: received };
    navigator.serviceWorker.dispatchEvent(new MessageEvent("message", { data }));
  }, notification);

for (const width of [390, 320]) {
  test(`names written to do harm are only names, ${width} wide`, async ({ page, server }) => {
    const { controls } = server;
    await rename(controls);
    const mentions = WRITERS.map((name) => `@${name}`).join(" ");
    const { channel_id } = await controls.postAs("ottowexler", "provisions", `${mentions} ~restoration.`);
    const hellos = [];
    for (const name of WRITERS) {
      hellos.push(await controls.postAs(name, "provisions", "Hello"));
    }
    // Six joins in a row, which the channel is to show as one article with a link to "5 others".
    for (const name of WRITERS) {
      await controls.postAs(name, "provisions", "", { type: "system_join_channel" });
    }

    await page.setViewportSize({ width, height: 844 });
    await signIn(page, READER, "/boathouse/channels/provisions");
    const posts = page.getByRole("article");
    const others = posts.last().getByRole("link", { name: "5 others" });
    await expect(others).toBeVisible();
    // The six authors have very different names, yet their posts must be equally high: no name may
    // add a line or stretch its own.
    expect(await getHeights(posts.filter({ hasText: "Hello" }))).toHaveLength(1);
    await others.click();
    // All six writers type at once, so the line that names them has to cope with each of the
    // names.
    for (const { user_id } of hellos) {
      const data = { user_id, parent_id: "" };
      await controls.pushEvent({ event: "typing", data, broadcast: { channel_id } }, [READER]);
    }
    await expect(page.getByRole("status").filter({ hasText: "are typing" })).toBeVisible();
    await expectHarmless(page);

    await openDrawer(page);
    // The labels begin with what is left of the names once the invisible characters are gone.
    // Waiting for all seven also keeps getHeights from measuring a list that is half drawn.
    const rows = page.getByRole("button", { name: /^(?:Boat Shed|Pro |Rest |<img|WWW|first|Ines)/ });
    await expect(rows).toHaveCount(7);
    expect(await getHeights(rows)).toHaveLength(1);
    await expectHarmless(page);
    // Set before the click that sends the request. With an empty message from the server, the
    // dialog has to use a sentence of its own, and that sentence contains the name.
    await controls.failNext({ path: "/channels/direct" }, { message: "" });
    await page.getByRole("textbox", { name: /Jump/ }).fill("exe");
    await page.getByRole("button", { name: /^exe\.gpj harbour( \w+)?$/ }).click();
    await expect(page.getByRole("alertdialog")).toContainText("with exe.gpj harbour. Please");
    await expectHarmless(page);
    await page.getByRole("button", { name: "OK" }).click();

    await page.getByRole("button", { name: "Settings", exact: true }).click();
    // The reader's own name is endless as well, and it must not push the last button of the
    // settings out of sight.
    await expect(page.getByRole("button", { name: "Logout" })).toBeInViewport();
    await expectHarmless(page);
    await page.keyboard.press("Escape");
    // The last "Hello" is by claramonnet, the last of WRITERS, whose name consists of invisible
    // characters only.
    await posts.filter({ hasText: "Hello" }).last().getByText("Hello").click();
    await expect(page.getByRole("heading", { name: /Thread$/ })).toBeVisible();
    await expectHarmless(page);

    // Posted in another channel than the open one, so that the banner has to name both the writer
    // and the channel.
    const { id, user_id, channel_id: other } = await controls.postAs("ottowexler", "restoration", "Hello");
    const data = { channel_id: other, post_id: id, sender_id: user_id };
    await notify(page, { data, message: `${REVERSED}: Hello` });
    const banner = page.getByRole("status").getByRole("button");
    // Writer and channel appear without their control characters, and the endless part follows
    // directly after "harbour".
    await expect(banner).toContainText("exe.gpj harbour in Rest exe.gpj harbourWWW");
    await expectHarmless(page);
  });
}

test("what a message carries besides its text may have any shape", async ({ page, server }) => {
  const { controls } = server;
  // Switches on the overrides of name and picture, so that the odd values below are not left out
  // by the configuration.
  await controls.setConfig({ EnablePostUsernameOverride: "true", EnablePostIconOverride: "true" });
  await signIn(page, READER, "/boathouse/channels/provisions");
  const last = page.getByRole("article").last();
  // Each value stands in all four props at once: No. 0 is an object, No. 1 an array, No. 2 a
  // number, No. 3 null and No. 4 a plain text.
  for (const [place, value] of [{ a: 1 }, [{}], 7, null, "text"].entries()) {
    const props = {
      from_webhook: "true",
      override_username: value,
      override_icon_url: value,
      channel_mentions: value,
      add_channel_member: value,
    };
    await controls.postAs("ottowexler", "provisions", `No. ${place} in ~restoration and ~nowhere`, { props });
    await expect(last).toContainText(`No. ${place}`);
  }
  await controls.postAs("ottowexler", "provisions", "", {
    type: "system_join_channel",
    props: { username: { a: 1 } },
  });
  // The post before it has no text to wait for. That this one appears shows that the list is still
  // drawn after it.
  await controls.postAs("ottowexler", "provisions", "The last");
  await expect(last).toContainText("The last");
});

test("what a server leaves out of a record costs none of the others", async ({ page, server }) => {
  const { controls } = server;
  // Matches addresses whose path ends in one of the three words, with or without a query:
  // "/channels?page=0" is changed, "/channels/direct" is not. It is set before signing in, since
  // the app loads these lists then.
  await page.route(/\/(teams|channels|members)(\?.*)?$/, async (route) => {
    const response = await route.fetch();
    const records: Record<string, unknown>[] = await response.json();
    // The six fields named first are dropped by leaving them out of the rest. Group channels and
    // the team tidewatch keep the field display_name, but with null in it.
    const json = records.map(
      ({ purpose, header, roles, delete_at, total_msg_count, msg_count, ...record }) => ({
        ...record,
        display_name: record.type === "G" || record.name === "tidewatch" ? null : record.display_name,
      }),
    );
    await route.fulfill({ response, json });
  });
  await signIn(page, READER, "/boathouse/channels/provisions");
  const last = page.getByRole("article").last();
  const PICTURE = `${server.url}/harbour.png`;
  const PAGE = `${server.url}/harbour`;
  // A real post, whose fields fill up each of the odd records below.
  const post = await controls.postAs("ottowexler", "provisions", PICTURE);
  await expect(last).toContainText("harbour.png");

  const embeds = [{ type: "image", url: PICTURE }];
  const odd: object[] = [
    { id: undefined },
    { type: "system_join_channel", props: null },
    { file_ids: null, metadata: null },
    { metadata: { embeds, images: null } },
    { metadata: { embeds, images: { [PICTURE]: null } } },
    { file_ids: ["odd"], metadata: { files: [{ id: "odd", name: null }] } },
    { message: null, props: { attachments: [{ text: "Only attached" }] }, metadata: { embeds: [] } },
    { message: PAGE, metadata: { embeds: [{ type: "opengraph", url: PAGE, data: { title: {} } }] } },
  ];
  for (const [place, fields] of odd.entries()) {
    // Pads the number to 26 characters, the length of the server's ids: No. 3 becomes 25 times "o"
    // and then "3".
    const id = `${place}`.padStart(26, "o");
    // The odd fields come last and win over those before them. JSON.stringify leaves out what is
    // undefined, so the first record arrives without any id.
    const record = JSON.stringify({ ...post, id, create_at: Date.now(), ...fields });
    await controls.pushEvent({ event: "posted", data: { post: record }, broadcast: {} });
    // A normal post after each odd one shows that the channel still takes and draws new messages.
    await controls.postAs("ottowexler", "provisions", `After No. ${place}`);
    await expect(last).toContainText(`After No. ${place}`);
  }
  await expect(page.getByText("Only attached")).toBeVisible();
  // The app may complain about an odd record, and here it is expected to; the posts around it must
  // still be there.
  await expect(page.getByText("Unexpected error occurred")).toBeVisible();

  await openDrawer(page);
  await page.getByRole("button", { name: "More Channels" }).click();
  await expect(page.getByRole("button", { name: "Sea Songs" })).toBeVisible();
  // Waits for handlers that are still fetching; they would fail if the page closed under them.
  await page.unrouteAll({ behavior: "wait" });
});

const MILLION = 1_000_000;
/**
 * repeat drops the fraction, so the result may be a little shorter: a text of 14 characters is
 * repeated 71,428 times and gives 999,992.
 */
const fill = (text: string) => text.repeat(MILLION / text.length);

test("of a message of a million characters the app draws a screenful", async ({ page, server }) => {
  const { controls } = server;
  await signIn(page, READER, "/boathouse/channels/provisions");
  const last = page.getByRole("article").last();
  const box = page.getByRole("textbox", { name: /Write to|Add a comment/ });
  // Both the number of elements and the length of the text must stay below 10,000. Filling the box
  // afterwards shows that the page still responds to the reader.
  const expectShort = async (beginning: string) => {
    await expect(last).toContainText(beginning);
    const size = await last.evaluate((post) => [post.querySelectorAll("*").length, post.textContent?.length]);
    expect(Math.max(...size.map(Number))).toBeLessThan(10_000);
    await box.fill(beginning);
    await expect(box).toHaveValue(beginning);
  };
  const texts = ["word", "line\n", "> ", "[a](http://b) ", "`a``", "*a* ", "[", "- a\n", "```\ncode\n"];
  // A head of 40 columns, after which only "|" and a line feed are repeated. That makes 500,000
  // rows, and filling each up to 40 cells would take 20 million of them.
  const table = `|${"a|".repeat(40)}\n|${"-|".repeat(40)}\n`;
  for (const [place, text] of [...texts, table].entries()) {
    await controls.postAs(
      "tomasokafor",
      "provisions",
      `${place}. try\n\n${text}${fill(text === table ? "|\n" : text)}`,
    );
    await expectShort(`${place}.`);
  }

  const post = await controls.postAs("tomasokafor", "provisions", "Short");
  await expect(last).toContainText("Short");
  // Edited by an event and not by a new post, so a short message that is already drawn becomes a
  // long one. Its update_at is one later than that of the first version.
  const edited = { ...post, message: `Edited ${fill("word ")}`, update_at: post.update_at + 1, edit_at: 1 };
  const data = { post: JSON.stringify(edited) };
  await controls.pushEvent({ event: "post_edited", data, broadcast: { channel_id: post.channel_id } }, [
    READER,
  ]);
  await expectShort("Edited");
  // For a post this long the button opens a screen of its own, instead of unfolding the post in
  // the channel.
  await last.getByRole("button", { name: "Show more" }).click();
  await expect(page.getByRole("heading", { name: "Provisions - Post" })).toBeVisible();
  await page.getByRole("button", { name: "Close" }).click();

  // Clicks near the upper left corner, as the middle of so tall a text may lie elsewhere or on
  // something else.
  await last.getByText("Edited word").click({ position: { x: 5, y: 5 } });
  await expect(page.getByRole("heading", { name: "Provisions Thread" })).toBeVisible();
  await expectShort("Edited");
  await page.getByRole("button", { name: "Back" }).click();

  await box.fill("");
  // Inserts the text at the cursor in one go, as a paste would, with the input events that the box
  // listens to. fill has left the focus in the box.
  await page.evaluate((text) => document.execCommand("insertText", false, text), fill("word "));
  await expect(page.getByRole("alertdialog")).toContainText("too long");
});

test("no post fills the channel, and no link hides where it leads", async ({ page, server }) => {
  const { controls } = server;
  await signIn(page, READER, "/boathouse/channels/provisions");
  // The label looks like an address of its own, so the app has to add the host to which the link
  // really leads.
  await controls.postAs("ottowexler", "provisions", "[**https://bank.example**](http://evil.example/)");
  await expect(page.getByRole("link", { name: "https://bank.example (evil.example)" })).toBeVisible();

  const id = "r".repeat(26);
  // The control character is written as an entity. It comes into being only when the Markdown is
  // read, so looking through the raw message wouldn't find it.
  const turned = await controls.postAs(
    "ottowexler",
    "provisions",
    "[&#x202e;moc.knab](http://evil.example/)",
  );
  await expect(page.getByRole("link", { name: "moc.knab" })).toBeVisible();
  const metadata = {
    files: [{ id, name: `a${REVERSED}`, extension: REVERSED, size: 1, mime_type: "" }],
    reactions: [{ post_id: id, user_id: turned.user_id, emoji_name: REVERSED, create_at: 1 }],
  };
  // Uses the same id for the post and its file, and carries the control characters in the message,
  // the file's name and extension, and the reaction.
  const record = { ...turned, id, create_at: Date.now(), message: "-\u202e", file_ids: [id], metadata };
  await controls.pushEvent({ event: "posted", data: { post: JSON.stringify(record) }, broadcast: {} });
  await expect(button(page, /^aexe\.gpj/)).toBeVisible();
  await expect(page.getByRole("checkbox", { name: "exe.gpj" })).toBeVisible();
  await expectHarmless(page);

  const drawing = '<svg xmlns="http://www.w3.org/2000/svg" width="10" height="30000" />';
  // As a data: address the picture needs no request, so the list of harm stays empty while the
  // picture is still 30,000 pixels high.
  const image_url = `data:image/svg+xml,${encodeURIComponent(drawing)}`;
  await controls.postAs("ottowexler", "provisions", "A tower", { props: { attachments: [{ image_url }] } });
  const tower = post(page, "A tower");
  await expect(tower.locator("img[src^=data]")).toBeAttached();
  expect((await getHeights(tower))[0]).toBeLessThan(500);

  const boxes = Array.from({ length: 2000 }, (_, place) => ({ text: `Box ${place + 1}.` }));
  const attachments = [{ pretext: "word\n\n".repeat(5000) }, ...boxes];
  await controls.postAs("ottowexler", "provisions", "A wall", { props: { attachments } });
  await expect(button(page, "Show more")).toBeVisible();
  // The wall may take up at most four screens of 844 pixels, that is 3376, before it is unfolded.
  expect((await getHeights(post(page, "A wall")))[0]).toBeLessThan(4 * 844);
  await button(page, "Show more").click();
  // Unfolding must bring more boxes, but the test asks for the 200th only and not for all 2000.
  await expect(page.getByText("Box 200.")).toBeAttached();
  await expect(button(page, "Show less")).toBeAttached();
});

test("of a post with hundreds of different reactions the app draws a few, and the reader's own", async ({
  page,
  server,
}) => {
  const { id: post_id } = await server.controls.postAs("ottowexler", "provisions", "Look here");
  await signIn(page, READER, "/boathouse/channels/provisions");
  const react = async (username: string, names: string[]) => {
    const person = await TestClient.signIn(server.url, username, PASSWORD);
    // Sent one after the other, so the reactions are stored in the order of their numbers.
    for (const emoji_name of names) {
      await person.send("POST", "/reactions", { user_id: person.userId, post_id, emoji_name });
    }
  };
  const names = Array.from({ length: 300 }, (_, place) => `emoji_${place}`);
  await react("ottowexler", names);
  // The reader picks the last of the 300, which a cut after the first few would leave out. Its
  // count becomes 2, and it must be drawn and checked all the same.
  await react(READER, ["emoji_299"]);
  const reactions = post(page, "Look here").getByRole("checkbox");
  await expect(reactions.and(page.getByLabel(":emoji_299: 2"))).toBeChecked();
  expect(await reactions.count()).toBeLessThan(100);
});

test("a link to the app leads to no team of others, and the card of a video only to that video", async ({
  page,
  server,
}) => {
  await signIn(page, READER, "/boathouse/channels/provisions");
  await expect(composer(page, "Write to Provisions")).toBeVisible();
  // Ids of the right length that belong to nothing, names that every plain object inherits, such
  // as "constructor", and values that aren't strings. A lookup in an object by such a name would
  // find a function instead of a team.
  const places = [
    { team_id: "a".repeat(26), channel_id: "b".repeat(26) },
    { team_id: "constructor", channel_id: "b" },
    { team_id: "", channel_id: "toString" },
    { team_id: {}, channel_id: [] },
  ];
  // The last one, 7, isn't even an object with data in it.
  for (const notification of [...places.map((data) => ({ data })), 7]) {
    await page.goto(`/?notification=${encodeURIComponent(JSON.stringify(notification))}`);
    await expect(composer(page, "Write to Provisions")).toBeVisible();
    // Loads once more, in case the first visit left something behind that only counts at the next
    // start.
    await page.reload();
    await expect(composer(page, "Write to Provisions")).toBeVisible();
  }

  await server.controls.postAs(
    "ottowexler",
    "provisions",
    "https://evil.example/?https://youtu.be/dQw4w9WgXcQ",
  );
  await server.controls.postAs("ottowexler", "provisions", "The last");
  // The post with the link is older, so once this one is drawn its card would be there too.
  // Without the wait, a count of 0 would hold before anything is drawn.
  await expect(post(page, "The last")).toBeVisible();
  await expect(button(page, "Play")).toHaveCount(0);
});

test("no message takes the place of somebody else's", async ({ page, server }) => {
  const { controls } = server;
  await signIn(page, READER, "/boathouse/channels/provisions");
  const { id } = await controls.postAs("tomasokafor", "provisions", "The ferry leaves at six");
  await expect(post(page, "The ferry")).toBeVisible();
  // The id of somebody else's post is given as the pending id, once from another channel and once
  // from the open one. Neither may replace the ferry post.
  for (const channel of ["general", "provisions"]) {
    await controls.postAs("ottowexler", channel, "Look here", { pending_post_id: id });
  }
  await expect(post(page, "Look here")).toBeVisible();
  await expect(post(page, "The ferry")).toBeVisible();
});

test("neither the server nor the page itself lets others show the app in a frame", async ({
  browser,
  server,
}) => {
  const neighbour = "http://localhost:8000/";
  // Requests that a service worker answers don't reach page.route, so it is blocked. The fixture
  // above watches only its own context, hence not this one.
  const context = await browser.newContext({ serviceWorkers: "block" });
  const page = await context.newPage();
  // The neighbour's page is made up here, so nothing has to listen on that port.
  await page.route(neighbour, (route) =>
    route.fulfill({ contentType: "text/html", body: `<iframe src="${server.url}"></iframe>` }),
  );
  const app = page.frameLocator("iframe").locator("#root");
  await page.goto(neighbour);
  await expect(app).toHaveCount(0);

  await page.route(`${server.url}/`, async (route) => {
    const response = await route.fetch();
    // Passes the answer on with its content type as the only header, which drops those that forbid
    // framing. What is left is the page's own check, and it has to show its message instead of the
    // app.
    await route.fulfill({ response, headers: { "content-type": "text/html" } });
  });
  await page.goto(neighbour);
  await expect(page.frameLocator("iframe").getByText("can't be shown")).toBeVisible();
  await expect(app).toHaveCount(0);
  await context.close();
});

test("after a logout the browser holds no answer of the server any more", async ({ page }) => {
  const asked = new Set<string>();
  page.on("response", (response) => {
    // Keeps only successful GET answers, as those are what the browser's cache may hold.
    if (response.request().method() === "GET" && response.ok()) {
      asked.add(response.url());
    }
  });
  await signIn(page, READER, "/boathouse/channels/provisions");
  await expect(composer(page, "Write to Provisions")).toBeVisible();
  await openDrawer(page);
  await row(page, "Tomas Okafor").click();
  await expect(post(page, /./).last()).toBeVisible();
  await page.getByRole("button", { name: "Settings", exact: true }).click();
  await button(page, "Logout").click();
  await expect(button(page, "Sign in")).toBeVisible();

  const ofServer = [...asked].filter((url) => url.includes("/api/v4/"));
  // Makes sure that posts and pictures were among the answers; with nothing asked, the empty list
  // at the end would prove nothing.
  expect(ofServer).toEqual(
    expect.arrayContaining([expect.stringMatching(/\/posts\?/), expect.stringMatching(/\/image/)]),
  );
  const held = await page.evaluate(async (urls) => {
    // "only-if-cached" answers from the browser's cache or fails, without asking the server, and
    // it is allowed only with "same-origin". A failure thus means that nothing is held, and is
    // turned into undefined.
    const ask = (url: string) => fetch(url, { cache: "only-if-cached", mode: "same-origin" });
    const answers = await Promise.all(urls.map((url) => ask(url).catch(() => undefined)));
    return answers.flatMap((answer) => (answer?.ok ? answer.url : []));
  }, ofServer);
  expect(held).toEqual([]);
});
