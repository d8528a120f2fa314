import { useState } from "react";

const DOUBLE_TAP_WINDOW = 750;

/**
 * Drops calls that follow a call within the window. The window belongs to the returned function, so make it
 * once; inside a component, `useTapGuard` keeps it through every drawing.
 */
export function preventDoubleTap<Args extends unknown[]>(
  handler: (...args: Args) => unknown,
  window = DOUBLE_TAP_WINDOW,
): (...args: Args) => void {
  const isFree = createWindow(window);
  return (...args) => {
    if (isFree()) {
      handler(...args);
    }
  };
}

export function useTapGuard<Args extends unknown[]>(
  handler: (...args: Args) => unknown,
  window = DOUBLE_TAP_WINDOW,
): (...args: Args) => void {
  const [isFree] = useState(() => createWindow(window));
  return (...args) => {
    if (isFree()) {
      handler(...args);
    }
  };
}

function createWindow(length: number): () => boolean {
  let end = Number.NEGATIVE_INFINITY;
  return () => {
    const now = performance.now();
    if (now < end) {
      return false;
    }
    end = now + length;
    return true;
  };
}
