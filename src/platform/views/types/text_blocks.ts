import type { ScrollViewProps, TextStyle, ViewStyle } from "react-native";

/** In pixels, unless the user wants larger letters. */
interface BlockPlace {
  top: number;
  height: number;
}

interface BlockSize {
  height: number;
  /** How many stand in the longest row. */
  letters: number;
  /** The text has no breaks, and goes on in the next row after so many letters. */
  isFolded: boolean;
}

export interface TextLayout {
  isDrawn: (place: BlockPlace) => boolean;
  /** Of what stands around the blocks, if some are folded. */
  columnStyle?: ViewStyle;
  getStyle: (size: BlockSize) => TextStyle;
  /** Puts the breaks into the text of a folded block where its style can't. */
  fold: (text: string, letters: number) => string;
  onScroll?: ScrollViewProps["onScroll"];
}
