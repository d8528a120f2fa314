/*
 * Animates four numbers from one pose to the next. The animated values live as long as the view,
 * and each change of the target stops the running motion and starts another from wherever the
 * values are by then.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { Animated, Easing } from "react-native";
import { prefersReducedMotion } from "../device/reduced_motion";
import type { MotionViewProps, Pose } from "./types/motion";

const rest = { opacity: 1, translateX: 0, translateY: 0, scale: 1 };
const parts = ["opacity", "translateX", "translateY", "scale"] as const;

const createValues = (pose: Pose) => ({
  opacity: new Animated.Value(pose.opacity ?? rest.opacity),
  translateX: new Animated.Value(pose.translateX ?? rest.translateX),
  translateY: new Animated.Value(pose.translateY ?? rest.translateY),
  scale: new Animated.Value(pose.scale ?? rest.scale),
});

/** A view that moves and fades to where it is told to be. */
export function MotionView({ pose, from = pose, duration = 200, onRest, style, ...props }: MotionViewProps) {
  // Made once: a later change of the starting pose has no effect.
  const [values] = useState(() => createValues(from));
  const tellRest = useEffectEvent(() => onRest?.());
  // Taken apart into numbers, so that a new pose object with equal parts doesn't start the motion
  // again.
  const { opacity, translateX, translateY, scale } = { ...rest, ...pose };
  useEffect(() => {
    const target = { opacity, translateX, translateY, scale };
    const motion = Animated.parallel(
      parts.map((part) =>
        Animated.timing(values[part], {
          toValue: target[part],
          duration: prefersReducedMotion() ? 0 : duration,
          easing: Easing.out(Easing.cubic),
          useNativeDriver: true,
        }),
      ),
    );
    // A motion that was stopped for a new target ends unfinished, and doesn't count as rest.
    motion.start(({ finished }) => finished && tellRest());
    return () => motion.stop();
  }, [opacity, translateX, translateY, scale]);
  const transform = [
    { translateX: values.translateX },
    { translateY: values.translateY },
    { scale: values.scale },
  ];
  return <Animated.View {...props} style={[style, { opacity: values.opacity, transform }]} />;
}
