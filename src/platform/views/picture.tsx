import { Image } from "react-native";
import type { PictureProps } from "./types/picture";

/** A picture in its box. */
export const Picture = ({ uri, label, ...props }: PictureProps) => (
  <Image source={{ uri }} accessibilityLabel={label} {...props} />
);
