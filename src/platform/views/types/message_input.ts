import type { RefObject } from "react";
import type { TextInput, TextInputProps, TextStyle } from "react-native";
import type { FieldKeyHandler, FieldText } from "./live_text_input";

export interface MessageInputProps
  extends Pick<
    TextInputProps,
    "accessibilityLabel" | "editable" | "maxLength" | "onBlur" | "placeholder" | "placeholderTextColor"
  > {
  ref: RefObject<TextInput | null>;
  text: FieldText;
  onKey: FieldKeyHandler;
  /** Up to here the field grows with its text. */
  maxHeight: number;
  /** The field is as high as the view around it, whatever its text. */
  fills: boolean;
  /** Font, colour and padding. */
  style: TextStyle;
}
