/*
 * Runs browser modules of the platform layer in a real page without the app around them. A Vite
 * server, shared by the tests of a worker, serves the sources and a few fixed answers, and the
 * page fixture opens an empty document from it. Tests then import modules inside that page through
 * a helper and often reload it, to see what the browser's storage has kept. Playwright gives each
 * test a fresh browser context, so nothing stored passes from one test to another.
 */
import { test as base, expect, type Page } from "@playwright/test";
import { createViteServer } from "vitest/node";
import { addOwner } from "./fixtures";

/**
 * The browser's side of the platform layer, each module loaded as it stands into an empty page. The server
 * beside it answers what the transfers need.
 */
type Answer = { status?: number; type?: string; body?: string; cutAfter?: number };

/**
 * The page defines __DEV__ as a global before any module is imported. The torn picture promises
 * 100 bytes and sends 10, so the browser can tell that the rest is missing.
 */
const ANSWERS: Record<string, Answer> = {
  "/page": { type: "text/html", body: "<!doctype html><script>__DEV__ = false</script>" },
  "/picture": { type: "image/png", body: "whole picture" },
  "/missing": { status: 404, type: "image/png", body: "" },
  "/torn": { type: "image/png", body: "half a pic", cutAfter: 100 },
};

const test = base.extend<object, { origin: string }>({
  origin: [
    // biome-ignore lint/correctness/noEmptyPattern: fixtures must destructure their first argument
    async ({}, use) => {
      // Port 0 takes any free port, so workers don't get in each other's way. With .web.ts first
      // among the endings, an import without an ending finds the browser's variant before the
      // general one. Watching and hot reloading are off, so no page is reloaded in the middle of a
      // test.
      const server = await createViteServer({
        configFile: false,
        logLevel: "error",
        server: { port: 0, hmr: false, ws: false, watch: null },
        resolve: { extensions: [".web.ts", ".ts", ".js", ".json"] },
        optimizeDeps: { noDiscovery: true },
        plugins: [
          {
            name: "answers",
            configureServer({ middlewares }) {
              // Handlers added directly in configureServer come before Vite's own, so these
              // addresses are answered here and all else, such as the sources, goes on to Vite.
              middlewares.use((request, response, next) => {
                if (request.url === "/upload") {
                  const chunks: Buffer[] = [];
                  // The body is sent back byte for byte, so that a test can read how the upload
                  // was encoded.
                  request.on("data", (chunk) => chunks.push(chunk));
                  request.on("end", () => response.end(Buffer.concat(chunks)));
                  return;
                }
                const answer = ANSWERS[request.url ?? ""];
                if (!answer) {
                  return next();
                }
                const { status = 200, type = "", body = "", cutAfter } = answer;
                response.writeHead(status, {
                  "content-type": type,
                  "content-length": cutAfter ?? Buffer.byteLength(body),
                });
                response.write(body);
                if (cutAfter) {
                  // The short wait lets the bytes already written leave before the connection is
                  // broken.
                  setTimeout(() => response.destroy(), 50);
                } else {
                  response.end();
                }
              });
            },
          },
        ],
      });
      await server.listen();
      const address = server.httpServer?.address();
      // The port is known only once the server listens. The fixture rests here until the worker is
      // done, and then the server is closed.
      await use(`http://localhost:${typeof address === "object" ? address?.port : ""}`);
      await server.close();
    },
    { scope: "worker" },
  ],
  // Tests get a page that already has the server's origin, which the absolute import paths and the
  // storage depend on.
  page: async ({ page, origin }, use) => {
    await page.goto(`${origin}/page`);
    await use(page);
  },
});

/** Calls functions of the layer in the page, one after another, and gives the last answer or failure. */
function call(
  page: Page,
  ...calls: [module: string, name: string, ...values: unknown[]][]
): Promise<unknown> {
  // The function runs in the browser, so modules, names and values are passed in as plain data and
  // nothing from the test's scope can be used in it.
  return page.evaluate(async (steps) => {
    let answer: unknown;
    for (const [module, name, ...values] of steps) {
      const functions = await import(/* @vite-ignore */ `/src/platform/${module}.web.ts`);
      try {
        const given = await functions[name](...values);
        // Some functions give an object whose result is a promise, others give the answer itself.
        // Both end up as a plain value.
        answer = await (given?.result ?? given);
      } catch (error) {
        // A failure becomes text, such as "failed: Too late", and the remaining calls still run.
        // An import that fails lies outside the try and fails the test instead.
        answer = `failed: ${error instanceof Error ? error.message : error}`;
      }
    }
    return answer;
  }, calls);
}

test("credentials outlive a reload and are not readable in the store", async ({ page, origin }) => {
  const credentials = { username: "device, user", password: "secret token" };
  await call(page, ["storage/credential_store", "setInternetCredentials", origin, credentials]);
  await page.reload();
  expect(await call(page, ["storage/credential_store", "getInternetCredentials", origin])).toEqual(
    credentials,
  );
  const stored = await page.evaluate(async () => {
    const { inTransaction, settle } = await import(`/src/platform/${"storage/indexed_db"}.web.ts`);
    const values = await inTransaction("secrets", "readonly", (store: IDBObjectStore) =>
      settle(store.getAll()),
    );
    // The key has no data, and decoding undefined gives an empty text, so it adds nothing to what
    // is searched.
    const texts = values.map((value: { data?: ArrayBuffer }) => new TextDecoder().decode(value.data));
    // A CryptoKey can be stored in IndexedDB as it is. If it isn't extractable, scripts can use it
    // but not read its bytes.
    const key = values.find((value: unknown) => value instanceof CryptoKey);
    return { isKeyLocked: key.extractable === false, text: texts.join() };
  });
  expect(stored.isKeyLocked).toBe(true);
  // The word is part of the password, so it would show up here if the password were stored in
  // plain text.
  expect(stored.text).not.toContain("secret");
  await call(page, ["storage/credential_store", "removeInternetCredentials", origin]);
  expect(await call(page, ["storage/credential_store", "getInternetCredentials", origin])).toBeUndefined();
});

/** What may happen to the notes between their first writing and the next start, and how the browser shows it. */
const MISHAPS: Record<string, () => () => void> = {
  "the browser is killed before its local storage is on disk": () => {
    // The copy holds the entries as they are now. Putting it back at the end loses whatever local
    // storage took in since, so the later notes must come from elsewhere.
    const onDisk = { ...localStorage };
    return () => {
      localStorage.clear();
      Object.assign(localStorage, onDisk);
    };
  },
  "the page is closed before the database has them": () => {
    // The change is made on the prototype, so it also strikes a database that is already open. The
    // reload brings the original back, which is why there is nothing to undo.
    IDBDatabase.prototype.transaction = () => {
      throw new Error("Too late");
    };
    return () => {};
  },
  "the local storage is full": () => {
    Storage.prototype.setItem = () => {
      throw new DOMException("", "QuotaExceededError");
    };
    return () => {};
  },
};
for (const [mishap, begin] of Object.entries(MISHAPS)) {
  test(`notes are as they were written last although ${mishap}`, async ({ page }) => {
    const read = () =>
      page.evaluate(async () => {
        const { notes } = await import(`/src/platform/${"storage/note_store"}.web.ts`);
        return Object.fromEntries(await notes.read());
      });
    await page.evaluate(async (begin) => {
      // As an earlier version of the app has left it.
      localStorage.setItem("note/old", "stays");
      const { notes } = await import(`/src/platform/${"storage/note_store"}.web.ts`);
      await notes.read();
      await notes.write("draft", "Hel");
      await notes.write("sent", "Ahoy");
      // This leaves time for work that goes on after write has returned, so that the first notes
      // are stored before the mishap begins.
      await new Promise((resolve) => setTimeout(resolve, 100));
      // The text of the function is turned back into a function and called, which starts the
      // mishap and gives its end.
      const end = new Function(`return (${begin})()`)();
      await notes.write("draft", "Hello");
      // Writing undefined takes a note away, so "sent" is missing from what is expected, and its
      // old text must not come back from either store.
      await notes.write("sent", undefined);
      await new Promise((resolve) => setTimeout(resolve, 100));
      end();
    }, String(begin));
    const expected = { old: "stays", draft: "Hello" };
    await page.reload();
    expect(await read()).toEqual(expected);
    // The second reload shows that the first start, with stores that may disagree, left them in a
    // state that still gives the same notes.
    await page.reload();
    expect(await read()).toEqual(expected);
  });
}

test.describe("a download", () => {
  const toPath = "/cache/Images/1.png";
  const read = ["files/file_system", "readText", toPath] as [string, string, string];

  test("is there once it is whole, after a reload too", async ({ page }) => {
    await call(page, ["network/transfer", "download", { url: "/picture", toPath }]);
    await page.reload();
    expect(await call(page, read)).toBe("whole picture");
    // Removing the folder takes the file in it along, and reading a file that isn't there gives
    // undefined rather than a failure.
    expect(await call(page, ["files/file_system", "remove", "/cache/Images"], read)).toBeUndefined();
  });

  // The first address answers properly but with 404, the second breaks off after its headers
  // promised more. Neither may leave a file behind, not even a partial one.
  for (const url of ["/missing", "/torn"]) {
    test(`of ${url} fails and leaves no file`, async ({ page }) => {
      expect(await call(page, ["network/transfer", "download", { url, toPath }])).toMatch(/^failed: /);
      expect(await call(page, read)).toBeUndefined();
    });
  }
});

test("an upload names the file as the person does", async ({ page }) => {
  const path = "/cache/Picked/1/a.txt";
  const file = { name: "files", path, fileName: "Übersicht 1.txt", type: "text/plain" };
  const request = { url: "/upload", parts: [{ name: "channel_id", value: "c1" }, file] };
  const answer = await call(
    page,
    ["files/file_system", "writeText", path, "content"],
    ["network/transfer", "upload", request],
  );
  // The name is percent-encoded as UTF-8, where Ü is the two bytes C3 9C and the space is 20. The
  // s flag lets the pattern run across the lines of the multipart body.
  expect(answer).toMatchObject({
    status: 200,
    body: expect.stringMatching(
      /name="channel_id"\s+c1.*filename\*="utf-8''%C3%9Cbersicht%201.txt".*\s+content\s/s,
    ),
  });
});

test("a picked file outlives a reload, and one too large is not kept", async ({ page }) => {
  const pick = async (maxFileSize: number) => {
    // The wait begins before the picker is called, or the event could be missed. The answer isn't
    // awaited yet, because it only comes once a file has been chosen.
    const chooser = page.waitForEvent("filechooser");
    const answer = call(page, ["files/pickers", "pickDocument", "*/*", maxFileSize]);
    await (await chooser).setFiles({
      name: "my notes.txt",
      mimeType: "text/plain",
      buffer: Buffer.from("notes"),
    });
    return answer as Promise<{ uri: string }>;
  };
  // The file has 5 bytes, so a limit of 5 just admits it and a limit of 4 doesn't. The refused one
  // still gets a uri, but nothing can be read there.
  const small = await pick(5);
  const large = await pick(4);
  expect(small).toMatchObject({ fileName: "my notes.txt", fileSize: 5, type: "text/plain" });
  await page.reload();
  expect(await call(page, ["files/file_system", "readText", small.uri])).toBe("notes");
  expect(await call(page, ["files/file_system", "readText", large.uri])).toBeUndefined();
});

test("the loss of the network is noticed, and its return", async ({ page, context }) => {
  const reports: boolean[] = [];
  await page.exposeFunction("report", (isConnected: boolean) => reports.push(isConnected));
  await page.evaluate(async () => {
    const { addConnectivityListener } = await import(`/src/platform/${"network/connectivity"}.web.ts`);
    addConnectivityListener(Reflect.get(window, "report"));
  });
  expect(await call(page, ["network/connectivity", "isConnected"])).toBe(true);
  await context.setOffline(true);
  await call(page, ["network/connectivity", "reportNoAnswer"]);
  // The whole list is compared, so a report made twice, or one for the state at the beginning,
  // would fail the test.
  await expect.poll(() => reports).toEqual([false]);
  await context.setOffline(false);
  await expect.poll(() => reports).toEqual([false, true]);
});

test("the owner of the device is asked each time and can refuse", async ({ page }) => {
  const owner = await addOwner(page);
  const question = { reason: "Secured by Corvane", fallbackToPasscode: true, suppressEnterPassword: true };
  const authenticate = () => call(page, ["device/device_security", "authenticate", question]);
  expect(await call(page, ["device/device_security", "isDeviceSecure"])).toBe(true);
  // A second success right after the first needs the owner again. Once the owner refuses, the
  // earlier answers must not count.
  expect(await authenticate()).toBeUndefined();
  expect(await authenticate()).toBeUndefined();
  await owner.accept(false);
  expect(await authenticate()).toMatch(/^failed: /);
});
