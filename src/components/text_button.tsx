/*
 * Wraps a translated text in a touchable area that centres it and dims to 0.7 while pressed.
 */
import { type StyleProp, StyleSheet, type TextStyle, type ViewStyle } from "react-native";
import { LocalizedText } from "@/components/localized_text";
import { Touchable } from "@/components/touchable";

interface TextButtonProps {
  id: string;
  defaultMessage?: string;
  onPress: () => void;
  /**
   * Applied after the button's own style, so a caller can override even the minimum height of 44.
   */
  style?: StyleProp<ViewStyle>;
  /**
   * Goes to the words alone, not to the area around them.
   */
  textStyle?: StyleProp<TextStyle>;
}

/** A button that is nothing but its words, and as high as a finger needs. */
export function TextButton({ id, defaultMessage, onPress, style, textStyle }: TextButtonProps) {
  return (
    <Touchable onPress={onPress} style={[styles.button, style]} pressedStyle={{ opacity: 0.7 }}>
      <LocalizedText id={id} defaultMessage={defaultMessage} style={textStyle} />
    </Touchable>
  );
}

const styles = StyleSheet.create({
  button: { minHeight: 44, alignItems: "center", justifyContent: "center" },
});
