import { type RefObject, useEffect, useLayoutEffect, useRef } from "react";
import type { PostListRow } from "@/components/post_list/post_list_rows";
import type { ReadingListRef } from "@/platform/views/types/reading_list";

/** How much there should be above the visible part of the list, in heights of that part. */
const AT_REST = 3;
const ON_THE_WAY_BACK = 5;

/**
 * Asks for older posts well before the reader comes to the end of what is there, and when there is too little to fill
 * the screen. A reader who is told of more above is left there, and has to set out. Returns what has to hear of each
 * movement.
 */
export function useLoadAhead(
  list: RefObject<ReadingListRef | null>,
  { length, 1: second }: readonly PostListRow[],
  onLoadMoreUp: (() => void) | undefined,
): (isBack: boolean) => void {
  const wanted = useRef(second?.kind === "newMessages" ? 0 : AT_REST);
  const check = () => {
    const place = list.current?.getPlace();
    if (!place) {
      return;
    }
    const isShort = place.fromStart + place.fromEnd === 0;
    if (isShort || place.fromStart < wanted.current * place.height) {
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
  useEffect(checkSoon, [length, onLoadMoreUp === undefined]);

  return (isBack) => {
    wanted.current = isBack ? ON_THE_WAY_BACK : 0;
    checkSoon();
  };
}
