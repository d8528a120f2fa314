/*
 * Turns the device's network state and the socket's request status into a bar that reads offline,
 * connecting or connected. Effects move `place` from hidden to shown on a failure or after a long
 * wait, and on to leaving once the connection stands; the end of the slide then makes it hidden
 * again. A keeper, started on mount and stopped on unmount, does the connecting and is told to
 * restart after repeated failures. The same loss and return are also spoken, and a loss sets the
 * user's own status to offline.
 */
import { useEffect, useRef, useState } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { type ConnectionKeeper, keepConnection } from "@/actions/live/connection_keeper";
import { setCurrentUserStatusOffline } from "@/actions/people/users";
import { logout } from "@/actions/session/session";
import { Alert } from "@/components/alert_host/alert";
import { useReadOnReturn } from "@/components/connection_banner/use_read_on_return";
import { LocalizedText } from "@/components/localized_text";
import { say } from "@/components/spoken_news";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { useFormatter } from "@/i18n/formatter_context";
import { RequestStatus } from "@/model/constants/request_status";
import { addAppStateListener, getAppState } from "@/platform/device/app_state";
import { MotionView } from "@/platform/views/motion_view";
import { getConnection } from "@/selectors/device";

/**
 * The clipping window, the bar and the length of the slide share this value. If they differed, a
 * strip of the bar would stay in sight or its end would be cut off.
 */
const HEIGHT = 38;
const SLIDE_MS = 300;
const COLOR_CHANGE_MS = 100;
/**
 * 100 ms for the change to green and 500 ms to read it, so the bar starts to leave 600 ms after
 * the connection is there.
 */
const GOOD_NEWS_MS = COLOR_CHANGE_MS + 500;

/** A connection comes about sooner, also on a slow phone. */
const PATIENCE_MS = 5000;

/** With more failures in a row the address itself may be wrong, so the server is asked again. */
const MOST_FAILURES = 3;

const messages = {
  offline: { id: "mobile.offlineIndicator.offline", defaultMessage: "No internet connection" },
  connecting: { id: "mobile.offlineIndicator.connecting", defaultMessage: "Connecting..." },
  connected: { id: "mobile.offlineIndicator.connected", defaultMessage: "Connected" },
};

/**
 * Holds the live connection while it is mounted, and says so when there is none: in a bar that slides in over the
 * top edge of the view around it.
 */
export function ConnectionBanner() {
  const dispatch = useDispatch();
  const isOnline = useSelector(getConnection);
  const socket = useSelector((state) => state.requests.general.websocket);
  // "leaving" keeps the bar rendered while it slides out; going straight to "hidden" would remove
  // it without any movement.
  const [place, setPlace] = useState<"hidden" | "shown" | "leaving">("hidden");
  const keeper = useRef<ConnectionKeeper>(null);
  const askToSignInAgain = useAuthenticationAlert();
  useReadOnReturn();

  // The empty dependency list gives one keeper for each mount. Its callbacks are those of the
  // first render, which is enough because they use just the state setter and dispatch.
  useEffect(() => {
    keeper.current = keepConnection(dispatch, {
      onUnreachable: () => setPlace("shown"),
      onFailure: askToSignInAgain,
    });
    return () => keeper.current?.stop();
  }, []);

  // Both are needed: a socket status that still says success doesn't count while the device is
  // offline.
  const isConnected = isOnline && socket.status === RequestStatus.SUCCESS;
  useEffect(() => {
    const hasFailed = socket.status === RequestStatus.FAILURE;
    if (!isOnline || hasFailed) {
      setPlace("shown");
    }
    // The error field is read as a number of failures here. With 3 the keeper is left alone, with
    // 4 it is restarted and given that number. The effect depends on the whole socket object, so a
    // new count is noticed even when the status stays at failure.
    const failures = socket.error ?? 0;
    if (isOnline && hasFailed && failures > MOST_FAILURES) {
      keeper.current?.restart(failures);
    }
  }, [isOnline, socket]);
  useEffect(() => {
    if (isConnected) {
      // Looks at the place when the timer ends, so a bar that was never shown stays hidden and a
      // quick first connection passes without a message. If the connection is lost within the 600
      // ms, the cleanup drops the timer and the bar stays.
      const timer = setTimeout(() => setPlace((now) => (now === "shown" ? "leaving" : now)), GOOD_NEWS_MS);
      return () => clearTimeout(timer);
    }
    // Where a server keeps silent, nothing fails for a long time.
    let timer: ReturnType<typeof setTimeout> | undefined;
    // Patience runs out only while the app is active: each change of its state drops the timer,
    // and a return to the app begins the 5 seconds afresh.
    const follow = (appState: string) => {
      clearTimeout(timer);
      timer = appState === "active" ? setTimeout(() => setPlace("shown"), PATIENCE_MS) : undefined;
    };
    // Starts the wait for the state the app is in already, without needing a change first.
    follow(getAppState());
    const stopListening = addAppStateListener(follow);
    return () => {
      clearTimeout(timer);
      stopListening();
    };
  }, [isConnected]);

  const state = isOnline ? (isConnected ? "connected" : "connecting") : "offline";
  const isLost = place === "shown" && !isConnected;
  const { formatMessage } = useFormatter();
  // Starts as false, so mounting says nothing. Going from offline to connecting leaves `isLost`
  // true and is not spoken either; the next words come when the connection is back.
  const wasLost = useRef(false);
  useEffect(() => {
    if (isLost !== wasLost.current) {
      wasLost.current = isLost;
      say(formatMessage(messages[state]));
    }
  }, [isLost]);

  // Has to stay below the hooks, which must run in the same order on every render.
  if (place === "hidden") {
    return null;
  }
  const isShown = place === "shown";
  // Runs when the slide has come to rest. After sliding out it takes the bar away; after sliding
  // in it sets the user offline, unless the connection has come back meanwhile.
  const rest = () => {
    if (!isShown) {
      setPlace("hidden");
    } else if (!isConnected) {
      dispatch(setCurrentUserStatusOffline());
    }
  };
  // Touches pass through to the view below, and the window clips the bar while it is moved up by
  // its own height.
  return (
    <View pointerEvents="none" style={styles.window}>
      <MotionView
        from={{ translateY: -HEIGHT }}
        pose={{ translateY: isShown ? 0 : -HEIGHT }}
        duration={SLIDE_MS}
        onRest={rest}
        style={styles.bar}
      >
        <MotionView pose={{ opacity: isConnected ? 1 : 0 }} duration={COLOR_CHANGE_MS} style={styles.good} />
        <LocalizedText {...messages[state]} style={styles.text} />
        {state === "connecting" && <ActivityIndicator size="small" color="white" />}
        {state === "connected" && <VectorIcon type="material" name="check" size={20} style={styles.icon} />}
      </MotionView>
    </View>
  );
}

function useAuthenticationAlert(): () => void {
  const dispatch = useDispatch();
  return () =>
    Alert.alert(
      { id: "mobile.authentication_error.title", defaultMessage: "Authentication Error" },
      {
        id: "mobile.authentication_error.message",
        defaultMessage: "Velmora has encountered an error. Please re-authenticate to start a new session.",
      },
      [
        {
          text: { id: "navbar_dropdown.logout", defaultMessage: "Logout" },
          // The alert can't be dismissed and has no other button, so logging out is the way on.
          onPress: () => dispatch(logout()),
        },
      ],
      { cancelable: false },
    );
}

const styles = StyleSheet.create({
  window: { position: "absolute", top: 0, left: 0, right: 0, height: HEIGHT, overflow: "hidden" },
  bar: {
    height: HEIGHT,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "center",
    gap: 8,
    paddingHorizontal: 12,
    backgroundColor: "#939393",
  },
  good: { position: "absolute", top: 0, left: 0, right: 0, bottom: 0, backgroundColor: "#629a41" },
  text: { color: "white", fontSize: 12, fontWeight: "bold" },
  icon: { color: "white" },
});
