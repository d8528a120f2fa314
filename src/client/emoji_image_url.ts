/*
 * Picks the image address of an emoji: a record with an `id` goes by that id, any other by
 * `filename` or else its first alias.
 */
import { Vadivi4 } from "@/client/vadivi4";
import type { SystemEmoji } from "@/model/emojis/emoji_data";
import type { CustomEmojiRecord } from "@/model/types/emojis";

type PicturedEmoji = Pick<CustomEmojiRecord, "id"> | (Pick<SystemEmoji, "aliases"> & Partial<SystemEmoji>);

export function getEmojiImageUrl(emoji: PicturedEmoji): string {
  return "id" in emoji
    ? Vadivi4.getCustomEmojiImageUrl(emoji.id)
    : Vadivi4.getSystemEmojiImageUrl(emoji.filename || emoji.aliases[0]);
}
