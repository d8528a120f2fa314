import type { TextLayout } from "./types/text_blocks";

/**
 * All of a long text is there to be searched and copied. The browser lays out what is in sight. Between blocks that stand
 * in a line, and within folded ones, it copies no break that the text doesn't have.
 */
export const useTextBlocks = (_fontSize: number): TextLayout => ({
  isDrawn: () => true,
  columnStyle: { display: "block", width: 0, minWidth: "100%", lineHeight: 0 } as object,
  getStyle: ({ height, letters, isFolded }) =>
    ({
      display: "inline-block",
      verticalAlign: "top",
      contentVisibility: "auto",
      minHeight: height,
      minWidth: `max(100%, ${letters}ch)`,
      whiteSpace: "pre",
      ...(isFolded && {
        width: 0,
        paddingRight: `max(0px, 100% - ${letters}ch)`,
        whiteSpace: "break-spaces",
        lineBreak: "anywhere",
      }),
    }) as object,
  fold: (text) => text,
});
