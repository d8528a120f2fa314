/*
 * These tests replace the build that a server hands out while browsers have it open, and check
 * that the app neither breaks nor loses anything. The next build is made from the first by
 * renaming its scripts, and its page and its scripts can be uploaded apart, which gives the
 * half-finished states of a real deployment. A folder shared by a worker's tests is served as the
 * web root and put back to the first build before each of them. Which build a page runs is told
 * from the mark in the name of its first script.
 */
import { cpSync, mkdtempSync, readdirSync, readFileSync, renameSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Page } from "@playwright/test";
import { test as base, button, composer, expect, keptFiles, post, readStorage, signIn } from "./fixtures";

const PAGE = "index.html";
const SCRIPTS = "_expo/static/js/web";
/** Ends the names of all scripts of the second build. */
const MARK = "5eca5eca";

/** The same app under other names, as if something in each of its scripts had changed. */
function makeNextBuild(build: string): void {
  const folder = join(build, SCRIPTS);
  const names = readdirSync(folder);
  // Swaps the eight characters before the ending for the mark, so "index-0123abcd.js" becomes
  // "index-5eca5eca.js". The same function treats contents and file names, which keeps every
  // reference between the scripts and from the page intact.
  const rename = (text: string) =>
    names.reduce((renamed, name) => renamed.replaceAll(name, name.replace(/.{8}\.js$/, `${MARK}.js`)), text);
  for (const file of [join(build, PAGE), ...names.map((name) => join(folder, name))]) {
    writeFileSync(file, rename(readFileSync(file, "utf8")));
    renameSync(file, rename(file));
  }
}

interface Site {
  root: string;
  /** Starts with the first build alone. */
  reset(): void;
  /** Brings a part of the next build. */
  upload(part: string): void;
  removeScripts(): void;
}

/**
 * The folder belongs to the worker because the web root does, and it outlives single tests. The
 * site fixture puts it in order for each test, and as it is automatic this also happens for tests
 * that don't ask for it.
 */
const test = base.extend<{ site: Site }, { folder: Site }>({
  folder: [
    // biome-ignore lint/correctness/noEmptyPattern: Playwright reads the names from the pattern.
    async ({}, use) => {
      const folder = mkdtempSync(join(tmpdir(), "velmora-updates-"));
      const [root, next] = [join(folder, "root"), join(folder, "next")];
      cpSync("dist", next, { recursive: true });
      makeNextBuild(next);
      const removeScripts = () => rmSync(join(root, SCRIPTS), { recursive: true, force: true });
      await use({
        root,
        removeScripts,
        reset() {
          // Copying only adds and overwrites, so the marked scripts of an earlier test would stay
          // behind if the folder weren't removed first.
          removeScripts();
          cpSync("dist", root, { recursive: true });
        },
        upload: (part) => cpSync(join(next, part), join(root, part), { recursive: true }),
      });
      rmSync(folder, { recursive: true });
    },
    { scope: "worker" },
  ],
  webRoot: [async ({ folder }, use) => use(folder.root), { scope: "worker" }],
  site: [
    async ({ folder, server }, use) => {
      folder.reset();
      await server.controls.setQuirks({ hasPageForFiles: true });
      await use(folder);
    },
    { auto: true },
  ],
});

const PROVISIONS = "/boathouse/channels/provisions";

/**
 * A page without such a script, or one without an address, counts as the old build.
 */
const isNew = async (page: Page) =>
  ((await page.locator("script[src]").first().getAttribute("src")) ?? "").includes(MARK);

/**
 * The viewer has a script of its own that is loaded apart from the start of the app, so opening a
 * picture shows whether a tab can still get at the scripts of its build.
 */
async function openPicture(page: Page): Promise<void> {
  await post(page, "The harbour").getByRole("button", { name: "harbour_morning.png" }).click();
  await expect(button(page, "Close")).toBeVisible();
  await expect(page.getByText("1/1")).toBeVisible();
  await expect(page.locator(".yarl__slide img")).toBeVisible();
  await button(page, "Close").click();
}

test("open tabs go on working while a new build takes the place of theirs, and get it when they are reloaded", async ({
  page,
  context,
  server,
  site,
}) => {
  await server.controls.postAs(
    "tomasokafor",
    "provisions",
    `The harbour: ${server.url}/demo/harbour_morning.png`,
  );
  await signIn(page, "maralindqvist", PROVISIONS);
  // Returns a function instead of the answer, because the poll has to look again each time.
  const kept = (name: string) => async () => (await keptFiles(page)).some((url) => url.includes(name));
  await expect.poll(kept("picture_pager")).toBe(true);
  await expect.poll(() => page.evaluate(() => caches.match("/").then(Boolean))).toBe(true);
  const other = await context.newPage();
  await other.goto("/");
  await expect(composer(other)).toBeVisible();

  // This is the middle of a deployment: the page is new, the old scripts are gone and the new ones
  // haven't come. A reload must therefore still give the old build from what is kept.
  site.removeScripts();
  site.upload(PAGE);
  await other.reload();
  await expect(composer(other)).toBeVisible();
  expect(await isNew(other)).toBe(false);
  await openPicture(page);

  site.upload(SCRIPTS);
  await other.reload();
  await expect(composer(other)).toBeVisible();
  expect(await isNew(other)).toBe(true);
  await openPicture(other);
  // The first tab was never reloaded and still runs the old build, whose scripts are no longer on
  // the server.
  await openPicture(page);

  const oldScripts = async () =>
    (await keptFiles(page)).filter((url) => url.endsWith(".js") && !url.includes(MARK));
  // The old scripts have to be kept as long as this tab needs them. Only after its reload may they
  // be cleared away.
  expect(await oldScripts()).not.toEqual([]);
  await page.reload();
  await expect(composer(page)).toBeVisible();
  expect(await isNew(page)).toBe(true);
  await expect.poll(oldScripts).toEqual([]);
  await openPicture(page);
});

test("while the server starts again, the app opens from what is kept", async ({ page, server, site }) => {
  await signIn(page);
  await expect.poll(() => page.evaluate(() => caches.match("/").then(Boolean))).toBe(true);
  site.upload(PAGE);
  // High enough that trying again doesn't help: neither address gives a usable page for as long as
  // the test runs.
  await server.controls.garbleNext({ path: "/", times: 100 });
  await server.controls.garbleNext({ path: PROVISIONS, times: 100 });
  for (const address of ["/", PROVISIONS]) {
    await page.goto(address);
    await expect(composer(page)).toBeVisible();
  }
});

test("where nothing is kept, a page whose scripts are gone starts anew, and loses nothing", async ({
  page,
  server,
  site,
}) => {
  await server.controls.postAs(
    "tomasokafor",
    "provisions",
    `The harbour: ${server.url}/demo/harbour_morning.png`,
  );
  // Without https there is no service worker.
  await signIn(page, "maralindqvist", server.url.replace("127.0.0.1", "chat.test") + PROVISIONS);
  // The draft must outlast the restart that the missing script brings about.
  await composer(page).fill("A draft");
  site.removeScripts();
  site.upload(PAGE);
  await post(page, "The harbour").getByRole("button", { name: "harbour_morning.png" }).click();
  // The new page is there while its scripts still aren't, so it can't run yet. Uploading them only
  // now tests that it keeps trying until they come.
  await expect.poll(() => isNew(page)).toBe(true);
  site.upload(SCRIPTS);
  await expect(composer(page)).toHaveValue("A draft");
  await openPicture(page);
});

test("what the last build has saved in a shape of its own is not taken for the next one's", async ({
  page,
  server,
  site,
}) => {
  const address = server.url.replace("127.0.0.1", "chat.test");
  await signIn(page, "maralindqvist", `${address}/tidewatch/channels/harbour-log`);
  await expect(composer(page)).toHaveAttribute("placeholder", "Write to Harbour Log");
  const hasSavedTime = async () => /time[\\":]+[\d.]+[,\\"]+connectedAt/.test(await readStorage(page));
  await expect.poll(hasSavedTime).toBe(true);
  // A picture from the same origin gives access to the same database without running the app,
  // which could otherwise write its state over the change.
  await page.goto(`${address}/favicon.png`);
  const changed = await page.evaluate(async () => {
    const ask = <T>(request: IDBRequest<T>) =>
      new Promise<T>((resolve) => {
        request.onsuccess = () => resolve(request.result);
      });
    const database = await ask(indexedDB.open("velmora"));
    const saved = database.transaction("changes", "readwrite").objectStore("changes");
    let count = 0;
    // All requests share one transaction. It stays open across each await because the next request
    // is made as soon as the last one has succeeded, and waiting for anything else in this loop
    // would let it close.
    for (const key of await ask(saved.getAllKeys())) {
      const entry = await ask(saved.get(key));
      // Only the moment of the last load, as a number.
      const text = entry.text.replace(
        /\{"time":([\d.]+),"connectedAt":\d+\}/g,
        (_whole: string, time: string) => {
          // For example, {"time":12.5,"connectedAt":7} becomes 12.5. The count shows outside that
          // something was found, as the test would prove nothing if the pattern no longer fitted.
          count += 1;
          return time;
        },
      );
      await ask(saved.put({ ...entry, text }, key));
    }
    database.close();
    return count;
  });
  expect(changed).toBeGreaterThan(0);

  site.upload(PAGE);
  site.upload(SCRIPTS);
  // The waiting starts before the page is opened, or the request could be over before anybody
  // listens.
  const asking = page.waitForRequest(/\/channels\/\w+\/posts\b/);
  await page.goto(address);
  // All that is new, and not what has come since a moment that it can't read.
  expect((await asking).url()).toContain("?page=0");
  await expect(composer(page)).toHaveAttribute("placeholder", "Write to Harbour Log");
  expect(await isNew(page)).toBe(true);
});

test("a browser that can't read the script is told so after two more tries", async ({ page }) => {
  // A lone brace is a syntax error, so the script arrives properly but can't be run.
  await page.route(/index-\w+\.js/, (route) => route.fulfill({ body: "}", contentType: "text/javascript" }));
  let starts = 0;
  page.on("load", () => {
    starts += 1;
  });
  await page.goto("/");
  await expect(page.getByRole("alert")).toHaveText(/browser may be too old/);
  // The first load and two repeated ones. A higher number would mean that the page keeps reloading
  // itself.
  expect(starts).toBe(3);
  await page.unroute(/index-\w+\.js/);
  // Once the script can be read again, an ordinary reload must be enough to get out of this state.
  await page.reload();
  await expect(page.getByRole("button", { name: "Sign in" })).toBeVisible();
  await expect(page.getByRole("alert")).toBeHidden();
});
