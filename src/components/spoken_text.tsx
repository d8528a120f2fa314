import { StyleSheet, Text, View } from "react-native";

/** Says a text to those who can't see what has happened. Stay mounted: what is said is a change. */
export function SpokenText({ id, text }: { id?: string; text: string }) {
  return (
    <View role="status" accessibilityLiveRegion="polite" style={styles.unseen}>
      <Text key={id}>{text}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  unseen: { position: "absolute", width: 1, height: 1, overflow: "hidden", pointerEvents: "none" },
});
