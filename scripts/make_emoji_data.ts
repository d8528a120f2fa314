/**
 * Writes the built-in emoji table from the picture set that servers offer under /static/emoji/, and draws all emoji of a
 * category into one picture: the browser's emoji picker can't wait for two thousand.
 * Run it again after an update of that package: npx tsx scripts/make_emoji_data.ts
 */
import { readFileSync, writeFileSync } from "node:fs";
import { createRequire } from "node:module";
import { chromium } from "@playwright/test";
import { requireChromium } from "./chromium.ts";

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

const packages = createRequire(import.meta.url);
const source: SourceEmoji[] = packages("emoji-datasource-google/emoji.json");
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

/** As `src/platform/views/emoji_sheets.web.ts` expects them. */
const SHEET_COLUMNS = 16;
/** In pixels; a good screen has two for each point. */
const SHEET_EMOJI_SIZE = 60;

const browser = await chromium.launch({ executablePath: requireChromium() });
const page = await browser.newPage();
for (const [category, lines] of Object.entries(table)) {
  const pictures = lines.map((line) => {
    const path = packages.resolve(`emoji-datasource-google/img/google/64/${line.split(" ", 1)}.png`);
    return `data:image/png;base64,${readFileSync(path, "base64")}`;
  });
  const sheet = await page.evaluate(
    async ({ pictures, columns, size }) => {
      const canvas = document.createElement("canvas");
      canvas.width = columns * size;
      canvas.height = Math.ceil(pictures.length / columns) * size;
      const context = canvas.getContext("2d");
      for (const [index, url] of pictures.entries()) {
        const picture = new Image();
        picture.src = url;
        await picture.decode();
        const x = (index % columns) * size;
        context?.drawImage(picture, x, Math.floor(index / columns) * size, size, size);
      }
      return canvas.toDataURL("image/webp", 0.6);
    },
    { pictures, columns: SHEET_COLUMNS, size: SHEET_EMOJI_SIZE },
  );
  const target = new URL(`../assets/emoji/${category}.webp`, import.meta.url);
  writeFileSync(target, sheet.slice(sheet.indexOf(",") + 1), "base64");
}
await browser.close();
