import { Image } from "react-native";
import type { PictureProps } from "./types/picture";

/** A picture in its box. Of a file the toolkit reads only what fills that, unless it is told to read the whole. */
export const Picture = ({ uri, label, canBeEnlarged, ...props }: PictureProps) => (
  <Image
    source={{ uri }}
    accessibilityLabel={label}
    resizeMethod={canBeEnlarged ? "scale" : undefined}
    {...props}
  />
);
