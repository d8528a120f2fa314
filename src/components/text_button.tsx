import { Pressable, type StyleProp, StyleSheet, type TextStyle, type ViewStyle } from "react-native";
import { LocalizedText } from "@/components/localized_text";

interface TextButtonProps {
  id: string;
  defaultMessage?: string;
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
}

/** A button that is nothing but its words, and as high as a finger needs. */
export function TextButton({ id, defaultMessage, onPress, style, textStyle }: TextButtonProps) {
  return (
    <Pressable
      accessibilityRole="button"
      onPress={onPress}
      style={({ pressed }) => [styles.button, style, pressed && styles.pressed]}
    >
      <LocalizedText id={id} defaultMessage={defaultMessage} style={textStyle} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: { minHeight: 44, alignItems: "center", justifyContent: "center" },
  pressed: { opacity: 0.7 },
});
