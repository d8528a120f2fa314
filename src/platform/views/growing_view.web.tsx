import { View } from "react-native";
import { prefersReducedMotion } from "../device/reduced_motion";
import type { GrowingViewProps } from "./types/motion";

/** A view that grows and shrinks to the height that it is told. */
export function GrowingView({ height, duration, style, ...props }: GrowingViewProps) {
  const motion = { transitionProperty: "height", transitionDuration: `${duration}ms` };
  return (
    <View
      {...props}
      style={[style, { height, overflow: "hidden" }, !prefersReducedMotion() && (motion as object)]}
    />
  );
}
