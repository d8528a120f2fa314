/** A list between sides that can be swiped. Its rows take taps while the keyboard is open; a drag may close that. */
export const listProps = (dragClosesKeyboard = true) => ({
  style: { flex: 1 },
  keyboardShouldPersistTaps: "always" as const,
  keyboardDismissMode: dragClosesKeyboard ? ("on-drag" as const) : ("none" as const),
});
