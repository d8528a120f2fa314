/*
 * Puts a text input into a `FieldFrame` and ties the two together for screen readers. The text
 * comes in as `value` and leaves through `onChange` along with the field's `id`; nothing of it is
 * kept here. Props that are not picked out by name, such as `maxLength` or `onBlur`, go straight
 * to the input.
 */
import { useId } from "react";
import { TextInput, type TextInputProps } from "react-native";
import { FieldFrame, type FieldFrameProps } from "@/components/form/field_frame";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { useFormatter } from "@/i18n/formatter_context";
import type { ShownText } from "@/i18n/message";

/**
 * `label` is left out of the frame's props because here it is a message still to be formatted, and
 * `errorId` because it is made below.
 */
interface TextSettingProps<Id extends string>
  extends Omit<FieldFrameProps, "label" | "errorId" | "children">,
    Pick<TextInputProps, "maxLength" | "multiline" | "keyboardType" | "onFocus" | "onBlur"> {
  /** Given back with every change, so that one function can serve several fields. */
  id: Id;
  label?: ShownText;
  placeholder?: ShownText;
  /**
   * The caller must store what `onChange` reports, or the input falls back to this text.
   */
  value: string;
  onChange: (id: Id, text: string) => void;
  /**
   * The frame gets `disabledText` only while this is true.
   */
  disabled?: boolean;
  /**
   * Unless given, 125 for several lines and 40 for one. That default reads `multiline`, which must
   * therefore stand before it in the parameter list.
   */
  height?: number;
}

/** A text field of a form, as wide as the form. The screen holds the text. */
export function TextSetting<Id extends string>({
  id,
  label,
  placeholder,
  value,
  onChange,
  disabled = false,
  disabledText,
  multiline = false,
  height = multiline ? 125 : 40,
  keyboardType = "default",
  optional,
  showRequiredAsterisk,
  helpText,
  errorText,
  ...input
}: TextSettingProps<Id>) {
  const theme = useTheme();
  const styles = getStyles(theme);
  const { formatMessage } = useFormatter();
  // Unique to each mounted field, so two forms using the same `id` do not mix up their errors.
  const errorId = useId();
  const title = label && formatMessage(label);
  // Follows the frame's rule that optional wins: with both flags set, the field is not announced
  // as required. The error is named only while there is one, since the frame draws no element with
  // that id otherwise.
  const semantics: object = {
    "aria-required": showRequiredAsterisk && !optional,
    "aria-invalid": Boolean(errorText),
    "aria-describedby": errorText ? errorId : undefined,
  };
  return (
    <FieldFrame
      label={title}
      optional={optional}
      showRequiredAsterisk={showRequiredAsterisk}
      disabledText={disabled && disabledText}
      helpText={helpText}
      errorId={errorId}
      errorText={errorText}
    >
      <TextInput
        {...semantics}
        {...input}
        accessibilityLabel={title}
        placeholder={placeholder && formatMessage(placeholder)}
        value={value}
        onChangeText={(text) => onChange(id, text)}
        editable={!disabled}
        multiline={multiline}
        submitBehavior={multiline ? "newline" : undefined}
        // Android has no keyboard for addresses.
        keyboardType={keyboardType === "url" ? "default" : keyboardType}
        autoCapitalize="none"
        autoCorrect={false}
        disableFullscreenUI
        underlineColorAndroid="transparent"
        placeholderTextColor={changeOpacity(theme.centerChannelColor, 0.5)}
        // A tap on the form beside its fields is the form's own affair.
        onStartShouldSetResponder={() => true}
        style={[styles.input, { height }, multiline && styles.lines, disabled && styles.disabled]}
      />
    </FieldFrame>
  );
}

/**
 * Later entries in the input's style list win, so `disabled` replaces the background set by
 * `input`.
 */
const getStyles = makeStyleSheetFromTheme(({ centerChannelBg, centerChannelColor, linkColor }) => ({
  input: {
    paddingHorizontal: 15,
    borderTopWidth: 1,
    borderBottomWidth: 1,
    borderColor: changeOpacity(centerChannelColor, 0.1),
    backgroundColor: centerChannelBg,
    fontSize: 15,
    color: centerChannelColor,
    outlineColor: linkColor,
  },
  lines: { paddingVertical: 10, textAlignVertical: "top" },
  disabled: { backgroundColor: changeOpacity(centerChannelColor, 0.1) },
}));
