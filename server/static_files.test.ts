/*
 * Checks over real requests which status, caching and type the server gives for app routes, built
 * files, emoji pictures and demo pages. One server on a free port serves a temporary web root to
 * all the cases, which only read from it.
 */
import { mkdir, mkdtemp, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, beforeAll, expect, test } from "vitest";
import { type RunningServer, startServer } from "./start";

const SCRIPT = "/_expo/static/js/web/index-7bce34e7487cb7a3f0c0b87263ddaaf9.js";

let server: RunningServer;
let folder: string;

beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), "web-"));
  await mkdir(join(folder, "dist/_expo/static/js/web"), { recursive: true });
  await writeFile(join(folder, "dist/index.html"), "<title>The app</title>");
  await writeFile(join(folder, "dist", SCRIPT), "start();");
  // Lies beside the web root, not in it. The case with "%2e%2e%2f" aims here: its encoded slash
  // keeps fetch from resolving the dots, so they reach the server.
  await writeFile(join(folder, "secret.txt"), "secret");
  server = await startServer({ port: 0, webRoot: join(folder, "dist") });
});

afterAll(async () => {
  await server.close();
  await rm(folder, { recursive: true });
});

// Each row holds path, status, part of Cache-Control and part of Content-Type.
test.each([
  ["/", 200, "no-cache", "text/html"],
  ["/tidewatch/channels/general", 200, "no-cache", "text/html"],
  [SCRIPT, 200, "immutable", "text/javascript"],
  ["/missing-7bce34e7487cb7a3f0c0b87263ddaaf9.js", 404, "", "application/json"],
  ["/static/emoji/1f600.png", 200, "immutable", "image/png"],
  ["/static/emoji/nothing.png", 404, "", "application/json"],
  ["/demo/boatshed.png", 200, "no-cache", "image/png"],
  ["/demo/pier", 200, "no-cache", "image/png"],
  ["/%2e%2e%2fsecret.txt", 404, "", "application/json"],
  ["/%ff", 400, "", "application/json"],
])("%s answers %i", async (path, status, caching, type) => {
  const answer = await fetch(server.url + path);
  expect(answer.status).toBe(status);
  expect(answer.headers.get("Cache-Control") ?? "").toContain(caching);
  expect(answer.headers.get("Content-Type")).toContain(type);
});
