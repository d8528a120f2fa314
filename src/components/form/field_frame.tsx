/*
 * Stacks a form field from top to bottom: title row, the control itself, the reason it is
 * disabled, help, then the error. Each part but the control is left out when it has nothing to
 * say. The frame holds no state and does not touch the control, so whoever passes `errorId` must
 * also name it on the control for the two to be linked.
 */
import type { ReactNode } from "react";
import { Text, View } from "react-native";
import { LocalizedText } from "@/components/localized_text";
import { fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { useFormatter } from "@/i18n/formatter_context";
import type { ShownText } from "@/i18n/message";

export interface FieldFrameProps {
  /**
   * Already formatted, unlike the two notes. Without it the whole title row goes, and with it the
   * optional mark or asterisk.
   */
  label?: string;
  optional?: boolean;
  /** Does nothing for an optional field. */
  showRequiredAsterisk?: boolean;
  /** Why the field can't be changed. */
  disabledText?: ShownText | false;
  helpText?: ShownText;
  /** By which the field names its error to a screen reader. */
  errorId?: string;
  /**
   * Placed as it is inside a text element, without formatting.
   */
  errorText?: ReactNode;
  children: ReactNode;
}

/** A field of a form, between its title and what there is to say about it. */
export function FieldFrame({
  label,
  optional = false,
  showRequiredAsterisk = false,
  disabledText,
  helpText,
  errorId,
  errorText,
  children,
}: FieldFrameProps) {
  const styles = getStyles(useTheme());
  const { formatMessage } = useFormatter();
  // The asterisk is hidden from screen readers, so the control has to say by itself that it is
  // required.
  return (
    <View style={styles.frame}>
      {label && (
        <View style={styles.title}>
          <Text style={styles.label}>{label}</Text>
          {optional && (
            <LocalizedText id="channel_modal.optional" defaultMessage="(optional)" style={styles.optional} />
          )}
          {!optional && showRequiredAsterisk && (
            <Text aria-hidden style={styles.asterisk}>
              *
            </Text>
          )}
        </View>
      )}
      {children}
      {disabledText && <Text style={styles.note}>{formatMessage(disabledText)}</Text>}
      {helpText && <Text style={styles.note}>{formatMessage(helpText)}</Text>}
      {errorText && (
        <Text id={errorId} accessibilityRole="alert" style={[styles.note, styles.error]}>
          {errorText}
        </Text>
      )}
    </View>
  );
}

/**
 * `error` follows `note` in the style list, so it keeps the spacing and replaces only the colour.
 */
const getStyles = makeStyleSheetFromTheme(({ centerChannelColor, errorTextColor }) => ({
  frame: { marginTop: 15 },
  title: { flexDirection: "row", gap: 5, marginBottom: 8, marginHorizontal: 15 },
  label: { flexShrink: 1, fontSize: 14, color: centerChannelColor },
  optional: { fontSize: 14, color: fadeText(centerChannelColor) },
  asterisk: { fontSize: 14, color: errorTextColor },
  note: {
    marginTop: 10,
    marginHorizontal: 15,
    fontSize: 13,
    lineHeight: 18,
    color: fadeText(centerChannelColor),
  },
  error: { color: errorTextColor },
}));
