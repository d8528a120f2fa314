import type { TextLayout, TextMeasures } from "./types/text_blocks";

/** All of a long text is there to be searched and copied. The browser lays out what is in sight. */
export const useTextBlocks = (_measures: TextMeasures): TextLayout => ({
  isDrawn: () => true,
  getStyle: ({ height, letters }) =>
    ({ contentVisibility: "auto", whiteSpace: "pre", height, minWidth: `${letters}ch` }) as object,
});
