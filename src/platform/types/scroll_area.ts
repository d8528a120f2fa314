export interface ScrollAreaEvents {
  /** The reader scrolls, and not the app. */
  onMove: () => void;
  onEndKey: () => void;
}
