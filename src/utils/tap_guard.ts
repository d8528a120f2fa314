import { useState } from "react";
import { getInputs } from "@/platform/views/inputs";

const DOUBLE_TAP_WINDOW = 750;

/**
 * Drops the second tap of a double tap. Whoever has tapped something else in between, or gone back, means it. A `pause`
 * drops every further call for so long.
 */
export function useTapGuard<Args extends unknown[]>(
  handler: (...args: Args) => unknown,
  pause?: number,
): (...args: Args) => void {
  const [isMeant] = useState(() => createGuard(pause));
  return (...args) => {
    if (isMeant()) {
      handler(...args);
    }
  };
}

export function createGuard(pause?: number): () => boolean {
  let end = Number.NEGATIVE_INFINITY;
  let lastInput = 0;
  return () => {
    const now = performance.now();
    const isNextInput = getInputs() <= lastInput + 1;
    lastInput = getInputs();
    if (now < end && (isNextInput || pause !== undefined)) {
      return false;
    }
    end = now + (pause ?? DOUBLE_TAP_WINDOW);
    return true;
  };
}
