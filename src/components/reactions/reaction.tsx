import { Text, View } from "react-native";
import { EmojiImage } from "@/components/emoji_image/emoji_image";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { Touchable } from "@/components/touchable";
import { useTheme } from "@/components/use_theme";
import { holdProps } from "@/platform/views/hold_props";
import { useTapGuard } from "@/utils/tap_guard";

/** As long as a double tap, which would take back what it has just done. Whoever changes their mind is slower. */
const GUARD_MS = 400;

interface ReactionProps {
  emojiName: string;
  count: number;
  /** One of them is the user's own. */
  highlight: boolean;
  onPress: () => void;
  onLongPress: () => void;
}

/** How many people have reacted with one emoji. */
export function Reaction({ emojiName, count, highlight, onPress, onLongPress }: ReactionProps) {
  const styles = getStyles(useTheme());
  const literal = `:${emojiName}:`;
  return (
    <Touchable
      accessibilityRole="checkbox"
      aria-checked={highlight}
      label={`${literal} ${count}`}
      onPress={useTapGuard(onPress, GUARD_MS)}
      {...holdProps(onLongPress)}
      style={styles.touchable}
      pressedStyle={{ opacity: 0.5 }}
    >
      <View style={[styles.chip, highlight && styles.highlighted]}>
        <EmojiImage emojiName={emojiName} literal={literal} size={20} textStyle={styles.count} />
        <Text style={styles.count}>{count}</Text>
      </View>
    </Touchable>
  );
}

const CHIP_HEIGHT = 30;

/** Of what can be touched, a browser tints only what can be seen when the mouse is there. */
const SEEN: object = {
  backgroundPosition: "center",
  backgroundRepeat: "no-repeat",
  backgroundSize: `100% ${CHIP_HEIGHT}px`,
};

const getStyles = makeStyleSheetFromTheme(({ linkColor }) => ({
  /** Higher than what can be seen, for fingers. */
  touchable: { ...SEEN, height: 44, justifyContent: "center" },
  chip: {
    flexDirection: "row",
    alignItems: "center",
    gap: 6,
    height: CHIP_HEIGHT,
    paddingHorizontal: 6,
    borderWidth: 1,
    borderColor: changeOpacity(linkColor, 0.4),
    borderRadius: 4,
  },
  highlighted: { backgroundColor: changeOpacity(linkColor, 0.1) },
  count: { color: linkColor },
}));
