/*
 * Follows attached files from the file chooser to the server, through slow and broken lines,
 * closed pages, refused uploads and expired sessions. `attach` picks a file in the page, and
 * `readSent` asks the server over a session of its own which messages arrived and with what
 * content, compared by hash. Small files get their content from their name, so the expected hash
 * needs nothing stored. `startLine` puts a relay between page and server for the test that needs a
 * bad connection; the others disturb single uploads through the server's controls.
 */
import { createHash, randomBytes } from "node:crypto";
import { truncate, writeFile } from "node:fs/promises";
import { connect, createServer, type Socket } from "node:net";
import type { Page } from "@playwright/test";
import type { ChannelRecord } from "@/model/types/channels";
import type { PostList } from "@/model/types/posts";
import { TestClient } from "../server/test_client";
import {
  button,
  choose,
  type DemoServer,
  enter,
  expect,
  goBack,
  PASSWORD,
  readStorage,
  signIn,
  test,
} from "./fixtures";

const MEGABYTE = 1024 * 1024;
const UPLOAD = { method: "POST", path: "/files" } as const;

const composer = (page: Page) => page.getByRole("textbox", { name: /^Write to|^Add a comment/ });
/**
 * Matches bars named after a file, with a dot and an ending, so that other progress bars don't
 * count.
 */
const progress = (page: Page) => page.getByRole("progressbar", { name: /\.\w+$/ });
const textOf = (name: string) => Buffer.from(`This is ${name}.`);
const hashOf = (content: Uint8Array) => createHash("sha256").update(content).digest("hex");

/** A path, or a name for a small text. */
async function attach(page: Page, file: string) {
  await button(page, "Attach a file").click();
  // Listens before the click that opens the chooser, which would otherwise be missed.
  const chooser = page.waitForEvent("filechooser");
  await page.getByRole("menuitem", { name: "Browse Files" }).click();
  const text = { name: file, mimeType: "text/plain", buffer: textOf(file) };
  await (await chooser).setFiles(file.startsWith("/") ? file : text);
}

/** The messages with this text in the first channel, as the server has them: each with its files, by name. */
async function readSent({ url }: DemoServer, text: string) {
  const reader = await TestClient.signIn(url, "maralindqvist", PASSWORD);
  const headers = { Authorization: `Bearer ${reader.token}` };
  const channel = await reader.get<ChannelRecord>("/teams/name/boathouse/channels/name/general");
  const { posts } = await reader.get<PostList>(`/channels/${channel.id}/posts`);
  // Keeps only messages by this author with exactly this text and at least one file. That last
  // condition makes an empty text usable, since messages without files never match.
  const sent = Object.values(posts).filter(
    ({ user_id, message, file_ids }) => user_id === reader.userId && message === text && file_ids?.length,
  );
  return Promise.all(
    sent.map(async ({ root_id, metadata }) => {
      // Downloads each file and hashes the bytes, so that a damaged or shortened one shows. Files
      // are keyed by name, so two of the same name in one message would count as one.
      const files = (metadata?.files ?? []).map(async ({ id, name }) => {
        const answer = await fetch(`${url}/api/v4/files/${id}`, { headers });
        return [name, hashOf(new Uint8Array(await answer.arrayBuffer()))];
      });
      return { isReply: root_id !== "", files: Object.fromEntries(await Promise.all(files)) };
    }),
  );
}

/** A line to the server that can be slow, or cut. */
async function startLine({ url }: DemoServer) {
  // Holds both ends of each open connection, so that cutting the line can reach them all.
  const ends = new Set<Socket>();
  const state = { isSlow: false, isCut: false };
  const line = createServer((page) => {
    const server = connect(Number(new URL(url).port), "127.0.0.1");
    for (const [end, other] of [
      [page, server],
      [server, page],
    ] as const) {
      ends.add(end);
      // Whatever breaks is closed.
      end.on("error", () => {});
      // When one end closes, the other is destroyed too, so neither side goes on waiting for a
      // partner that has gone.
      end.on("close", () => {
        ends.delete(end);
        other.destroy();
      });
    }
    // While the line is cut, new connections are ended as soon as they are made, so trying again
    // fails until `mend`.
    if (state.isCut) {
      page.destroy();
    }
    // Answers pass at full speed. Only what the page sends is slowed down.
    server.pipe(page);
    page.on("data", (piece) => {
      server.write(piece);
      // Reading rests for 50 ms after each piece. With pieces of at most 64 KB, 40 MB take at
      // least 640 pieces, or about 32 seconds. The state is looked up for each piece, so slowing
      // down also works on connections that are already open.
      if (state.isSlow) {
        page.pause();
        setTimeout(() => page.resume(), 50);
      }
    });
  });
  // Port 0 lets the system choose a free one, which is read from the address afterwards.
  await new Promise<void>((resolve) => line.listen(0, "127.0.0.1", resolve));
  const address = line.address();
  const closeAll = () => {
    for (const end of ends) {
      end.destroy();
    }
  };
  return {
    url: `http://127.0.0.1:${typeof address === "object" ? address?.port : ""}`,
    slowDown: () => Object.assign(state, { isSlow: true }),
    cut() {
      // Set before the connections are closed, so that none made in response gets through.
      state.isCut = true;
      closeAll();
    },
    mend: () => Object.assign(state, { isSlow: false, isCut: false }),
    close() {
      // Closing the server only stops new connections. Those still open have to be ended as well.
      line.close();
      closeAll();
    },
  };
}

test.describe("with a keyboard", () => {
  test.use({ viewport: { width: 1024, height: 768 }, hasTouch: false });

  test("files arrive once and whole, though their author goes elsewhere and the line is cut", async ({
    page,
    server,
  }, testInfo) => {
    const survey = testInfo.outputPath("survey.zip");
    const coast = testInfo.outputPath("coast.mov");
    const content = randomBytes(40 * MEGABYTE);
    await writeFile(survey, content);
    await writeFile(coast, "");
    // Stretches the empty file to one byte over 50 MB without writing any content.
    await truncate(coast, 50 * MEGABYTE + 1);
    const openChannel = async (name: string) => {
      await button(page, name).click();
      await expect(composer(page)).toHaveAccessibleName(`Write to ${name}`);
    };
    // Without the attribute this gives 0, so polling for more than 0 goes on until there is real
    // progress.
    const getProgress = async () => Number(await progress(page).getAttribute("aria-valuenow"));
    const line = await startLine(server);
    // Signs in through the relay, so that the uploads pass through it too.
    await signIn(page, undefined, line.url);

    await attach(page, coast);
    await expect(page.getByRole("alert")).toHaveText("File above 50MB cannot be uploaded: coast.mov");
    await attach(page, "notes.txt");
    // Waits until the small file is up before the line slows down.
    await expect(button(page, "Send")).toBeEnabled();
    line.slowDown();
    await attach(page, survey);
    await expect(composer(page)).toBeFocused();
    // The line break would send the message, but the survey is still on its way. The text
    // therefore stays in the field, where it is found again below.
    await page.keyboard.type("Here is the survey.\n");
    await expect(button(page, "Send")).toBeDisabled();
    await expect.poll(getProgress).toBeGreaterThan(0);
    const before = await getProgress();

    await openChannel("Provisions");
    await expect(button(page, "Remove survey.zip")).toBeHidden();
    await openChannel("Boat Shed");
    await expect(composer(page)).toHaveValue("Here is the survey.");
    // The upload went on while another channel was open, and didn't start over.
    expect(await getProgress()).toBeGreaterThanOrEqual(before);

    line.cut();
    const again = button(page, "Upload survey.zip again");
    await expect(again).toBeVisible();
    // The line has to work again before the click, or the second attempt would fail like the
    // first.
    line.mend();
    await again.click();
    await expect(progress(page)).toHaveCount(0);
    await button(page, "Send").click();
    await expect(page.getByRole("article").getByText("survey.zip")).toBeVisible();
    await expect(button(page, "Remove survey.zip")).toBeHidden();
    await expect
      .poll(() => readSent(server, "Here is the survey."))
      .toEqual([
        {
          isReply: false,
          files: { "notes.txt": hashOf(textOf("notes.txt")), "survey.zip": hashOf(content) },
        },
      ]);
    expect(await server.controls.requests(UPLOAD)).toHaveLength(2);
    line.close();
  });
});

test("a file for a thread outlives the page that sends it, and needs no words", async ({
  page,
  context,
  server,
}) => {
  const openThread = async (opened: Page) => {
    await button(opened, /^Reply/)
      .first()
      .click();
    await expect(composer(opened)).toHaveAccessibleName(/^Add a comment/);
  };
  await signIn(page);
  await openThread(page);
  await server.controls.delayNext(UPLOAD, 60_000);
  await attach(page, "log.txt");
  // The upload has begun and stays unanswered for a minute, so it can't be finished when the page
  // is closed.
  await expect.poll(() => server.controls.requests(UPLOAD)).toHaveLength(1);

  // The second page can only learn of the file from storage, so it is opened after the file is
  // there.
  await expect.poll(() => readStorage(page)).toContain("log.txt");

  const other = await context.newPage();
  await other.goto("/");
  await openThread(other);
  await expect(progress(other)).toBeVisible();
  // Leaves the upload to the second page. The delay was for one request only, so this one finishes
  // soon enough for Send to become enabled.
  await page.close();
  await expect(button(other, "Send")).toBeEnabled();
  await button(other, "Send").click();
  await expect(button(other, "Remove log.txt")).toBeHidden();
  await expect
    .poll(() => readSent(server, ""))
    .toEqual([{ isReply: true, files: { "log.txt": hashOf(textOf("log.txt")) } }]);
});

test("nothing goes out without a file that the server refused, unless its author agrees", async ({
  page,
  server,
}) => {
  const failure = page.getByRole("alertdialog", { name: "Attachment failure" });
  // The quotes, comma and percent sign have to come back from the server unchanged.
  const high = 'The "high" one, 100%.txt';
  await signIn(page);
  await attach(page, high);
  // Only the one after it is to be disturbed.
  await expect.poll(() => server.controls.requests(UPLOAD)).toHaveLength(1);
  await server.controls.garbleNext(UPLOAD);
  await attach(page, "low.txt");
  await expect(button(page, "Upload low.txt again")).toBeVisible();
  await composer(page).fill("Both tides");
  await button(page, "Send").click();
  // Declining keeps the draft as it was, while agreeing sends it without the file that failed.
  await failure.getByRole("button", { name: "No" }).click();
  await expect(composer(page)).toHaveValue("Both tides");
  await button(page, "Send").click();
  await failure.getByRole("button", { name: "Yes" }).click();
  await expect(composer(page)).toHaveValue("");
  await expect
    .poll(() => readSent(server, "Both tides"))
    .toEqual([{ isReply: false, files: { [high]: hashOf(textOf(high)) } }]);

  // This time there are no words and no other file. Once the failed one is left out nothing
  // remains to send, so agreeing leads to the notice about an empty message.
  await server.controls.failNext(UPLOAD);
  await attach(page, "low.txt");
  await expect(button(page, "Upload low.txt again")).toBeVisible();
  await button(page, "Send").click();
  await failure.getByRole("button", { name: "Yes" }).click();
  await expect(page.getByRole("alertdialog", { name: "Empty Message" })).toBeVisible();
});

test("files are taken back one by one, also while they are on their way", async ({ page, server }) => {
  await signIn(page);
  await attach(page, "a.txt");
  await attach(page, "b.txt");
  // Both uploads must have reached the server before the delay is set, or it would hit one of them
  // instead of c.tiff.
  await expect.poll(() => server.controls.requests(UPLOAD)).toHaveLength(2);
  await server.controls.delayNext(UPLOAD, 60_000);
  await attach(page, "c.tiff");
  await expect(page.getByRole("progressbar", { name: "c.tiff" })).toBeVisible();
  await button(page, "Large text field").click();
  // Its name promises a picture, which the browser can't draw.
  const findBroken = () =>
    page.evaluate(
      () => [...document.images].filter((each) => each.complete && each.naturalWidth === 0).length,
    );
  // An image that has finished loading with a width of 0 is a broken one, and none may be shown.
  await expect.poll(findBroken).toBe(0);
  await button(page, "Remove c.tiff").click();
  await button(page, "Large text field").click();
  await expect(button(page, /^Remove/)).toHaveCount(2);

  await button(page, /^My Channels/).click();
  await goBack(page);
  await expect(page.getByRole("dialog", { name: "My Channels" })).toBeHidden();
  await composer(page).press("Escape");
  // Opens a thread, whose draft is separate: d.txt belongs to it and must not add to the two files
  // that wait in the channel.
  await choose(page, "She floats!", "Reply");
  const thread = page.getByRole("dialog", { name: "Boat Shed Thread" });
  await attach(page, "d.txt");
  await expect(thread.getByRole("button", { name: "Remove d.txt" })).toBeVisible();
  await goBack(page);
  await expect(thread).toBeHidden();
  await expect(button(page, /^Remove/)).toHaveCount(2);
});

test("a file that waits in the draft of somebody whose session has expired outlives the logout of others", async ({
  page,
  server,
}) => {
  await signIn(page);
  await server.controls.failNext(UPLOAD);
  await attach(page, "low.txt");
  await expect(button(page, "Upload low.txt again")).toBeVisible();
  await server.controls.expireSessions();
  // Somebody else signs in and out in the same browser. That logout may clear only what is theirs.
  await enter(page, "tomasokafor");
  await expect(composer(page)).toBeVisible();
  await button(page, /^Settings/).click();
  await button(page, "Logout").click();
  await enter(page, "maralindqvist");
  // Works only if the content of the file was kept as well as its name. The failure was for one
  // request, so this attempt succeeds.
  await button(page, "Upload low.txt again").click();
  await expect(button(page, "Send")).toBeEnabled();
});
