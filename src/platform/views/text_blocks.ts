import { useState } from "react";
import { PixelRatio } from "react-native";
import type { TextLayout, TextMeasures } from "./types/text_blocks";

/** How wide the letters of the system's code font are, as a part of its size. */
const LETTER_WIDTH = 0.6;

/** Of a long text only the blocks around the part in sight are there. */
export function useTextBlocks({ blockHeight, fontSize }: TextMeasures): TextLayout {
  const [blockInSight, setBlockInSight] = useState(0);
  const scale = PixelRatio.getFontScale();
  return {
    isDrawn: (block) => Math.abs(block - blockInSight) <= 1,
    getStyle: ({ height, letters }) => ({
      height: height * scale,
      minWidth: letters * fontSize * LETTER_WIDTH * scale,
    }),
    onScroll: ({ nativeEvent }) =>
      setBlockInSight(Math.floor(nativeEvent.contentOffset.y / (blockHeight * scale))),
  };
}
