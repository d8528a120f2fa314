/*
 * Lets a list be pulled beyond one edge to reload it. The touch handlers sit on the frame around
 * the list and turn the finger's way into a part from 0 to 1, which moves, fades and turns the
 * sign. Letting go at 1 calls onRefresh; from then on the owner's refreshing flag keeps the sign
 * out.
 */
import { type ReactNode, useRef, useState } from "react";
import { type GestureResponderEvent, StyleSheet, View } from "react-native";
import { Spinner } from "@/components/spinner";
import { useTheme } from "@/components/use_theme";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { MotionView } from "@/platform/views/motion_view";

interface PullToRefreshProps {
  /** Which end of the list is pulled away from its edge. */
  edge: "top" | "bottom";
  /** Whether there is nothing left to scroll to there, so that a pull is meant for us. */
  isAtEdge: () => boolean;
  refreshing: boolean;
  onRefresh: () => void;
  children: ReactNode;
}

const SIGN_SIZE = 40;
/**
 * The hidden sign is moved by this whole height beyond the edge, where the window of the same
 * height clips it.
 */
const SIGN_ROOM = SIGN_SIZE + 16;
const PULL_LENGTH = 100;

/** Asks for news when a list is pulled beyond its end. */
export function PullToRefresh({ edge, isAtEdge, refreshing, onRefresh, children }: PullToRefreshProps) {
  const { centerChannelBg, linkColor } = useTheme();
  // Makes the way inwards positive at both edges: down from the top, up from the bottom.
  const inwards = edge === "top" ? 1 : -1;
  const start = useRef<number>(undefined);
  const [part, setPart] = useState(0);

  const begin = ({ nativeEvent }: GestureResponderEvent) => {
    // Decided when the touch begins. A finger that scrolls the list to its edge doesn't start a
    // pull until it touches again.
    start.current = !refreshing && isAtEdge() ? nativeEvent.touches[0]?.pageY : undefined;
  };
  const follow = ({ nativeEvent }: GestureResponderEvent) => {
    const [finger] = nativeEvent.touches;
    if (finger && start.current !== undefined) {
      // At the top, a finger going from 200 to 250 gives 0.5; at the bottom, 250 to 200 does. The
      // wrong direction stays at 0, and beyond 100 it stays at 1.
      setPart(Math.min(Math.max(((finger.pageY - start.current) * inwards) / PULL_LENGTH, 0), 1));
    }
  };
  const end = () => {
    // The limit above makes exactly 1 reachable. Whoever moves back before letting go gets less
    // than 1 and cancels the refresh.
    if (part === 1) {
      onRefresh();
    }
    setPart(0);
  };
  const shown = refreshing ? 1 : part;
  return (
    <View
      style={styles.frame}
      onTouchStart={begin}
      onTouchMove={follow}
      onTouchEnd={end}
      onTouchCancel={() => setPart(0)}
    >
      {children}
      <View style={[styles.window, { [edge]: 0 }]} pointerEvents="none">
        <MotionView
          pose={{ translateY: (shown - 1) * SIGN_ROOM * inwards, opacity: shown }}
          duration={part > 0 ? 0 : 200}
          style={[styles.sign, { backgroundColor: centerChannelBg }]}
        >
          {refreshing ? (
            <Spinner size="small" color={linkColor} />
          ) : (
            <VectorIcon
              type="material"
              name="refresh"
              size={24}
              style={{ color: linkColor, transform: [{ rotate: `${part * 270}deg` }] }}
            />
          )}
        </MotionView>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { flex: 1 },
  window: {
    position: "absolute",
    left: 0,
    right: 0,
    height: SIGN_ROOM,
    alignItems: "center",
    overflow: "hidden",
  },
  sign: {
    width: SIGN_SIZE,
    height: SIGN_SIZE,
    marginTop: 8,
    borderRadius: SIGN_SIZE / 2,
    alignItems: "center",
    justifyContent: "center",
    boxShadow: "0 1px 4px rgba(0, 0, 0, 0.3)",
  },
});
