import { Text, type TextStyle, View } from "react-native";
import { useSelector } from "react-redux";
import { getEmojiImageUrl } from "@/client/emoji_image_url";
import { Vadivi4 } from "@/client/vadivi4";
import { useCachedImage } from "@/components/use_cached_image";
import { EmojiIndicesByAlias, Emojis } from "@/model/emojis/emoji_data";
import { isMinimumServerVersion } from "@/model/server_version";
import { Picture } from "@/platform/views/picture";
import { getCurrentUserId } from "@/selectors/common";
import { getCustomEmojisByName } from "@/selectors/emojis";
import { getConfig } from "@/selectors/general";
import type { StoreState } from "@/state/types/store";

interface EmojiImageProps {
  /** Without colons. */
  emojiName: string;
  /** What to show when there is no such emoji. */
  literal?: string;
  size?: number;
  /** Of the text form; its font size is the picture's size unless that is given. */
  textStyle?: TextStyle;
}

/** Nothing when there is no picture. */
function getImageUrl(state: StoreState, name: string): string | undefined {
  const emoji = Emojis[EmojiIndicesByAlias.get(name) ?? -1] ?? getCustomEmojisByName(state).get(name);
  return emoji && getEmojiImageUrl(emoji);
}

/** Whether a name without a picture may still turn out to be one of the server's own emoji. */
function mayBecomeEmoji(state: StoreState, name: string): boolean {
  const { EnableCustomEmoji, ExperimentalEnablePostMetadata } = getConfig(state);
  const version = Vadivi4.getServerVersion();
  return (
    EnableCustomEmoji === "true" &&
    ExperimentalEnablePostMetadata !== "true" &&
    getCurrentUserId(state) !== "" &&
    isMinimumServerVersion(version, 4, 7) &&
    !isMinimumServerVersion(version, 5, 12) &&
    !state.entities.emojis.nonExistentEmoji.has(name)
  );
}

export function EmojiImage({ emojiName, literal = "", size, textStyle }: EmojiImageProps) {
  const imageUrl = useSelector((state: StoreState) => getImageUrl(state, emojiName));
  const isText = useSelector((state: StoreState) => !imageUrl && !mayBecomeEmoji(state, emojiName));
  const location = useCachedImage(imageUrl, `emoji-${emojiName}`);
  if (isText) {
    return <Text style={textStyle}>{literal}</Text>;
  }
  const side = size ?? textStyle?.fontSize ?? 0;
  // Within a line an image stands on the baseline, but letters reach below it.
  const box = { width: side, height: side, transform: [{ translateY: Math.round(side / 8) }] };
  const label = literal || `:${emojiName}:`;
  return location ? (
    <Picture key={`${side}-${side}`} uri={location} label={label} style={box} />
  ) : (
    <View style={box} />
  );
}
