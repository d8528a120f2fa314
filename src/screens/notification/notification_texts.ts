/*
 * Works out a notification's title and body from its data and the store. With version "v2" both
 * come straight from the notification; otherwise the title is put together from the sender and
 * channel found in the store. Text from the notification passes through toName or toVisibleText on
 * its way out.
 */
import type { MessageFormatter } from "@/i18n/formatter";
import { isDirectChannel } from "@/model/channels/channel_utils";
import { displayUsername } from "@/model/people/user_utils";
import type { OpenedNotification } from "@/model/types/notifications";
import { getChannel } from "@/selectors/channels";
import { getConfig } from "@/selectors/general";
import { getUser } from "@/selectors/users";
import type { StoreState } from "@/state/types/store";
import { toName, toVisibleText } from "@/utils/visible_text";

/**
 * An override name counts only if the server's setting allows it. The result is undefined for a
 * sender the store does not hold, and getTitle then falls back on the message.
 */
function getSenderName(state: StoreState, { override_username, sender_id = "" }: Record<string, string>) {
  if (override_username && getConfig(state).EnablePostUsernameOverride === "true") {
    return toName(override_username);
  }
  const sender = getUser(state, sender_id);
  return sender && displayUsername(sender);
}

/**
 * Both sender and channel must be known, or the title is what stands before the first colon: "ada:
 * Is it 3:30?" gives "ada", and a message without a colon gives all of itself. inWord brings its
 * own spaces, as in "Ada Byron" + " in " + "Town".
 */
function getTitle(state: StoreState, data: Record<string, string>, message: string, inWord: string): string {
  const sender = getSenderName(state, data);
  const channel = getChannel(state, data.channel_id ?? "");
  if (!sender || !channel) {
    return toName(message.split(":", 1).join());
  }
  return isDirectChannel(channel) ? sender : `${sender}${inWord}${channel.display_name}`;
}

/** Servers of the second kind name the channel; the others put the sender before a colon into the message. */
export function getNotificationTexts(
  state: StoreState,
  { data, message = "" }: OpenedNotification,
  { formatMessage }: Pick<MessageFormatter, "formatMessage">,
): { title: string; body: string } {
  if (data.version === "v2") {
    return { title: toName(data.channel_name ?? ""), body: toVisibleText(message) };
  }
  const inWord = formatMessage({ id: "mobile.notification.in", defaultMessage: " in " });
  return {
    title: getTitle(state, data, message, inWord),
    body: toVisibleText(message).replaceAll(":", "").trim(),
  };
}
