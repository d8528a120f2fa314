import type { LegendListRef } from "@legendapp/list/react-native";
import { type RefObject, useEffect, useEffectEvent, useRef } from "react";

/** How much there should be above the visible part of the list, in heights of that part. */
const LOAD_AHEAD = 2.5;

interface ScrollMetrics {
  contentOffset: { y: number };
  contentSize: { height: number };
}

/**
 * Asks for older posts well before the reader comes to the end of what is there, and when there is too little to fill
 * the screen. Returns what has to hear of each movement.
 */
export function useLoadAhead(
  list: RefObject<LegendListRef | null>,
  hasMoved: RefObject<boolean>,
  rowCount: number,
  onLoadMoreUp: (() => void) | undefined,
): (metrics: ScrollMetrics) => void {
  const last = useRef({ fromEnd: 0, isBack: false });
  const check = () => {
    const state = list.current?.getState();
    if (!state) {
      return;
    }
    const isShort = state.contentLength < state.scrollLength;
    const isNearBeginning = state.scroll < LOAD_AHEAD * state.scrollLength;
    if (isShort || (last.current.isBack && isNearBeginning)) {
      onLoadMoreUp?.();
    }
  };
  const checkNewRows = useEffectEvent(check);
  useEffect(() => {
    // By then they are measured and have their place.
    const frame = requestAnimationFrame(checkNewRows);
    return () => cancelAnimationFrame(frame);
  }, [rowCount, onLoadMoreUp === undefined]);

  return ({ contentOffset, contentSize }) => {
    // Measured from the end, rows that come in above the reader are no movement.
    const fromEnd = contentSize.height - contentOffset.y;
    const distance = fromEnd - last.current.fromEnd;
    const isBack = Math.abs(distance) > 1 ? hasMoved.current && distance > 0 : last.current.isBack;
    last.current = { fromEnd, isBack };
    check();
  };
}
