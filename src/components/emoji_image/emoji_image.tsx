import { type ImageStyle, type StyleProp, Text, type TextStyle, View } from "react-native";
import { getEmojiImageUrl } from "@/client/emoji_image_url";
import { Vadivi4 } from "@/client/vadivi4";
import { useSelector } from "@/components/store_hooks";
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

/** A picture in the place of a letter stands on the line, but letters reach below it. */
const lower = (side: number) => ({ transform: [{ translateY: Math.round(side / 8) }] });

export function EmojiImage(props: EmojiImageProps) {
  const { emojiName, literal, size, textStyle } = props;
  const side = size ?? textStyle?.fontSize ?? 0;
  const box = [{ width: side, height: side }, size === undefined && lower(side)];
  const label = literal || `:${emojiName}:`;
  const emoji = Emojis[EmojiIndicesByAlias.get(emojiName) ?? -1];
  // Anybody may load the built-in ones, so that whatever shows pictures can keep them by itself.
  return emoji ? (
    <Picture key={side} uri={getEmojiImageUrl(emoji)} label={label} style={box} />
  ) : (
    <CustomEmojiImage {...props} side={side} box={box} label={label} />
  );
}

interface CustomEmojiImageProps extends EmojiImageProps {
  side: number;
  box: StyleProp<ImageStyle>;
  label: string;
}

function CustomEmojiImage({ emojiName, literal = "", textStyle, side, box, label }: CustomEmojiImageProps) {
  const emoji = useSelector((state) => getCustomEmojisByName(state).get(emojiName));
  const isText = useSelector((state) => !emoji && !mayBecomeEmoji(state, emojiName));
  const location = useCachedImage(emoji && getEmojiImageUrl(emoji), `emoji-${emojiName}`);
  if (isText) {
    return <Text style={textStyle}>{literal}</Text>;
  }
  return location ? (
    <Picture key={side} uri={location} label={label} style={box} />
  ) : (
    <View style={{ width: side, height: side }} />
  );
}
