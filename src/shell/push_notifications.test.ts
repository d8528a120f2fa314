/*
 * Plays the device's part towards startPushNotifications: mocks of the platform modules catch the
 * listener that it registers, and the tests call that listener as a device would. After a short
 * wait they look at the actions in the store, the requests at a stubbed server or the calls of the
 * mocks. The token and loading tests use a plain test store, while the answers need the app's own
 * store, whose queue sends the post.
 */
import { beforeEach, expect, test, vi } from "vitest";
import type { AppCredentials } from "@/client/credentials";
import { Vadivi4 } from "@/client/vadivi4";
import { addConnectivityListener, isConnected, reportNoAnswer } from "@/platform/network/connectivity";
import type { PushListener } from "@/platform/notifications/types/notifications";
import { createAppStore, type StoreFacilities } from "@/shell/create_store";
import { startPushNotifications } from "@/shell/push_notifications";
import { PERSIST_REHYDRATE } from "@/state/action_types/outbox";
import { buildChannel, buildUser, seedState } from "@/state/seed_state";
import { createTestDevice } from "@/testing/test_facilities";
import { createTestStore, stubServer } from "@/testing/test_store";

/**
 * Hoisted because Vitest moves the mocks below above the imports, where an ordinary constant would
 * not exist yet. Tests change credentials and the mocks fill in listener, so both are looked up
 * again at each use.
 */
const platform = vi.hoisted(() => ({
  credentials: { server: "https://chat.test", username: "device, ada", password: "secret" } as
    | AppCredentials
    | undefined,
  listener: undefined as PushListener | undefined,
  // The one notification still on display belongs to the channel "town", so an answer there has to
  // end with the removal of "answered".
  listDelivered: async () => [{ identifier: "answered", channel_id: "town" }],
  removeDelivered: vi.fn(),
  showNotification: vi.fn(),
  setBadge: vi.fn(),
}));
vi.mock("@/client/credentials", () => ({ getAppCredentials: async () => platform.credentials }));
vi.mock("@/platform/notifications/push", () => ({
  getLaunchNotification: async () => undefined,
  labelNotifications: async () => {},
  addPushListener: (listener: PushListener) => {
    platform.listener = listener;
  },
}));
vi.mock("@/platform/notifications/local_notifications", () => platform);

/**
 * Real time passes here, which lets the chains of promises behind a listener's call run on before
 * anything is expected.
 */
const settle = () => new Promise((resolve) => setTimeout(resolve, 5));

/**
 * An empty id stands for nobody being signed in, while the profile and the channel are there all
 * the same.
 */
const stateOf = (currentUserId: string) =>
  seedState({
    users: { currentUserId, profiles: { ada: buildUser({ id: "ada" }) } },
    channels: { channels: { town: buildChannel({ id: "town" }) } },
  });

/**
 * The listener is registered before startPushNotifications returns, even if ready is still
 * pending, so it can be picked up right away.
 */
function listen(store: Parameters<typeof startPushNotifications>[0], ready: Promise<unknown>) {
  startPushNotifications(store, ready);
  if (!platform.listener) {
    throw new Error("Nobody listens.");
  }
  return platform.listener;
}

async function start(currentUserId = "ada", ready: Promise<unknown> = Promise.resolve()) {
  const requests = stubServer({});
  const store = createTestStore(stateOf(currentUserId));
  return { store, requests, listener: listen(store, ready) };
}

/** With the queue by which messages go out. */
async function startApp(changes: Partial<StoreFacilities> = {}) {
  const requests = stubServer({});
  // The state of the test goes in after the store has finished its own restoring, so that the two
  // don't mix.
  const store = createAppStore({ ...createTestDevice().facilities, ...changes });
  await store.restored;
  const { entities } = stateOf("ada");
  store.dispatch({ type: PERSIST_REHYDRATE, payload: { entities } });
  return { requests, listener: listen(store, Promise.resolve()) };
}

beforeEach(() => {
  // Calls counted in an earlier test would otherwise spoil the expectation that the badge is not
  // set.
  vi.clearAllMocks();
  // An answer takes its user_id from here and not from the store's state.
  Vadivi4.setUserId("ada");
});

test("the device's newest token is stored once it is known who is signed in", async () => {
  // The executor of a promise runs at once, so restore is the real resolver by the time the test
  // calls it.
  let restore = () => {};
  const ready = new Promise<void>((resolve) => {
    restore = resolve;
  });
  const { store, listener } = await start("ada", ready);
  listener.onToken("first");
  listener.onToken("second");
  await settle();
  expect(store.records).toEqual([]);
  restore();
  await settle();
  // Both calls wait for ready. When the first goes on, the shared token is already
  // "android_rn:second", and the second finds the registration done, which leaves a single action.
  expect(store.records).toEqual([{ type: "RECEIVED_APP_DEVICE_TOKEN", data: "android_rn:second" }]);
});

// The two rows stop at different places: without a channel_id there is nothing to load, and
// without a current user the message is dropped before its channel is looked at.
test.each<[string, string, Record<string, string>]>([
  ["that names no channel", "ada", { message: "Maintenance at noon" }],
  ["for a user who has signed out", "", { channel_id: "town", message: "Ben: Hello" }],
])("a notification %s asks the server for nothing", async (_what, userId, data) => {
  const { listener, requests } = await start(userId);
  listener.onReceived({ data, message: data.message });
  await settle();
  expect(requests).toEqual([]);
});

test("an answer typed into a notification goes to the thread of its post", async () => {
  const { listener, requests } = await startApp();
  // The empty root_id says that the post begins its own thread, so "post" is expected as both
  // root_id and parent_id.
  listener.onReplied({ data: { channel_id: "town", post_id: "post", root_id: "", badge: "3" } }, "On my way");
  await settle();
  // A request is recorded as method, path and body in one text, so cutting off the beginning
  // leaves the JSON of the post.
  const sent = requests.find((request) => request.startsWith("POST /posts ")) ?? "";
  expect(JSON.parse(sent.slice("POST /posts ".length))).toMatchObject({
    user_id: "ada",
    channel_id: "town",
    root_id: "post",
    parent_id: "post",
    message: "On my way",
    create_at: 0,
    pending_post_id: expect.stringMatching(/^ada:\d+$/),
  });
});

test("an answer goes out by a network of which a device hasn't told since its sleep", async () => {
  vi.stubGlobal("navigator", { onLine: false });
  reportNoAnswer();
  const { listener, requests } = await startApp({
    detectNetwork: (onChange) => {
      onChange(isConnected());
      addConnectivityListener(onChange);
    },
  });
  listener.onReplied({ data: { channel_id: "town", post_id: "post" } }, "On my way");
  await settle();
  expect(requests).toContainEqual(expect.stringMatching(/^POST \/posts .*On my way/));
  vi.unstubAllGlobals();
});

// The table is built when the file loads, so the second row holds the original credentials
// although the first test sets them to undefined.
test.each([
  ["nobody is signed in", undefined],
  ["the server refuses it", platform.credentials],
])("when %s, the user learns that the answer was not sent", async (_why, credentials) => {
  platform.credentials = credentials;
  const { listener } = await startApp();
  listener.onReplied({ data: { channel_id: "town", post_id: "post" } }, "On my way");
  await settle();
  expect(platform.showNotification).toHaveBeenCalledWith({
    message: "Message failed to send.",
    userInfo: { localNotification: true, localTest: true },
  });
  // The answered notification goes away even after a failure, because it is cleared before the
  // result is looked at.
  expect(platform.removeDelivered).toHaveBeenCalledWith("answered");
  expect(platform.setBadge).not.toHaveBeenCalled();
});
