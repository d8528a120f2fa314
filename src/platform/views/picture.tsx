import { Image } from "react-native";
import type { PictureProps } from "./types/picture";

/** What every phone can draw, and has room for several times: a pixel takes 4 bytes. */
const MOST_PIXELS = 9_000_000;
const LONGEST_SIDE = 4096;

/**
 * Of a file the toolkit reads only what fills its box, unless it is told to scale the whole. Even then it leaves out every
 * second pixel or more of what is longer than 2048, such as a picture of a phone's screen.
 */
function getResizeMethod({ width = 0, height = 0 }: Partial<PictureProps["ownSize"]> = {}) {
  const pixels = width * height;
  return pixels > 0 && pixels <= MOST_PIXELS && Math.max(width, height) <= LONGEST_SIDE ? "none" : "scale";
}

/** A picture in its box. */
export const Picture = ({ uri, label, canBeEnlarged, ownSize, ...props }: PictureProps) => (
  <Image
    source={{ uri }}
    accessibilityLabel={label}
    resizeMethod={canBeEnlarged ? getResizeMethod(ownSize) : undefined}
    {...props}
  />
);
