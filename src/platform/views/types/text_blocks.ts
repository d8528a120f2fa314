import type { ScrollViewProps, TextStyle } from "react-native";

export interface TextMeasures {
  /** Of all blocks but the last. */
  blockHeight: number;
  fontSize: number;
}

export interface TextLayout {
  isDrawn: (block: number) => boolean;
  getStyle: (size: { height: number; letters: number }) => TextStyle;
  onScroll?: ScrollViewProps["onScroll"];
}
