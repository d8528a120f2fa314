export interface LineBlock {
  /** From 1. */
  firstLine: number;
  lineCount: number;
  text: string;
}

/** Cuts a text behind every so many lines. Also tells how long its longest line is. */
export function cutLines(text: string, linesPerBlock: number): { blocks: LineBlock[]; longestLine: number } {
  const blocks: LineBlock[] = [];
  let longestLine = 0;
  let blockStart = 0;
  let lineStart = 0;
  let lineCount = 0;
  while (lineStart <= text.length) {
    const next = text.indexOf("\n", lineStart);
    const lineEnd = next < 0 ? text.length : next;
    longestLine = Math.max(longestLine, lineEnd - lineStart);
    lineStart = lineEnd + 1;
    lineCount += 1;
    if (lineCount === linesPerBlock || lineStart > text.length) {
      const firstLine = blocks.length * linesPerBlock + 1;
      blocks.push({ firstLine, lineCount, text: text.slice(blockStart, lineEnd) });
      blockStart = lineStart;
      lineCount = 0;
    }
  }
  return { blocks, longestLine };
}
