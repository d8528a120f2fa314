/*
 * Lays its children out in a row between two thin lines of the same colour.
 */
import type { ReactNode } from "react";
import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";

interface SeparatorRowProps {
  lineColor: string;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** A text between two lines that reach to the edges. */
export function SeparatorRow({ lineColor, style, children }: SeparatorRowProps) {
  // Both lines have a flex of 1 and share equally what the children leave: beside a wide text they
  // get shorter, and the text stays in the middle.
  const line = [styles.line, { backgroundColor: lineColor }];
  return (
    <View style={[styles.row, style]}>
      <View style={line} />
      {children}
      <View style={line} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { height: 28, flexDirection: "row", alignItems: "center", gap: 15 },
  line: { flex: 1, height: 1 },
});
