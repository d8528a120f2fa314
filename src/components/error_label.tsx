/*
 * Shows an error as a line of text in the theme's error colour, announced as an alert, or nothing
 * if there is no message.
 */
import { type StyleProp, Text, type TextStyle } from "react-native";
import { getErrorText } from "@/components/alert_host/error_alerts";
import { GlobalStyles } from "@/components/sign_in/global_styles";
import { useTheme } from "@/components/use_theme";
import { useFormatter } from "@/i18n/formatter_context";
import type { ReportedError } from "@/model/types/errors";

export type ShownError = string | Pick<ReportedError, "message" | "intl">;

interface ErrorLabelProps {
  error?: ShownError | null;
  textStyle?: StyleProp<TextStyle>;
}

export function ErrorLabel({ error, textStyle }: ErrorLabelProps) {
  const { errorTextColor } = useTheme();
  const { formatMessage } = useFormatter();
  // Strings go straight to the formatter, other errors through getErrorText first. Null and
  // undefined become an empty object there, so callers may pass their error state as it is.
  const message = formatMessage(typeof error === "string" ? error : getErrorText(error ?? {}));
  return message ? (
    <Text accessibilityRole="alert" style={[GlobalStyles.errorLabel, { color: errorTextColor }, textStyle]}>
      {message}
    </Text>
  ) : null;
}
