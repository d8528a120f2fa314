/*
 * Runs the connection keeper against a mocked device, with fake timers, and judges it by the
 * sockets left open and the listeners called. Before each test a new keeper is started, whose
 * first check is still waiting for its answer when the test begins. Tests then move the device
 * with `leave`, `comeBack` and `setOnline`, and let time go by with `pass`. The store and the
 * device are shared by all tests, so each has to start and end with a clean slate.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { type ConnectionKeeper, keepConnection } from "@/actions/live/connection_keeper";
import { close } from "@/actions/live/websocket";
import { Vadivi4 } from "@/client/vadivi4";
import { seedState } from "@/state/seed_state";
import { createTestStore, TEST_SERVER } from "@/testing/test_store";

/** What the keeper hears from the device, and the sockets that it has open. */
const device = vi.hoisted(() => {
  // One listener for each name, where a second would replace the first. Unsubscribing puts the
  // empty function back, so a stopped keeper hears nothing more.
  const listeners = { app: (_state: string) => {}, network: () => {} };
  const listen = (name: keyof typeof listeners) => (listener: () => void) => {
    listeners[name] = listener;
    return () => {
      listeners[name] = () => {};
    };
  };
  const sockets = new Set<object>();
  vi.stubGlobal(
    "WebSocket",
    class {
      /**
       * Stays at 0, which is CONNECTING: a socket counts from its construction until `close`,
       * whether or not it ever connects.
       */
      readyState = 0;
      constructor() {
        sockets.add(this);
      }
      close() {
        sockets.delete(this);
      }
    },
  );
  return { isOnline: true, hasPushService: true, appState: "active", listeners, listen, sockets };
});
// A getter, so that the keeper meets the present value at each access; a plain property would keep
// the one from when the mock was made.
vi.mock("@/platform/notifications/push", () => ({
  get hasPushService() {
    return device.hasPushService;
  },
}));
vi.mock("@/platform/device/app_state", () => ({
  getAppState: () => device.appState,
  addAppStateListener: device.listen("app"),
}));
vi.mock("@/platform/network/connectivity", () => ({
  isConnected: () => device.isOnline,
  addConnectivityListener: device.listen("network"),
  reportServerAnswer: () => {},
  reportNoAnswer: () => {},
}));

let keeper: ConnectionKeeper;
let log: string[];
let answer: () => Promise<Response>;

const answers = async () => new Response("", { status: 502 });
const refuses = async () => {
  throw new TypeError("Failed to fetch");
};

const store = createTestStore(seedState({ users: { currentUserId: "me" } }));
/**
 * Even 0 milliseconds let waiting promises settle, which is enough for a check to be answered.
 */
const pass = (milliseconds = 0) => vi.advanceTimersByTimeAsync(milliseconds);

beforeEach(() => {
  vi.useFakeTimers();
  // No random share is added to the pauses, so the shortest is exactly 5000 ms.
  vi.spyOn(Math, "random").mockReturnValue(0);
  // `answer` is looked up at each request, so a test can change the server's behaviour halfway.
  vi.stubGlobal("fetch", () => answer());
  Vadivi4.setUrl(TEST_SERVER);
  device.isOnline = true;
  device.appState = "active";
  device.hasPushService = true;
  log = [];
  answer = answers;
  // Comes last, because the keeper starts its first check at once and reads the state of the
  // device for it.
  keeper = keepConnection(store.dispatch, {
    onUnreachable: () => log.push("unreachable"),
    onFailure: () => log.push("failure"),
  });
});
afterEach(async () => {
  // Stopping ends the timer and the listening but leaves the socket open, so the next line closes
  // it; otherwise the next test would count it.
  keeper.stop();
  await store.dispatch(close());
  vi.useRealTimers();
});

function setAppState(state: string): void {
  // Set before the listener is told, because the keeper asks for the app state again while it
  // reacts.
  device.appState = state;
  device.listeners.app(state);
}
const leave = () => setAppState("background");
const comeBack = () => setAppState("active");
function setOnline(isOnline: boolean): void {
  device.isOnline = isOnline;
  device.listeners.network();
}

// What happens, how many sockets are open afterwards, and what the listeners were told. Actions
// that begin with `pass()` wait for the first connection; the others come while the first check is
// still open.
test.each<[string, () => unknown, number, string[]]>([
  ["the server answers, whatever it says", () => pass(), 1, []],
  ["the app goes to the background", () => pass().then(leave), 0, []],
  [
    "the app goes to the background, and nobody pushes messages to it",
    () => {
      device.hasPushService = false;
      return pass().then(leave);
    },
    1,
    [],
  ],
  ["the app comes back", () => pass().then(leave).then(comeBack), 1, []],
  ["the app has gone before the server answers", leave, 0, []],
  ["the device goes offline", () => pass().then(() => setOnline(false)), 0, []],
  [
    "the device is online again",
    () => {
      // With the one from the start, three checks are now under way. Only the latest has a say,
      // hence a single socket.
      setOnline(false);
      setOnline(true);
    },
    1,
    [],
  ],
  [
    "the device is online again, but nobody looks at the app",
    () => {
      leave();
      setOnline(true);
    },
    0,
    [],
  ],
  ["nobody is there any more who wants it", () => keeper.stop(), 0, []],
  ["the session ends before the server answers", () => Vadivi4.endSession(), 0, []],
  [
    "the server doesn't answer the user who comes back",
    () => {
      answer = refuses;
      comeBack();
    },
    0,
    ["unreachable"],
  ],
])("when %s", async (_what, act, connections, told) => {
  await act();
  await pass();
  expect([device.sockets.size, log]).toEqual([connections, told]);
});

test("a server that doesn't answer is asked again after a while", async () => {
  answer = refuses;
  comeBack();
  // One millisecond short of the shortest pause. The server recovers now, so the ping at 5000 ms
  // succeeds.
  await pass(4999);
  answer = answers;
  expect(device.sockets.size).toBe(0);
  await pass(1);
  expect(device.sockets.size).toBe(1);

  // The old socket goes at once, the new one comes only after a pause.
  keeper.restart(4);
  expect(device.sockets.size).toBe(0);
  await pass(5000);
  expect(device.sockets.size).toBe(1);
});

test("while the server is gone it is asked more rarely, but often enough for whoever waits", async () => {
  // Lengthens each pause by half: 5 seconds become 7.5, and 15 become 22.5.
  vi.spyOn(Math, "random").mockReturnValue(0.5);
  let pings = 0;
  answer = () => {
    pings += 1;
    return refuses();
  };
  // Measures in steps of half a second: a ping during the fifteenth step gives 7.5.
  const passUntilPing = async () => {
    const before = pings;
    let seconds = 0;
    for (; pings === before; seconds += 0.5) {
      await pass(500);
    }
    return seconds;
  };
  comeBack();
  await pass();
  const pauses: number[] = [];
  for (let index = 0; index < 3; index += 1) {
    pauses.push(await passUntilPing());
  }
  keeper.restart(4);
  for (let index = 0; index < 3; index += 1) {
    pauses.push(await passUntilPing());
  }
  // The first failures stay at the shortest pause. `restart(4)` adds four to the count, which
  // lifts the pause to the 15 seconds allowed while the app is in front. Coming back sets the
  // count to zero, hence 7.5 again below.
  expect(pauses).toEqual([7.5, 7.5, 7.5, 22.5, 22.5, 22.5]);
  comeBack();
  await pass();
  expect(await passUntilPing()).toBe(7.5);
});

test("the people in sight have their status refreshed while there is a connection", async () => {
  const requests: string[] = [];
  vi.stubGlobal("fetch", async (url: string) => {
    requests.push(url);
    return Response.json([]);
  });
  const countStatusRequests = () => requests.filter((url) => url.endsWith("/users/status/ids")).length;
  await pass(60_000);
  expect(countStatusRequests()).toBe(1);
  // Two minutes in the background add no request, as leaving stops the updates; the next one comes
  // within a minute of the return.
  leave();
  await pass(120_000);
  expect(countStatusRequests()).toBe(1);
  comeBack();
  await pass(60_000);
  expect(countStatusRequests()).toBe(2);
});
