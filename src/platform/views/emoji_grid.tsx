/*
 * Draws sections of emoji as one list, whose items are titles and rows of tiles, each kind with a
 * fixed height. The layout yields these items and also the offset of each section. Those offsets
 * serve both ways: to jump to a section that the parent asks for, and to tell the parent which
 * section has been reached by scrolling.
 */
import { LegendList, type LegendListRef } from "@legendapp/list/react-native";
import { useImperativeHandle, useRef } from "react";
import { Pressable, StyleSheet, Text, View } from "react-native";
import {
  BELOW_START,
  type EmojiRow,
  findSection,
  GRID_MARGIN,
  GUTTER,
  layOutEmojis,
  TILE_SIZE,
  TITLE_HEIGHT,
} from "./emoji_rows";
import { listProps } from "./list_props";
import type { EmojiGridProps } from "./types/emoji_grid";

/** Hundreds of emoji to choose from, in sections. */
export function EmojiGrid({
  ref,
  sections,
  width,
  titleStyle,
  renderEmoji,
  onPress,
  onSection,
  onEndNear,
  footer,
}: EmojiGridProps) {
  const list = useRef<LegendListRef>(null);
  const { rows, starts } = layOutEmojis(sections, width);
  /** A section near the end may not reach the upper edge. */
  const isJumping = useRef(false);
  useImperativeHandle(ref, () => ({
    async goToSection(place) {
      // Scrolling that the jump causes must not be reported: for a section that stays below the
      // upper edge, the parent would hear of an earlier one.
      isJumping.current = true;
      // A section counts as reached only beyond its start. With starts at 0 and 118, an offset of
      // 118 still belongs to the first section, and 121 to the second.
      const offset = (starts[place] ?? 0) + BELOW_START;
      await list.current?.scrollToOffset({ offset, animated: false });
      isJumping.current = false;
    },
  }));
  // Places without a name still get an empty tile, because the row spreads its children over the
  // whole width: two emoji alone would end up at opposite sides instead of under their columns.
  const renderRow = ({ item: row }: { item: EmojiRow }) =>
    "title" in row ? (
      <Text accessibilityRole="header" style={[styles.title, titleStyle]}>
        {row.title}
      </Text>
    ) : (
      <View style={styles.row}>
        {row.names.map((name, column) =>
          name === undefined ? (
            <View key={column} style={styles.tile} />
          ) : (
            <Pressable
              key={column}
              accessibilityRole="button"
              accessibilityLabel={`:${name}:`}
              onPress={() => onPress(name)}
              style={({ pressed }) => [styles.tile, pressed && styles.pressed]}
            >
              {renderEmoji(name)}
            </Pressable>
          ),
        )}
      </View>
    );
  return (
    <View style={styles.grid}>
      <LegendList
        ref={list}
        data={rows}
        renderItem={renderRow}
        keyExtractor={({ key }) => key}
        getItemType={(row) => ("title" in row ? "title" : "row")}
        getFixedItemSize={(row) => ("title" in row ? TITLE_HEIGHT : TILE_SIZE)}
        extraData={titleStyle}
        ListFooterComponent={footer}
        onEndReached={onEndNear}
        onEndReachedThreshold={1}
        onScroll={({ nativeEvent }) => {
          if (!isJumping.current) {
            onSection(findSection(starts, nativeEvent.contentOffset.y));
          }
        }}
        showsVerticalScrollIndicator={false}
        {...listProps()}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  grid: { flex: 1, marginHorizontal: GRID_MARGIN },
  title: { marginHorizontal: GUTTER, height: TITLE_HEIGHT, lineHeight: TITLE_HEIGHT },
  row: { flexDirection: "row", justifyContent: "space-between" },
  tile: { width: TILE_SIZE, height: TILE_SIZE, alignItems: "center", justifyContent: "center" },
  pressed: { opacity: 0.5 },
});
