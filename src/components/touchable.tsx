import type { ComponentProps } from "react";
import { Pressable, type StyleProp, StyleSheet, type ViewStyle } from "react-native";

interface TouchableProps extends Omit<ComponentProps<typeof Pressable>, "style"> {
  style?: StyleProp<ViewStyle>;
  /** What shows that it is pressed; it fades unless told otherwise. */
  pressedStyle?: StyleProp<ViewStyle>;
}

/** Something to press: a button, if it isn't given another role. */
export const Touchable = ({ style, pressedStyle = styles.pressed, ...props }: TouchableProps) => (
  <Pressable
    accessibilityRole="button"
    {...props}
    style={({ pressed }) => [style, pressed && pressedStyle]}
  />
);

const styles = StyleSheet.create({ pressed: { opacity: 0.6 } });
