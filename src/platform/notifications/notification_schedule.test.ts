/*
 * Checks that a schedule shows a notice when it is due, shows it only once and forgets it when
 * cleared. Fake timers move the clock by days, and a mock in place of the display counts the
 * calls.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest";

import type { KeyValueStore } from "../storage/types/key_value_store";
import { createNotificationSchedule } from "./notification_schedule";

const DAY_MS = 24 * 60 * 60 * 1000;

/**
 * Keeps values in a map, so two schedules given the same store share what a reopened page would
 * find.
 */
function createMemoryStore(): KeyValueStore {
  const values = new Map<string, string>();
  return {
    get: async (key) => values.get(key),
    set: async (key, value) => void values.set(key, value),
    remove: async (key) => void values.delete(key),
  };
}

const show = vi.fn(async () => {});
const notice = { message: "Session Expired", userInfo: { localNotification: true } };

beforeEach(() => {
  vi.useFakeTimers();
  show.mockClear();
});
afterEach(() => vi.useRealTimers());

it("waits longer than a single timer can", async () => {
  const schedule = createNotificationSchedule(createMemoryStore(), show);
  // 60 days are 5,184,000,000 ms, but one setTimeout holds at most 2,147,483,647, about 24.8 days.
  // The wait therefore can't rest on a single timer.
  await schedule.add({ ...notice, fireDate: Date.now() + 60 * DAY_MS });
  await vi.advanceTimersByTimeAsync(59 * DAY_MS);
  expect(show).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(DAY_MS);
  expect(show).toHaveBeenCalledExactlyOnceWith(notice);
});

it("shows what came due while no page was open, once", async () => {
  const store = createMemoryStore();
  await createNotificationSchedule(store, show).add({ ...notice, fireDate: Date.now() + DAY_MS });
  // Dropping the timers and then setting the clock past the due time acts out a closed page:
  // nothing fires in between.
  vi.clearAllTimers();
  vi.setSystemTime(Date.now() + 2 * DAY_MS);
  await createNotificationSchedule(store, show).resume();
  // This schedule shares only the store with the one before, so the store must show that the
  // notice is done.
  await createNotificationSchedule(store, show).resume();
  expect(show).toHaveBeenCalledTimes(1);
});

it("shows nothing that was cancelled", async () => {
  const schedule = createNotificationSchedule(createMemoryStore(), show);
  const added = schedule.add({ ...notice, fireDate: Date.now() + DAY_MS });
  // `add` isn't awaited before `clear` is called, so the two overlap and the later call has to
  // win.
  await Promise.all([added, schedule.clear()]);
  await vi.advanceTimersByTimeAsync(2 * DAY_MS);
  expect(show).not.toHaveBeenCalled();
});
