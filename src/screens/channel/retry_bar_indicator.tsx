import { StyleSheet, View } from "react-native";
import { useSelector } from "react-redux";
import { LocalizedText } from "@/components/localized_text";
import { MotionView } from "@/platform/motion_view";
import { getConnection } from "@/selectors/device";
import { RequestStatus } from "@/state/constants/request_status";
import type { StoreState } from "@/state/types/store";

const HEIGHT = 38;

/** Without a connection other parts of the screen say so. */
const hasFailed = (state: StoreState): boolean =>
  state.views.channel.retryFailed &&
  state.requests.general.websocket.status === RequestStatus.SUCCESS &&
  getConnection(state);

/** Slides in over the upper edge of the posts when they could not be refreshed. */
export function RetryBarIndicator() {
  const failed = useSelector(hasFailed);
  return (
    <View style={styles.frame} pointerEvents="none" role="status">
      <MotionView pose={{ translateY: failed ? 0 : -HEIGHT }} duration={350} style={styles.bar}>
        {failed && (
          <LocalizedText
            id="mobile.retry_message"
            defaultMessage="Refreshing messages failed. Pull up to try again."
            style={styles.text}
          />
        )}
      </MotionView>
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { position: "absolute", top: 0, left: 0, right: 0, height: HEIGHT, overflow: "hidden" },
  bar: {
    height: HEIGHT,
    paddingHorizontal: 12,
    alignItems: "center",
    justifyContent: "center",
    backgroundColor: "#fb8000",
  },
  text: { fontSize: 12, color: "white" },
});
