// Rules that no screen needs yet.

import type { ChannelNotifyProps, ChannelRecord } from "@/model/types/channels";
import type { UserNotifyProps } from "@/model/types/users";
import { Users } from "@/model/unused/constants";

/**
 * Compares names exactly, case included; of several matches the first in the object's order wins.
 */
export function getChannelByName(
  channels: Readonly<Record<string, ChannelRecord>>,
  name: string,
): ChannelRecord | null {
  return Object.values(channels).find((channel) => channel.name === name) ?? null;
}

export function areChannelMentionsIgnored(
  memberProps: ChannelNotifyProps | undefined,
  userProps: Partial<UserNotifyProps> | undefined,
): boolean {
  const own = memberProps?.ignore_channel_mentions;
  // A missing or default choice of the member falls through to the user's setting.
  if (own && own !== Users.IGNORE_CHANNEL_MENTIONS_DEFAULT) {
    return own !== Users.IGNORE_CHANNEL_MENTIONS_OFF;
  }
  // The flag is a text: a missing one gives false, so mentions count.
  return userProps?.channel === "false";
}
