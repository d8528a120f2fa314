import { useDeferredValue } from "react";
import { Text, View } from "react-native";
import { EmojiImage } from "@/components/emoji_image/emoji_image";
import { makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";

const PICTURE_SIZE = 20;

/** An emoji to choose by its name, as a row of a list shows it. */
export function NamedEmoji({ name }: { name: string }) {
  const styles = getStyles(useTheme());
  // Where the list must show with a character that is typed, the names come first.
  const hasPicture = useDeferredValue(true, false);
  return (
    <>
      <View aria-hidden style={styles.picture}>
        {hasPicture && <EmojiImage emojiName={name} size={PICTURE_SIZE} />}
      </View>
      <Text numberOfLines={1} style={styles.name}>{`:${name}:`}</Text>
    </>
  );
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  picture: { width: PICTURE_SIZE, height: PICTURE_SIZE },
  name: { flex: 1, marginLeft: 10, fontSize: 13, color: centerChannelColor },
}));
