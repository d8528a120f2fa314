import { listDelivered, removeDelivered } from "./local_notifications";

/** Takes back what the system still shows of a channel that the user is looking at. */
export async function clearChannelNotifications(channelId: string): Promise<void> {
  const shown = await listDelivered();
  await Promise.all(
    shown
      .filter(({ channel_id }) => channel_id === channelId)
      .map(({ identifier }) => removeDelivered(identifier)),
  );
}
