/*
 * Renders drawings in Chromium and keeps what the browser makes of them: a PNG for each entry of
 * DRAWINGS, a WebM film recorded from an animated canvas, and a one-page PDF of the boat plan. A
 * single page serves all of it, and each drawing replaces the content that the last one left, so
 * the steps have to run one after another.
 */
import { mkdir, writeFile } from "node:fs/promises";
import { fileURLToPath } from "node:url";
import { chromium, type Page } from "@playwright/test";
import { BOAT_PLAN, DRAWINGS } from "../server/seed/drawings";
import { requireChromium } from "./chromium";

/*
 * Draws the demo's pictures again after a change: npx tsx scripts/draw_demo_pictures.ts
 * It needs a browser, which the server itself must not, so the results are kept.
 */

const FOLDER = fileURLToPath(new URL("../server/seed/pictures/", import.meta.url));

async function draw(page: Page, name: string): Promise<void> {
  const { width, height, svg } = DRAWINGS[name] ?? { width: 1, height: 1, svg: "" };
  await page.setViewportSize({ width, height });
  await page.setContent(`<body style="margin:0">${svg}</body>`);
  await page.screenshot({ path: `${FOLDER}${name}.png`, omitBackground: true });
}

/** A few seconds of the tide coming in, recorded from a canvas. */
async function recordFilm(page: Page): Promise<Buffer> {
  // The callback runs in the page, so it sees nothing of this module, and its result has to
  // survive serialisation. That is why the film comes back as Base64 text.
  const encoded = await page.evaluate(async () => {
    const canvas = document.createElement("canvas");
    canvas.width = 640;
    canvas.height = 360;
    const context = canvas.getContext("2d");
    const recorder = new MediaRecorder(canvas.captureStream(25), {
      mimeType: "video/webm",
      videoBitsPerSecond: 400_000,
    });
    const parts: Blob[] = [];
    recorder.ondataavailable = ({ data }) => parts.push(data);
    // Without a time slice the recorder hands over its data when it stops, and the stop event
    // follows that data. Once this promise resolves, `parts` is complete.
    const stopped = new Promise((resolve) => {
      recorder.onstop = resolve;
    });
    recorder.start();
    for (let frame = 0; frame < 100 && context; frame += 1) {
      context.fillStyle = "#f2c9a4";
      context.fillRect(0, 0, 640, 360);
      for (const [index, colour] of ["#7fb2c4", "#3f7f97", "#23546b"].entries()) {
        context.fillStyle = colour;
        context.beginPath();
        context.moveTo(0, 360);
        for (let x = 0; x <= 640; x += 8) {
          // Canvas y grows downwards, so a falling level is a rising tide: the first wave goes
          // from 300 at frame 0 to about 181 at frame 99.
          const level = 300 - frame * 1.2 + index * 34;
          context.lineTo(x, level + 10 * Math.sin(x / 60 + frame / (7 - index) + index));
        }
        context.lineTo(640, 360);
        context.fill();
      }
      // 40 ms a frame fits the 25 frames a second of the captured stream, which makes about four
      // seconds for 100 frames.
      await new Promise((resolve) => setTimeout(resolve, 40));
    }
    recorder.stop();
    await stopped;
    const bytes = new Uint8Array(await new Blob(parts).arrayBuffer());
    return btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(""));
  });
  return Buffer.from(encoded, "base64");
}

const browser = await chromium.launch({ executablePath: requireChromium() });
const page = await browser.newPage();
await mkdir(FOLDER, { recursive: true });
for (const name of Object.keys(DRAWINGS)) {
  await draw(page, name);
}
await writeFile(`${FOLDER}tide_comes_in.webm`, await recordFilm(page));
await page.setContent(`<body style="margin:0">${BOAT_PLAN.svg}</body>`);
await writeFile(
  fileURLToPath(new URL("../server/seed/files/wilhelmine_1950.pdf", import.meta.url)),
  await page.pdf({ width: "760px", height: "540px", pageRanges: "1" }),
);
await browser.close();
