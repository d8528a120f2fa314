interface KeyPress {
  key: string;
  preventDefault(): void;
}

/**
 * Page Up, Page Down and Home work by themselves on what can have the focus. The end of a list that measures its rows
 * on the way is for the list to find.
 */
export const scrollAreaProps = (label: string, onEndKey: () => void) => ({
  role: "log" as const,
  "aria-live": "off" as const,
  "aria-label": label,
  tabIndex: 0,
  onKeyDown: (press: KeyPress) => {
    if (press.key === "End") {
      press.preventDefault();
      onEndKey();
    }
  },
});
