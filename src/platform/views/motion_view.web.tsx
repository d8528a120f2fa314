import { useEffectEvent, useLayoutEffect, useRef } from "react";
import { View } from "react-native";
import { prefersReducedMotion } from "../device/reduced_motion";
import type { MotionViewProps, Pose } from "./types/motion";

interface Look {
  opacity: string;
  transform: string;
}

const lookOf = ({ opacity = 1, translateX = 0, translateY = 0, scale = 1 }: Pose): Look => ({
  opacity: String(opacity),
  transform:
    translateX === 0 && translateY === 0 && scale === 1
      ? "none"
      : `translate(${translateX}px, ${translateY}px) scale(${scale})`,
});

/** Where an element is in the middle of a movement. Asking for it costs time. */
function readLook(element: HTMLElement): Look {
  const { opacity, transform } = getComputedStyle(element);
  return { opacity, transform };
}

/** A view that moves and fades to where it is told to be. */
export function MotionView({ pose, from = pose, duration = 200, onRest, style, ...props }: MotionViewProps) {
  const view = useRef<View>(null);
  const motion = useRef<Animation>(null);
  const shown = useRef(lookOf(from));
  const tellRest = useEffectEvent(() => onRest?.());
  const { opacity, transform } = lookOf(pose);
  useLayoutEffect(() => {
    const element: unknown = view.current;
    const start = shown.current;
    shown.current = { opacity, transform };
    if (!(element instanceof HTMLElement) || (start.opacity === opacity && start.transform === transform)) {
      return;
    }
    const time = prefersReducedMotion() ? 0 : duration;
    const current = motion.current?.playState === "running" ? readLook(element) : start;
    motion.current?.cancel();
    if (time > 0) {
      motion.current = element.animate([{ ...current }, { opacity, transform }], {
        duration: time,
        easing: "cubic-bezier(0.2, 0, 0, 1)",
      });
    }
    // The end of an animation is not reported while the page is hidden.
    const timer = setTimeout(() => tellRest(), time);
    return () => clearTimeout(timer);
  }, [opacity, transform]);
  return <View {...props} ref={view} style={[style, { opacity: Number(opacity), transform }]} />;
}
