import type { ReactNode } from "react";
import { Pressable, type StyleProp, StyleSheet, Text, type TextStyle, type ViewStyle } from "react-native";
import { GlobalStyles } from "@/components/sign_in/global_styles";

interface SignInButtonProps {
  text: string;
  onPress: () => void;
  isRounded?: boolean;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
  /** Stands before the text. */
  picture?: ReactNode;
}

export function SignInButton({
  text,
  onPress,
  isRounded,
  disabled,
  style,
  textStyle,
  picture,
}: SignInButtonProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={text}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [
        isRounded ? GlobalStyles.roundedButton : GlobalStyles.signupButton,
        style,
        disabled && styles.disabled,
        pressed && styles.pressed,
      ]}
    >
      {picture}
      <Text style={[isRounded ? GlobalStyles.roundedButtonText : GlobalStyles.signupButtonText, textStyle]}>
        {text}
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({ disabled: { opacity: 0.45 }, pressed: { opacity: 0.75 } });
