/*
 * Describes a row of views that may go without role or style.
 */
import type { ReactNode } from "react";
import type { Role, StyleProp, ViewStyle } from "react-native";

export interface SidewaysViewProps {
  role?: Role;
  /** Of the row. */
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}
