import type { ImageStyle, StyleProp } from "react-native";

export interface PictureProps {
  uri: string;
  /** Read out by a screen reader; without it the picture is decoration. */
  label?: string;
  style: StyleProp<ImageStyle>;
  onError?: () => void;
}
