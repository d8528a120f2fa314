/*
 * Draws one choice as a pressable row, a ring beside its label, with a dot in the ring when
 * chosen. It keeps no state: a press only calls onChoose, and the dot follows the isChosen that is
 * passed in.
 */
import { Pressable, StyleSheet, Text, View } from "react-native";
import type { RadioButtonProps } from "./types/radio_button";

/** One of several choices, with its label. */
export const RadioButton = ({ label, isChosen, onChoose, color, textColor }: RadioButtonProps) => (
  <Pressable accessibilityRole="radio" aria-checked={isChosen} onPress={onChoose} style={styles.button}>
    <View style={[styles.ring, { borderColor: color }]}>
      {isChosen && <View style={[styles.dot, { backgroundColor: color }]} />}
    </View>
    <Text style={[styles.label, { color: textColor }]}>{label}</Text>
  </Pressable>
);

/**
 * The border leaves 16 of the ring's 20 across, and the dot of 10 is centred in that.
 */
const styles = StyleSheet.create({
  button: { flexShrink: 1, minHeight: 44, flexDirection: "row", alignItems: "center", gap: 10 },
  ring: {
    width: 20,
    height: 20,
    borderWidth: 2,
    borderRadius: 10,
    alignItems: "center",
    justifyContent: "center",
  },
  dot: { width: 10, height: 10, borderRadius: 5 },
  label: { flexShrink: 1, fontSize: 15 },
});
