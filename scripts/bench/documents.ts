import { chromium, type Page } from "@playwright/test";
import { createControlClient } from "../../server/control_client";
import { DEMO_PASSWORD } from "../../server/seed/demo";
import { startServer } from "../../server/start";
import { TestClient } from "../../server/test_client";
import type { BenchRow } from "../bench";
import { buildWeb, WEB_ROOT } from "../build_web";
import { requireChromium } from "../chromium";
import { inTime, openPage, slowDown } from "../slow_phone";

/** The largest text that the app shows by itself. */
const TEXT_BYTES = 5 * 1024 * 1024;
const LINE = "2027-01-02T06:30:00Z info  harbour: the gate at the second berth has opened by itself\n";
const WATCHED_MS = 6000;

const watchFrames = (page: Page): Promise<number> =>
  inTime(
    "The count of the frames",
    page.evaluate(async (duration) => {
      let longest = 0;
      let last = performance.now();
      for (const end = last + duration; last < end; ) {
        const time = await new Promise<number>(requestAnimationFrame);
        longest = Math.max(longest, time - last);
        last = time;
      }
      return longest;
    }, WATCHED_MS),
  );

/** How long a large text keeps the page from moving, on a processor slowed down to that of an old phone. */
export async function benchDocuments(): Promise<BenchRow[]> {
  buildWeb();
  const server = await startServer({ port: 0, controls: true, webRoot: WEB_ROOT });
  const { channel_id } = await createControlClient(server.url).postAs(
    "tomasokafor",
    "provisions",
    "The log:",
  );
  const tomas = await TestClient.signIn(server.url, "tomasokafor", DEMO_PASSWORD);
  const form = new FormData();
  form.append("channel_id", channel_id);
  const text = LINE.repeat(Math.floor(TEXT_BYTES / LINE.length));
  form.append("files", new File([text], "harbour.txt", { type: "text/plain" }));
  const { body } = await tomas.send<{ file_infos: { id: string }[] }>("POST", "/files", form);
  await tomas.say(channel_id, "", { file_ids: body.file_infos.map(({ id }) => id) });

  const browser = await chromium.launch({ executablePath: requireChromium() });
  const { page, client } = await openPage(browser, `${server.url}/boathouse/channels/provisions`);
  await page.getByRole("textbox", { name: /Username/ }).fill("maralindqvist");
  await page.getByRole("textbox", { name: "Password" }).fill(DEMO_PASSWORD);
  await page.getByRole("button", { name: "Sign in" }).tap();
  const file = page.getByRole("button", { name: /^harbour\.txt/ });
  await file.waitFor();
  await page.waitForTimeout(3000);
  await slowDown(client);

  const opening = watchFrames(page);
  await file.tap();
  const openingFrame = await opening;
  await page.getByRole("heading", { name: "harbour.txt" }).waitFor();
  const scrolling = watchFrames(page);
  await inTime(
    "The scrolling",
    client.send("Input.synthesizeScrollGesture", {
      x: 200,
      y: 400,
      yDistance: -20_000,
      speed: 4000,
      gestureSourceType: "mouse",
    }),
  );
  const scrollingFrame = await scrolling;
  await browser.close();
  await server.close();
  return [
    { name: "Longest frame while a text of 5 MB opens", value: openingFrame, unit: "ms", goal: 100 },
    { name: "Longest frame while it scrolls", value: scrollingFrame, unit: "ms", goal: 100 },
  ];
}
