import type { ScrollAreaEvents } from "./types/scroll_area";

/** Lets a list be read with whatever the device has beside a finger. */
export const scrollAreaProps = (_label: string, { onMove }: ScrollAreaEvents) => ({
  style: { flex: 1 },
  keyboardDismissMode: "interactive" as const,
  keyboardShouldPersistTaps: "handled" as const,
  onScrollBeginDrag: onMove,
});
