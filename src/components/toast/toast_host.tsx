/*
 * Shows the text held by the shared toast value and animates it in and out. The container ignores
 * touches, so what lies beneath can still be pressed.
 */
import { StyleSheet, Text, View } from "react-native";
import { openToast } from "@/components/toast/toast";
import { useLastDefined } from "@/components/use_last_defined";
import { useFormatter } from "@/i18n/formatter_context";
import { MotionView } from "@/platform/views/motion_view";
import { useLiveValue } from "@/utils/live_value";

/**
 * Serves as the start of the entry and the end of the exit: a toast rises by 16 while it appears
 * and sinks by 16 while it goes.
 */
const hidden = { opacity: 0, translateY: 16 };

/** Draws the toast. Its place is always there, so that screen readers notice when it is filled. */
export function ToastHost() {
  const { formatMessage } = useFormatter();
  const current = useLiveValue(openToast);
  // The text outlives the current value, so there is still something to draw during the exit.
  // Calling forget then stores undefined, which removes the view; while a toast is showing it
  // stores the same text and changes nothing.
  const [text, forget] = useLastDefined(current);
  return (
    <View style={styles.place} pointerEvents="none" role="status" accessibilityLiveRegion="polite">
      {text !== undefined && (
        <MotionView
          style={styles.toast}
          pose={current === undefined ? hidden : {}}
          from={hidden}
          onRest={forget}
        >
          <Text style={styles.text}>{formatMessage(text)}</Text>
        </MotionView>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  place: { position: "absolute", bottom: 88, left: 24, right: 24, alignItems: "center" },
  toast: {
    maxWidth: 480,
    paddingVertical: 12,
    paddingHorizontal: 20,
    borderRadius: 24,
    backgroundColor: "rgba(32, 33, 36, 0.94)",
  },
  text: { fontSize: 14, lineHeight: 20, color: "white" },
});
