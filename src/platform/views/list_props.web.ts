import { dismissKeyboard } from "./keyboard";

/** A list between sides that can be swiped. Its rows take taps while the keyboard is open; a drag may close that. */
export const listProps = (dragClosesKeyboard = true) => ({
  // Swipes to the side are for whoever lies around the list; the browser would hold their movements back.
  style: { flex: 1, touchAction: "pan-y pinch-zoom" },
  "data-rows": true,
  ...(dragClosesKeyboard && { onTouchMove: dismissKeyboard }),
});
