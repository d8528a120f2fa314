import type { EmojiSection } from "./types/emoji_grid";

export const EMOJI_SIZE = 30;
/** Free room on each side of an emoji, which takes taps as well. */
export const GUTTER = 7.5;
export const TILE_SIZE = EMOJI_SIZE + 2 * GUTTER;
export const TITLE_HEIGHT = 28;
/** How far the tiles stay away from the sides of the window. */
export const GRID_MARGIN = 15 - GUTTER;

export type EmojiRow =
  | { key: string; title: string }
  /** As many as there are columns; the last places of a section may be empty. */
  | { key: string; names: readonly (string | undefined)[] };

interface EmojiRows {
  columns: number;
  rows: readonly EmojiRow[];
  /** How far down the title of each section is. */
  starts: readonly number[];
}

export function layOutEmojis(sections: readonly EmojiSection[], width: number): EmojiRows {
  const columns = Math.max(1, Math.floor((width - 30) / TILE_SIZE));
  const rows: EmojiRow[] = [];
  const starts: number[] = [];
  let offset = 0;
  for (const { key, title, names } of sections) {
    starts.push(offset);
    rows.push({ key, title });
    offset += TITLE_HEIGHT;
    for (let first = 0; first < names.length; first += columns) {
      const row = Array.from({ length: columns }, (_, column) => names[first + column]);
      rows.push({ key: `${key}-${first}`, names: row });
      offset += TILE_SIZE;
    }
  }
  return { columns, rows, starts };
}

/** The section that somebody has come to who has scrolled so far. */
export function findSection(starts: readonly number[], scrolled: number): number {
  const next = starts.findIndex((offset) => offset >= scrolled);
  return next < 0 ? starts.length - 1 : Math.max(next - 1, 0);
}

/** A little of what lies above its title stays out of sight, so that one has come to the section. */
export const BELOW_START = 3;
