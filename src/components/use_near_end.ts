import type { NativeScrollEvent } from "@legendapp/list/react-native";
import { useEffect, useRef } from "react";

/** More rows are asked for when what lies below is lower than this many times the list. */
const LOAD_AHEAD = 6;
const GATHERING_MS = 100;

/** Gives a list what to do when it is scrolled, so that more rows are asked for before its end is in sight. */
export function useNearEnd(loadMore: () => void): (scroll: NativeScrollEvent) => void {
  const lastOffset = useRef(0);
  const gathering = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(gathering.current), []);
  return ({ contentOffset: { y }, contentSize, layoutMeasurement }) => {
    const movesToEnd = y > Math.max(lastOffset.current, 0);
    lastOffset.current = y;
    if (movesToEnd && contentSize.height - y < LOAD_AHEAD * layoutMeasurement.height) {
      clearTimeout(gathering.current);
      gathering.current = setTimeout(loadMore, GATHERING_MS);
    }
  };
}
