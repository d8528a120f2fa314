import { HALF_A_SIGN } from "@/utils/visible_text";

export interface LineBlock {
  /** From 1. */
  firstLine: number;
  /** How many lines begin in the block. */
  lineCount: number;
  /** It is a piece of a line that is too long for one row. */
  isFolded: boolean;
  rowCount: number;
  /** How many rows stand above it. */
  rowsAbove: number;
  /** With the breaks behind its lines. */
  text: string;
}

interface Limits {
  lines: number;
  /** A line that has more is folded, and cut itself. */
  letters: number;
  /** Of a folded line. */
  lettersPerRow: number;
}

/** Cuts a text into blocks that can be drawn one by one. Also tells how long its longest row is. */
export function cutLines(text: string, limits: Limits): { blocks: LineBlock[]; longestRow: number } {
  const blocks: LineBlock[] = [];
  let longestRow = 0;
  let firstLine = 1;
  let rowsAbove = 0;
  let isContinued = false;
  let start = 0;
  while (start <= text.length) {
    const room = text.slice(start, start + limits.letters + 1);
    const lines = room.split("\n");
    if (start + room.length < text.length) {
      // The last one goes on behind the room.
      lines.pop();
    }
    const isCut = lines.length === 0;
    const isFolded = isCut || isContinued;
    const rows = isCut
      ? [room.slice(0, limits.letters).replace(HALF_A_SIGN, "")]
      : lines.slice(0, isContinued ? 1 : limits.lines);
    const longest = Math.max(...rows.map((row) => row.length));
    const end = start + rows.join("\n").length + (isCut ? 0 : 1);
    const lineCount = isContinued ? 0 : rows.length;
    const rowCount = isFolded ? Math.ceil(longest / limits.lettersPerRow) : rows.length;
    blocks.push({ firstLine, lineCount, isFolded, rowCount, rowsAbove, text: text.slice(start, end) });
    longestRow = Math.max(longestRow, isFolded ? limits.lettersPerRow : longest);
    firstLine += lineCount;
    rowsAbove += rowCount;
    isContinued = isCut;
    start = end;
  }
  return { blocks, longestRow };
}
