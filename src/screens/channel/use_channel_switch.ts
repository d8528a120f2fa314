import { useRef } from "react";
import { handleSelectChannel, setChannelLoading } from "@/actions/channels/channel_view";
import { startLoadingPosts } from "@/actions/posts/channel_posts";
import { useDispatch, useStore } from "@/components/store_hooks";
import { useAppEvent } from "@/components/use_app_event";
import { getCurrentUserId } from "@/selectors/common";

/** Lets the drawer glide away before the new channel takes the processor. */
const SWITCH_DELAY_MS = 250;

/** Shows the channel that was chosen in the drawer. */
export function useChannelSwitch(): void {
  const dispatch = useDispatch();
  const { getState } = useStore();
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useAppEvent("switch_channel", (channel, previousChannelId) => {
    // Whoever is quick to choose another channel doesn't want to see the first one.
    clearTimeout(timer.current);
    if (channel.id === previousChannelId) {
      dispatch(setChannelLoading(false));
      return;
    }
    const userId = getCurrentUserId(getState());
    const startedLoad = dispatch(startLoadingPosts(channel.id));
    timer.current = setTimeout(async () => {
      // The user may have signed out meanwhile.
      if (userId && getCurrentUserId(getState()) === userId) {
        await dispatch(handleSelectChannel(channel.id, false, startedLoad));
        dispatch(setChannelLoading(false));
      }
    }, SWITCH_DELAY_MS);
  });
}
