/*
 * Checks how changes to a person's profile, status and picture reach others, and who is found in
 * which list. The tests share one running server, which is reset before each of them. One client
 * makes the changes and a second, connected one hears the events, so the tests compare the answer
 * to the writer with what others are told.
 */
import { afterAll, beforeEach, expect, test } from "vitest";
import type { UserRecord } from "@/model/types/users";
import { createControlClient } from "./control_client";
import { DEMO_PASSWORD } from "./seed/demo";
import { loadFile } from "./seed/seed_files";
import { startServer } from "./start";
import { TestClient } from "./test_client";

/**
 * Port 0 lets the system pick a free port, so the clients take their address from `server.url`.
 */
const server = await startServer({ port: 0, controls: true });
const controls = createControlClient(server.url);
let mara: TestClient;
let hana: TestClient;

beforeEach(async () => {
  // The reset comes before the sign-ins, so that both sessions belong to the state that the test
  // starts from.
  await controls.reset();
  mara = await TestClient.signIn(server.url, "maralindqvist", DEMO_PASSWORD);
  hana = await TestClient.signIn(server.url, "hanakubik", DEMO_PASSWORD);
  await hana.connect();
  // Connecting is followed by a status change of its own. It is awaited here, so that a test does
  // not mistake it for the one it causes.
  await hana.hear("status_change");
});

afterAll(() => server.close());

const patch = (fields: object) => mara.send<UserRecord>("PUT", "/users/me/patch", fields);

/** What others hear of a change, since `update_at` alone tells clients whether it is news. */
const hearUser = async () => (await hana.hear("user_updated")).data.user as unknown as UserRecord;

test("a changed profile is told to all, without what is private, and a wrong one is refused", async () => {
  const before = await mara.get<UserRecord>("/users/me");
  const { body } = await patch({ ...before, nickname: "Captain", email: "mara@sea.test" });
  const told = await hearUser();
  // Others must get the same `update_at` as the writer, or the two would hold different versions
  // of one profile.
  expect(told).toMatchObject({ nickname: "Captain", update_at: body.update_at });
  expect(told).not.toHaveProperty("notify_props");
  expect(body.update_at).toBeGreaterThan(before.update_at);
  // An address without "@", a username that somebody else has and a position of 129 characters are
  // each refused with a message.
  for (const wrong of [{ email: "nowhere" }, { username: "hanakubik" }, { position: "a".repeat(129) }]) {
    expect(await patch(wrong)).toMatchObject({ status: 400, body: { message: expect.any(String) } });
  }
});

test("automatic replies show that one is away, until one comes back", async () => {
  const { notify_props } = await mara.get<UserRecord>("/users/me");
  // Settings are sent as a whole, so the others are copied along with the changed one.
  await patch({ notify_props: { ...notify_props, auto_responder_active: "true" } });
  expect((await hana.hear("status_change")).data).toEqual({ user_id: mara.userId, status: "ooo" });
  await mara.send("PUT", "/users/me/status", { user_id: mara.userId, status: "online" });
  expect((await hana.hear("status_change")).data.status).toBe("online");
  const after = await mara.get<UserRecord>("/users/me");
  // Coming back switches off the automatic replies and leaves every other setting as it was.
  expect(after.notify_props).toEqual({ ...notify_props, auto_responder_active: "false" });

  // Nothing is said about automatic replies, so nobody has come back.
  await mara.send("PUT", "/users/me/status", { user_id: mara.userId, status: "away" });
  // The settings sent replace the old ones entirely, so `push` is all that remains.
  expect((await patch({ notify_props: { push: "none" } })).body.notify_props).toEqual({ push: "none" });
  const { body } = await mara.send("POST", "/users/status/ids", [mara.userId]);
  expect(body).toEqual([{ user_id: mara.userId, status: "away" }]);
});

test("a picture is changed and taken away", async () => {
  const form = new FormData();
  form.append("image", new Blob([new Uint8Array(loadFile("boatshed.png").content)]));
  await mara.send("POST", "/users/me/image", form);
  // A minute of tolerance is enough to tell a fresh time from an old one.
  expect((await hearUser()).last_picture_update).toBeGreaterThan(Date.now() - 60_000);
  await mara.send("DELETE", "/users/me/image");
  // Zero stands for having no picture of one's own.
  expect((await hearUser()).last_picture_update).toBe(0);
  // `set` replaces the picture appended above, so the form now holds nothing but text, which is
  // refused.
  form.set("image", new Blob(["text"]));
  expect(await mara.send("POST", "/users/me/image", form)).toMatchObject({ status: 400 });
});

test("people from outside are found as contacts only", async () => {
  const names = (people: UserRecord[]) => people.map(({ username }) => username);
  expect(names(await mara.get<UserRecord[]>("/users?per_page=200"))).not.toContain("pilarquintal");
  const { body } = await mara.send<UserRecord[]>("POST", "/users/search", { term: "pilar" });
  expect(body).toEqual([]);
  const contacts = await mara.get<{ records: UserRecord[] }>("/users/me/contacts/outside");
  expect(names(contacts.records)).toContain("pilarquintal");
  // The relation is checked from the other side, too: the outsider finds the insider among the
  // contacts.
  const pilar = await TestClient.signIn(server.url, "pilarquintal", DEMO_PASSWORD);
  const { records } = await pilar.get<{ records: UserRecord[] }>("/users/me/contacts/outside");
  expect(names(records)).toContain("maralindqvist");
});
