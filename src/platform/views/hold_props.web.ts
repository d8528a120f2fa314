import type { MouseEvent } from "react";
import type { GestureResponderEvent } from "react-native";
import { hasSelectedText } from "./selected_text";

/** A right click can itself select the word under it. */
let hadSelectedText = false;

/** Whether the browser's own menu is of more use: for an address, and for a text that somebody has selected. */
function wantsBrowserMenu({ target, nativeEvent }: MouseEvent): boolean {
  const isByMouse = "pointerType" in nativeEvent && nativeEvent.pointerType === "mouse";
  return isByMouse && (hadSelectedText || (target instanceof Element && target.closest("a[href]") !== null));
}

/** Under a finger that rests, the browser would select the text, and the press would end. */
const allowSelection =
  (userSelect: "" | "none") =>
  ({ currentTarget }: GestureResponderEvent) => {
    const element: unknown = currentTarget;
    if (element instanceof HTMLElement) {
      // The name that all browsers know.
      element.style.webkitUserSelect = userSelect;
    }
  };

/**
 * For a pressable that opens something when it is held. On a desktop the same is asked for with the right mouse
 * button, the menu key or Shift+F10, and by screen readers with a command of their own.
 */
export const holdProps = (open: () => void) => ({
  onLongPress: open,
  onTouchStart: allowSelection("none"),
  onTouchEnd: allowSelection(""),
  onTouchCancel: allowSelection(""),
  onMouseDown() {
    hadSelectedText = hasSelectedText();
  },
  onContextMenu(event: MouseEvent) {
    if (!event.defaultPrevented && !wantsBrowserMenu(event)) {
      event.preventDefault();
      open();
    }
  },
});
