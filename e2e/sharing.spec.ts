/*
 * Posts a form to the app's share address and follows the share until it is sent, closed or turned
 * down. `sendForm` builds and submits the form inside the page, and `share` also waits for the
 * share screen. Tests in which something else comes up first, such as the terms of service, call
 * `sendForm` alone. What a share leaves in the browser is read through `keptShares` and
 * `readStorage`, so the tests can tell a share that has ended from one that is merely out of
 * sight.
 */
import type { Page } from "@playwright/test";
import type { PostRecord } from "@/model/types/posts";
import { expect, holdBack, readStorage, signIn, test } from "./fixtures";

interface SharedFile {
  name: string;
  type: string;
  /**
   * In bytes. The file is filled with that many zeros, as no test looks at the content.
   */
  size: number;
}

/** Sends a form to the share address, as the system does for an app that was chosen for sharing. */
async function sendForm(page: Page, texts: Record<string, string>, files: SharedFile[] = []): Promise<void> {
  // `controller` is null until a service worker is in charge of the page. A form sent before that
  // would go straight to the network, past the worker.
  await page.waitForFunction(() => navigator.serviceWorker.controller);
  await Promise.all([
    page.waitForURL("**/"),
    page.evaluate(
      ([texts, files]) => {
        // Only plain data can cross from the test into the page, so the form and its files are
        // made here from names, types and sizes.
        const form = document.createElement("form");
        Object.assign(form, { method: "post", action: "/share", enctype: "multipart/form-data" });
        for (const [name, value] of Object.entries(texts)) {
          form.append(Object.assign(document.createElement("input"), { name, value }));
        }
        // The `files` of an input take nothing but a `FileList`, and a `DataTransfer` is the way
        // to fill one by script.
        const list = new DataTransfer();
        for (const { name, type, size } of files) {
          list.items.add(new File([new Uint8Array(size)], name, { type }));
        }
        const input = Object.assign(document.createElement("input"), { type: "file", name: "files" });
        input.multiple = true;
        // An empty one would be sent, too.
        input.disabled = files.length === 0;
        input.files = list.files;
        form.append(input);
        // A form that isn't connected to the document would not be submitted.
        document.body.append(form);
        form.submit();
      },
      [texts, files] as const,
    ),
  ]);
}

/**
 * Takes its parameters from `sendForm`, so the two can't drift apart. Files that are left out
 * arrive there as undefined and become the empty list.
 */
async function share(...[page, texts, files]: Parameters<typeof sendForm>): Promise<void> {
  await sendForm(page, texts, files);
  await expect(page.getByRole("heading", { name: "Share in Velmora" })).toBeVisible();
}

/**
 * `has` only looks for the cache, while `open` would create it and so spoil the answer.
 */
const keptShares = (page: Page) => page.evaluate(() => caches.has("velmora-shared"));

test("texts and files from another app become one post in the chosen team and channel", async ({
  page,
  server,
}) => {
  await signIn(page);
  await share(page, { title: "Tide table", url: "https://tides.test/today" }, [
    { name: "tides.csv", type: "text/csv", size: 300 },
    { name: "harbour.png", type: "image/png", size: 500 },
    { name: "notes.txt", type: "text/plain", size: 700 },
  ]);
  // Title and address stand on lines of their own, and the text that wasn't given leaves no empty
  // line between them.
  await expect(page.getByRole("textbox")).toHaveValue("Tide table\nhttps://tides.test/today");
  await expect(page.getByText("700 B - notes.txt")).toBeVisible();

  await page.getByRole("button", { name: /^Account/ }).click();
  await page.getByRole("button", { name: "Tidewatch" }).click();
  // A change of team brings a channel of that team with it, so Tidewatch shows General before any
  // channel has been picked.
  await expect(page.getByRole("button", { name: /^Channel General/ })).toBeVisible();
  await page.getByRole("button", { name: /^Account/ }).click();
  await page.getByRole("button", { name: "Boathouse" }).click();
  await page.getByRole("button", { name: /^Channel/ }).click();
  // No channel matches "provenance", so the title of the section goes as well. The shorter "prov"
  // then has to bring Provisions back.
  await page.getByRole("textbox", { name: "Search" }).fill("provenance");
  await expect(page.getByText("PUBLIC CHANNELS")).toBeHidden();
  await page.getByRole("textbox", { name: "Search" }).fill("prov");
  await page.getByRole("button", { name: "Provisions" }).click();
  await expect(page.getByRole("button", { name: /^Channel Provisions/ })).toBeVisible();

  // The answers get lost, so the user tries again, and at last with another text.
  const sending = { method: "POST", path: "/posts" } as const;
  await server.controls.halveNext({ ...sending, times: 2 });
  // Each round loses one answer and closes the message about it, leaving the text and files in
  // place for the next try.
  for (let tries = 1; tries <= 2; tries += 1) {
    await page.getByRole("button", { name: "Send" }).click();
    await page.getByRole("button", { name: "OK", exact: true }).click();
  }
  await page.getByRole("textbox").fill("Tide table for today");
  await page.getByRole("button", { name: "Send" }).click();
  await expect(page.getByRole("heading", { name: "Share in Velmora" })).toBeHidden();
  const sent = await server.controls.requests(sending);
  const ids = sent.map(({ body }) => (body as PostRecord).pending_post_id);
  // The same post keeps its pending id when it is tried again, while the changed text makes it a
  // new post with a new id.
  expect(ids[1]).toBe(ids[0]);
  expect(ids[2]).not.toBe(ids[0]);
  const uploads = await server.controls.requests({ method: "POST", path: "/files" });
  // Three files and three tries make three uploads, not nine: what the first try uploaded is used
  // again by the later ones.
  expect(uploads).toHaveLength(3);
  // The screen may close before the kept data is cleared, hence the polling.
  await expect.poll(() => keptShares(page)).toBe(false);
  await expect.poll(() => readStorage(page)).not.toContain("notes.txt");
});

test("what is shared next takes the place of what was shared before", async ({ page }) => {
  await signIn(page);
  await share(page, {}, [
    { name: "notes.txt", type: "text/plain", size: 700 },
    { name: "tides.csv", type: "text/csv", size: 300 },
  ]);
  await expect(page.getByText("300 B - tides.csv")).toBeVisible();
  // Leaves the app without pressing Close, so nothing has ended the first share when the second
  // arrives.
  await page.goto("about:blank");
  await page.goto("/");
  await share(page, { text: "Hello" });
  await expect(page.getByRole("textbox")).toHaveValue("Hello");
  await expect(page.getByText("tides.csv")).toBeHidden();
});

test("the title of the channels stays in sight while they scroll", async ({ page }) => {
  // Low enough that the list of channels has to scroll.
  await page.setViewportSize({ width: 390, height: 400 });
  await signIn(page);
  await share(page, { text: "Hello" });
  await page.getByRole("button", { name: /^Channel/ }).click();
  const first = page.getByRole("button", { name: "Boat Shed" });
  // The wheel turns whatever lies under the pointer, so the pointer has to be over the list first.
  await first.hover();
  await page.mouse.wheel(0, 100);
  // Proves that the list has really moved. Without it, the title would be in view in any case.
  await expect(first).not.toBeInViewport();
  await expect(page.getByRole("heading", { name: "PUBLIC CHANNELS" })).toBeInViewport();
});

test("whoever goes back while a team loads keeps the place that was chosen before", async ({ page }) => {
  await signIn(page);
  await share(page, { text: "Hello" });
  // The name holds the chosen team, so seeing this button again means that Boathouse is still
  // chosen.
  const team = page.getByRole("button", { name: /^Account Boathouse/ });
  await team.click();
  const channels = /\/users\/me\/teams\/\w+\/channels$/;
  const answer = await holdBack(page, channels);
  await page.getByRole("button", { name: "Tidewatch" }).click();
  await page.getByRole("button", { name: "Back" }).click();
  await expect(team).toBeVisible();
  // Has to listen before the answer is let go, or the response could pass unnoticed and the wait
  // would time out.
  const loaded = page.waitForResponse(channels);
  answer();
  await loaded;
  await page.getByRole("button", { name: /^Channel/ }).click();
  // Provisions is a channel of Boathouse, so the late answer for Tidewatch hasn't replaced the
  // list.
  await expect(page.getByRole("button", { name: "Provisions" })).toBeVisible();
  await page.getByRole("button", { name: "Back" }).click();
  await expect(team).toBeVisible();
});

test("a list that can't be drawn ends the share, and nothing else", async ({ page }) => {
  await signIn(page);
  await share(page, { text: "Hello" });
  await page.evaluate(() => {
    const { toUpperCase } = String.prototype;
    // The original method is kept behind `mend` in the page, because a function can't be handed
    // back to the test and the repair happens in a later `evaluate`.
    Object.assign(window, { mend: () => Object.assign(String.prototype, { toUpperCase }) });
    String.prototype.toUpperCase = () => {
      throw new Error("Out of capitals");
    };
  });
  await page.getByRole("button", { name: /^Channel/ }).click();
  const alert = page.getByRole("alertdialog", { name: "Extension Error" });
  await expect(alert).toBeVisible();
  // Repaired before Close is pressed, so that whatever the app draws next can't fail for the same
  // reason.
  await page.evaluate(() => Reflect.get(window, "mend")());
  await alert.getByRole("button", { name: "Close" }).click();
  await expect(page.getByRole("textbox", { name: /^Write to/ })).toBeVisible();
  await expect.poll(() => keptShares(page)).toBe(false);
});

test("what can't be shared says why, and is forgotten when it is given up", async ({ page, server }) => {
  await server.controls.setConfig({ MaxFileSize: "2097152" });
  await signIn(page);
  // Each file has 1,228,800 bytes and fits under the limit of 2,097,152, but together they have
  // 2,457,600. It is the sum that gets refused.
  const half = { type: "application/pdf", size: 1200 * 1024 };
  await share(page, {}, [
    { name: "one.pdf", ...half },
    { name: "two.pdf", ...half },
  ]);
  await expect(page.getByText("File attachments shared in Velmora must be less than 2 MB.")).toBeVisible();
  await expect(page.getByRole("button", { name: "Send" })).toHaveCount(0);
  await page.getByRole("button", { name: "Close" }).click();
  await expect(page.getByRole("textbox", { name: /^Write to/ })).toBeVisible();
  await expect.poll(() => keptShares(page)).toBe(false);
});

test("whoever is signed out learns that they have to sign in", async ({ page }) => {
  // Opens the app without signing in, since `sendForm` needs a page that a service worker
  // controls.
  await page.goto("/");
  await share(page, { text: "Hello" });
  await expect(page.getByText("Please first login using the app", { exact: false })).toBeVisible();
  await page.getByRole("button", { name: "Close" }).click();
  await expect(page.getByRole("textbox", { name: "Password" })).toBeVisible();
});

test("a share outlives a reload, and ends for good with a press on Close or with the session", async ({
  page,
  server,
}) => {
  await signIn(page);
  await share(page, { text: "Hello" }, [{ name: "tides.csv", type: "text/csv", size: 300 }]);
  await page.reload();
  await expect(page.getByRole("textbox")).toHaveValue("Hello");
  // Keeps the upload hanging, so that Close is pressed in the middle of sending.
  const upload = await holdBack(page, "**/files");
  await page.getByRole("button", { name: "Send" }).click();
  await page.getByRole("button", { name: "Close" }).click();
  upload();
  await expect(page.getByRole("textbox", { name: /^Write to/ })).toBeVisible();
  await expect.poll(() => keptShares(page)).toBe(false);
  // Asks for a kept share by its address after it has been closed. The app has to open as usual.
  await page.goto("/?share=kept");
  await expect(page.getByRole("textbox", { name: /^Write to/ })).toBeVisible();

  // No app is open that could hear of the end first.
  await page.goto("/notices.txt");
  await server.controls.expireSessions();
  await sendForm(page, { text: "Hello again" });
  await expect(page.getByText("Please first login using the app", { exact: false })).toBeVisible();
  // Also covers the share that was closed: its upload was let go afterwards, and no post may have
  // followed.
  expect(await server.controls.requests({ method: "POST", path: "/posts" })).toEqual([]);
});

test("a share that is too large for the browser's storage says so, in place of an error of the browser", async ({
  page,
  server,
}) => {
  await signIn(page);
  const devtools = await page.context().newCDPSession(page);
  // Without a size, the override is lifted and the browser's own limit holds again.
  const keep = (quotaSize?: number) =>
    devtools.send("Storage.overrideQuotaForOrigin", { origin: server.url, quotaSize });
  // Set after the sign-in, which needs storage of its own. The file is nearly five thousand times
  // as large as the 1024 bytes allowed here.
  await keep(1024);
  await share(page, {}, [{ name: "tides.csv", type: "text/csv", size: 5_000_000 }]);
  await expect(page.getByText("There was an error reading the file to be shared.")).toBeVisible();
  await keep();
});

test("a share whose window is closed leaves no file, but one that is still open keeps its own", async ({
  page,
  context,
}) => {
  await signIn(page);
  // Pages of one context share session and storage, so one of them can clear away what the other
  // still needs.
  const sharing = await context.newPage();
  await sharing.goto("/");
  // An app that starts puts away what older shares have left.
  await expect(sharing.getByRole("textbox", { name: /^Write to/ })).toBeVisible();
  await share(sharing, { text: "Hello" }, [{ name: "tides.csv", type: "text/csv", size: 300 }]);
  await expect(sharing.getByText("300 B - tides.csv")).toBeVisible();
  const start = async () => {
    await page.reload();
    await expect(page.getByRole("textbox", { name: /^Write to/ })).toBeVisible();
    // That nothing is cleared can't be waited for, so the app gets a second in which it could go
    // wrong.
    await page.waitForTimeout(1000);
  };
  await start();
  expect(await keptShares(page)).toBe(true);
  await sharing.close();
  await start();
  await expect.poll(() => keptShares(page)).toBe(false);
  await expect.poll(() => readStorage(page)).not.toContain("tides.csv");
});

test("a share waits until its user has agreed to new terms of service", async ({ page, server }) => {
  await signIn(page);
  // The app hears nothing of them until it starts again.
  await server.controls.refuseSockets();
  // Comes after the refusal, or the app could connect again at once and hear of the new terms.
  await server.controls.dropSockets();
  await server.controls.setConfig({ EnableCustomTermsOfService: "true" });
  // `share` would wait for the heading of the share screen, but the terms have to be agreed to
  // first.
  await sendForm(page, { text: "Hello" });
  const agree = page.getByRole("button", { name: "I Agree" });
  await expect(agree).toBeEnabled();
  expect(await server.controls.requests({ method: "POST", path: "/posts" })).toEqual([]);
  await agree.click();
  await page.getByRole("button", { name: "Send" }).click();
  await expect(page.getByRole("heading", { name: "Share in Velmora" })).toBeHidden();
  expect(await server.controls.requests({ method: "POST", path: "/posts" })).toHaveLength(1);
  await expect(agree).toBeHidden();
});
