/*
 * Feeds each new height to one animated value that the view's style reads.
 */
import { useEffect, useState } from "react";
import { Animated } from "react-native";
import { prefersReducedMotion } from "../device/reduced_motion";
import type { GrowingViewProps } from "./types/motion";

/** A view that grows and shrinks to the height that it is told. */
export function GrowingView({ height, duration, style, ...props }: GrowingViewProps) {
  // Starts at the first height, so mounting shows no growth.
  const [shown] = useState(() => new Animated.Value(height));
  useEffect(() => {
    const motion = Animated.timing(shown, {
      toValue: height,
      duration: prefersReducedMotion() ? 0 : duration,
      useNativeDriver: false,
    });
    motion.start();
    // A further change stops this motion, and the next sets out from the height reached.
    return () => motion.stop();
  }, [height]);
  return <Animated.View {...props} style={[style, { height: shown, overflow: "hidden" }]} />;
}
