import activity from "@assets/emoji/activity.webp";
import flags from "@assets/emoji/flags.webp";
import foods from "@assets/emoji/foods.webp";
import nature from "@assets/emoji/nature.webp";
import objects from "@assets/emoji/objects.webp";
import people from "@assets/emoji/people.webp";
import places from "@assets/emoji/places.webp";
import symbols from "@assets/emoji/symbols.webp";
import { EMOJI_SIZE } from "./emoji_rows";
import type { SheetPlace } from "./types/emoji_grid";

/** One picture for all emoji of a category, drawn by `scripts/make_emoji_data.ts`. */
export const emojiSheets: Readonly<Record<string, unknown>> = {
  activity,
  flags,
  foods,
  nature,
  objects,
  people,
  places,
  symbols,
};

const COLUMNS = 16;

/** Shows one emoji of a sheet in the middle of a box. */
export function getSheetStyle({ category, index }: SheetPlace) {
  const x = -(index % COLUMNS) * EMOJI_SIZE;
  const y = -Math.floor(index / COLUMNS) * EMOJI_SIZE;
  return {
    backgroundImage: `url("${emojiSheets[category]}")`,
    backgroundSize: `${COLUMNS * EMOJI_SIZE}px auto`,
    backgroundPosition: `${x}px ${y}px`,
  };
}
