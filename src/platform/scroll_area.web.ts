import { upright } from "./list_props.web";
import type { ScrollAreaEvents } from "./types/scroll_area";

interface KeyPress {
  key: string;
  preventDefault(): void;
}

/**
 * Page Up, Page Down and Home work by themselves on what can have the focus. The end of a list that measures its rows
 * on the way is for the list to find.
 */
export const scrollAreaProps = (label: string, { onMove, onEndKey }: ScrollAreaEvents) => ({
  role: "log" as const,
  "aria-live": "off" as const,
  "aria-label": label,
  tabIndex: 0,
  style: upright,
  onWheel: onMove,
  onTouchMove: onMove,
  onPointerDown: onMove,
  onKeyDown: (press: KeyPress) => {
    onMove();
    if (press.key === "End") {
      press.preventDefault();
      onEndKey();
    }
  },
});
