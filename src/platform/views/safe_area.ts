import { initialWindowMetrics } from "react-native-safe-area-context";

/** Whether the system keeps a strip at the lower edge of the screen for itself. */
export const hasSafeAreaInsets = (initialWindowMetrics?.insets.bottom ?? 0) > 0;
