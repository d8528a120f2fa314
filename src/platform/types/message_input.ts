import type { Ref } from "react";
import type { TextInputProps, TextStyle } from "react-native";

export interface MessageInputRef {
  moveCursor(position: number): void;
}

export interface MessageInputProps
  extends Pick<TextInputProps, "accessibilityLabel" | "editable" | "placeholder" | "placeholderTextColor"> {
  ref?: Ref<MessageInputRef>;
  value: string;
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
