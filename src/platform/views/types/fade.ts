import type { ViewProps } from "react-native";

export interface FadeProps extends ViewProps {
  /** From the top to the bottom, or from the left to the right. */
  colors: readonly [string, string, ...string[]];
  isSideways?: boolean;
  /** How far down each colour lies, from 0 to 1. Without them, the distances are the same. */
  locations?: readonly [number, number, ...number[]];
}
