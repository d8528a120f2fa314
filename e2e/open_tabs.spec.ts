/*
 * Checks what several tabs of one browser do to each other when somebody signs in, signs out,
 * writes or loads again. The tabs of a test share cookies and storage, as they are pages of the
 * same context. Tokens read from the server's answers let the tests ask the server itself which
 * sessions still hold, beside what the screens show. Several tests hold back a request, slow
 * timers down or make the storage fail, in order to bring about an overlap that would otherwise
 * depend on luck.
 */
import type { Page } from "@playwright/test";
import { TestClient } from "../server/test_client";
import {
  button,
  choose,
  composer,
  enter,
  expect,
  holdBack,
  openChannel,
  PASSWORD,
  post,
  readStorage,
  signIn,
  stretchTimers,
  test,
  title,
} from "./fixtures";

/**
 * This field on screen serves throughout as the sign that a tab has nobody signed in.
 */
const password = (page: Page) => page.getByRole("textbox", { name: "Password" });

/** In English or, once that has come, in French. */
async function logOut(page: Page): Promise<void> {
  // Stops after the press on Logout. Where unsent text or an open edit brings up a question, the
  // caller has to answer it.
  await button(page, /^(?:Settings|Paramètres)/).click();
  await button(page, /^(?:Logout|Se déconnecter)$/).click();
}

/** The sessions that the server opens from now on. */
function noteTokens(page: Page): string[] {
  // Has to be called before signing in, as earlier answers are not seen. The list is returned
  // empty and goes on filling, in the order in which the answers arrive, for all tabs of the
  // context.
  const tokens: string[] = [];
  page.context().on("response", async (response) => {
    const token = response.headers().token;
    if (token) {
      tokens.push(token);
    }
  });
  return tokens;
}

/** Asks in the name of each session, and with what the browser adds by itself. */
const askAs = (page: Page, tokens: readonly string[]) =>
  page.evaluate(async (tokens) => {
    // The undefined at the end sends no header, so that request relies on the cookie alone. There
    // is thus one more status than there are tokens: two tokens give three answers. Without the
    // cache setting an old answer might stand in for the server's.
    const headers = [...tokens.map((token) => ({ Authorization: `BEARER ${token}` })), undefined];
    const answers = headers.map((each) => fetch("/api/v4/users/me", { headers: each, cache: "no-store" }));
    return (await Promise.all(answers)).map(({ status }) => status);
  }, tokens);

/** Two tabs, of which the second has begun to sign in before it could hear of the first. */
async function signInTwice(page: Page, [first, second]: readonly [string, string]): Promise<Page> {
  const other = await page.context().newPage();
  // Both tabs must be asking for a password before either signs in. Otherwise the second would
  // simply take over the session of the first.
  for (const each of [page, other]) {
    await each.goto("/");
    await expect(password(each)).toBeVisible();
  }
  // The second tab's login is sent off first and kept waiting while the first tab signs in
  // completely. Letting it go then gives two logins by hand in one browser.
  const release = await holdBack(other, /\/users\/login$/);
  await enter(other, second);
  await enter(page, first);
  await expect(composer(page)).toBeVisible();
  // What was written a moment ago has not been kept yet.
  await page.evaluate(stretchTimers, 10);
  // Later checks look for this text: it has to vanish with a logout, and to be there again for the
  // same user after somebody else has signed in.
  await composer(page).fill("To be continued");
  release();
  await expect(composer(other)).toBeVisible();
  return other;
}

for (const place of ["first", "second"]) {
  test(`of two tabs that were both signed in by hand a logout on the ${place} leaves nobody signed in`, async ({
    page,
  }) => {
    const tokens = noteTokens(page);
    const other = await signInTwice(page, ["maralindqvist", "maralindqvist"]);
    // Two logins of the same user still open two sessions. Both have to be ended, even though the
    // browser's cookie can belong to just one.
    expect(tokens).toHaveLength(2);
    expect(await askAs(page, tokens)).toEqual([200, 200, 200]);
    const leaving = place === "first" ? page : other;
    await logOut(leaving);
    // What was written there goes with it.
    await leaving
      .getByRole("alertdialog", { name: "Logout" })
      .getByRole("button", { name: "Logout" })
      .click();
    // Loading again shows that the logout holds for what is stored too, and not merely for the
    // state in the tab's memory.
    for (const each of [page, other]) {
      await expect(password(each)).toBeVisible();
      await each.reload();
      await expect(password(each)).toBeVisible();
    }
    expect(await askAs(page, tokens)).toEqual([401, 401, 401]);
    // Neither the name nor the unsent text may remain in the storage. The check polls, since the
    // emptying can end later than the change on screen.
    await expect.poll(() => readStorage(page)).not.toMatch(/Lindqvist|continued|VEVIRI|server:|former/);
  });
}

test("somebody else who signs in on a second tab signs out the first in sight, and deletes nothing", async ({
  page,
}) => {
  const tokens = noteTokens(page);
  const other = await signInTwice(page, ["maralindqvist", "tomasokafor"]);
  await expect(page.getByRole("alertdialog")).toContainText("Somebody else has signed in");
  await button(page, "OK").click();
  await expect(password(page)).toBeVisible();
  // The first session has ended, while the second goes on, and the cookie now belongs to it.
  await expect.poll(() => askAs(page, tokens)).toEqual([401, 200, 200]);

  // The parts are exchanged: the first user returns, finds the text from before, and this time the
  // other tab has to give way.
  await enter(page, "maralindqvist");
  await expect(composer(page)).toHaveValue("To be continued");
  await expect(composer(other)).toBeHidden();
});

test("a tab never goes on as somebody else, however long it takes to find out who has signed in", async ({
  page,
}) => {
  // Makes each decryption in this tab take 1.5 seconds longer, so that it learns late who has
  // signed in. The other tab is a page of its own and keeps its speed.
  await page.addInitScript(() => {
    const { decrypt } = SubtleCrypto.prototype;
    // Those that are stretched later are the app's.
    const { setTimeout } = window;
    // An ordinary function rather than an arrow, because the true method has to be called on the
    // same object.
    SubtleCrypto.prototype.decrypt = async function (...values) {
      await new Promise((resolve) => setTimeout(resolve, 1500));
      return decrypt.apply(this, values);
    };
  });
  const other = await signInTwice(page, ["maralindqvist", "tomasokafor"]);
  // The server has ended this session for the new one, and says so before the storage has answered. The screen may go at once.
  await composer(page)
    .press("Enter", { timeout: 2000 })
    .catch(() => {});
  await expect(page.getByRole("alertdialog")).toContainText("Somebody else has signed in");
  await button(page, "OK").click();
  // Longer than the storage takes.
  await page.waitForTimeout(2000);
  await expect(password(page)).toBeVisible();
  // The Enter above tried to send the first user's text. It must not turn up as a post in the
  // second user's tab.
  await expect(post(other, "To be continued")).toBeHidden();
});

test("a tab that asks to sign in goes on with the session that another one has begun", async ({ page }) => {
  const other = await page.context().newPage();
  await other.goto("/");
  await expect(password(other)).toBeVisible();
  await signIn(page);
  // Nothing was typed into this tab. It has taken up the session by itself.
  await expect(composer(other)).toBeVisible();
  await logOut(other);
  await expect(password(page)).toBeVisible();
});

test("a logout while another tab is starting has that one ask to sign in", async ({ page, server }) => {
  await signIn(page);
  // Keeps the French texts from arriving for six seconds. A tab that opens in French is therefore
  // still starting when the other one logs out.
  await server.controls.delayNext({ path: "*/fr-*.js", times: 2 }, 6000);
  const device = await TestClient.signIn(server.url, "maralindqvist", PASSWORD);
  await device.send("PUT", "/users/me/patch", { locale: "fr" });
  // The new tab takes its language from the storage, so the change has to be there before it
  // opens. The pattern allows for quotes that are escaped within a text.
  await expect.poll(() => readStorage(page)).toMatch(/locale[\\":]+fr/);
  const other = await page.context().newPage();
  await other.goto("/");
  await logOut(page);
  for (const each of [page, other]) {
    await expect(password(each)).toBeVisible();
  }
});

test("whoever signs out without a network is signed out on the server before anybody signs in", async ({
  page,
  context,
}) => {
  const tokens = noteTokens(page);
  await signIn(page);
  await expect(composer(page)).toBeVisible();
  await context.setOffline(true);
  await logOut(page);
  // Without a network the server can't be told of the logout, so the app offers to connect instead
  // of asking for a password.
  await expect(button(page, "Connect")).toBeVisible();
  await context.setOffline(false);
  await expect(password(page)).toBeVisible();
  // One token and the cookie, both refused: the logout made offline has reached the server by the
  // time the password is asked for.
  expect(await askAs(page, tokens)).toEqual([401, 401]);
});

test("whoever closes the page before a logout has emptied the storage is signed out nevertheless", async ({
  page,
}) => {
  await signIn(page);
  // The name must have been stored first, or its absence at the end would prove nothing.
  await expect.poll(() => readStorage(page)).toContain("Lindqvist");
  // From here on this page can't begin any access to its database, as if it had been closed before
  // the emptying. Loading again brings back the true method.
  await page.evaluate(() => {
    IDBDatabase.prototype.transaction = () => {
      throw new Error("Too late");
    };
  });
  await logOut(page);
  await page.reload();
  // Waits for whichever screen comes first. The next check allows a single millisecond, so a
  // composer that shows for a moment before the password is a failure too.
  await expect(password(page).or(composer(page))).toBeVisible();
  await expect(password(page)).toBeVisible({ timeout: 1 });
  await expect.poll(() => readStorage(page)).not.toMatch(/Lindqvist|VEVIRI|server:|former/);
});

test("each tab returns to its own place when it is loaded again, and only a new one to the last of all", async ({
  page,
  context,
}) => {
  await signIn(page);
  await openChannel(page, "Provisions");
  const other = await context.newPage();
  await other.goto("/");
  // A new tab has no place of its own yet and opens where somebody was last.
  await expect(title(other, "Provisions")).toBeVisible();
  await openChannel(other, "Boat Shed");
  await page.reload();
  // The other tab has been in Boat Shed since, which must not draw this one along.
  await expect(title(page, "Provisions")).toBeVisible();

  // The copy of the state is saved later than the place, and may not be at all.
  await page.evaluate(() => {
    IDBObjectStore.prototype.add = () => {
      throw new Error("Too late");
    };
  });
  // The place must be remembered although the copy of the state fails to be saved. The post that
  // follows shows that the channel also works after such a start.
  await openChannel(page, "Restoration");
  await page.reload();
  await expect(title(page, "Restoration")).toBeVisible();
  await composer(page).fill("All quiet");
  await button(page, "Send").click();
  await expect(post(page, "All quiet")).toBeVisible();
  await expect(title(page, "Restoration")).toBeVisible();
  // Restoration was the last channel visited in any tab, so a new one starts there, while the
  // second still returns to Boat Shed.
  const third = await context.newPage();
  await third.goto("/");
  await expect(title(third, "Restoration")).toBeVisible();
  await other.reload();
  await expect(title(other, "Boat Shed")).toBeVisible();
});

test("an open edit is asked about before a logout on another tab, and given back after somebody else has signed in", async ({
  page,
  context,
  server,
}) => {
  test.slow();
  await server.controls.postAs("maralindqvist", "provisions", "Paint on the hull");
  const other = await context.newPage();
  await other.goto("/");
  await expect(password(other)).toBeVisible();
  // Or a busy machine takes longer than the app waits for an answer.
  await other.evaluate(stretchTimers, 10);
  // The other person's login is under way but held back, so the first user can sign in and open an
  // edit before it takes effect.
  const release = await holdBack(other, /\/users\/login$/);
  await enter(other, "tomasokafor");
  await signIn(page, undefined, "/boathouse/channels/provisions");
  await choose(page, "Paint on the hull", "Edit");
  await page.getByRole("textbox", { name: "Edit the post..." }).fill("Fresh paint on the hull");

  const third = await context.newPage();
  await third.goto("/");
  // This tab has no edit of its own. The question can only come from what the first tab has open,
  // and cancelling must leave that edit alone.
  await logOut(third);
  const question = third.getByRole("alertdialog", { name: "Logout" });
  await question.getByRole("button", { name: "Cancel" }).click();

  release();
  await expect(page.getByRole("alertdialog")).toContainText("Somebody else has signed in");
  await button(page, "OK").click();
  // The same user returns and is offered the text of the edit that the change of user had
  // interrupted.
  await enter(page, "maralindqvist");
  await expect(page.getByRole("alertdialog", { name: "Editing Message" })).toContainText(
    "Fresh paint on the hull",
  );
  await button(page, "OK").click();
  await page.reload();
  await expect(composer(page)).toBeVisible();
  // The edit is given back once. After it has been acknowledged, loading again must not bring it
  // up anew.
  await expect(page.getByRole("alertdialog")).toBeHidden();
});

test("two tabs that write in the same channel never mix their texts", async ({ page, context }) => {
  await signIn(page);
  await expect(composer(page)).toBeVisible();
  const other = await context.newPage();
  await other.goto("/");
  await expect(composer(other)).toBeVisible();
  const texts = [
    [page, "The quick brown fox jumps over the lazy dog"],
    [other, "Sphinx of black quartz, judge my vow"],
  ] as const;
  // Whoever came to a text that the other tab has kept would go on with that.
  await Promise.all(texts.map(([each]) => each.evaluate(stretchTimers, 4)));
  // Both tabs begin with one letter at the same moment, so that each has a text of its own before
  // either could take over what the other has kept.
  await Promise.all(texts.map(([each, text]) => composer(each).press(text.charAt(0))));
  // At 200 ms a letter, the remaining 35 and 42 characters take at least 7 and 8.4 seconds. For
  // most of that time both tabs are writing, and saving may fall in between.
  await Promise.all(
    texts.map(([each, text]) => composer(each).pressSequentially(text.slice(1), { delay: 200 })),
  );
  // Until both have been kept.
  await page.waitForTimeout(5000);
  for (const [each, text] of texts) {
    await expect(composer(each)).toHaveValue(text);
  }
  const [[, first], [, second]] = texts;
  for (const [each] of texts) {
    await each.reload();
    // Either text may come back in either tab, but only whole: the anchors rule out a mixture or a
    // part.
    await expect(composer(each)).toHaveValue(new RegExp(`^(${first}|${second})$`));
  }
});
