/*
 * Checks the test controls over HTTP and live sockets, against one server that all tests here
 * share. A control disturbs or changes the server, and a signed-in client then sees the effect.
 * Before each test a reset brings back the seed, so what one test leaves behind doesn't reach the
 * next.
 */
import { afterAll, beforeEach, expect, test } from "vitest";
import { createControlClient } from "./control_client";
import { DEMO_PASSWORD } from "./seed/demo";
import { startServer } from "./start";
import { TestClient } from "./test_client";

/**
 * Port 0 lets the system choose a free port, so the address is taken from server.url.
 */
const server = await startServer({ port: 0, controls: true });
const controls = createControlClient(server.url);
let mara: TestClient;

beforeEach(async () => {
  await controls.reset();
  // Signing in has to follow the reset, which closes all sessions.
  mara = await TestClient.signIn(server.url, "maralindqvist", DEMO_PASSWORD);
});

afterAll(() => server.close());

test("only the next matching requests are disturbed, each in its way", async () => {
  await controls.failNext(
    { method: "GET", path: "/users/*/teams", times: 2 },
    { status: 503, id: "out.to.lunch" },
  );
  // Doesn't match the pattern, so both ordered failures are still left for the loop.
  await mara.get("/users/me/preferences");
  for (const expected of [503, 503, 200]) {
    expect((await mara.send("GET", "/users/me/teams")).status).toBe(expected);
  }

  await controls.garbleNext({ path: "/users/me" });
  await expect(mara.get("/users/me")).rejects.toThrow(SyntaxError);
  await controls.cutNext({ path: "/users/me" });
  await expect(mara.get("/users/me")).rejects.toThrow("fetch failed");

  await controls.delayNext({ path: "/users/me" }, 150);
  const start = performance.now();
  await mara.get("/users/me");
  expect(performance.now() - start).toBeGreaterThan(140);

  // Requests are noted before their faults happen, so the garbled, the cut and the delayed one all
  // count. The pattern covers the whole path, which leaves out /users/me/teams.
  const asked = await controls.requests({ path: "/users/me" });
  expect(asked.map(({ method }) => method)).toEqual(["GET", "GET", "GET"]);
});

test("sockets can be refused, dropped and spoken through", async () => {
  await mara.connect();
  await controls.pushEvent({ event: "plugin_statuses_changed", data: { plugin_statuses: [] } }, [
    "tomasokafor",
  ]);
  // Sent second as a marker: once it is heard, the first event would have arrived too if it had
  // gone to this client.
  await controls.pushEvent({ event: "config_changed", data: { config: {} } }, ["maralindqvist"]);
  await mara.hear("config_changed");
  expect(mara.events).toEqual([]);

  await controls.refuseSockets();
  await controls.dropSockets();
  await expect(mara.connect()).rejects.toThrow("503");
  await controls.refuseSockets(false);
  await mara.connect();
});

test("a reset forgets sessions, posts, faults and settings", async () => {
  await controls.setConfig({ SiteName: "Elsewhere" });
  await controls.setVersion("4.0.0");
  await controls.failNext({ path: "/system/ping" });
  const { channel_id, id } = await controls.postAs("tomasokafor", "engineering", "Is this thing on?");
  await controls.reset();

  expect((await mara.send("GET", "/users/me")).status).toBe(401);
  const again = await TestClient.signIn(server.url, "maralindqvist", DEMO_PASSWORD);
  expect((await again.send("GET", `/posts/${id}`)).status).toBe(404);
  // Looks the channel up by its id from before the reset, so the seed has to give it the same id
  // again.
  expect(await again.get(`/channels/${channel_id}`)).toMatchObject({ name: "engineering" });
  expect((await again.send("GET", "/system/ping")).headers.get("X-Version-Id")).toBe("5.18.0");
  expect(await again.get("/config/client")).toMatchObject({ SiteName: "Velmora Demo" });
});
