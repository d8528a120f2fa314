/*
 * Plays the server against the socket client, with fake sockets and a fake clock, and checks what
 * the client sends, which callbacks it calls and when it opens another socket. The client's
 * callbacks write to one shared log, so a test can compare the order of calls as a plain list. A
 * test connects, takes the newest fake socket and opens, closes or feeds it by hand. The list of
 * sockets made so far shows whether the client has reconnected.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";

import { retryDelay, WebSocketClient } from "@/client/websocket_client";
import type { WebSocketConnection, WebSocketOptions } from "@/platform/network/web_socket";

class FakeSocket implements WebSocketConnection {
  /**
   * The client compares `readyState` with the constants of the connector it was given, so the fake
   * has to carry them itself.
   */
  static readonly OPEN = 1;
  static readonly CLOSED = 3;
  static made: FakeSocket[] = [];

  /**
   * Neither open nor closed: a message sent in this state is dropped and opens no second socket.
   */
  readyState = 0;
  sent: unknown[] = [];
  onopen: (() => void) | null = null;
  onclose: (() => void) | null = null;
  onerror: (() => void) | null = null;
  onmessage: WebSocketConnection["onmessage"] = null;

  constructor(
    readonly url: string,
    _protocols: string[],
    readonly options?: WebSocketOptions,
  ) {
    // The client constructs its sockets itself, so this list is how a test gets hold of them.
    FakeSocket.made.push(this);
  }

  send(text: string): void {
    this.sent.push(JSON.parse(text));
  }

  open(): void {
    this.readyState = FakeSocket.OPEN;
    this.onopen?.();
  }

  /** Ended by either side. */
  close(): void {
    // The state changes before the handler runs. When the client itself gives up a socket, it has
    // already taken the handlers off, so no retry follows.
    this.readyState = FakeSocket.CLOSED;
    this.onclose?.();
  }

  receive(text: string): void {
    this.onmessage?.(new MessageEvent("message", { data: text }));
  }
}

const SERVER = "wss://chat.test:443/api/v4/websocket";

let client: WebSocketClient;
let log: unknown[];

/**
 * `initialize` runs without a break up to the making of the socket, so the new one is here right
 * after `connect()`, before anything is awaited.
 */
const last = () => FakeSocket.made.at(-1) as FakeSocket;
const connect = (token = "t1", platform = "web", connectionUrl = SERVER) =>
  client.initialize(token, { platform, connectionUrl, webSocketConnector: FakeSocket });

beforeEach(() => {
  vi.useFakeTimers();
  // With 0 nothing is added to the pauses, so the tests can count on exactly 3000 ms.
  vi.spyOn(Math, "random").mockReturnValue(0);
  FakeSocket.made = [];
  log = [];
  client = new WebSocketClient();
  client.setConnectingCallback(() => log.push("connecting"));
  client.setFirstConnectCallback(() => log.push("first"));
  client.setReconnectCallback(() => log.push("again"));
  client.setCloseCallback((failures) => log.push(failures));
  client.setEventCallback((message) => log.push(message));
});
afterEach(() => vi.useRealTimers());

test("says who it is, numbers its messages and hands on events alone", async () => {
  // The promise completes only when the socket opens, so it is awaited after `open()`; awaiting it
  // here would hang.
  const opened = connect();
  last().open();
  await opened;
  client.userTyping("c1", "");
  expect(last().sent).toEqual([
    { action: "authentication_challenge", seq: 1, data: { token: "t1" } },
    { action: "user_typing", seq: 2, data: { channel_id: "c1", parent_id: "" } },
  ]);
  // An answer, recognised by `seq_reply`, and unreadable text both stay out of the log; only the
  // event gets through.
  last().receive('{"seq_reply":1,"status":"OK"}');
  last().receive("no JSON");
  last().receive('{"event":"hello","seq":0}');
  expect(log).toEqual(["connecting", "first", { event: "hello", seq: 0 }]);
});

test("on Android the request headers say who it is, without a default port", () => {
  connect("t1", "android", "https://chat.test:443/api/v4/websocket");
  last().open();
  expect(last().options?.headers).toEqual({ origin: "https://chat.test", Authorization: "BEARER t1" });
  client.userTyping("c1", "");
  // The token went out in the headers, so no challenge has used up number 1.
  expect(last().sent).toMatchObject([{ action: "user_typing", seq: 1 }]);
});

test("comes back by itself, ever more patiently", () => {
  // Up to 7 failures the wait stays at 3000 ms. The 8th gives 8 × 3000 = 24,000, and from the
  // 100th on the limit of 300,000 holds.
  expect([1, 7, 8, 10, 100, 500].map(retryDelay)).toEqual([3000, 3000, 24_000, 30_000, 300_000, 300_000]);

  connect();
  last().open();
  last().close();
  vi.advanceTimersByTime(2999);
  expect(FakeSocket.made).toHaveLength(1);
  vi.advanceTimersByTime(1);
  // This socket closes without ever having opened, so the count rises to 2. The next one opens
  // with failures behind it, which logs "again" and resets the count, so the last close logs 1.
  last().close();
  vi.advanceTimersByTime(3000);
  last().open();
  last().close();
  expect(log).toEqual(["connecting", "first", 1, "connecting", 2, "connecting", "again", 1]);
});

test("doesn't come back at the same time as everybody else", () => {
  // Half of the 3000 ms is added, so the retry comes after 4500.
  vi.spyOn(Math, "random").mockReturnValue(0.5);
  connect();
  last().close();
  vi.advanceTimersByTime(4499);
  expect(FakeSocket.made).toHaveLength(1);
  vi.advanceTimersByTime(1);
  expect(FakeSocket.made).toHaveLength(2);
});

test("a connection that has died without a close is replaced", () => {
  const questions = vi.fn(() => client.getStatusesByIds(["u1"]));
  client.setSilenceCallback(questions);
  connect();
  last().open();
  vi.advanceTimersByTime(50_000);
  // Any message restarts the 60 seconds of silence, so the question is due 60 seconds from here,
  // not 10.
  last().receive('{"event":"posted"}');
  vi.advanceTimersByTime(59_000);
  expect(questions).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1000);
  expect(last().sent).toMatchObject([{}, { action: "get_statuses_by_ids", data: { user_ids: ["u1"] } }]);
  last().receive('{"seq_reply":2,"status":"OK"}');
  // The answer restarted the clock though it was not handed on. The second question goes out after
  // 60 seconds and may wait 15 for a sign, so at 74 the old socket still stands.
  vi.advanceTimersByTime(74_000);
  expect(FakeSocket.made).toHaveLength(1);
  // At 75 seconds the socket is given up, and 3 seconds later, at 78, its successor is made.
  vi.advanceTimersByTime(4000);
  expect(questions).toHaveBeenCalledTimes(2);
  last().open();
  expect(log.slice(-3)).toEqual([1, "connecting", "again"]);
});

test.each([
  ["connecting", () => {}],
  ["open", () => last().open()],
  ["waiting to try again", () => last().close()],
])("closed while %s, it stays closed until there is something to send", (_state, reach) => {
  connect();
  reach();
  const given = last();
  client.close();
  expect(given.readyState).toBe(FakeSocket.CLOSED);
  // A late opening must do nothing, since the handlers are gone.
  given.open();
  vi.runAllTimers();
  expect(FakeSocket.made).toHaveLength(1);

  // This message is not sent itself; it only makes the client connect again.
  client.userTyping("c1", "");
  expect(FakeSocket.made).toHaveLength(2);
  last().open();
  // `close()` also resets the failure count, so even after a failed attempt this counts as a first
  // connection.
  expect(log.at(-1)).toBe("first");
});

test("another session replaces the socket, the same one keeps it", async () => {
  connect("ada");
  const ofAda = last();
  ofAda.open();
  await connect("ada");
  expect(FakeSocket.made).toHaveLength(1);

  connect("bob");
  last().open();
  // The old socket is cut off from the client, so its event must not reach the log of the new
  // session.
  ofAda.receive('{"event":"posted"}');
  expect(ofAda.readyState).toBe(FakeSocket.CLOSED);
  expect(last().sent).toMatchObject([{ data: { token: "bob" } }]);
  expect(log).toEqual(["connecting", "first", "connecting", "first"]);
});

// The first has no address at all, the second no scheme from which to read an origin.
test.each(["", "chat.test/api"])("fails without an address to connect to: %j", async (url) => {
  await expect(connect("t1", "web", url)).rejects.toThrow("websocket");
});
