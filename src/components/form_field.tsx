/*
 * Draws one field of a form: a title row, the text input, and a line of help where there is one.
 * FormField keeps the label, the optional mark and the help text for itself and hands the rest of
 * its props on to QuickTextInput, so value and change handlers stay with the caller. Colours come
 * from the current theme through getStyles, while the taller shape for several lines is the same
 * in any theme.
 */
import type { ComponentProps } from "react";
import { StyleSheet, Text, View } from "react-native";
import { LocalizedText } from "@/components/localized_text";
import { QuickTextInput } from "@/components/quick_text_input";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { useFormatter } from "@/i18n/formatter_context";
import type { MessageDescriptor } from "@/i18n/message";

interface FormFieldProps extends ComponentProps<typeof QuickTextInput> {
  /**
   * Used twice: as the visible title and as the input's accessibility label, so a screen reader
   * names the field too.
   */
  label: MessageDescriptor;
  isOptional?: boolean;
  helpText?: MessageDescriptor;
}

/** A text field below its title, as wide as the form. */
export function FormField({ label, isOptional = false, helpText, ...input }: FormFieldProps) {
  const theme = useTheme();
  const styles = getStyles(theme);
  const { formatMessage } = useFormatter();
  // The order of the props matters. Those of the caller are spread after the defaults, so a form
  // can turn autoCorrect back on, but style comes after the spread and replaces one that the
  // caller passes.
  return (
    <View style={styles.field}>
      <View style={styles.title}>
        <Text style={styles.titleText}>{formatMessage(label)}</Text>
        {isOptional && (
          <LocalizedText id="channel_modal.optional" defaultMessage="(optional)" style={styles.optional} />
        )}
      </View>
      <QuickTextInput
        accessibilityLabel={formatMessage(label)}
        autoCapitalize="none"
        autoCorrect={false}
        placeholderTextColor={changeOpacity(theme.centerChannelColor, 0.5)}
        submitBehavior={input.multiline ? "newline" : undefined}
        underlineColorAndroid="transparent"
        // A tap on the form beside its fields is the form's own affair.
        onStartShouldSetResponder={() => true}
        {...input}
        style={[styles.input, input.multiline && shapes.tall]}
      />
      {helpText && <LocalizedText {...helpText} style={styles.help} />}
    </View>
  );
}

/**
 * Laid over styles.input, so with multiline its height of 110 wins over the 44 of a single line.
 */
const shapes = StyleSheet.create({ tall: { height: 110, paddingVertical: 10, textAlignVertical: "top" } });

const getStyles = makeStyleSheetFromTheme(({ centerChannelBg, centerChannelColor, linkColor }) => ({
  field: { marginTop: 24 },
  title: { flexDirection: "row", gap: 5, marginBottom: 8, marginHorizontal: 15 },
  titleText: { fontSize: 14, color: centerChannelColor },
  optional: { fontSize: 14, color: changeOpacity(centerChannelColor, 0.5) },
  input: {
    height: 44,
    paddingHorizontal: 15,
    borderTopWidth: 1,
    borderBottomWidth: 1,
    borderColor: changeOpacity(centerChannelColor, 0.1),
    backgroundColor: centerChannelBg,
    fontSize: 15,
    color: centerChannelColor,
    outlineColor: linkColor,
  },
  help: {
    marginTop: 10,
    marginHorizontal: 15,
    fontSize: 13,
    lineHeight: 18,
    color: changeOpacity(centerChannelColor, 0.7),
  },
}));
