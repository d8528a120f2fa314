/*
 * Draws a round refresh button with a text below it in the middle of the free space, and calls the
 * given function when either is pressed.
 */
import { StyleSheet, View } from "react-native";
import { LocalizedText } from "@/components/localized_text";
import { Touchable } from "@/components/touchable";
import { useTheme } from "@/components/use_theme";
import { VectorIcon } from "@/components/vector_icon/vector_icon";

/** Takes the place of posts that could not be loaded. */
export function PostListRetry({ retry }: { retry: () => void }) {
  // The icon and the text share this colour, so that they look like one link.
  const { linkColor: color } = useTheme();
  return (
    <View style={styles.center}>
      <Touchable onPress={retry} style={styles.button}>
        <View style={styles.circle}>
          <VectorIcon type="ion" name="md-refresh" size={50} style={{ color }} />
        </View>
        <LocalizedText id="mobile.post.retry" defaultMessage="Refresh" style={[styles.text, { color }]} />
      </Touchable>
    </View>
  );
}

/**
 * The radius is half of the width and height, 30 of 60, which makes a circle; change all three
 * together.
 */
const styles = StyleSheet.create({
  center: { flex: 1, alignItems: "center", justifyContent: "center" },
  button: { alignItems: "center", padding: 12 },
  circle: {
    width: 60,
    height: 60,
    borderRadius: 30,
    alignItems: "center",
    justifyContent: "center",
    backgroundColor: "#ddd",
  },
  text: { marginTop: 12, fontSize: 15 },
});
