/*
 * Draws a button in one of the two looks from GlobalStyles, outlined unless isRounded is set. The
 * same text is the Touchable's label and, once formatted, what is seen.
 */
import type { ReactNode } from "react";
import { type StyleProp, StyleSheet, Text, type TextStyle, type ViewStyle } from "react-native";
import { GlobalStyles } from "@/components/sign_in/global_styles";
import { Touchable } from "@/components/touchable";
import { useFormatter } from "@/i18n/formatter_context";
import type { ShownText } from "@/i18n/message";

interface SignInButtonProps {
  text: ShownText;
  onPress: () => void;
  isRounded?: boolean;
  disabled?: boolean;
  /**
   * Laid over the chosen look, so it can change single values such as a margin or the border's
   * colour.
   */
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
  const { formatMessage } = useFormatter();
  return (
    <Touchable
      label={text}
      disabled={disabled}
      onPress={onPress}
      style={[
        isRounded ? GlobalStyles.roundedButton : GlobalStyles.signupButton,
        style,
        disabled && styles.disabled,
      ]}
      pressedStyle={{ opacity: 0.75 }}
    >
      {picture}
      <Text style={[isRounded ? GlobalStyles.roundedButtonText : GlobalStyles.signupButtonText, textStyle]}>
        {formatMessage(text)}
      </Text>
    </Touchable>
  );
}

/**
 * Comes last in the button's styles, so a disabled button is faded even if the caller's style sets
 * an opacity.
 */
const styles = StyleSheet.create({ disabled: { opacity: 0.45 } });
