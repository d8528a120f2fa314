import { Vadivi4 } from "@/client/vadivi4";
import type { CustomEmojiRecord } from "@/state/types/emojis";
import type { SystemEmoji } from "@/utils/emoji_data";

type PicturedEmoji = Pick<CustomEmojiRecord, "id"> | (Pick<SystemEmoji, "aliases"> & Partial<SystemEmoji>);

export function getEmojiImageUrl(emoji: PicturedEmoji): string {
  return "id" in emoji
    ? Vadivi4.getCustomEmojiImageUrl(emoji.id)
    : Vadivi4.getSystemEmojiImageUrl(emoji.filename || emoji.aliases[0]);
}
