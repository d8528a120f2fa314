/*
 * Keeps notifications for a later time in a key-value store and shows them when due, with a single
 * timer set for the earliest. Adding, clearing and resuming all run the same read, edit and write
 * of the stored list, one after another, so that no call overwrites what another has just written.
 */
import type { KeyValueStore } from "../storage/types/key_value_store";
import type { LocalNotification, ScheduledNotification } from "./types/notifications";

const STORAGE_KEY = "@scheduledNotifications";

/** A longer timer fires at once. */
const LONGEST_TIMER_MS = 2 ** 31 - 1;

interface NotificationSchedule {
  add(notification: ScheduledNotification): Promise<void>;
  clear(): Promise<void>;
  /** Takes up what an earlier page has scheduled; what came due in between is shown now. */
  resume(): Promise<void>;
}

export function createNotificationSchedule(
  store: KeyValueStore,
  show: (notification: LocalNotification) => Promise<void>,
): NotificationSchedule {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let last: Promise<void> = Promise.resolve();

  const change = (edit: (waiting: ScheduledNotification[]) => ScheduledNotification[]) => {
    const run = async () => {
      clearTimeout(timer);
      const stored = await store.get(STORAGE_KEY);
      const waiting = edit(stored ? JSON.parse(stored) : []);
      const now = Date.now();
      const later = waiting.filter(({ fireDate }) => fireDate > now);
      // Due entries leave the store before they are shown, so the next run doesn't show them
      // again.
      await store.set(STORAGE_KEY, JSON.stringify(later));
      if (later.length > 0) {
        const next = Math.min(...later.map(({ fireDate }) => fireDate));
        // A date beyond the longest timer, about 24.8 days, only wakes resume early: it finds
        // nothing due and sets the next timer.
        timer = setTimeout(resume, Math.min(next - now, LONGEST_TIMER_MS));
      }
      for (const { message, userInfo, fireDate } of waiting) {
        if (fireDate <= now) {
          await show({ message, userInfo });
        }
      }
    };
    // Given for both outcomes, so that a failed change doesn't hold up those queued after it.
    last = last.then(run, run);
    return last;
  };
  const resume = () => change((waiting) => waiting);

  return {
    add: (notification) => change((waiting) => [...waiting, notification]),
    clear: () => change(() => []),
    resume,
  };
}
