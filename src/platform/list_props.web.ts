import { dismissKeyboard } from "./keyboard";

/** Leaves swipes to the side to whoever lies around the list; the browser would hold their movements back. */
export const upright = { flex: 1, touchAction: "pan-y pinch-zoom" };

/** A list between sides that can be swiped. Its rows take taps while the keyboard is open; a drag may close that. */
export const listProps = (dragClosesKeyboard = true) => ({
  style: upright,
  ...(dragClosesKeyboard && { onTouchMove: dismissKeyboard }),
});
