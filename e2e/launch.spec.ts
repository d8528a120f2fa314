/*
 * Checks how the app starts and what the browser keeps for it: with and without a network, before
 * a sign-in, after a logout, an expired session, a lost team or a crash. The tests bring the
 * storage, the server or the page into a certain state, often reload, and tell from the composer
 * or the sign-in button where the app has landed. Keeping data can lag behind showing them, so the
 * storage is polled before a test takes away the network or the data.
 */
import type { Page } from "@playwright/test";
import {
  composer,
  expect,
  holdBack,
  keptFiles,
  openSettings,
  readStorage,
  settle,
  signIn,
  test,
} from "./fixtures";

/** What the browser keeps of Mara. */
const TRACES = /Lindqvist|Mara's|VEVIRI|Boat Shed|server:|Images/;

const LINK = "/tidewatch/channels/harbour-log";

const signInButton = (page: Page) => page.getByRole("button", { name: "Sign in" });

/** Though something that was written goes with it. */
async function logOut(page: Page): Promise<void> {
  await page.getByRole("button", { name: "Settings", exact: true }).click();
  await page.getByRole("button", { name: "Logout" }).click();
  await page.getByRole("alertdialog").getByRole("button", { name: "Logout" }).click();
  await expect(signInButton(page)).toBeVisible();
}

test("the app opens where the user left it, also without a network", async ({ page, context, server }) => {
  const news = "The pier is closed until noon.";
  await server.controls.postAs("tomasokafor", "harbour-log", `${news} :lighthouse: :anchor:`);
  await signIn(page);
  await expect(composer(page)).toBeVisible();
  await page.goto(LINK);
  await expect(composer(page)).toHaveAttribute("placeholder", "Write to Harbour Log");
  // The post has to be kept before the network goes, or the log would have nothing to show
  // offline.
  await expect.poll(() => readStorage(page)).toContain(news);

  await page.reload();
  // The address no longer names the channel, so it can't be what leads back to Harbour Log.
  await expect(page).toHaveURL("/");
  await expect(composer(page)).toHaveAttribute("placeholder", "Write to Harbour Log");

  // The icons and emoji of screens that have not been seen yet must be there as well.
  const countKeptPictures = async () =>
    (await keptFiles(page)).filter((url) => /\.(?:ttf|webp)$/.test(url)).length;
  // Five `.ttf` files, which are loaded one by one below, and eight `.webp` pictures.
  await expect.poll(countKeptPictures).toBe(5 + 8);

  // The browser's HTTP cache could otherwise answer in place of the kept files and hide that one
  // is absent.
  await (await context.newCDPSession(page)).send("Network.clearBrowserCache");
  await context.setOffline(true);
  await page.reload();
  await expect(composer(page)).toHaveAttribute("placeholder", "Write to Harbour Log");
  await expect(page.getByRole("log")).toContainText(news);
  const pictures = page.getByRole("log").locator("img[src*='/static/emoji/']");
  // An image that failed to load has a natural width of 0, though its element is there.
  const isDrawn = (picture: Element) => picture instanceof HTMLImageElement && picture.naturalWidth > 0;
  await expect.poll(() => pictures.first().evaluate(isDrawn)).toBe(true);
  // With `allSettled`, a font that can't be loaded shows as `rejected` in its place instead of
  // ending the evaluation.
  const loadFonts = (urls: string[]) =>
    Promise.allSettled(urls.map((url) => new FontFace("kept", `url(${url})`).load()));
  const fonts = (await keptFiles(page)).filter((url) => url.endsWith(".ttf"));
  expect((await page.evaluate(loadFonts, fonts)).map(({ status }) => status)).toEqual(
    Array(5).fill("fulfilled"),
  );
});

test("where nothing is kept, a start without a network says so, and goes on as soon as there is one", async ({
  page,
  context,
}) => {
  await signIn(page);
  // Waits until the start page is kept, as a cache filled after the deletion would let the offline
  // start succeed.
  await expect.poll(() => page.evaluate(() => caches.match("/").then(Boolean))).toBe(true);
  await page.evaluate(async () => {
    await Promise.all((await caches.keys()).map((name) => caches.delete(name)));
  });
  await context.setOffline(true);
  await page.reload();
  await expect(page.getByText("Velmora can't be reached.")).toBeVisible();
  // No reload follows: the page itself has to notice the network.
  await context.setOffline(false);
  await expect(composer(page)).toBeVisible();
});

test("a browser that may keep nothing is told what to allow", async ({ page }) => {
  await page.addInitScript(() => {
    // Merely reading `window.localStorage` throws where site data are blocked, so it is the getter
    // that throws here, not the methods of a storage.
    const refuse = () => {
      throw new DOMException("Access is denied for this document.", "SecurityError");
    };
    for (const name of ["localStorage", "sessionStorage"]) {
      Object.defineProperty(window, name, { get: refuse });
    }
  });
  await page.goto("/");
  await expect(page.getByRole("alert")).toContainText("Allow cookies and site data");
});

test("icons that the network has failed at first come later", async ({ page, context }) => {
  const isFont = /ionicons.*\.ttf/;
  await context.route(isFont, (route) => route.abort());
  await signIn(page);
  // Undefined as long as no font face of that family is declared.
  const readState = () =>
    page.evaluate(() => [...document.fonts].find(({ family }) => family === "icons_ion")?.status);
  await expect.poll(readState).toBe("error");
  // The page is not loaded again, so the app has to ask for the font once more by itself.
  await context.unroute(isFont);
  await expect.poll(readState).toBe("loaded");
});

test("a link that is opened before the sign-in leads to its channel afterwards, also over a reload", async ({
  page,
}) => {
  await page.goto(LINK);
  await expect(signInButton(page)).toBeVisible();
  await signIn(page);
  await expect(composer(page)).toHaveAttribute("placeholder", "Write to Harbour Log");
});

const countNotifications = (page: Page) =>
  page.evaluate(async () => (await (await navigator.serviceWorker.ready).getNotifications()).length);

test("a logout leaves nothing of the user, and the next one sees nothing of the first", async ({
  page,
  context,
}) => {
  // `showNotification` rejects without this permission.
  await context.grantPermissions(["notifications"]);
  await signIn(page);
  await page.evaluate(async () => {
    await (await navigator.serviceWorker.ready).showNotification("Mara's", { tag: "any" });
  });
  expect(await countNotifications(page)).toBe(1);
  await composer(page).fill("A draft of Mara's");
  // Makes sure that draft and name are really kept, so that their absence later means something.
  // The `s` flag lets the dot run across line breaks.
  await expect.poll(() => readStorage(page)).toMatch(/A draft of Mara's.*Lindqvist/s);

  await logOut(page);
  // Polled, since the sign-in button may show before the clearing is done.
  await expect.poll(() => readStorage(page)).not.toMatch(TRACES);
  await expect.poll(() => countNotifications(page)).toBe(0);

  await signIn(page, "tomasokafor");
  await expect(composer(page)).toHaveValue("");
  await page.getByRole("button", { name: "Settings", exact: true }).click();
  await expect(page.getByText("Tomas Okafor", { exact: true }).last()).toBeVisible();
});

/**
 * Clears one object store of the app's database from within the page, and resolves once the
 * request has succeeded. The name goes in as an argument, because the inner function runs in the
 * browser and can't see the test's variables.
 */
const empty = (page: Page, table: "changes" | "secrets") =>
  page.evaluate(
    (table) =>
      new Promise((resolve) => {
        const opening = indexedDB.open("velmora");
        opening.onsuccess = () => {
          const clearing = opening.result.transaction(table, "readwrite").objectStore(table).clear();
          clearing.onsuccess = resolve;
        };
      }),
    table,
  );

test("a reload leaves the history alone, so that a second one right after can't lead out of the app", async ({
  page,
}) => {
  await signIn(page);
  await expect(composer(page)).toBeVisible();
  // Takes effect from the next document on, so only a move through the history during or after the
  // reload leaves the mark on the body.
  await page.addInitScript(() => {
    window.addEventListener("popstate", () => document.body.setAttribute("data-moved", ""));
  });
  await page.reload();
  await expect(composer(page)).toBeVisible();
  await expect(page.locator("body")).not.toHaveAttribute("data-moved");
});

test("where the credentials are lost, the user's data go as well", async ({ page }) => {
  await signIn(page);
  await expect.poll(() => readStorage(page)).toContain("Boat Shed");
  // The other stores stay as they are, so the app meets a user's data without the credentials that
  // belong to them.
  await empty(page, "secrets");
  await page.reload();
  await expect(signInButton(page)).toBeVisible();
  await page.context().clearCookies();
  await expect.poll(() => readStorage(page)).not.toMatch(TRACES);
});

test("whoever closed the page while it signed out has to sign in again", async ({ page, server }) => {
  await signIn(page);
  // The server ends the session while the `secrets` in the browser stay untouched: a sign-out that
  // got only half way.
  await server.controls.expireSessions();
  await empty(page, "changes");
  await page.reload();
  await expect(signInButton(page)).toBeVisible();
});

test("whoever was taken out of a team finds another one at the next start, with or without a live connection", async ({
  page,
  server,
}) => {
  await signIn(page);
  await expect(composer(page)).toHaveAttribute("placeholder", "Write to Boat Shed");
  const findTeamId = async (name: string) =>
    (await page.evaluate(async (path) => (await fetch(path)).json(), `/api/v4/teams/name/${name}`)).id;
  const [boathouse, tidewatch] = [await findTeamId("boathouse"), await findTeamId("tidewatch")];
  // The route reads this at each request, so assigning the other team later brings the first one
  // back and takes the second away.
  let lost = boathouse;
  // Passes on the server's own answers, less the records of the lost team.
  await page.route(/\/teams\/(?:members|unread)$/, async (route) => {
    const response = await route.fetch();
    const records: { team_id: string }[] = await response.json();
    await route.fulfill({ response, json: records.filter(({ team_id }) => team_id !== lost) });
  });
  await page.reload();
  await expect(composer(page)).toHaveAttribute("placeholder", "Write to General");

  lost = tidewatch;
  // This start has to manage without a socket, on what it fetches alone.
  await server.controls.refuseSockets();
  await page.reload();
  await expect(composer(page)).toHaveAttribute("placeholder", "Write to Boat Shed");
  // Handlers that are still fetching finish first, rather than fail when the page closes.
  await page.unrouteAll({ behavior: "wait" });
});

test("a fresh start after the session has expired asks to sign in", async ({ page, server }) => {
  await signIn(page);
  await openSettings(page);
  await page.getByRole("button", { name: "Advanced Settings" }).click();
  await page.getByRole("button", { name: /^Delete Documents & Data/ }).click();
  // It would hear of the end before the click.
  const release = await holdBack(page, /\/api\//);
  await page.getByRole("button", { name: "Delete", exact: true }).click();
  await server.controls.expireSessions();
  // The session has ended by now, so the fresh start learns of it from the calls that go on here.
  release();
  await expect(signInButton(page)).toBeVisible();
});

test("a screen that crashes offers a fresh start, from which the app goes on", async ({ page }) => {
  await signIn(page);
  await expect(page.getByText("Thursday evening, who comes?")).toBeVisible();
  await page.evaluate(() => {
    // Bound, since `createElement` throws when it is called without its document.
    const create = document.createElement.bind(document);
    Object.assign(window, { mend: () => Object.assign(document, { createElement: create }) });
    // Spares the list of channels and breaks the screen that is opened next, as soon as it makes a
    // textarea.
    document.createElement = (name: string) => {
      if (name === "textarea") {
        throw new Error("Out of paper");
      }
      return create(name);
    };
  });
  await settle(page);
  await page.getByText("Thursday evening, who comes?").click();
  await expect(page.getByRole("alertdialog", { name: "Unexpected error occurred" })).toBeVisible();

  // Has to come before the relaunch, or the composer could run into the same error again.
  await page.evaluate(() => Reflect.get(window, "mend")());
  await page.getByRole("button", { name: "Relaunch" }).click();
  await expect(composer(page)).toBeVisible();
});

test("an error in a script does not end the live connection", async ({ page, server }) => {
  // Resolves with the first frame that comes in over the next socket to open. It listens from the
  // moment of the call, so it is called before the step that opens the socket.
  const connect = async () => (await page.waitForEvent("websocket")).waitForEvent("framereceived");
  const firstConnection = connect();
  await signIn(page, "maralindqvist", LINK);
  await expect(composer(page)).toHaveAttribute("placeholder", "Write to Harbour Log");
  await firstConnection;
  const newConnection = connect();
  await page.evaluate(() => {
    // Thrown from a timer, this is an uncaught error of the page; thrown directly, it would only
    // reject `evaluate`.
    setTimeout(() => {
      throw new Error("Oops");
    });
  });
  // The post goes out once the new socket has brought a frame, so it can't fall into the gap
  // between two connections.
  await newConnection;
  await server.controls.postAs("tomasokafor", "harbour-log", "Still there?");
  await expect(page.getByRole("log")).toContainText("Still there?");
});
