import type { View } from "react-native";

/** Where the keys go on from is a matter of the system here. */
export const keepFocusInSight = (): void => undefined;

/** Takes a part of the page for left, though it stays in sight. */
export const leavePart = (_part: View | null): void => undefined;
