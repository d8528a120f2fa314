import { useEffect, useRef, useState } from "react";
import { type GestureResponderEvent, type GestureResponderHandlers, PanResponder } from "react-native";

const SWIPE_START = 12;
const SWIPE_SPEED = 0.3;
/** A finger that has not moved for so long rests. */
const REST_MS = 80;

interface SwipeHandlers {
  /** How far a finger must go to bring about what it began. */
  width: number;
  /** Asked when a finger, or a mouse that is held down, moves to the side: is that for this view? */
  takesHold: (distance: number, start: number, isMouse: boolean) => boolean;
  /** Without a distance once the finger has let go. */
  onMove: (distance?: number) => void;
  /** To the right is 1, to the left -1; 0 means back to where it began. */
  onRelease: (direction: number) => void;
}

/** Only a browser has mice, and tells of them so. */
const isFromMouse = ({ nativeEvent }: GestureResponderEvent) =>
  "type" in nativeEvent && nativeEvent.type === "mousemove";

/** Follows a finger to the side, for a view that is given these handlers. */
export function useSwipe(handlers: SwipeHandlers): GestureResponderHandlers {
  const latest = useRef(handlers);
  useEffect(() => {
    latest.current = handlers;
  });
  const [pan] = useState(() => {
    let movedAt = 0;
    return PanResponder.create({
      // Not while the event is captured: the innermost view that can be swiped comes first.
      onMoveShouldSetPanResponder: (event, { dx, dy, moveX }) =>
        Math.abs(dx) > SWIPE_START &&
        Math.abs(dx) > 2 * Math.abs(dy) &&
        latest.current.takesHold(dx, moveX - dx, isFromMouse(event)),
      onPanResponderTerminationRequest: () => false,
      onPanResponderMove: ({ nativeEvent }, { dx }) => {
        movedAt = nativeEvent.timestamp;
        latest.current.onMove(dx);
      },
      onPanResponderRelease: ({ nativeEvent }, { dx, vx }) => {
        const { width, onMove, onRelease } = latest.current;
        const isFast = Math.abs(vx) > SWIPE_SPEED && nativeEvent.timestamp - movedAt < REST_MS;
        onMove();
        onRelease(isFast ? Math.sign(vx) : Math.abs(dx) > width / 2 ? Math.sign(dx) : 0);
      },
      onPanResponderTerminate: () => latest.current.onMove(),
    });
  });
  return pan.panHandlers;
}
