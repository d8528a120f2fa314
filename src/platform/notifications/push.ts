import {
  AndroidImportance,
  addNotificationReceivedListener,
  addNotificationResponseReceivedListener,
  addPushTokenListener,
  getDevicePushTokenAsync,
  getLastNotificationResponse,
  type Notification,
  requestPermissionsAsync,
  setNotificationCategoryAsync,
  setNotificationChannelAsync,
  setNotificationHandler,
} from "expo-notifications";

import type {
  LaunchNotification,
  NotificationLabels,
  PushListener,
  PushMessage,
} from "./types/notifications";

function messageOf({ request: { content } }: Notification): PushMessage {
  const payload = content.data ?? {};
  if (payload.localNotification === true) {
    return { data: {}, message: content.body ?? undefined, userInfo: payload };
  }
  const data = Object.fromEntries(Object.entries(payload).map(([name, value]) => [name, String(value)]));
  return { data, message: data.message ?? content.body ?? undefined };
}

// The app draws its own banner for what arrives while it is in front.
setNotificationHandler({
  handleNotification: async (notification) => {
    const isOwn = messageOf(notification).userInfo !== undefined;
    return { shouldShowBanner: isOwn, shouldShowList: isOwn, shouldPlaySound: isOwn, shouldSetBadge: false };
  },
});

/** A service tells the phone of messages, also while the app is closed. */
export const hasPushService = true;

export function pushFromHere(_data: Record<string, string>): void {}

export function addPushListener(listener: PushListener): () => void {
  const subscriptions = [
    addPushTokenListener(({ data }) => listener.onToken(String(data))),
    addNotificationReceivedListener((notification) => listener.onReceived(messageOf(notification))),
    addNotificationResponseReceivedListener(({ notification, userText }) => {
      if (userText) {
        listener.onReplied(messageOf(notification), userText);
      } else {
        listener.onOpened(messageOf(notification));
      }
    }),
  ];
  // Without a push service in the build there is no token, and the app works without pushes.
  requestPermissionsAsync()
    .then(getDevicePushTokenAsync)
    .then(
      ({ data }) => listener.onToken(String(data)),
      () => {},
    );
  return () => {
    for (const subscription of subscriptions) {
      subscription.remove();
    }
  };
}

export async function getLaunchNotification(): Promise<LaunchNotification | undefined> {
  const response = getLastNotificationResponse();
  return response ? { ...messageOf(response.notification), reply: response.userText } : undefined;
}

/** What a push service names as `categoryId` in its messages about posts. */
const POSTS = "post";

/** Where the package puts whatever names no channel, under the name "Miscellaneous". */
const CHANNEL = "expo_notifications_fallback_notification_channel";

/** The system opens the app to send an answer: it could not be sent while the app is closed. */
export async function labelNotifications({ name, reply, placeholder }: NotificationLabels): Promise<void> {
  await setNotificationChannelAsync(CHANNEL, { name, importance: AndroidImportance.HIGH });
  const textInput = { submitButtonTitle: reply, placeholder };
  await setNotificationCategoryAsync(POSTS, [{ identifier: "reply", buttonTitle: reply, textInput }]);
}
