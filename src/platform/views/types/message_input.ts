import type { Ref } from "react";
import type { TextInputProps, TextStyle } from "react-native";

export interface MessageInputRef {
  /** Puts a text in place of the present one. The cursor goes to its end unless told otherwise. */
  setText(text: string, cursor?: number): void;
}

/** The field keeps its text to itself, so that nothing has to be drawn for a key but the character. */
export interface MessageInputProps
  extends Pick<
    TextInputProps,
    "accessibilityLabel" | "editable" | "maxLength" | "placeholder" | "placeholderTextColor"
  > {
  ref: Ref<MessageInputRef>;
  /** Hears what the user writes, not what `setText` does. */
  onChangeText: (text: string) => void;
  onCursorMove: (position: number) => void;
  onBlur: () => void;
  /** The Enter key of a keyboard that is not on the screen; with Shift it breaks the line. */
  onEnter: () => void;
  /** Up to here the field grows with its text. */
  maxHeight: number;
  /** The field is as high as the view around it, whatever its text. */
  fills: boolean;
  /** Font, colour and padding. */
  style: TextStyle;
}
