/*
 * Shows the grid of emoji and, under it, a bar with one icon per section. Both are built from the
 * same array, so a place in the bar is the same place in the grid. The marked place changes in two
 * ways: by a press in the bar, which also moves the grid, and by the grid itself through
 * onSection. The server's own emoji arrive in pages, asked for when the end of the grid is near or
 * when their icon is pressed.
 */
import { useRef, useState } from "react";
import { StyleSheet, View } from "react-native";
import { EmojiImage } from "@/components/emoji_image/emoji_image";
import { Spinner } from "@/components/spinner";
import { useSelector } from "@/components/store_hooks";
import { changeOpacity, fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { Touchable } from "@/components/touchable";
import { useScreenWidth } from "@/components/use_screen_width";
import { useTheme } from "@/components/use_theme";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { useFormatter } from "@/i18n/formatter_context";
import { EmojiGrid } from "@/platform/views/emoji_grid";
import { EMOJI_SIZE } from "@/platform/views/emoji_rows";
import { SightView } from "@/platform/views/sight_view";
import type { EmojiGridRef } from "@/platform/views/types/emoji_grid";
import {
  findInSheet,
  getEmojiSections,
  SECTION_ICONS,
  SECTION_TITLES,
} from "@/screens/add_reaction/emoji_sections";
import { useCustomEmojis } from "@/screens/add_reaction/use_custom_emojis";
import { getCustomEmojisByName } from "@/selectors/emojis";

interface AllEmojisProps {
  onEmojiPress: (emojiName: string) => void;
}

/**
 * Outside the component, so that the grid gets the same function at each render. It may refer to
 * the styles further down, because it runs only after the whole module has been evaluated.
 */
const renderEmoji = (name: string) => (
  <SightView style={styles.emoji}>
    <EmojiImage emojiName={name} size={EMOJI_SIZE} />
  </SightView>
);

/** All emoji in sections, above a bar that leads to each section. */
export function AllEmojis({ onEmojiPress }: AllEmojisProps) {
  const themed = getStyles(useTheme());
  const { formatMessage } = useFormatter();
  const width = useScreenWidth();
  const recent = useSelector((state) => state.views.recentEmojis);
  const custom = useSelector(getCustomEmojisByName);
  const { hasMore, loadMore, loadFirst } = useCustomEmojis();
  const grid = useRef<EmojiGridRef>(null);
  // Counts places in the sections array, not categories. With recently used emoji place 0 is
  // "recent", and without them it is the first category.
  const [current, setCurrent] = useState(0);
  // Only the title is added here, because it depends on the user's language. A key without a title
  // falls back to an empty id.
  const sections = getEmojiSections(recent, [...custom.keys()]).map((section) => ({
    ...section,
    title: formatMessage({ id: SECTION_TITLES[section.key] ?? "" }),
  }));
  // Marks the icon at once instead of waiting for the grid to report the section.
  const goTo = (place: number) => {
    setCurrent(place);
    grid.current?.goToSection(place);
    // The section is recognized by its key, since its place shifts by one when there are recent
    // emoji.
    if (sections[place]?.key === "custom") {
      loadFirst();
    }
  };
  return (
    <>
      <EmojiGrid
        ref={grid}
        sections={sections}
        width={width}
        titleStyle={themed.title}
        findInSheet={findInSheet}
        renderEmoji={renderEmoji}
        onPress={onEmojiPress}
        onSection={setCurrent}
        onEndNear={loadMore}
        footer={
          hasMore ? (
            <SightView style={styles.more}>
              <Spinner />
            </SightView>
          ) : undefined
        }
      />
      <View style={themed.bar}>
        {sections.map(({ key, title }, place) => (
          <Touchable
            key={key}
            label={title}
            onPress={() => goTo(place)}
            style={styles.section}
            pressedStyle={{ opacity: 0.5 }}
          >
            <VectorIcon
              type="fontawesome"
              name={SECTION_ICONS[key] ?? "smile-o"}
              size={17}
              style={place === current ? themed.currentIcon : themed.icon}
            />
          </Touchable>
        ))}
      </View>
    </>
  );
}

/**
 * With flex: 1 the icons share the bar evenly however many sections there are: ten of them on a
 * width of 360 get 36 each.
 */
const styles = StyleSheet.create({
  emoji: { width: EMOJI_SIZE, height: EMOJI_SIZE },
  more: { height: 45, justifyContent: "center" },
  section: { flex: 1, alignItems: "center", justifyContent: "center" },
});

const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  title: { fontSize: 15, fontWeight: "700", color: fadeText(centerChannelColor) },
  bar: {
    flexDirection: "row",
    height: 35,
    borderTopWidth: 1,
    borderColor: changeOpacity(centerChannelColor, 0.2),
  },
  icon: { color: changeOpacity(centerChannelColor, 0.5) },
  currentIcon: { color: centerChannelColor },
}));
