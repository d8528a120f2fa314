import { Text } from "react-native";
import type { PressableTextProps } from "./types/pressable_text";

/** A link that flows with the text around it. */
export function PressableText({ href: _href, keepsFocus: _keepsFocus, ...props }: PressableTextProps) {
  return <Text {...props} accessibilityRole="link" />;
}
