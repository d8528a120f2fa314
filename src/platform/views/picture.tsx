import { Image } from "react-native";
import type { PictureProps } from "./types/picture";

/** A picture that fills its box. */
export const Picture = ({ uri, label, style, onError }: PictureProps) => (
  <Image source={{ uri }} accessibilityLabel={label} style={style} onError={onError} />
);
