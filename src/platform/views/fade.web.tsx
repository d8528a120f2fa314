/*
 * Draws the gradient as a CSS background on a plain view.
 */
import { View } from "react-native";
import type { FadeProps } from "./types/fade";

/** A ground on which colours pass into each other. */
export function Fade({ colors, isSideways = false, locations, style, ...props }: FadeProps) {
  // A location of 0.25 becomes "25%"; a colour without an entry in the locations stands at 100%.
  const stops = colors.map((color, index) =>
    locations ? `${color} ${100 * (locations[index] ?? 1)}%` : color,
  );
  const backgroundImage = `linear-gradient(${isSideways ? 90 : 180}deg, ${stops.join(", ")})`;
  return <View {...props} style={[style, { backgroundImage } as object]} />;
}
