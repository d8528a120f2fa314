import type { ReactNode } from "react";
import { StyleSheet, Text, type TextStyle, View } from "react-native";

interface MarkdownListItemProps {
  ordered: boolean;
  index: number;
  /** Goes on with an item that a picture interrupted. */
  continue?: boolean;
  /** How many lists there are around the item. */
  level: number;
  bulletWidth: number;
  bulletStyle?: TextStyle;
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
  children,
}: MarkdownListItemProps) {
  const bullet = ordered ? `${index}.` : BULLETS[level % 2];
  return (
    <View style={styles.item}>
      <View style={[styles.bullet, { width: bulletWidth }]}>
        {!isContinued && <Text style={bulletStyle}>{bullet}</Text>}
      </View>
      <View style={styles.content}>{children}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  item: { flexDirection: "row", alignItems: "flex-start" },
  bullet: { alignItems: "flex-end", marginRight: 5 },
  content: { flex: 1, minWidth: 0 },
});
