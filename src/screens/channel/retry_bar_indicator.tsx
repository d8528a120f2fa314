/*
 * Shows a bar that reports a failed refresh and repeats it for the current channel when pressed.
 * hasRefreshFailed needs a failed attempt, an open websocket and a connection at once. Its result
 * drives the slide, while a remembered copy keeps the bar mounted until it has slid out.
 */
import { Pressable, StyleSheet, View } from "react-native";
import { refreshChannelWithRetry } from "@/actions/posts/channel_posts";
import { LocalizedText } from "@/components/localized_text";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { useLastDefined } from "@/components/use_last_defined";
import { RequestStatus } from "@/model/constants/request_status";
import { MotionView } from "@/platform/views/motion_view";
import { BANNER_HEIGHT } from "@/screens/channel/announcement_banner";
import { getCurrentChannelId } from "@/selectors/common";
import { getConnection } from "@/selectors/device";
import type { StoreState } from "@/state/types/store";

/**
 * Frame, bar and slide distance share this height. If they differed, part of the bar could stay
 * visible at rest or be cut off when shown.
 */
const RETRY_BAR_HEIGHT = BANNER_HEIGHT;

/** Without a connection other parts of the screen say so. */
export const hasRefreshFailed = (state: StoreState): boolean =>
  state.views.channel.retryFailed &&
  state.requests.general.websocket.status === RequestStatus.SUCCESS &&
  getConnection(state);

/** Slides in over the upper edge of the posts when they could not be refreshed. */
export function RetryBarIndicator() {
  const dispatch = useDispatch();
  const channelId = useSelector(getCurrentChannelId);
  const failed = useSelector(hasRefreshFailed);
  // False is turned into undefined so that the last true is kept. When failed goes from true to
  // false, isThere stays true while the bar slides up for 350 ms; then onRest calls forget and the
  // pressable is unmounted. Without this the bar would vanish before the motion began.
  const [isThere, forget] = useLastDefined(failed || undefined);
  // The frame lies over the posts all the time. With box-none it takes no touches itself, so the
  // posts beneath can be used while no bar is shown.
  return (
    <View style={styles.frame} pointerEvents="box-none" role="status">
      <MotionView pose={{ translateY: failed ? 0 : -RETRY_BAR_HEIGHT }} duration={350} onRest={forget}>
        {isThere && (
          // Not everybody has a finger to pull with.
          <Pressable
            accessibilityRole="button"
            onPress={() => void dispatch(refreshChannelWithRetry(channelId))}
            style={styles.bar}
          >
            <LocalizedText
              id="mobile.retry_message"
              defaultMessage="Refreshing messages failed. Pull up to try again."
              style={styles.text}
            />
          </Pressable>
        )}
      </MotionView>
    </View>
  );
}

/**
 * The hidden overflow clips the bar when it is moved up by its own height, so it doesn't show over
 * what lies above the posts.
 */
const styles = StyleSheet.create({
  frame: { position: "absolute", top: 0, left: 0, right: 0, height: RETRY_BAR_HEIGHT, overflow: "hidden" },
  bar: {
    height: RETRY_BAR_HEIGHT,
    paddingHorizontal: 12,
    alignItems: "center",
    justifyContent: "center",
    backgroundColor: "#fb8000",
  },
  text: { fontSize: 12, color: "white" },
});
