import { useState } from "react";
import { PixelRatio, useWindowDimensions } from "react-native";
import type { TextLayout } from "./types/text_blocks";

/** How wide the letters of the system's code font are, as a part of its size. */
const LETTER_WIDTH = 0.6;

/** Of a long text only the blocks around the part in sight are there. */
export function useTextBlocks(fontSize: number): TextLayout {
  const [screensAbove, setScreensAbove] = useState(0);
  const screen = useWindowDimensions().height;
  const scale = PixelRatio.getFontScale();
  return {
    isDrawn: ({ top, height }) =>
      (top + height) * scale > (screensAbove - 1) * screen && top * scale < (screensAbove + 3) * screen,
    getStyle: ({ height, letters }) => ({
      height: height * scale,
      minWidth: letters * fontSize * LETTER_WIDTH * scale,
    }),
    fold: (text, letters) => text.replace(new RegExp(`.{${letters}}`, "gsu"), "$&\n"),
    onScroll: ({ nativeEvent }) => setScreensAbove(Math.floor(nativeEvent.contentOffset.y / screen)),
  };
}
