/*
 * Checks the file routes of a running server over HTTP: upload, download, the headers that decide
 * whether a browser shows a file, byte ranges, the size limit and broken downloads. The tests
 * share one server, which is reset before each of them, while `upload` and `load` work with the
 * client and the channel made in `beforeEach`. The control client changes the server's behaviour
 * from outside, such as lowering the limit or cutting an answer short.
 */
import { afterAll, beforeEach, expect, test } from "vitest";
import type { FileInfoRecord } from "@/model/types/files";
import { createControlClient } from "./control_client";
import { DEMO_PASSWORD } from "./seed/demo";
import { loadFile } from "./seed/seed_files";
import { startServer } from "./start";
import { TestClient } from "./test_client";

/**
 * Port 0 lets the system choose a free port, so the address is known only from `server.url`.
 */
const server = await startServer({ port: 0, controls: true });
const controls = createControlClient(server.url);
let mara: TestClient;
let channelId: string;

beforeEach(async () => {
  // Comes first, as the session and the channel are made on the fresh state. It also has to undo
  // the limit of 1000 bytes that one test sets, or the 4000 bytes of the next would be refused.
  await controls.reset();
  mara = await TestClient.signIn(server.url, "maralindqvist", DEMO_PASSWORD);
  channelId = (await mara.createChannel("papers", "P")).id;
});

afterAll(() => server.close());

async function upload(content: BlobPart, name: string, type: string) {
  const form = new FormData();
  form.append("channel_id", channelId);
  form.append("client_ids", "c1");
  // The name is sent percent-encoded, and the first test expects it back decoded.
  form.append("files", new File([content], encodeURIComponent(name), { type }));
  const { status, body } = await mara.send<{ file_infos: [FileInfoRecord]; client_ids: string[] }>(
    "POST",
    "/files",
    form,
  );
  return { status, ...body };
}

const load = (path: string, headers = {}, { token } = mara) =>
  fetch(`${server.url}/api/v4/files/${path}`, { headers: { Authorization: `Bearer ${token}`, ...headers } });

test("a file keeps its name and its bytes, and only members get it", async () => {
  const { status, client_ids, file_infos } = await upload("<b>tide</b>", "Ü 'b' (1).html", "text/html");
  const [info] = file_infos;
  expect({ status, client_ids }).toEqual({ status: 201, client_ids: ["c1"] });
  expect(info).toMatchObject({
    name: "Ü 'b' (1).html",
    extension: "html",
    size: 11,
    has_preview_image: false,
  });
  const post = await mara.say(channelId, "", { file_ids: [info.id] });
  expect(post.metadata?.files).toEqual([{ ...info, post_id: post.id }]);

  const whole = await load(info.id);
  expect(await whole.text()).toBe("<b>tide</b>");
  // `encodeURIComponent` leaves quotes and round brackets alone; `%27`, `%28` and `%29` come from
  // the extra replacement in `encodeName`.
  expect(whole.headers.get("Content-Disposition")).toContain("UTF-8''%C3%9C%20%27b%27%20%281%29.html");
  const hana = await TestClient.signIn(server.url, "hanakubik", DEMO_PASSWORD);
  expect((await load(info.id, {}, hana)).status).toBe(403);
  expect((await load(`${info.id}/preview`)).status).toBe(404);
});

test("a browser shows files only where nothing in them can run", async () => {
  const page = "<script src=/evil></script>";
  const picture = loadFile("tide_curve.png").content;
  // Content, name, claimed type, type sent, shown inline, sandboxed. The ending of the name does
  // not decide, and in the last case the bytes of a PNG win over the claimed text type.
  const cases: [BlobPart, string, string, string, boolean, boolean][] = [
    [page, "page.html", "text/html", "text/html; charset=utf-8", false, true],
    // Called a PDF, and nothing else.
    [page, "page.pdf", "text/html", "text/html; charset=utf-8", false, true],
    [page, "plan.pdf", "application/pdf", "application/pdf", true, false],
    ["<svg/>", "drawing.svg", "image/svg+xml", "image/svg+xml", false, true],
    ["a", "note.txt", "text/plain", "text/plain; charset=utf-8", true, true],
    [new Uint8Array(picture), "picture.txt", "text/plain", "image/png", true, true],
  ];
  for (const [content, name, type, sentType, isShown, isSandboxed] of cases) {
    const { file_infos } = await upload(content, name, type);
    const { headers } = await load(file_infos[0].id);
    expect([name, headers.get("Content-Type")]).toEqual([name, sentType]);
    expect([name, headers.get("Content-Disposition")?.startsWith("inline;")]).toEqual([name, isShown]);
    expect([name, headers.get("Content-Security-Policy")?.includes("sandbox")]).toEqual([name, isSandboxed]);
  }
});

// The file has 4 bytes. `bytes=-1` counts from the end: 4 - 1 = 3, which leaves "e". `0-99` is cut
// to the end of the file, and `4-` starts just behind the last byte, so it gets 416. Two ranges do
// not match the pattern, and the whole file comes with 200.
test.each([
  ["bytes=1-3", 206, "ide", "bytes 1-3/4"],
  ["bytes=2-", 206, "de", "bytes 2-3/4"],
  ["bytes=-1", 206, "e", "bytes 3-3/4"],
  ["bytes=0-99", 206, "tide", "bytes 0-3/4"],
  ["bytes=4-", 416, "", "bytes */4"],
  ["bytes=0-0,2-3", 200, "tide", null],
])("a player that asks for %s gets %i", async (Range, status, text, place) => {
  const [info] = (await upload("tide", "film.webm", "video/webm")).file_infos;
  const part = await load(info.id, { Range });
  expect([part.status, await part.text(), part.headers.get("Content-Range")]).toEqual([status, text, place]);
});

test("what is too large is refused, and the server goes on", async () => {
  await controls.setConfig({ MaxFileSize: "1000" });
  const { status } = await upload("a".repeat(1001), "long.txt", "text/plain");
  expect(status).toBe(413);
  const answer = await fetch(`${server.url}/anything`, { method: "POST", body: "a".repeat(1_000_000) });
  expect([answer.status, await answer.json()]).toMatchObject([413, { status_code: 413 }]);
  // Exactly 1000 bytes still pass: the limit itself is allowed.
  expect((await upload("a".repeat(1000), "short.txt", "text/plain")).status).toBe(201);
});

test("a download can break off, and the next one is whole", async () => {
  const [info] = (await upload("tide".repeat(1000), "long.txt", "text/plain")).file_infos;
  await controls.halveNext({ path: `/files/${info.id}` });
  await expect(load(info.id).then((answer) => answer.text())).rejects.toThrow();
  expect(await (await load(info.id)).text()).toHaveLength(4000);
});
