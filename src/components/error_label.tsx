import { type StyleProp, Text, type TextStyle } from "react-native";
import { LocalizedText } from "@/components/localized_text";
import { GlobalStyles } from "@/components/sign_in/global_styles";
import { useTheme } from "@/components/use_theme";
import type { FilledMessage } from "@/i18n/message";

export type ShownError = string | { message?: string; intl?: FilledMessage };

interface ErrorLabelProps {
  error?: ShownError | null;
  textStyle?: StyleProp<TextStyle>;
}

export function ErrorLabel({ error, textStyle }: ErrorLabelProps) {
  const { errorTextColor } = useTheme();
  if (!error) {
    return null;
  }
  const style = [GlobalStyles.errorLabel, { color: errorTextColor }, textStyle];
  if (typeof error !== "string" && error.intl) {
    return <LocalizedText {...error.intl} accessibilityRole="alert" style={style} />;
  }
  const message = typeof error === "string" ? error : error.message;
  return message ? (
    <Text accessibilityRole="alert" style={style}>
      {message}
    </Text>
  ) : null;
}
