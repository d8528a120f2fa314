import type { Ref } from "react";
import { TextInput, type TextInputProps } from "react-native";
import { useFormatter } from "@/i18n/formatter_context";
import type { MessageDescriptor } from "@/i18n/message";
import { isTypingOn } from "@/platform/views/typing";

interface QuickTextInputProps extends Omit<TextInputProps, "placeholder"> {
  placeholder: MessageDescriptor;
  ref?: Ref<TextInput>;
}

/** A text field whose placeholder follows the language. */
export function QuickTextInput({ placeholder, autoFocus = false, ...settings }: QuickTextInputProps) {
  const text = useFormatter().formatMessage(placeholder);
  return (
    <TextInput
      accessibilityLabel={text}
      {...settings}
      // It comes with a screen of its own, so a cursor in another field doesn't matter.
      autoFocus={autoFocus && !isTypingOn()}
      placeholder={text}
      disableFullscreenUI
    />
  );
}
