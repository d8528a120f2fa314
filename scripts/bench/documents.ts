/*
 * Measures the longest frame while a large text file opens in the web app and while it scrolls.
 * The file is posted first, then a browser profile is prepared by signing in, and a second browser
 * starts with that profile right at the channel. This one is steered by bare messages to its
 * debugger, through which the processor is slowed down, the clicks and gestures are made and the
 * frames are counted. The steps depend on this order.
 */
import { once } from "node:events";
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import type { Page } from "@playwright/test";
import { WebSocket } from "ws";
import { createControlClient } from "../../server/control_client";
import { DEMO_PASSWORD, DEMO_USER } from "../../server/seed/demo";
import { startServer } from "../../server/start";
import { TestClient } from "../../server/test_client";
import type { BenchRow } from "../bench";
import { buildWeb, WEB_ROOT } from "../build_web";
import { findDebugger, prepareProfile, startBrowser } from "../cold_browser";
import { findLongestFrame, inTime, SLOWDOWN } from "../slow_phone";

/** The largest text that the app shows by itself. */
const TEXT_BYTES = 5 * 1024 * 1024;
const LINE = "2027-01-02T06:30:00Z info  harbour: the gate at the second berth has opened by itself\n";
const CHANNEL = "/boathouse/channels/provisions";
const START_MS = 5000;
const WATCHED_MS = 6000;

/**
 * The first post is there to learn the id of the channel, which the upload needs. The second one
 * carries the ids of the uploaded files.
 */
async function postText(url: string): Promise<void> {
  const { channel_id } = await createControlClient(url).postAs("tomasokafor", "provisions", "The log:");
  const tomas = await TestClient.signIn(url, "tomasokafor", DEMO_PASSWORD);
  const form = new FormData();
  form.append("channel_id", channel_id);
  // The line has 86 characters of one byte each, so 60,963 of them fit: 5,242,818 bytes, 62 below
  // the limit. Rounding up would exceed it.
  const text = LINE.repeat(Math.floor(TEXT_BYTES / LINE.length));
  form.append("files", new File([text], "harbour.txt", { type: "text/plain" }));
  const { body } = await tomas.send<{ file_infos: { id: string }[] }>("POST", "/files", form);
  await tomas.say(channel_id, "", { file_ids: body.file_infos.map(({ id }) => id) });
}

async function signIn(page: Page): Promise<void> {
  await page.goto(CHANNEL);
  await page.getByRole("textbox", { name: /Username/ }).fill(DEMO_USER);
  await page.getByRole("textbox", { name: "Password" }).fill(DEMO_PASSWORD);
  await page.getByRole("button", { name: "Sign in" }).click();
  await page.getByRole("button", { name: /^harbour\.txt/ }).waitFor();
  await page.waitForTimeout(3000);
}

/**
 * Steers the page without following its requests, as Playwright does: a browser that is followed reads the whole text
 * once more, and nothing moves meanwhile.
 */
async function steer(debuggerUrl: string, url: string) {
  const pages: { url: string; webSocketDebuggerUrl: string }[] = await (
    await fetch(`${debuggerUrl}/json`)
  ).json();
  const page = pages.find((open) => open.url.startsWith(url));
  const socket = new WebSocket(page?.webSocketDebuggerUrl ?? "");
  await once(socket, "open");
  const answers: ((result: unknown) => void)[] = [];
  socket.on("message", (data) => {
    const { id, result } = JSON.parse(String(data));
    // Answers are matched by id, which is the index in `answers`. Events of the browser have no id
    // and so find nothing to call.
    answers[id]?.(result);
  });
  return <Result>(method: string, params = {}) =>
    new Promise<Result>((resolve) => {
      // The id is the length before the push, and thus the place where the resolver lands on the
      // next line. The answer can't come in between, as messages are handled in a later turn.
      socket.send(JSON.stringify({ id: answers.length, method, params }));
      answers.push((result) => resolve(result as Result));
    });
}

/** How long a large text keeps the page from moving, on a processor slowed down to that of an old phone. */
export async function benchDocuments(): Promise<BenchRow[]> {
  buildWeb();
  const server = await startServer({ port: 0, controls: true, webRoot: WEB_ROOT });
  await postText(server.url);
  const profile = mkdtempSync(join(tmpdir(), "velmora-documents-"));
  await prepareProfile(profile, server.url, signIn);

  const browser = startBrowser(profile, server.url + CHANNEL);
  await wait(START_MS);
  const send = await steer(findDebugger(profile), server.url);
  const watch = async (start = "") => {
    // The function travels as its source text and is called inside the page, so it can't use
    // anything from around it here. `start` runs just before it, in the same evaluation.
    const expression = `${start}; (${findLongestFrame})(${WATCHED_MS})`;
    const evaluation = send<{ result: { value: number } }>("Runtime.evaluate", {
      expression,
      awaitPromise: true,
    });
    return (await inTime("The count of the frames", evaluation)).result.value;
  };
  await send("Emulation.setCPUThrottlingRate", { rate: SLOWDOWN });
  const opening = await watch(`document.querySelector('[aria-label^="harbour.txt"]').click()`);
  // Not awaited yet, as the gesture has to happen while the frames are counted. It takes 20,000 /
  // 4000 = 5 seconds, which leaves one of the six watched; a longer gesture needs a longer watch.
  const scrolling = watch();
  const gesture = { x: 200, y: 400, yDistance: -20_000, speed: 4000, gestureSourceType: "mouse" };
  await inTime("The scrolling", send("Input.synthesizeScrollGesture", gesture));
  const rows = [
    { name: "Longest frame while a text of 5 MB opens", value: opening, unit: "ms", goal: 100 },
    { name: "Longest frame while it scrolls", value: await scrolling, unit: "ms", goal: 100 },
  ];
  // The listener for the exit is in place before the command goes out, so the exit can't be
  // missed. The profile is deleted only after it, when the browser no longer writes there.
  await Promise.all([once(browser, "exit"), send("Browser.close")]);
  await server.close();
  rmSync(profile, { recursive: true });
  return rows;
}
