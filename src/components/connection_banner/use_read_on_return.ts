/*
 * Follows the app's state to leave the current channel in the background and to read it after a
 * second of being active. The listener and the obstacle share `isBack`, which is false from the
 * first change of state until that second is over.
 */
import { useEffect } from "react";
import { leaveCurrentChannel, readCurrentChannel } from "@/actions/channels/channel_view";
import { addObstacle } from "@/actions/channels/sight";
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
    // True from the start: whoever opens a channel is already there and needs no delay.
    let isBack = true;
    const stopWaiting = addObstacle(() => !isBack);
    const stopListening = addAppStateListener((state) => {
      // Each change of state cancels the pending read, so 400 ms in the app followed by another
      // switch leaves the channel unread.
      clearTimeout(timer);
      isBack = false;
      if (state === "background") {
        dispatch(leaveCurrentChannel());
      }
      if (state === "active" && channelId) {
        timer = setTimeout(() => {
          isBack = true;
          void clearChannelNotifications(channelId);
          dispatch(readCurrentChannel());
        }, DELAY_MS);
      }
    });
    // Also runs when the channel changes, so a timer set for the previous one can't clear its
    // notifications later.
    return () => {
      clearTimeout(timer);
      stopWaiting();
      stopListening();
    };
  }, [channelId]);
}
