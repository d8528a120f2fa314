/**
 * Writes the built-in emoji table from the picture set that servers offer under /static/emoji/.
 * Run it again after an update of that package: npx tsx scripts/make_emoji_data.ts
 */
import { writeFileSync } from "node:fs";
import { createRequire } from "node:module";

interface SourceEmoji {
  category: string;
  image: string;
  short_names: string[];
  sort_order: number;
}

const SOURCE_CATEGORIES = {
  people: ["Smileys & Emotion", "People & Body"],
  nature: ["Animals & Nature"],
  foods: ["Food & Drink"],
  activity: ["Activities"],
  places: ["Travel & Places"],
  objects: ["Objects"],
  symbols: ["Symbols"],
  flags: ["Flags"],
};

const source: SourceEmoji[] = createRequire(import.meta.url)("emoji-datasource-google/emoji.json");
source.sort((a, b) => a.sort_order - b.sort_order);

const table = Object.fromEntries(
  Object.entries(SOURCE_CATEGORIES).map(([category, names]) => [
    category,
    source
      .filter((emoji) => names.includes(emoji.category))
      .map((emoji) => [emoji.image.replace(/\.png$/, ""), ...emoji.short_names].join(" ")),
  ]),
);

writeFileSync(
  new URL("../src/model/emojis/emoji_data.json", import.meta.url),
  `${JSON.stringify(table, null, 2)}\n`,
);
