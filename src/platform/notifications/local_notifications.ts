/*
 * Shows, schedules, lists and removes notifications through expo-notifications. What a caller
 * gives as `userInfo` travels as the notification's data, and listDelivered reads the channel back
 * from there. The identifier it returns is the one that removeDelivered takes.
 */
import {
  cancelAllScheduledNotificationsAsync,
  dismissNotificationAsync,
  getPresentedNotificationsAsync,
  requestPermissionsAsync,
  SchedulableTriggerInputTypes,
  scheduleNotificationAsync,
  setBadgeCountAsync,
} from "expo-notifications";

import type { DeliveredNotification, LocalNotification, ScheduledNotification } from "./types/notifications";

const contentOf = ({ message, userInfo }: LocalNotification) => ({ body: message, data: userInfo });

/** Resolves to whether notifications can be shown. */
export async function askForPermission(): Promise<boolean> {
  return (await requestPermissionsAsync()).granted;
}

export async function showNotification(notification: LocalNotification): Promise<void> {
  // Without a trigger the notification is shown at once instead of being planned.
  await scheduleNotificationAsync({ content: contentOf(notification), trigger: null });
}

export async function scheduleNotification(notification: ScheduledNotification): Promise<void> {
  const trigger = { type: SchedulableTriggerInputTypes.DATE, date: notification.fireDate } as const;
  await scheduleNotificationAsync({ content: contentOf(notification), trigger });
}

/**
 * Touches only what is still to come; notifications already on display stay until removeDelivered
 * takes them away.
 */
export async function cancelAllScheduledNotifications(): Promise<void> {
  await cancelAllScheduledNotificationsAsync();
}

/**
 * A count of 0 takes the badge away.
 */
export async function setBadge(count: number): Promise<void> {
  await setBadgeCountAsync(count);
}

export async function listDelivered(): Promise<DeliveredNotification[]> {
  const shown = await getPresentedNotificationsAsync();
  return shown.map(({ request: { identifier, content } }) => {
    // The data can be missing or hold anything, since its type promises nothing. Only a string
    // counts as a channel: "abc" is kept, while the number 17 becomes undefined and so equals no
    // channel's id.
    const channel = content.data?.channel_id;
    return { identifier, channel_id: typeof channel === "string" ? channel : undefined };
  });
}

export async function removeDelivered(identifier: string): Promise<void> {
  await dismissNotificationAsync(identifier);
}
