// Nothing needs this yet.

import { createGuard } from "@/utils/tap_guard";

/** As `useTapGuard`, outside of components. The guard belongs to the returned function, so make it once. */
export function preventDoubleTap<Args extends unknown[]>(
  handler: (...args: Args) => unknown,
  pause?: number,
): (...args: Args) => void {
  const isMeant = createGuard(pause);
  return (...args) => {
    if (isMeant()) {
      handler(...args);
    }
  };
}
