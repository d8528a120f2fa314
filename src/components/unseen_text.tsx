import { StyleSheet, View } from "react-native";

/** What can be seen anyhow, in words for those who can't. */
export const UnseenText = ({ text }: { text: string }) => (
  <View role="img" accessibilityLabel={text} style={styles.place} />
);

const styles = StyleSheet.create({ place: { position: "absolute", width: 1, height: 1 } });
