/*
 * Checks the queue of offline records by running a store against a server that answers when a test
 * tells it to. setUp makes the store on a test device and returns queue, which dispatches a record
 * with offline meta, and end, which settles one of the calls. An effect adds its call to calls as
 * it runs, while commit and rollback write to log, so a test reads from these two lists what was
 * sent and how it ended. The clock is faked, and pauses between attempts pass when a test moves it
 * on.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";

import { receivedNewPost } from "@/actions/posts/post_records";
import { createAppStore } from "@/shell/create_store";
import { batchActions } from "@/state/batch_actions";
import { buildPost, buildUser } from "@/state/seed_state";
import type { ActionRecord, OfflineMeta } from "@/state/types/actions";
import { createTestDevice } from "@/testing/test_facilities";

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(Math, "random").mockReturnValue(0);
});
afterEach(() => {
  vi.useRealTimers();
});

type Answer = { answer: (result?: unknown) => void; fail: (error: object) => void };

/** A store, and a server that answers each call when the test says so. */
async function setUp(isOnline = true) {
  const device = createTestDevice();
  device.setOnline(isOnline);
  const store = createAppStore(device.facilities);
  await store.restored;
  const calls: (Answer & { name: string })[] = [];
  const log: string[] = [];

  function queue(
    name: string,
    meta: Partial<OfflineMeta> = {},
    record: ActionRecord = { type: "do_nothing" },
  ) {
    // meta is spread last, so a key that is given as undefined also replaces the default here.
    // That is how a test below makes a record without effect or commit.
    const offline: OfflineMeta = {
      effect: () => new Promise((answer, fail) => calls.push({ name, answer, fail })),
      commit: (_success, result) => log.push(`${name}: ${result}`),
      rollback: (_success, error) => log.push(`${name} failed: ${JSON.stringify(error)}`),
      ...meta,
    };
    store.dispatch({ ...record, meta: { offline } });
  }

  /** Ends the last call, and lets what follows from it happen. */
  async function end(outcome: { result: string } | { error: object }, index = calls.length - 1) {
    // The default index is worked out anew at each call and means the latest call sent. With a
    // change and a message under way at once, a test has to name the one it means.
    if ("error" in outcome) {
      calls[index]?.fail(outcome.error);
    } else {
      calls[index]?.answer(outcome.result);
    }
    // Moving the clock by 0 also runs the promise callbacks that are due, so the next record has
    // gone out before the test looks.
    await vi.advanceTimersByTimeAsync(0);
  }

  return { device, store, log, queue, end, sent: () => calls.map(({ name }) => name) };
}

test("records are sent one at a time, in order", async () => {
  const { log, queue, end, sent } = await setUp();
  queue("first");
  queue("second");
  expect(sent()).toEqual(["first"]);
  await end({ result: "stored" });
  expect(sent()).toEqual(["first", "second"]);
  expect(log).toEqual(["first: stored"]);
});

test("messages wait for each other, and not for a change that fails", async () => {
  const { log, queue, end, sent } = await setUp();
  const write = (name: string) => queue(name, { maxRetry: 0 }, receivedNewPost(buildPost({ id: name })));
  queue("change");
  write("first message");
  write("second message");
  queue("later change");
  expect(sent()).toEqual(["change", "first message"]);
  await end({ error: { status_code: 500 } }, 0);
  await end({ result: "stored" }, 1);
  expect(sent()).toEqual(["change", "first message", "second message"]);
  await end({ result: "stored" });
  // The change has failed once above, and 11 more failures make the 12 attempts after which it is
  // given up. A wait of 30 seconds covers the longest pause.
  for (let retry = 1; retry <= 11; retry += 1) {
    await vi.advanceTimersByTimeAsync(30_000);
    await end({ error: { status_code: 500 } });
  }
  expect(log).toEqual([
    "first message: stored",
    "second message: stored",
    'change failed: {"status_code":500}',
  ]);
  expect(sent().slice(-2)).toEqual(["change", "later change"]);
});

test("offline, a record waits unless it is to fail at once", async () => {
  const { device, log, queue, sent } = await setUp(false);
  queue("post", { offlineRollback: true });
  queue("setting");
  queue("post behind it", { offlineRollback: true });
  // Only the record at the head fails at once. The other post stands behind a setting that waits,
  // so it waits too, even with offlineRollback.
  expect(log).toEqual(["post failed: {}"]);
  expect(sent()).toEqual([]);
  device.setOnline(true);
  expect(sent()).toEqual(["setting"]);
});

// The last number counts all attempts, while maxRetry counts the ones after the first: 2 gives 3,
// 0 gives 1, and without a value it is 12. A refusal such as 403 isn't tried again at all.
test.each<[string, object, Partial<OfflineMeta>, number]>([
  ["the server can't be reached", {}, {}, 12],
  ["the server has a fault", { status_code: 500 }, { maxRetry: 2 }, 3],
  ["a first failure counts", {}, { maxRetry: 0 }, 1],
  ["the server refuses", { status_code: 403 }, {}, 1],
  ["the server has waited too long", { status_code: 408 }, {}, 12],
  ["the server is asked too often", { status_code: 429 }, {}, 12],
])("when %s, a record is given up in time", async (_what, error, meta, attempts) => {
  const { log, queue, end, sent } = await setUp();
  queue("change", meta);
  for (let attempt = 1; attempt <= attempts; attempt += 1) {
    expect(log).toEqual([]);
    await end({ error });
    await vi.advanceTimersByTimeAsync(30_000);
  }
  expect(sent()).toHaveLength(attempts);
  expect(log).toEqual([`change failed: ${JSON.stringify(error)}`]);
});

test.each([0, 0.5])("each failure is followed by a longer pause, and a random share of %d", async (share) => {
  vi.spyOn(Math, "random").mockReturnValue(share);
  const { queue, end, sent } = await setUp();
  queue("change");
  for (const [index, pause] of [1000, 2000, 4000, 8000, 16_000, 30_000, 30_000].entries()) {
    await end({ error: { status_code: 429 } });
    // With a share of 0.5 the first pause is 1500 ms: after 1499 there is still one call, and 1 ms
    // later the second. The pauses double up to 16 seconds, and then stay at 30.
    await vi.advanceTimersByTimeAsync(pause * (1 + share) - 1);
    expect(sent()).toHaveLength(index + 1);
    await vi.advanceTimersByTimeAsync(1);
    expect(sent()).toHaveLength(index + 2);
  }
});

test("a record under way is neither given up nor replaced nor sent again", async () => {
  const { device, store, log, queue, end, sent } = await setUp();
  queue("under way", { offlineRollback: true });
  queue("replaced");
  queue("next", { cancel: true });
  store.dispatch({ type: "persist/REHYDRATE", payload: {} });
  device.setOnline(false);
  device.setOnline(true);
  await end({ result: "stored" });
  await end({ result: "stored" });
  expect(sent()).toEqual(["under way", "next"]);
  expect(log).toEqual(["under way: stored", "next: stored"]);
});

test.each<[string, object, string | undefined]>([
  ["has no effect", { effect: undefined }, "Offline Action: effect must be a function."],
  ["has no commit", { commit: undefined }, "Offline Action: commit action must be present."],
  ["fails before it is sent", { effect: () => JSON.parse("{"), maxRetry: 0 }, undefined],
])("a record that %s does not stop the others", async (_what, meta, message) => {
  const { queue, sent } = await setUp();
  if (message) {
    expect(() => queue("faulty", meta)).toThrow(message);
  } else {
    // Here the effect throws instead of returning a promise. With maxRetry 0 this ends the record,
    // and the next one gets its turn.
    queue("faulty", meta);
  }
  queue("sound");
  await vi.advanceTimersByTimeAsync(0);
  expect(sent()).toEqual(["sound"]);
});

test("a logout empties the queue for good", async () => {
  const { store, log, queue, end, sent } = await setUp();
  queue("under way");
  queue("waiting");
  store.dispatch({ type: "offline_store_reset" });
  expect(store.getState().offline.outbox).toHaveLength(2);

  store.dispatch(batchActions([{ type: "LOGOUT_SUCCESS" }]));
  queue("of the next user");
  expect(sent()).toEqual(["under way", "of the next user"]);
  // The first user's call is answered late. It must neither commit nor take the next user's record
  // out of the outbox.
  await end({ result: "late" }, 0);
  expect(log).toEqual([]);
  expect(store.getState().offline.outbox).toHaveLength(1);
  await end({ result: "stored" });
  expect(log).toEqual(["of the next user: stored"]);
});

test("a retry that is waiting when its user signs out doesn't hurry the next one's", async () => {
  const { store, queue, end, sent } = await setUp();
  queue("of the first user");
  await end({ error: {} });
  await vi.advanceTimersByTimeAsync(900);
  store.dispatch({ type: "LOGOUT_SUCCESS" });
  queue("of the next user");
  // This failure comes at 900 ms, so its retry is due at 1900. The first user's was due at 1000
  // and would show as a third call by 1800.
  await end({ error: {} });
  await vi.advanceTimersByTimeAsync(900);
  expect(sent()).toEqual(["of the first user", "of the next user"]);
  await vi.advanceTimersByTimeAsync(100);
  expect(sent()).toHaveLength(3);
});

test("a session that turns out to have expired ends, and nothing more is sent in it", async () => {
  const { store, log, queue, end, sent } = await setUp();
  store.dispatch({ type: "RECEIVED_ME", data: buildUser({ id: "me" }) });
  queue("under way");
  queue("waiting");
  await end({ error: { status_code: 401, url: "https://chat.test/api/v4/posts" } });
  expect(store.getState().entities.users.currentUserId).toBe("");
  expect([sent(), log]).toEqual([["under way"], []]);
});

test("a record can confirm another", async () => {
  const { store, queue, end } = await setUp();
  // commit may be a record instead of a function, and is then dispatched with its own data once
  // the effect has succeeded.
  queue("setting", { commit: { type: "RECEIVED_POST_SELECTED", data: "post" } });
  await end({ result: "stored" });
  expect(store.getState().entities.posts.selectedPostId).toBe("post");
  expect(store.getState().offline).toMatchObject({ outbox: [], busy: false });
});
