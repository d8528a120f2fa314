/*
 * Measures typing in the message field when a key opens a list of suggestions, in a community of
 * 2,000 channels and 5,000 people. Before any timing, one widened answer to "@" loads the people
 * into the app. Only then is the page slowed down, so the preparation runs at full speed.
 */
import { chromium } from "@playwright/test";
import { startServer } from "../../server/start";
import type { BenchRow } from "../bench";
import { buildWeb, WEB_ROOT } from "../build_web";
import { requireChromium } from "../chromium";
import { measureTyping, openPage, signIn, slowDown, type TypedKey, typingRows } from "../slow_phone";

const SIZE = { channels: 2000, people: 5000, posts: 10_000 };
const ROUNDS = 8;

/** What a key costs that opens a list of suggestions, and the letters after it that narrow the list. */
const WORDS = { people: "@perso", channels: "~Chann", emoji: ":smile", commands: "/awa" };

export async function benchSuggestions(): Promise<BenchRow[]> {
  buildWeb();
  const server = await startServer({ port: 0, seed: SIZE, webRoot: WEB_ROOT });
  const browser = await chromium.launch({ executablePath: requireChromium() });
  const { page, client } = await openPage(browser, server.url);
  // One answer brings everybody, as if the app had met them all by and by.
  await page.route("**/users/autocomplete?*", (route) =>
    route.continue({
      url: route
        .request()
        .url()
        .replace(/limit=\d+/, `limit=${SIZE.people}`),
    }),
  );
  await signIn(page);
  const field = page.getByRole("textbox", { name: /^Write to/ });
  // Listening starts before the key is pressed, or a quick answer could be missed.
  const isAnswered = page.waitForResponse("**/users/autocomplete?*");
  await field.pressSequentially("@");
  await isAnswered;
  // From here on, requests keep the limit that the app itself asks for.
  await page.unroute("**/users/autocomplete?*");
  await page.waitForTimeout(1000);
  await field.fill("");
  await slowDown(client);

  const rows: BenchRow[] = [];
  for (const [kind, word] of Object.entries(WORDS)) {
    const openings: TypedKey[] = [];
    const letters: TypedKey[] = [];
    for (let round = 0; round < ROUNDS; round += 1) {
      const keys = await measureTyping(page, word);
      openings.push(...keys.slice(0, 1));
      letters.push(...keys.slice(1));
      // Each round must start from an empty field, or the word would be added to the last one.
      await field.fill("");
      await page.waitForTimeout(300);
    }
    rows.push(
      ...typingRows(`The key that suggests ${kind}`, openings),
      ...typingRows("A letter after it", letters),
    );
  }
  await browser.close();
  await server.close();
  return rows;
}
