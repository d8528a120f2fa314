import { LinearGradient } from "expo-linear-gradient";
import type { FadeProps } from "./types/fade";

/** A ground on which colours pass into each other. */
export function Fade({ isSideways = false, ...props }: FadeProps) {
  return <LinearGradient {...props} {...(isSideways && { start: { x: 0, y: 0 }, end: { x: 1, y: 0 } })} />;
}
