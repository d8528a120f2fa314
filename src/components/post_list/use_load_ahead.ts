import { type RefObject, useEffect, useLayoutEffect, useRef } from "react";
import type { ReadingListRef } from "@/platform/views/types/reading_list";

/** How much there should be above the visible part of the list, in heights of that part. */
const LOAD_AHEAD = 2.5;

/**
 * Asks for older posts well before the reader comes to the end of what is there, and when there is too little to fill
 * the screen. Returns what has to hear of each movement.
 */
export function useLoadAhead(
  list: RefObject<ReadingListRef | null>,
  rowCount: number,
  onLoadMoreUp: (() => void) | undefined,
): (isBack: boolean) => void {
  const isGoingBack = useRef(false);
  const check = () => {
    const place = list.current?.getPlace();
    if (!place) {
      return;
    }
    const isShort = place.fromStart + place.fromEnd === 0;
    if (isShort || (isGoingBack.current && place.fromStart < LOAD_AHEAD * place.height)) {
      onLoadMoreUp?.();
    }
  };
  const latestCheck = useRef(check);
  useLayoutEffect(() => {
    latestCheck.current = check;
  });
  const isPlanned = useRef(false);
  /** What has just moved or come in is seen first. */
  const checkSoon = () => {
    if (isPlanned.current) {
      return;
    }
    isPlanned.current = true;
    requestAnimationFrame(() =>
      setTimeout(() => {
        isPlanned.current = false;
        latestCheck.current();
      }),
    );
  };
  useEffect(checkSoon, [rowCount, onLoadMoreUp === undefined]);

  return (isBack) => {
    isGoingBack.current = isBack;
    checkSoon();
  };
}
