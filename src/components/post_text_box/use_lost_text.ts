/*
 * When the composer's view goes away, looks at the channel once more and, if nobody can write
 * there now, shows the unsent text in an alert.
 */
import { useEffectEvent, useLayoutEffect } from "react";
import { Alert } from "@/components/alert_host/alert";
import { useSelector, useStore } from "@/components/store_hooks";
import { getChannel } from "@/selectors/channels";
import { getCurrentUserId } from "@/selectors/common";
import type { LiveText } from "@/utils/live_text";

/** When a channel is archived, or lost, while somebody writes there, its draft can't be reached any more. */
export function useLostText(channelId: string, text: LiveText): void {
  const { getState } = useStore();
  const name = useSelector((state) => getChannel(state, channelId)?.display_name) ?? "";
  const tell = useEffectEvent(() => {
    const state = getState();
    const channel = getChannel(state, channelId);
    // Without a current user nothing is told, even if the channel is missing as well.
    const isLost = getCurrentUserId(state) !== "" && (!channel || channel.delete_at > 0);
    const written = text.get().text.trim();
    if (isLost && written) {
      const message = {
        id: "mobile.post_textbox.channel_gone",
        defaultMessage: "You can't post in this channel any more. You had written:",
      };
      Alert.alert(name, message, [], { written });
    }
  });
  // The empty list keeps the cleanup for the unmount alone, and the effect event still sees the
  // channel name of the latest render.
  useLayoutEffect(() => () => tell(), []);
}
