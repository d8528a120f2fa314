/*
 * Joins a multiline field to a text that is kept outside it. What the hook returns is spread after
 * the caller's props and wins over them, so the text comes from there alone.
 */
import { useEffect } from "react";
import { TextInput } from "react-native";
import { addKeyboardListener } from "./keyboard";
import { useLiveTextInput } from "./live_text_input";
import type { MessageInputProps } from "./types/message_input";

/** Where a message is written: grows with its text. */
export function MessageInput({ ref, text, onKey, maxHeight, fills, style, ...props }: MessageInputProps) {
  const field = useLiveTextInput(ref, text, onKey);
  // No frame means that the keyboard is gone; the field then gives up its focus too.
  useEffect(() => addKeyboardListener((frame) => frame || ref.current?.blur()), []);
  return (
    <TextInput
      {...props}
      {...field}
      ref={ref}
      multiline
      submitBehavior="newline"
      disableFullscreenUI
      underlineColorAndroid="transparent"
      textAlignVertical={fills ? "top" : "center"}
      style={[style, fills ? { flex: 1 } : { maxHeight }]}
    />
  );
}
