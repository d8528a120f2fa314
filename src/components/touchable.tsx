import type { ComponentProps } from "react";
import { Pressable, type StyleProp, StyleSheet, type ViewStyle } from "react-native";
import { useFormatter } from "@/i18n/formatter_context";
import type { ShownText } from "@/i18n/message";

interface TouchableProps
  extends Omit<ComponentProps<typeof Pressable>, "accessibilityLabel" | "role" | "style"> {
  /** What a screen reader says, where that isn't just what stands in it. */
  label?: ShownText;
  style?: StyleProp<ViewStyle>;
  /** What shows that it is pressed; it fades unless told otherwise. */
  pressedStyle?: StyleProp<ViewStyle>;
}

/** Something to press: a button, if it isn't given another `accessibilityRole`. */
export function Touchable({ label, style, pressedStyle = styles.pressed, ...props }: TouchableProps) {
  const { formatMessage } = useFormatter();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label && formatMessage(label)}
      {...props}
      style={({ pressed }) => [style, pressed && pressedStyle]}
    />
  );
}

const styles = StyleSheet.create({ pressed: { opacity: 0.6 } });
