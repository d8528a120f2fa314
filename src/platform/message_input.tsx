import { useEffect, useImperativeHandle, useRef, useState } from "react";
import { TextInput } from "react-native";
import { addKeyboardListener } from "./keyboard";
import type { MessageInputProps } from "./types/message_input";

/**
 * A keyboard goes on with the word that it was at, though the app has put another text in its place. It forgets
 * the word when its layout changes.
 */
function useKeyboardRestart(value: string) {
  const typed = useRef(value);
  const [isRestarting, setIsRestarting] = useState(false);
  useEffect(() => {
    if (value !== typed.current) {
      typed.current = value;
      setIsRestarting(true);
    }
  }, [value]);
  useEffect(() => {
    if (isRestarting) {
      setIsRestarting(false);
    }
  }, [isRestarting]);
  return { typed, keyboardType: isRestarting ? "email-address" : "default" } as const;
}

/** Where a message is written: grows with its text. */
export function MessageInput({
  ref,
  value,
  onChangeText,
  onCursorMove,
  onEnter: _onEnter,
  maxHeight,
  fills,
  style,
  ...props
}: MessageInputProps) {
  const input = useRef<TextInput>(null);
  const { typed, keyboardType } = useKeyboardRestart(value);
  useEffect(() => addKeyboardListener((frame) => frame || input.current?.blur()), []);
  useImperativeHandle(ref, () => ({
    moveCursor: (position) => input.current?.setSelection(position, position),
  }));
  return (
    <TextInput
      {...props}
      ref={input}
      value={value}
      onChangeText={(text) => {
        typed.current = text;
        onChangeText(text);
      }}
      onSelectionChange={({ nativeEvent }) => onCursorMove(nativeEvent.selection.end)}
      keyboardType={keyboardType}
      multiline
      submitBehavior="newline"
      disableFullscreenUI
      underlineColorAndroid="transparent"
      textAlignVertical={fills ? "top" : "center"}
      style={[style, fills ? { flex: 1 } : { maxHeight }]}
    />
  );
}
