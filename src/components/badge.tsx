import { type StyleProp, StyleSheet, Text, type TextStyle, View, type ViewStyle } from "react-native";

interface BadgeProps {
  /** Above 0 a number, below 0 a dot, at 0 nothing. */
  count: number;
  /** The box: its place, its colours. */
  style?: StyleProp<ViewStyle>;
  /** The number; its colour is also the dot's. */
  countStyle?: TextStyle;
}

/** A count on top of the button or row that it belongs to, which takes its taps. */
export function Badge({ count, style, countStyle }: BadgeProps) {
  if (count === 0) {
    return null;
  }
  const { fontSize, color } = { ...styles.count, ...countStyle };
  const lineHeight = Math.ceil(fontSize * 1.2);
  const room = (count > 9 ? 5 : 0) + (count > 99 ? 5 : 0);
  return (
    <View style={[styles.badge, { paddingHorizontal: room }, style]} pointerEvents="none">
      {count < 0 ? (
        <View style={[styles.dot, { backgroundColor: color }]} />
      ) : (
        <Text style={[styles.count, countStyle, { lineHeight, minWidth: lineHeight }]}>{count}</Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  badge: {
    position: "absolute",
    top: 2,
    right: 30,
    minWidth: 20,
    height: 20,
    borderRadius: 20,
    alignItems: "center",
    justifyContent: "center",
    backgroundColor: "#444",
  },
  dot: { width: 4, height: 4, borderRadius: 4 },
  count: { fontSize: 14, color: "white", textAlign: "center", fontVariant: ["tabular-nums"] },
});
