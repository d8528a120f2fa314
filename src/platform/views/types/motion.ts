import type { ReactNode } from "react";
import type { StyleProp, ViewProps, ViewStyle } from "react-native";

export interface Pose {
  opacity?: number;
  translateX?: number;
  translateY?: number;
  scale?: number;
}

export interface MotionViewProps {
  /** Where the view is, or moves to. */
  pose: Pose;
  /** Where it comes from when it is first shown. */
  from?: Pose;
  /** Milliseconds; 0 to follow a finger. */
  duration?: number;
  onRest?: () => void;
  style?: StyleProp<ViewStyle>;
  pointerEvents?: ViewStyle["pointerEvents"];
  children?: ReactNode;
}

export interface GrowingViewProps extends ViewProps {
  height: number;
  duration: number;
}
