import table from "./emoji_data.json";

export interface SystemEmoji {
  /** Every name between colons that stands for the emoji; the first is its own name. */
  aliases: [string, ...string[]];
  /** The picture on the server, without its extension. */
  filename: string;
}

export const Emojis: SystemEmoji[] = [];
export const EmojiIndicesByAlias = new Map<string, number>();
export const EmojiIndicesByCategory = new Map<string, number[]>();

for (const [category, lines] of Object.entries(table)) {
  const indices: number[] = [];
  for (const line of lines) {
    const [filename = "", name = "", ...otherNames] = line.split(" ");
    const emoji: SystemEmoji = { aliases: [name, ...otherNames], filename };
    for (const alias of emoji.aliases) {
      EmojiIndicesByAlias.set(alias, Emojis.length);
    }
    indices.push(Emojis.length);
    Emojis.push(emoji);
  }
  EmojiIndicesByCategory.set(category, indices);
}

/** The characters of a system emoji; nothing for those that a server has added. */
export function toCharacters(emojiName: string): string | undefined {
  const emoji = Emojis[EmojiIndicesByAlias.get(emojiName) ?? -1];
  return emoji && String.fromCodePoint(...emoji.filename.split("-").map((code) => Number.parseInt(code, 16)));
}

/** In the order of the emoji picker; the server's own emoji come last. */
export const CategoryNames = [...EmojiIndicesByCategory.keys(), "custom"];
