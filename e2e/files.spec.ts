/*
 * Follows files from the message to the viewer, the document page, the download and the storage of
 * the browser, on a page that is steered like a phone. Most tests first post files as Tomas
 * through the server's interface, then sign in as Mara and tap what she sees. Failures are made on
 * purpose: the server is told to fail, delay or halve an answer, and methods of IndexedDB are
 * replaced in the page. Requests are counted at the end of some tests, to show that a file which
 * was fetched once is not fetched again.
 */
import { readFile } from "node:fs/promises";
import type { Locator, Page } from "@playwright/test";
import { loadFile } from "../server/seed/seed_files";
import { TestClient } from "../server/test_client";
import {
  button,
  type DemoServer,
  doubleTap,
  drag,
  expect,
  findFaults,
  goBack,
  holdBack,
  openChannel,
  PASSWORD,
  signIn,
  test,
  themeColor,
} from "./fixtures";

const PROVISIONS = "/boathouse/channels/provisions";

/** One of the demo's files, perhaps under another name. */
function seed(source: string, name = source): File {
  const { content, type } = loadFile(source);
  return new File([new Uint8Array(content)], name, { type });
}

/** Posts messages with files as Tomas, in a channel in which little is said. */
async function post({ url, controls }: DemoServer, ...messages: { message?: string; files: File[] }[]) {
  // This first message is there to learn the channel's id from its answer. It stays in the channel
  // as a message without files.
  const { channel_id } = await controls.postAs("tomasokafor", "provisions", "I have some files.");
  const tomas = await TestClient.signIn(url, "tomasokafor", PASSWORD);
  // Files are uploaded first, all those of a message in one form, because the message can only
  // name them by the ids that come back. Each message is awaited, so they stand in the order
  // given.
  for (const { message = "", files } of messages) {
    const form = new FormData();
    form.append("channel_id", channel_id);
    for (const file of files) {
      form.append("files", file);
    }
    const { body } = await tomas.send<{ file_infos: { id: string }[] }>("POST", "/files", form);
    await tomas.say(channel_id, message, { file_ids: body.file_infos.map(({ id }) => id) });
  }
}

/**
 * Text such as 3/5, which only fits when nothing else stands beside it. The tests take it as the
 * sign that the viewer is open.
 */
const pageNumber = (page: Page) => page.getByText(/^\d+\/\d+$/);

/** How often a whole file was asked for. */
async function countDownloads({ controls }: DemoServer): Promise<number> {
  // The pattern of the controls lets through more than whole files. The second one keeps
  // /files/abc and drops /files/abc/thumbnail, which is only a small picture of it.
  const requests = await controls.requests({ path: "/files/*", method: "GET" });
  return requests.filter(({ path }) => /^\/files\/\w+$/.test(path)).length;
}

/** Of the last ones: older messages may still come. */
const heightsOf = (posts: Locator) =>
  posts.evaluateAll((rows) => rows.slice(-3).map((row) => row.getBoundingClientRect().height));

test("no message changes its height when its pictures arrive", async ({ page, server }) => {
  const pictures = ["coast.png", "heron.png", "knot.png"].map((name) => seed(name));
  const inText = `![The harbour](${server.url}/demo/harbour_morning.png) ![The shed](${server.url}/demo/boatshed.png)`;
  // Two messages: one with three files, and one with two pictures in its text and one file.
  // Together they hold six pictures.
  await post(server, { files: pictures }, { message: inText, files: pictures.slice(0, 1) });
  const release = await holdBack(page, /\/(thumbnail|preview|harbour_morning\.png|boatshed\.png)$/);
  await signIn(page, "maralindqvist", PROVISIONS);
  const posts = page.getByRole("article");
  const picture = page.getByRole("button", { name: "The harbour" });
  await expect(picture).toBeVisible();
  // The button already stands in its place while the picture itself is held back, so its height
  // can be measured.
  await expect(picture.locator("img")).toHaveCount(0);
  const before = await heightsOf(posts);
  release();
  // Three files, one file and two pictures in the text: with all six there, the heights are final.
  await expect(page.getByRole("button", { name: /^The |\.png/ }).locator("img")).toHaveCount(6);
  // Older messages may have been drawn above since.
  expect((await heightsOf(posts)).slice(-before.length)).toEqual(before);
  // Equal heights alone would also come from pictures that stay tiny.
  expect((await picture.boundingBox())?.height).toBeGreaterThan(150);

  await picture.click();
  await expect(pageNumber(page)).toHaveText("1/1");
});

test("a picture that nobody has measured shows when it has come, and a lost one says what it was", async ({
  page,
  server,
}) => {
  const message = `![A grin](${server.url}/static/emoji/1f600.png) ![The map](${server.url}/lost.png)`;
  await server.controls.postAs("tomasokafor", "provisions", message);
  await signIn(page, "maralindqvist", PROVISIONS);
  await expect(button(page, "A grin").locator("img")).toBeVisible();
  // A lost picture is no button: what remains is an image that bears the text given for it.
  await expect(page.getByRole("img", { name: "The map" })).toBeVisible();
});

test("files of which nothing could be learnt are there once the connection is back", async ({
  page,
  server,
}) => {
  await post(server, { files: [seed("heron.png")] });
  // Removes what the posts say about their files, so that the app has to ask for the records of
  // the files itself.
  await page.route(/\/channels\/\w+\/posts/, async (route) => {
    const response = await route.fetch();
    const list = await response.json();
    for (const { metadata } of Object.values<{ metadata: { files?: unknown } }>(list.posts)) {
      delete metadata.files;
    }
    await route.fulfill({ response, json: list });
  });
  const RECORDS = { path: "/posts/*/files/info" };
  // The first two requests for the records fail, so nothing is known of the file until the app
  // asks again later.
  await server.controls.failNext({ ...RECORDS, times: 2 }, { status: 500 });
  await signIn(page, "maralindqvist", PROVISIONS);
  // Sockets are only dropped once the app has asked. Dropped earlier, they could bring it back
  // before anything had failed.
  await expect.poll(async () => (await server.controls.requests(RECORDS)).length).toBeGreaterThan(0);
  await server.controls.dropSockets();
  await expect(button(page, /^heron\.png/)).toBeVisible();
});

test("files are leafed through, enlarged, saved and put away", async ({ page, server }) => {
  // New names make the order easy to follow: c.png is the third of five, with a picture on its
  // left and an archive on its right.
  const files = [
    seed("boatshed.png", "a.png"),
    seed("coast.png", "b.png"),
    seed("heron.png", "c.png"),
    seed("gauge_logs.zip", "d.zip"),
    seed("wilhelmine_1950.pdf", "e.pdf"),
  ];
  await post(server, { files });
  await signIn(page, "maralindqvist", PROVISIONS);
  const place = pageNumber(page);
  const picture = page.getByRole("img", { name: "c.png" });
  // Used again after each way of closing the viewer, and waits until the picture itself is in
  // sight.
  const open = async () => {
    await button(page, /^c\.png/).click();
    await expect(place).toHaveText("3/5");
    await expect(picture).toBeVisible();
  };

  await open();
  await expect(themeColor(page)).toHaveAttribute("content", "black");
  expect(await findFaults(page)).toEqual([]);
  await page.keyboard.press("ArrowRight");
  await expect(place).toHaveText("4/5");
  await expect(page.getByText("d.zip").last()).toBeVisible();
  // A drag to the right leads back, from the archive to c.png.
  await drag(page, [200, 420], [380, 420]);
  await expect(place).toHaveText("3/5");

  // The width before the double tap is the measure for the enlarged picture, which has to be more
  // than half as wide again.
  const { width = 0 } = (await picture.boundingBox()) ?? {};
  await doubleTap(page, [200, 420]);
  await expect.poll(async () => (await picture.boundingBox())?.width).toBeGreaterThan(1.5 * width);

  // Waits for the download from before the tap on, and gives it back for a look at its name and
  // content.
  const download = async () => {
    await button(page, "More options").click();
    const saved = page.waitForEvent("download");
    await page.getByRole("menuitem", { name: "Download" }).click();
    return saved;
  };
  const saved = await download();
  await expect(page.getByText("Download complete")).toBeVisible();
  expect(saved.suggestedFilename()).toMatch(/^\w+-c\.png$/);
  // c.png was made from heron.png, and has to arrive as the same bytes, not as a smaller preview.
  expect(await readFile(await saved.path())).toEqual(await readFile("server/seed/pictures/heron.png"));
  await page.keyboard.press("ArrowLeft");
  await expect(place).toHaveText("2/5");
  // The menu has to follow the viewer: after the step to the left it saves b.png.
  expect((await download()).suggestedFilename()).toMatch(/^\w+-b\.png$/);

  await page.keyboard.press("Escape");
  await expect(place).toBeHidden();
  await open();
  await goBack(page);
  await expect(place).toBeHidden();
  await open();
  // Dragged down by 140 pixels the viewer stays, by 200 it closes.
  await drag(page, [200, 420], [200, 560]);
  await expect(place).toBeVisible();
  await drag(page, [200, 420], [200, 620]);
  await expect(place).toBeHidden();
  await expect(page.getByRole("heading", { name: "Provisions", exact: true })).toBeVisible();

  // The row moves on, and the drawer beside it stays where it is.
  const { y = 0 } = (await button(page, /^a\.png/).boundingBox()) ?? {};
  // Goes 300 pixels to the left, at a height 20 pixels below the top of the first file, so that
  // the drag begins on the row of files.
  await drag(page, [345, y + 20], [45, y + 20]);
  await expect(button(page, /^a\.png/)).not.toBeInViewport();
  await expect(button(page, "Logout")).toBeHidden();
});

test("a video is fetched while somebody waits for it, plays, and goes on from where it is put", async ({
  page,
  server,
}) => {
  await post(server, { files: [seed("tide_comes_in.webm")] });
  await signIn(page, "maralindqvist", PROVISIONS);
  const video = button(page, /^tide_comes_in\.webm/);
  const position = page.getByRole("slider", { name: "Position" });
  // Holds up the first download for a minute, which leaves time to close the viewer while it is
  // running.
  await server.controls.delayNext({ path: "/files/*" }, 60_000);
  await video.click();
  await button(page, "Download").click();
  await expect(button(page, "Cancel")).toBeVisible();
  await button(page, "Close").click();
  // Download is offered again instead of Cancel, so closing the viewer has ended the first
  // attempt.
  await video.click();
  await button(page, "Download").click();
  await button(page, "Play").click();
  // The slider leaves 0 only when the film is really running.
  await expect.poll(() => position.inputValue()).not.toBe("0");
  await button(page, "Show the controls").press("Enter");
  await button(page, "Pause").click();
  // Put back to the start while paused, and then played to its end, where Play again takes the
  // place of Play.
  await position.fill("0");
  await expect(page.getByText("00:00")).toBeVisible();
  await button(page, "Play").click();
  await expect(button(page, "Play again")).toBeVisible();
  await button(page, "Play again").click();
  // The slider stands at 4 when the film is over, so any other value means that it has begun anew.
  await expect.poll(() => position.inputValue()).not.toBe("4");

  await button(page, "Close").click();
  await video.click();
  // Play is there without another Download. The two requests counted below are the one that was
  // given up and the one that was completed.
  await expect(button(page, "Play")).toBeVisible();
  expect(await countDownloads(server)).toBe(2);
});

test("a video that can't be played says so, but not over the picture beside it", async ({ page, server }) => {
  const picture = seed("boatshed.png", "weir.png");
  // Plain text that claims to be a film: it downloads well, and fails only when the browser tries
  // to play it.
  await post(server, {
    files: [new File(["This is no film."], "tide.webm", { type: "video/webm" }), picture],
  });
  await signIn(page, "maralindqvist", PROVISIONS);
  await button(page, /^tide\.webm/).click();
  await button(page, "Download").click();
  const failure = page.getByRole("alertdialog", { name: "Video playback failed" });
  await failure.getByRole("button", { name: "OK" }).click();
  await expect(button(page, "Play")).toBeVisible();

  await button(page, "Close").click();
  await button(page, /^weir\.png/).click();
  // Waits until the film beside the picture has failed. Without this, the check that no dialog
  // shows could pass before there was anything to show.
  await expect
    .poll(() => page.locator("video").evaluate((video: HTMLVideoElement) => !!video.error))
    .toBe(true);
  await expect(failure).toBeHidden();
  // Back at the film, its failure may be told.
  await page.keyboard.press("ArrowLeft");
  await expect(failure).toBeVisible();
});

test("each kind of document opens where it can do no harm", async ({ page, server }) => {
  // Would change the title of the outermost page if it could reach it. The same script goes into
  // an XML and an HTML file.
  const script = "<script xmlns='http://www.w3.org/1999/xhtml'>top.document.title = 'harmed'</script>";
  await post(
    server,
    { files: [new File(["high\nlow\n"], "tides.txt", { type: "text/plain" })] },
    { files: [seed("wilhelmine_1950.pdf")] },
    { files: [new File([script], "../../page.xml", { type: "application/xml" })] },
    { files: [new File([script], "page.html", { type: "text/html" })] },
  );
  await signIn(page, "maralindqvist", PROVISIONS);
  await button(page, /^tides\.txt/).click();
  await expect(page.getByRole("heading", { name: "tides.txt" })).toBeVisible();
  await expect(page.getByText("high")).toBeVisible();
  await button(page, "Back").click();

  await button(page, /^wilhelmine/).click();
  await expect(page.getByTitle("wilhelmine_1950.pdf")).toBeVisible();
  await button(page, "Back").click();

  const download = page.waitForEvent("download");
  await button(page, /page\.xml/).click();
  // The file was uploaded as ../../page.xml, and no part of that path may reach the name under
  // which it is saved.
  expect((await download).suggestedFilename()).not.toContain("/");

  // HTML goes to the viewer and is not opened as a page. The title below still ends as the app set
  // it, so the script has not changed it.
  await button(page, /^page\.html/).click();
  await expect(pageNumber(page)).toHaveText("1/1");
  await expect(page).toHaveTitle(/Velmora$/);
});

test("a text without breaks is no wider than what browsers paint, and is copied without any", async ({
  page,
  server,
}) => {
  // 50,000 characters without a space or a line break, which the app has to divide into rows, here
  // three.
  const digits = "0123456789".repeat(5000);
  await post(server, { files: [new File([digits], "digits.txt", { type: "text/plain" })] });
  await signIn(page, "maralindqvist", PROVISIONS);
  await button(page, /^digits\.txt/).click();
  const rows = page.getByText(/^0123456789/);
  await expect(rows).toHaveCount(3);
  expect((await rows.first().boundingBox())?.width).toBeLessThan(2000);
  // Selects everything in the element around the rows and gives back what copying would take. A
  // line break between two rows would make it differ from the digits.
  const select = ({ parentElement }: Element) => {
    getSelection()?.selectAllChildren(parentElement as Element);
    return String(getSelection());
  };
  // Compared before `expect` sees it, so a failure doesn't print 50,000 characters twice.
  expect((await rows.first().evaluate(select)) === digits).toBe(true);
});

test("a document that does not arrive says so, and can be had at the next try", async ({ page, server }) => {
  const { controls } = server;
  await post(server, {
    files: [new File(["high and low\n".repeat(1000)], "tides.txt", { type: "text/plain" })],
  });
  await signIn(page, "maralindqvist", PROVISIONS);
  const tides = button(page, /^tides\.txt/);
  const progress = tides.getByRole("progressbar");
  const failure = page.getByRole("alertdialog", { name: "Download failed" });

  // Only half of the answer arrives, and that must count as a failure, not as a shorter document.
  await controls.halveNext({ path: "/files/*" });
  await tides.click();
  await failure.getByRole("button", { name: "OK" }).click();

  await controls.delayNext({ path: "/files/*" }, 60_000);
  // A tap that follows another at once is one too many.
  const rest = () => page.waitForTimeout(1000);
  // The first tap starts the download. The second follows too quickly to count, or it would cancel
  // it again.
  await tides.dblclick();
  await expect(progress).toBeVisible();
  await rest();
  // After a rest, a tap on a running download cancels it. That was wanted, so no failure may be
  // reported.
  await tides.click();
  await expect(progress).toBeHidden();
  await rest();
  await expect(failure).toBeHidden();

  // Holds the answer until the channel has been left, so the download finishes while its message
  // is out of sight.
  const answer = await holdBack(page, /\/files\/\w+$/, 1);
  await tides.click();
  await expect(progress).toBeVisible();
  await openChannel(page, "Boat Shed");
  answer();
  await openChannel(page, "Provisions");
  await expect(progress).toBeHidden();
  // This tap opens the document from what was stored. The three requests are the halved, the
  // cancelled and the held one.
  await tides.click();
  await expect(page.getByRole("heading", { name: "tides.txt" })).toBeVisible();
  expect(await countDownloads(server)).toBe(3);

  await button(page, "Back").click();
  await controls.setConfig({ EnableMobileFileDownload: "false" });
  // The setting also holds for a document that has been fetched before.
  await tides.click();
  await expect(page.getByRole("alertdialog", { name: "Download disabled" })).toBeVisible();
});

/** From now on the browser stores nothing of this kind. */
const refuse = (page: Page, kind: "Blob" | "Object") =>
  page.evaluate((name) => {
    // Replaces `put` for the document that is loaded now, so a new load of the page would undo it.
    // "Blob" also stops files, which are blobs. "Object" stops every object and lets plain strings
    // and numbers through.
    const { put } = IDBObjectStore.prototype;
    IDBObjectStore.prototype.put = function (value, key) {
      if (value instanceof globalThis[name]) {
        throw new DOMException("This can't be stored.", "DataCloneError");
      }
      return put.call(this, value, key);
    };
  }, kind);

async function attach(page: Page): Promise<void> {
  // The wait for the chooser begins before the taps that open it.
  const choosing = page.waitForEvent("filechooser");
  await button(page, "Attach a file").click();
  await page.getByRole("menuitem", { name: "Browse Files" }).click();
  await (await choosing).setFiles({
    name: "july.txt",
    mimeType: "text/plain",
    buffer: Buffer.from("low"),
  });
}

test("a full storage makes room for one more document, and says when that is not enough", async ({
  page,
  server,
}) => {
  const files = ["april.txt", "may.txt", "june.txt"].map(
    (name) => new File(["high and low"], name, { type: "text/plain" }),
  );
  await post(server, { files });
  await signIn(page, "maralindqvist", PROVISIONS);
  // What can make room for the next.
  await button(page, /^april\.txt/).click();
  // Once the text is in sight, this document has been fetched and can be given up later for
  // another.
  await expect(page.getByText("high and low")).toBeVisible();
  await button(page, "Back").click();
  await page.evaluate(() => {
    const { put, delete: remove } = IDBObjectStore.prototype;
    // Counts how many more texts may be stored. At 0 the next one fails, until something has been
    // deleted.
    let room = 0;
    IDBObjectStore.prototype.put = function (value, key) {
      // Only texts use up room. Whatever else the app stores goes through as before.
      if (value.type?.startsWith("text/plain")) {
        room -= 1;
        if (room < 0) {
          throw new DOMException("The disk is full.", "QuotaExceededError");
        }
      }
      return put.call(this, value, key);
    };
    // Only the first deletion makes room, and for one text. Then the old method is back. So
    // may.txt fails, something is deleted, and its next try takes the room from 1 to 0. june.txt
    // brings it to -1, and deleting no longer helps.
    IDBObjectStore.prototype.delete = function (query) {
      room = 1;
      IDBObjectStore.prototype.delete = remove;
      return remove.call(this, query);
    };
  });
  await button(page, /^may\.txt/).click();
  await expect(page.getByRole("heading", { name: "may.txt" })).toBeVisible();
  await button(page, "Back").click();
  await button(page, /^june\.txt/).click();
  const alert = page.getByRole("alertdialog");
  await expect(alert).toContainText("There is no room left for the file.");
  await alert.getByRole("button", { name: "OK" }).click();

  // An attachment is a text as well and meets the same full storage, but under a heading of its
  // own.
  await attach(page);
  await expect(alert).toContainText("Attachment failure");
  await expect(alert).toContainText("There is no room left for the file.");
  await alert.getByRole("button", { name: "OK" }).click();
  // Lies on top of the replaced `put` and throws first, so the app now meets a refusal that has
  // nothing to do with room, and has to say something else.
  await refuse(page, "Object");
  await attach(page);
  await expect(alert).toContainText("The file could not be added.");
});

test("files are attached in private windows that store no blobs", async ({ page }) => {
  await signIn(page, "maralindqvist", PROVISIONS);
  // Comes after the sign-in, since it only holds for the page as loaded, and before the file is
  // chosen. The button that removes the file shows that it was attached all the same.
  await refuse(page, "Blob");
  await attach(page);
  await expect(button(page, "Remove july.txt")).toBeVisible();
});
