/*
 * Shows the current in-app notification at the top of the window and moves it in and out.
 * `inAppNotification` says whether there is one; the last one is kept so that its content can
 * still be drawn while the banner leaves. The caller supplies the component for the notification's
 * screen name.
 */
import { type ComponentType, Suspense, useState } from "react";
import { PanResponder, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { inAppNotification, Navigator } from "@/components/navigator/navigator";
import type { ScreenName } from "@/components/navigator/screen_props";
import { useLastDefined } from "@/components/use_last_defined";
import { ViewTypes } from "@/model/constants/view";
import { MotionView } from "@/platform/views/motion_view";
import { useLiveValue } from "@/utils/live_value";

const SWIPE_DISTANCE = 16;
/**
 * Serves as both the starting pose and the leaving pose, so the banner goes out the way it came.
 */
const hidden = { opacity: 0, translateY: -88 };

/** The place at the top of the window for a notification that arrives while the app is in use. */
export function InAppBanner({ getComponent }: { getComponent: (name: ScreenName) => ComponentType<object> }) {
  const current = useLiveValue(inAppNotification);
  // Content goes by `shown`, pose and touches by `current`: after dismissal the banner is still
  // drawn but no longer takes touches.
  const [shown, forget] = useLastDefined(current);
  const { top } = useSafeAreaInsets();
  // Made once in the state initializer, so a redraw in the middle of a swipe keeps the same
  // responder.
  const [swipe] = useState(() =>
    PanResponder.create({
      // Takes the touch from the content only after more than 16 upwards: a `dy` of -17 does, -16
      // or a downward move does not, so taps still reach the content.
      onMoveShouldSetPanResponderCapture: (_, { dy }) => dy < -SWIPE_DISTANCE,
      onPanResponderGrant: Navigator.dismissInAppNotification,
    }),
  );
  const Content = shown && getComponent(shown.screen);
  return (
    <View style={styles.place} pointerEvents="box-none" role="status" accessibilityLiveRegion="polite">
      {Content && (
        <MotionView
          style={[
            styles.banner,
            { paddingTop: top },
            shown.isBelowBar && { marginTop: ViewTypes.ANDROID_TOP_PORTRAIT },
          ]}
          pose={current ? {} : hidden}
          from={hidden}
          pointerEvents={current ? "auto" : "none"}
          onRest={forget}
        >
          <View {...swipe.panHandlers}>
            <Suspense>
              <Content {...shown.passProps} />
            </Suspense>
          </View>
        </MotionView>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  place: { position: "absolute", top: 0, left: 0, right: 0, alignItems: "center" },
  banner: { width: "100%", maxWidth: 600 },
});
