import type { ImageStyle, StyleProp } from "react-native";

export interface PictureProps {
  uri: string;
  /** Read out by a screen reader; without it the picture is decoration. */
  label?: string;
  style: StyleProp<ImageStyle>;
  /** How the picture takes its place in a box of another shape; "cover" cuts it off, and is the default. */
  resizeMode?: "cover" | "contain";
  blurRadius?: number;
  /** Somebody may look at it more closely than its box allows. */
  canBeEnlarged?: boolean;
  /** In pixels, as the server has measured it. */
  ownSize?: { width: number; height: number };
  onError?: () => void;
}
