/*
 * Draws the row of tabs over a list of reactions and reports which one is pressed. The counts that
 * come in are summed for a leading tab without a name, and the emojis follow in the order given.
 * The header holds no selection of its own: a press goes out through the callback, and the tab is
 * marked once the new name comes back as a prop.
 */
import { Text } from "react-native";
import { EmojiImage } from "@/components/emoji_image/emoji_image";
import { LocalizedText } from "@/components/localized_text";
import { makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { Touchable } from "@/components/touchable";
import { useTheme } from "@/components/use_theme";
import type { EmojiCount } from "@/model/posts/reactions";
import { SidewaysView } from "@/platform/views/sideways_view";

/**
 * Exported because the panel around the header has to be told the same height. The strip itself is
 * 1 lower, 36.5.
 */
export const REACTION_HEADER_HEIGHT = 37.5;

interface ReactionHeaderProps {
  emojis: readonly EmojiCount[];
  /** The name of an emoji; nothing stands for all. */
  selected?: string;
  onSelect: (name?: string) => void;
}

/** A tab for all reactions, and one for each emoji. */
export function ReactionHeader({ emojis, selected, onSelect }: ReactionHeaderProps) {
  const styles = getStyles(useTheme());
  const total = emojis.reduce((sum, { count }) => sum + count, 0);
  // Counts of 3 and 2 give tabs of 5, 3 and 2. The first has no name, so it equals a selection of
  // undefined and is marked when nothing is chosen.
  const tabs: { name?: string; count: number }[] = [{ count: total }, ...emojis];
  return (
    <SidewaysView role="tablist" style={styles.tabs}>
      {tabs.map(({ name, count }) => (
        <Touchable
          key={name ?? ""}
          accessibilityRole="tab"
          aria-selected={name === selected}
          onPress={() => onSelect(name)}
          style={[styles.tab, name === selected && styles.selected]}
          pressedStyle={{ opacity: 0.5 }}
        >
          {name === undefined ? (
            <LocalizedText id="mobile.reaction_header.all_emojis" defaultMessage="All" style={styles.text} />
          ) : (
            <EmojiImage emojiName={name} literal={`:${name}:`} size={16} textStyle={styles.text} />
          )}
          <Text style={styles.text}>{count}</Text>
        </Touchable>
      ))}
    </SidewaysView>
  );
}

/**
 * A tab has its 2 wide bottom border even when not selected, only transparent, so that selecting
 * it changes a colour and moves nothing.
 */
const getStyles = makeStyleSheetFromTheme(({ buttonBg }) => ({
  tabs: { height: REACTION_HEADER_HEIGHT - 1, paddingHorizontal: 7 },
  tab: {
    flexDirection: "row",
    alignItems: "center",
    gap: 6,
    minWidth: 44,
    paddingHorizontal: 10,
    borderBottomWidth: 2,
    borderColor: "transparent",
  },
  selected: { borderColor: buttonBg },
  text: { fontSize: 16, color: buttonBg },
}));
