/*
 * Checks the app in languages other than English: that only the script of the account's language
 * is loaded and kept, that long German and Russian texts fit narrow windows, and that changes
 * still show under a browser's translation. The language is set by a second client that patches
 * the account, before the sign-in or while the page is open. Which languages were loaded is read
 * from the names of requested and kept scripts.
 */
import type { Page } from "@playwright/test";
import { TestClient } from "../server/test_client";
import { expect, keptFiles, openSettings, PASSWORD, readStorage, signIn, test } from "./fixtures";

/**
 * Finds `de` in `/de-3f9a.js` and `pt-BR` in `/pt-BR-3f9a.js`. A name such as
 * `/later_screens-3f9a.js` doesn't match, as the two letters after the slash must be followed by a
 * hyphen.
 */
const LANGUAGE_SCRIPT = /\/([a-z]{2}(?:-[A-Z]{2})?)-[0-9a-f]+\.js$/;

/** Each has two scripts. */
const languagesIn = (urls: string[]) => [
  ...new Set(urls.flatMap((url) => LANGUAGE_SCRIPT.exec(url)?.slice(1) ?? [])),
];

const settings = (page: Page, name: string) => page.getByRole("button", { name, exact: true });

test("the app speaks the language of the account at once, and loads no other", async ({
  page,
  context,
  server,
}) => {
  const loaded: string[] = [];
  // Listens before the sign-in, so that the very first scripts count too.
  page.on("request", (request) => loaded.push(request.url()));
  await signIn(page);
  await openSettings(page);
  await expect(page.getByRole("heading", { name: "Settings" })).toBeVisible();
  // Without this wait, the empty list below could merely mean that the app hadn't got round to
  // keeping its files.
  await expect.poll(() => keptFiles(page)).toContainEqual(expect.stringContaining("later_screens"));
  expect(languagesIn([...loaded, ...(await keptFiles(page))])).toEqual([]);

  // While the server is started again, its proxy answers.
  await server.controls.failNext({ path: "/" }, { status: 503 });
  const otherDevice = await TestClient.signIn(server.url, "maralindqvist", PASSWORD);
  await otherDevice.send("PUT", "/users/me/patch", { locale: "de" });
  await expect(page.getByRole("heading", { name: "Einstellungen" })).toBeVisible();
  await expect(settings(page, "Benachrichtigungen")).toBeVisible();
  expect(languagesIn(loaded)).toEqual(["de"]);

  await expect.poll(async () => languagesIn(await keptFiles(page))).toEqual(["de"]);
  // Script and locale both have to be kept before the network goes. The pattern takes the quotes
  // around the locale with or without backslashes.
  await expect.poll(() => readStorage(page)).toMatch(/locale[\\":]+de/);
  await context.setOffline(true);
  // Waits from before the reload, which could otherwise send the request unnoticed. The header can
  // be read though no answer comes offline.
  const asked = page.waitForRequest(/\/users\/me$/);
  await page.reload();
  await expect(settings(page, "Einstellungen")).toBeVisible();
  expect((await asked).headers()["accept-language"]).toBe("de");
});

test("a title that is longer than a line is shown whole, and leaves room for the button beside it", async ({
  page,
  server,
}) => {
  const account = await TestClient.signIn(server.url, "maralindqvist", PASSWORD);
  await account.send("PUT", "/users/me/patch", { locale: "ru" });
  await signIn(page);
  await settings(page, "Параметры").click();
  await settings(page, "Редактировать профиль").click();
  const title = page.getByRole("heading", { name: "Редактировать профиль" });
  await expect(title).toBeVisible();
  // Content that overflows makes the scroll size larger than the client size, so a title cut off
  // in width or height fails.
  const isWhole = ({ scrollWidth, clientWidth, scrollHeight, clientHeight }: Element) =>
    scrollWidth <= clientWidth && scrollHeight <= clientHeight;
  await expect.poll(() => title.evaluate(isWhole)).toBe(true);

  await page.setViewportSize({ width: 277, height: 492 });
  await expect(page.getByRole("button", { name: "Сохранить" })).toBeInViewport({ ratio: 1 });
});

test("long texts stay within their rows where a phone's window is zoomed to twice its size", async ({
  page,
  server,
}) => {
  const account = await TestClient.signIn(server.url, "maralindqvist", PASSWORD);
  await account.send("PUT", "/users/me/patch", { locale: "de" });
  // Half of 390 by 844, the window that killed_browser.spec.ts opens.
  await page.setViewportSize({ width: 195, height: 422 });
  await signIn(page);
  const fits = ({ scrollWidth, clientWidth, scrollHeight, clientHeight }: Element) =>
    scrollWidth <= clientWidth && scrollHeight <= clientHeight;
  await settings(page, "Suchen").click();
  const hint = page.getByRole("button", { name: /^from:/ });
  await expect(hint).toBeVisible();
  expect(await hint.evaluate(fits)).toBe(true);

  await page.getByRole("button", { name: "Abbrechen" }).click();
  await settings(page, "Einstellungen").click();
  await page.getByRole("button").getByText("Einstellungen", { exact: true }).click();
  await settings(page, "Erweiterte Einstellungen").click();
  const deletion = page.getByText("Dokumente und Daten löschen");
  await expect(deletion).toBeVisible();
  expect(await deletion.evaluate(fits)).toBe(true);
  await page.getByRole("button", { name: "Zurück" }).last().click();
  await settings(page, "Benachrichtigungen").click();
  await page.getByRole("button", { name: /^Erwähnungen/ }).click();
  await page.getByRole("button", { name: /^Antwortbenachrichtigungen/ }).click();
  const choices = page.getByRole("radiogroup");
  await expect(choices).toBeVisible();
  expect(await choices.evaluate(fits)).toBe(true);
});

/** Puts elements of its own in the place of all texts, as a browser does that translates the page. Run in the page. */
function translatePage(): void {
  // Holds the text nodes made here. Inserting them wakes the observer again, and without this set
  // it would translate its own work for ever.
  const translated = new WeakSet<Node>();
  const translate = () => {
    // Collected first, since a walker whose current node is taken out of the document can't find
    // its way to the next.
    const texts: Text[] = [];
    const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
    while (walker.nextNode()) {
      texts.push(walker.currentNode as Text);
    }
    for (const text of texts) {
      if (text.data.trim() && !translated.has(text) && !text.parentElement?.closest("script, textarea")) {
        const translation = document.createTextNode(text.data.toUpperCase());
        translated.add(translation);
        const element = document.createElement("font");
        element.append(translation);
        text.replaceWith(element);
      }
    }
  };
  // An init script runs before the page has a body, hence the wait. What the app changes in a text
  // node that has been replaced never reaches the screen, which is the trap this translation sets.
  addEventListener("DOMContentLoaded", () =>
    new MutationObserver(translate).observe(document.body, { childList: true, subtree: true }),
  );
}

test("what changes on a page that the browser translates shows as it is now", async ({
  page,
  context,
  server,
}) => {
  await page.addInitScript(translatePage);
  await signIn(page, "maralindqvist", "/boathouse/channels/provisions");
  const author = await TestClient.signIn(server.url, "ottowexler", PASSWORD);
  const last = page.getByRole("article").last();
  for (const [message, changed, shown] of [
    ["Bread, **milk** and tea", "**Milk**", "MILK (EDITED)"],
    ["At ten", "At eleven", "AT ELEVEN (EDITED)"],
    ["@tomasokafor, look", "Look", "LOOK (EDITED)"],
    ["[The map](http://x.org)", "[Our map](http://x.org)", "OUR MAP (EDITED)"],
  ] as const) {
    const { id } = await server.controls.postAs("ottowexler", "provisions", message);
    // Two edits, so that the second meets a post that has been changed once already.
    for (const text of ["Wait", changed]) {
      await author.send("PUT", `/posts/${id}/patch`, { message: text });
    }
    await expect(last.getByText(shown)).toBeVisible();
  }

  const bar = (text: string) => page.getByRole("main").getByText(text);
  // Refused first, or the page could connect again as soon as its socket is dropped.
  await server.controls.refuseSockets();
  await server.controls.dropSockets();
  await expect(bar("CONNECTING...")).toBeVisible();
  await context.setOffline(true);
  await expect(bar("NO INTERNET CONNECTION")).toBeVisible();
});
