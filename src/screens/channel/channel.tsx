/*
 * Decides between a loading placeholder and the open channel, and starts what belongs to the
 * signed-in home as a whole. The placeholder gives way as soon as there is a current channel or
 * the request for the user's channels has failed, and it doesn't come back while this component
 * stays mounted. The remaining work hangs on effects: badge, notifications and background follow
 * the store and the theme, while the session check and its clean-up run on mount.
 */
import { useEffect, useState } from "react";
import { View } from "react-native";
import { getMissingProfilesByIds } from "@/actions/people/missing_people";
import { addLeftPicture } from "@/actions/posts/draft_files";
import { selectPost } from "@/actions/posts/post_records";
import { Vadivi4 } from "@/client/vadivi4";
import { ChannelLoadingPlaceholder } from "@/components/channel_loading_placeholder";
import type { ScreenProps } from "@/components/navigator/screen_props";
import { useScreen } from "@/components/navigator/use_screen";
import { ThemedScreenContainer } from "@/components/screen_container/themed_screen_container";
import { useDispatch, useSelector, useStore } from "@/components/store_hooks";
import { useTheme } from "@/components/use_theme";
import { AppEventEmitter } from "@/model/app_event_emitter";
import { isOutsideChannel } from "@/model/channels/channel_utils";
import { RequestStatus } from "@/model/constants/request_status";
import { clearChannelNotifications } from "@/platform/notifications/channel_notifications";
import { setBadge } from "@/platform/notifications/local_notifications";
import { afterInteractions } from "@/platform/views/interactions";
import { useLeftForms } from "@/screens/channel/left_forms";
import { LostTexts } from "@/screens/channel/lost_texts";
import { EmptyChannelNavBar } from "@/screens/channel/nav_bar/empty_channel_nav_bar";
import { OpenChannel } from "@/screens/channel/open_channel";
import { useInteractiveDialog } from "@/screens/channel/use_interactive_dialog";
import { useLaunchLink } from "@/screens/channel/use_launch_link";
import { useLoadTimes } from "@/screens/channel/use_load_times";
import { useSight } from "@/screens/channel/use_sight";
import { useTeamChannels } from "@/screens/channel/use_team_channels";
import { getCurrentChannel } from "@/selectors/channels";
import { getCurrentChannelId } from "@/selectors/common";
import { getBadgeCount } from "@/selectors/unread_counts";

/** The home of a user who is signed in. */
export function Channel({ skipMetrics = false }: ScreenProps["Channel"]) {
  // The hooks below stand before the branch on hasDrawers, because React needs them in the same
  // order on each render, whichever of the two views is returned.
  const { setStyle } = useScreen();
  const { centerChannelBg } = useTheme();
  const channelId = useSelector(getCurrentChannelId);
  const hasFailed = useSelector(
    (state) => state.requests.channels.myChannels.status === RequestStatus.FAILURE,
  );
  // From there on another team can be chosen, too.
  const [hasDrawers, setHasDrawers] = useState(false);
  // Setting state while rendering makes React render again before it draws, so the placeholder
  // doesn't flash when a channel is already known. The test of hasDrawers ends the loop after one
  // round, and as nothing sets it back to false, a channel id that becomes empty later doesn't
  // bring the placeholder back.
  if (!hasDrawers && (channelId || hasFailed)) {
    setHasDrawers(true);
  }
  const retryLoadChannels = useTeamChannels();
  useLaunchLink();
  useInteractiveDialog();
  useLoadTimes(skipMetrics);
  useStart();
  useSight();
  useLeftForms();
  useEffect(() => setStyle({ screenBackgroundColor: centerChannelBg }), [centerChannelBg]);
  const badge = useSelector(getBadgeCount);
  // An effect may return nothing but a clean-up function, so void drops the result of setBadge.
  useEffect(() => void setBadge(badge), [badge]);
  useEffect(() => {
    if (channelId) {
      void clearChannelNotifications(channelId);
    }
  }, [channelId]);
  // The drawers build their lists once the posts are there, and nothing moves that could stutter.
  useEffect(() => {
    // The flag turns true at most once per mount, so the event goes out once and not with each
    // change of channel.
    if (hasDrawers) {
      afterInteractions(() => AppEventEmitter.emit("renderDrawer"));
    }
  }, [hasDrawers]);

  // A failure leads here as well, even without a channel. The retry function is passed on only
  // while the request stands as failed, so its presence tells OpenChannel about the failure.
  if (hasDrawers) {
    return (
      <>
        <LostTexts />
        <OpenChannel retryLoadChannels={hasFailed ? retryLoadChannels : undefined} />
      </>
    );
  }
  return (
    <ThemedScreenContainer>
      <EmptyChannelNavBar />
      <View style={{ flex: 1 }}>
        <ChannelLoadingPlaceholder />
      </View>
    </ThemedScreenContainer>
  );
}

function useStart(): void {
  const dispatch = useDispatch();
  const { getState } = useStore();
  useEffect(() => {
    // This has to come first: without a token the steps below are skipped and only the reset is
    // sent.
    if (!Vadivi4.getToken()) {
      // The session has ended while something was loaded that leads here.
      AppEventEmitter.emit("NAVIGATION_RESET");
      return;
    }
    // A thread that was open when the app was last closed isn't any more.
    dispatch(selectPost(""));
    void dispatch(addLeftPicture());
    // Read from the store once instead of subscribed to, as the effect has no dependencies. A
    // channel opened later doesn't pass through here.
    const state = getState();
    const channel = getCurrentChannel(state);
    // Only an outside conversation whose other member is recorded needs this; for other channels
    // nothing is requested.
    if (channel?.teammate_id && isOutsideChannel(channel)) {
      void dispatch(getMissingProfilesByIds([channel.teammate_id]));
    }
  }, []);
}
