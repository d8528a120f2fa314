import { useEffect } from "react";
import { markChannelViewedAndRead } from "@/actions/channels/read_marks";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { addAppStateListener } from "@/platform/device/app_state";
import { clearChannelNotifications } from "@/platform/notifications/channel_notifications";
import { getCurrentChannelId } from "@/selectors/common";

const DELAY_MS = 1000;

/** Marks the channel on screen as read when the user comes back to the app, unless they go elsewhere at once. */
export function useReadOnReturn(): void {
  const dispatch = useDispatch();
  const channelId = useSelector(getCurrentChannelId);
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    const stopListening = addAppStateListener((state) => {
      clearTimeout(timer);
      if (state === "active" && channelId) {
        timer = setTimeout(() => {
          void clearChannelNotifications(channelId);
          dispatch(markChannelViewedAndRead(channelId));
        }, DELAY_MS);
      }
    });
    return () => {
      clearTimeout(timer);
      stopListening();
    };
  }, [channelId]);
}
