import type { ReactNode } from "react";
import { type StyleProp, StyleSheet, Text, type TextStyle, View, type ViewStyle } from "react-native";

interface MarkdownListItemProps {
  ordered: boolean;
  index: number;
  /** Goes on with an item that a picture interrupted. */
  continue?: boolean;
  /** How many lists there are around the item. */
  level: number;
  bulletWidth: number;
  bulletStyle?: TextStyle;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

const BULLETS = ["◦", "•"];

/** All bullets of a list stand in a column that has room for its largest number. */
export function getBulletWidth(ordered: boolean, start: number, itemCount: number): number {
  return ordered ? 9 * String(start + itemCount - 1).length + 7 : 15;
}

export function MarkdownListItem({
  ordered,
  index,
  continue: isContinued = false,
  level,
  bulletWidth,
  bulletStyle,
  style,
  children,
}: MarkdownListItemProps) {
  const bullet = ordered ? `${index}.` : BULLETS[level % 2];
  return (
    <View role="listitem" style={[styles.item, style]}>
      <Text aria-hidden={!ordered} style={[bulletStyle, styles.bullet, { minWidth: bulletWidth }]}>
        {!isContinued && bullet}
      </Text>
      <View style={styles.content}>{children}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  item: { flexDirection: "row", alignItems: "flex-start" },
  bullet: { textAlign: "right", marginRight: 5 },
  content: { flex: 1, minWidth: 0 },
});
