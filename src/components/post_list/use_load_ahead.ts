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
  rowCount: number,
  onLoadMoreUp: (() => void) | undefined,
): (metrics: ScrollMetrics) => void {
  const last = useRef({ offset: 0, height: 0, isBack: false });
  const ask = () => {
    const { contentLength, scroll, scrollLength } = list.current?.getState() ?? {};
    if (contentLength === undefined || scroll === undefined || scrollLength === undefined) {
      return;
    }
    const isNearTop = scroll < LOAD_AHEAD * scrollLength;
    if (contentLength < scrollLength || (last.current.isBack && isNearTop)) {
      onLoadMoreUp?.();
    }
  };
  const fill = useEffectEvent(ask);
  useEffect(() => fill(), [rowCount, onLoadMoreUp === undefined]);

  return ({ contentOffset: { y: offset }, contentSize: { height } }) => {
    // Rows that are added or measured above the reader move the offset, too.
    const isBack = height === last.current.height ? offset < last.current.offset : last.current.isBack;
    last.current = { offset, height, isBack };
    ask();
  };
}
