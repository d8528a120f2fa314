import { Text, View } from "react-native";
import { EmojiImage } from "@/components/emoji_image/emoji_image";
import { makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";

/** An emoji to choose by its name, as a row of a list shows it. */
export function NamedEmoji({ name }: { name: string }) {
  const styles = getStyles(useTheme());
  return (
    <>
      <View aria-hidden>
        <EmojiImage emojiName={name} size={20} />
      </View>
      <Text numberOfLines={1} style={styles.name}>{`:${name}:`}</Text>
    </>
  );
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  name: { flex: 1, marginLeft: 10, fontSize: 13, color: centerChannelColor },
}));
