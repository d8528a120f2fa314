/** How a list gets along with an open keyboard: its rows take taps, and dragging it may close the keyboard. */
export const listKeyboardProps = (dragCloses = true) => ({
  keyboardShouldPersistTaps: "always" as const,
  keyboardDismissMode: dragCloses ? ("on-drag" as const) : ("none" as const),
});
