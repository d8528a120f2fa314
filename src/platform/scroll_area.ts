/** Lets a list be read with whatever the device has beside a finger. */
export const scrollAreaProps = (_label: string, _onEndKey: () => void) => ({
  keyboardDismissMode: "interactive" as const,
  keyboardShouldPersistTaps: "handled" as const,
});
