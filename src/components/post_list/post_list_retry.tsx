import { Pressable, StyleSheet, View } from "react-native";
import { LocalizedText } from "@/components/localized_text";
import { useTheme } from "@/components/use_theme";
import { VectorIcon } from "@/components/vector_icon/vector_icon";

/** Takes the place of posts that could not be loaded. */
export function PostListRetry({ retry }: { retry: () => void }) {
  const { linkColor: color } = useTheme();
  return (
    <View style={styles.center}>
      <Pressable
        accessibilityRole="button"
        onPress={retry}
        style={({ pressed }) => [styles.button, pressed && styles.pressed]}
      >
        <View style={styles.circle}>
          <VectorIcon type="ion" name="md-refresh" size={50} style={{ color }} />
        </View>
        <LocalizedText id="mobile.post.retry" defaultMessage="Refresh" style={[styles.text, { color }]} />
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  center: { flex: 1, alignItems: "center", justifyContent: "center" },
  button: { alignItems: "center", padding: 12 },
  pressed: { opacity: 0.6 },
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
