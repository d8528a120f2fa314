import type { ViewProps } from "react-native";

export interface MeasuredViewProps extends Omit<ViewProps, "onLayout"> {
  /** Called once the view has its place, and when its height changes. */
  onHeight: (height: number) => void;
}
