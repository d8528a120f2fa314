/*
 * Checks what outlives a reload, a lost connection, a logout or a closed page: drafts, unsent
 * messages and the session itself. The tests stop requests at a chosen moment, then reload or open
 * a second page. Pages of one context share the browser's storage, so the second page shows what
 * the first has kept or passed on. What the server received is read from its recorded requests or
 * from the posts that appear. Waits for a request come before the reload, because otherwise the
 * message might not have been on its way yet.
 */
import type { Page } from "@playwright/test";
import { button, composer, expect, holdBack, openChannel, post, readStorage, signIn, test } from "./fixtures";

/**
 * Returns once Send is clicked, without waiting for an answer, so that a test can still catch the
 * message on its way.
 */
async function write(page: Page, message: string): Promise<void> {
  await composer(page).fill(message);
  await page.getByRole("button", { name: "Send" }).click();
}

/** Changes their mind when asked whether to drop what hasn't been sent. */
async function almostLogOut(page: Page): Promise<void> {
  await button(page, /^Settings/).click();
  await button(page, "Logout").click();
  await expect(page.getByRole("alertdialog")).toContainText("Not everything has been sent yet");
  await button(page, "Cancel").click();
}

test("a message that could not go out survives a logout on second thoughts and a reload, and goes out when tried again", async ({
  page,
  context,
}) => {
  await signIn(page);
  await expect(composer(page)).toBeVisible();
  // Comes before the message is written, so that its first attempt has to fail.
  await context.setOffline(true);
  await write(page, "Is the harbour open?");
  const failed = page.getByRole("button", { name: "Unable to send your message" });
  await expect(failed).toBeVisible();
  await almostLogOut(page);

  await context.setOffline(false);
  await page.reload();
  await expect(page.getByText("Is the harbour open?")).toBeVisible();
  await failed.click();
  await page.getByRole("menuitem", { name: "Try Again" }).click();
  await expect(failed).toBeHidden();
  // One, not two: the message sent again must take the place of the failed one.
  await expect(page.getByText("Is the harbour open?")).toHaveCount(1);
});

test("messages that were on their way when the page was reloaded are there once, or can be sent again", async ({
  page,
  context,
}) => {
  await signIn(page);
  await expect(composer(page)).toBeVisible();
  const messages = ["The first", "The second", "The third"];
  // The server gets the first alone, and the app hears of none.
  const sending = /\/api\/v4\/posts$/;
  // Playwright asks the route added last first. So the first request goes to the handler with
  // `times: 1`, which fetches from the server but never hands the answer to the page. That handler
  // is then used up, and later requests reach the empty one, which leaves them hanging.
  const isReceived = new Promise<void>((resolve) => {
    void page.route(sending, () => {});
    void page.route(sending, (route) => route.fetch().then(() => resolve()), { times: 1 });
  });
  for (const message of messages) {
    await write(page, message);
  }
  // Without this, the reload could come before the server has the first message, and the case of a
  // message that is already there would go untested.
  await isReceived;
  // The browser asks whether that may be.
  page.on("dialog", (question) => question.accept());
  await page.reload();
  // From here on, messages that are tried again reach the server.
  await page.unroute(sending);
  const failed = page.getByRole("button", { name: "Unable to send your message" });
  await expect(failed.first()).toBeVisible();
  // A failed message can vanish by itself between being counted and being clicked. The click then
  // gives up after two seconds, and the whole block starts over with those that are left.
  await expect(async () => {
    // That the server has the first one already, the page finds out by and by.
    for (const _message of await failed.all()) {
      await failed.last().click({ timeout: 2000 });
      await page.getByRole("menuitem", { name: "Try Again" }).click();
    }
    await expect(failed).toHaveCount(0, { timeout: 2000 });
  }).toPass();
  // Also holds for the first, which the server had before the reload: trying again must not double
  // it.
  for (const message of messages) {
    await expect(post(page, message)).toHaveCount(1);
  }

  const other = await context.newPage();
  await other.goto("/");
  await expect(post(other, "The third")).toBeVisible();
  // The message is held back on one page while the other is asked to log out. The question about
  // unsent messages must appear there too, although that page has sent nothing itself.
  const send = await holdBack(page, sending, 1);
  await write(page, "The last");
  await almostLogOut(other);
  // Starts to listen before the request is let go, so that a quick answer isn't missed.
  const answer = page.waitForResponse(sending);
  send();
  expect((await answer).ok()).toBe(true);
});

test("a page that is reloaded sends no message past the one that it was sending", async ({
  page,
  server,
}) => {
  const sending = { method: "POST", path: "/posts" } as const;
  await signIn(page);
  // Keeps the first message unanswered for a minute, well past the reload.
  await server.controls.delayNext(sending, 60_000);
  await write(page, "The first");
  await write(page, "The second");
  // The first has arrived and the second hasn't, so the second waits for the answer to the first.
  await expect.poll(() => server.controls.requests(sending)).toHaveLength(1);
  page.on("dialog", (question) => question.accept());
  await page.reload();
  await expect(page.getByRole("button", { name: "Unable to send your message" })).toHaveCount(2);
  // Still one: the second went out neither while the page was closing nor after it came back,
  // though both are shown as failed.
  expect(await server.controls.requests(sending)).toHaveLength(1);
});

test("what is written on one of two open pages is on both, also after they are loaded again", async ({
  page,
  context,
}) => {
  await signIn(page);
  await composer(page).fill("The tide");
  // Here every page believes that it has the keyboard.
  await composer(page).blur();
  const other = await context.newPage();
  await other.goto("/");
  await expect(composer(other)).toHaveValue("The tide");
  // Holds for the whole context, and so for both pages.
  await context.setOffline(true);
  await write(other, "Is anybody there?");
  await composer(other).fill("The tide is out");
  await expect(composer(page)).toHaveValue("The tide is out");

  await context.setOffline(false);
  for (const each of [other, page]) {
    await each.reload();
    await expect(composer(each)).toHaveValue("The tide is out");
    await expect(each.getByText("Is anybody there?")).toBeVisible();
  }
});

test("signing out on one page signs out on the others, too", async ({ page, context }) => {
  await signIn(page);
  await expect(composer(page)).toBeVisible();
  const other = await context.newPage();
  await other.goto("/");
  await expect(composer(other)).toBeVisible();

  await other.getByRole("button", { name: "Settings", exact: true }).click();
  await other.getByRole("button", { name: "Logout" }).click();
  for (const each of [other, page]) {
    await expect(each.getByRole("textbox", { name: "Password" })).toBeVisible();
  }
  // Shows that the session is gone from what the browser keeps, and not just from the screen.
  await page.reload();
  await expect(page.getByRole("textbox", { name: "Password" })).toBeVisible();
});

test("people whose server has no https stay signed in over a reload, and so does what they write", async ({
  page,
  server,
}) => {
  await signIn(page, undefined, server.url.replace("127.0.0.1", "chat.test"));
  await composer(page).fill("To be continued");
  await page.reload();
  await expect(composer(page)).toHaveValue("To be continued");
});

test("the state is also saved where each step of that takes long", async ({ page }) => {
  await page.addInitScript(() => {
    let calls = 0;
    // Moves the clock on by 5 ms at each call, whatever the time really spent: the third call is
    // 15 ms ahead. Code that measures its own steps finds each of them slow.
    performance.now = () => {
      calls += 1;
      return Date.now() + 5 * calls;
    };
  });
  await signIn(page, "maralindqvist", "/boathouse/channels/provisions");
  await expect
    .poll(() => readStorage(page).then((text) => text.includes("Shopping for Thursday")))
    .toBe(true);
});

test("an answer still says what it answers after a reload, before anything is loaded", async ({
  page,
  server,
}) => {
  await signIn(page);
  await openChannel(page, "Provisions");
  await expect(page.getByRole("article").last()).toBeVisible();
  const question = await server.controls.postAs("tomasokafor", "provisions", "Is the tea ready?");
  // Puts sixty messages between the question and its answer, so that the two are far apart in the
  // channel.
  for (let number = 1; number <= 60; number += 1) {
    await server.controls.postAs("tomasokafor", "provisions", `Message ${number}`);
  }
  await server.controls.postAs("ottowexler", "provisions", "Yes, it is", { root_id: question.id });
  const answer = post(page, "Yes, it is");
  await expect(answer).toContainText("Commented on");
  await page.waitForTimeout(1000);
  // Set up before the reload, so that the posts of the channel don't come from the server and the
  // answer has to be drawn from what was kept.
  await holdBack(page, /\/channels\/\w{26}\/posts\?/);
  await page.reload();
  await expect(answer).toBeVisible();
  await expect(answer).toContainText("Commented on");
});

test("people learn why the app doesn't start when the browser never gives back what it keeps", async ({
  page,
}) => {
  await page.addInitScript(() => {
    // Gives back a bare object that never fires an event, so whoever waits for the database to
    // open waits forever. As an init script it is in place before the app's own code runs.
    IDBFactory.prototype.open = () => ({}) as IDBOpenDBRequest;
  });
  await page.goto("/");
  await expect(page.getByRole("alertdialog")).toContainText("can't be read yet");
});

test("people learn that what they write can't be kept, and all else goes on", async ({ page }) => {
  await signIn(page);
  await expect(composer(page)).toBeVisible();
  // Done after signing in, so that the app starts normally and only later writes fail, in web
  // storage as well as in IndexedDB.
  await page.evaluate(() => {
    const refuse = () => {
      throw new DOMException("", "QuotaExceededError");
    };
    Storage.prototype.setItem = refuse;
    IDBObjectStore.prototype.put = refuse;
  });
  await composer(page).fill("The tide");
  await expect(page.getByRole("alertdialog")).toContainText("no room to keep what you write");
  await button(page, "OK").click();
  await write(page, "The tide is out");
  await expect(post(page, "The tide is out")).toBeVisible();
  await expect(page.getByRole("alertdialog")).toBeHidden();
});

for (const host of ["127.0.0.1", "chat.test"]) {
  test(`a message has failed only once the page that sends it is closed, also at ${host}`, async ({
    page,
    context,
    server,
  }) => {
    // Without https, as at the second address, browsers don't tell which pages are open.
    const address = server.url.replace("127.0.0.1", host);
    await signIn(page, undefined, address);
    await expect(composer(page)).toBeVisible();
    await holdBack(page, /\/api\/v4\/posts$/);
    await write(page, "On its way");
    const other = await context.newPage();
    await other.goto(address);
    await expect(composer(other)).toBeVisible();
    // Gives the second page time to take the message for a failed one by mistake, which it must
    // not do while the first page is open.
    await other.waitForTimeout(5000);
    await expect(post(other, "On its way")).toHaveCount(0);
    // The browser asks whether that may be.
    page.on("dialog", (question) => question.accept());
    // Leaves the app but keeps the tab, which is enough for the second page to take the message
    // over as failed.
    await page.goto("about:blank");
    await expect(post(other, "On its way")).toHaveCount(1);
    await expect(button(other, "Unable to send your message")).toBeVisible();
  });
}
