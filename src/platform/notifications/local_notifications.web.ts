import { keyValueStore } from "../storage/key_value_store.web";
import { createNotificationSchedule } from "./notification_schedule";
import type { DeliveredNotification, LocalNotification, ScheduledNotification } from "./types/notifications";

const schedule = createNotificationSchedule(keyValueStore, showNotification);
if (globalThis.document) {
  schedule.resume().catch(() => {});
}

const registration = () => globalThis.navigator?.serviceWorker?.getRegistration();

/**
 * Resolves to whether notifications can be shown. Browsers let a page ask only right after a press, and whoever has
 * answered once isn't asked again.
 */
export async function askForPermission(): Promise<boolean> {
  const isGranted = (await globalThis.Notification?.requestPermission()) === "granted";
  return isGranted && (await registration()) !== undefined;
}

export async function showNotification({ message, userInfo }: LocalNotification): Promise<void> {
  if (globalThis.Notification?.permission !== "granted") {
    return;
  }
  const options = {
    body: message,
    icon: "/icons/icon-192.png",
    data: { message, userInfo },
    // What falls due while several pages are open shows once.
    tag: message,
    renotify: true,
  };
  await (await registration())?.showNotification("Velmora", options);
}

/** Comes on time only while a page of the app is open, else as soon as one is. */
export function scheduleNotification(notification: ScheduledNotification): Promise<void> {
  return schedule.add(notification);
}

export function cancelAllScheduledNotifications(): Promise<void> {
  return schedule.clear();
}

/** Also in the title, which is all that the tab of an app shows that isn't installed. */
export async function setBadge(count: number): Promise<void> {
  if (globalThis.document) {
    const title = document.title.replace(/^\(\d+\) /, "");
    document.title = count > 0 ? `(${count}) ${title}` : title;
  }
  await globalThis.navigator?.setAppBadge?.(count);
}

export async function listDelivered(): Promise<DeliveredNotification[]> {
  const shown = (await (await registration())?.getNotifications()) ?? [];
  return shown.map(({ tag, data }) => ({ identifier: tag, channel_id: data?.data?.channel_id }));
}

export async function removeDelivered(identifier: string): Promise<void> {
  const shown = (await (await registration())?.getNotifications({ tag: identifier })) ?? [];
  for (const notification of shown) {
    notification.close();
  }
}
