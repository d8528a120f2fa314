import { type RefObject, useEffect, useLayoutEffect, useRef } from "react";
import type { PostListRow } from "@/components/post_list/post_list_rows";
import type { ReadingListRef } from "@/platform/views/types/reading_list";

/** How much there should be above the visible part of the list, in heights of that part. */
const AT_REST = 3;
const ON_THE_WAY_BACK = 5;

/**
 * Calls `onLoadMoreUp` when less than a few screens of posts are left above the reader, and when all posts together don't
 * fill the screen. Where all posts are new, it leaves the reader at the first and waits with the former until they scroll.
 * Returns a function to be called whenever the list is scrolled, with whether it went back to older posts.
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
