import { useEffect, useImperativeHandle, useRef, useState } from "react";
import { TextInput } from "react-native";
import { addKeyboardListener } from "./keyboard";
import type { MessageInputProps } from "./types/message_input";

interface Content {
  text: string;
  /** Where the cursor is put; after that it is the user's. */
  cursor?: number;
}

/** Where a message is written: grows with its text. */
export function MessageInput({
  ref,
  onChangeText,
  onCursorMove,
  onEnter: _onEnter,
  maxHeight,
  fills,
  style,
  ...props
}: MessageInputProps) {
  const input = useRef<TextInput>(null);
  const [{ text, cursor }, setContent] = useState<Content>({ text: "" });
  const [isNew, setIsNew] = useState(false);
  useEffect(() => {
    if (isNew) {
      setIsNew(false);
    }
  }, [isNew]);
  useEffect(() => addKeyboardListener((frame) => frame || input.current?.blur()), []);
  useImperativeHandle(ref, () => ({
    setText(next, nextCursor = next.length) {
      setContent({ text: next, cursor: nextCursor });
      setIsNew(true);
    },
  }));
  return (
    <TextInput
      {...props}
      ref={input}
      value={text}
      selection={cursor === undefined ? undefined : { start: cursor, end: cursor }}
      onChangeText={(next) => {
        setContent({ text: next });
        onChangeText(next);
      }}
      onSelectionChange={({ nativeEvent }) => {
        setContent((content) => (content.cursor === undefined ? content : { text: content.text }));
        onCursorMove(nativeEvent.selection.end);
      }}
      // A keyboard goes on with the word that it was at, unless its layout changes.
      keyboardType={isNew ? "email-address" : "default"}
      multiline
      submitBehavior="newline"
      disableFullscreenUI
      underlineColorAndroid="transparent"
      textAlignVertical={fills ? "top" : "center"}
      style={[style, fills ? { flex: 1 } : { maxHeight }]}
    />
  );
}
