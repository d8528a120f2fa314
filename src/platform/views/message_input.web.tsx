import { useImperativeHandle, useLayoutEffect, useRef } from "react";
import {
  StyleSheet,
  Text,
  TextInput,
  type TextInputKeyPressEvent,
  useWindowDimensions,
  View,
} from "react-native";
import type { MessageInputProps } from "./types/message_input";

/** More than fits into a field that still grows. */
const MEASURED_LENGTH = 2000;

/** Only a browser knows this style. */
const INVISIBLE: object = { visibility: "hidden" };

/** What changes in the field can't move anything around it. */
const CONTAINED: object = { contain: "strict" };

/** Who types on the screen has a key to break the line, and a button to send. */
const hasOwnKeyboard = () => matchMedia("(pointer: fine)").matches;

function isEnter({ nativeEvent }: TextInputKeyPressEvent): boolean {
  const event: object = nativeEvent;
  return (
    event instanceof KeyboardEvent &&
    event.key === "Enter" &&
    !event.shiftKey &&
    // Enter also ends the composing of a word. Safari tells only by the old code of such keys.
    !event.isComposing &&
    event.keyCode !== 229
  );
}

/** Where a message is written: grows with its text, and sends on Enter. */
export function MessageInput({
  ref,
  onChangeText,
  onCursorMove,
  onEnter,
  maxHeight,
  fills,
  style,
  ...props
}: MessageInputProps) {
  const input = useRef<TextInput>(null);
  const measure = useRef<Text>(null);

  // A text area has no height of its own; the same text beneath it has.
  const measured = useRef("");
  const resize = (text: string) => {
    const element: unknown = measure.current;
    if (element instanceof HTMLElement) {
      measured.current = text;
      element.textContent = `${text.slice(0, MEASURED_LENGTH)}\u200b`;
    }
  };
  const follow = (text: string) => {
    const element: unknown = input.current;
    const fits = element instanceof HTMLTextAreaElement && element.scrollHeight <= element.clientHeight;
    // The whole page is laid out for a new height, which most characters don't need.
    if (!fits || !text.startsWith(measured.current)) {
      resize(text);
    }
  };
  const { width } = useWindowDimensions();
  useLayoutEffect(() => {
    const element: unknown = input.current;
    if (element instanceof HTMLTextAreaElement) {
      resize(element.value);
    }
  }, [width, fills]);
  useImperativeHandle(ref, () => ({
    setText(text, cursor = text.length) {
      const element: unknown = input.current;
      if (element instanceof HTMLTextAreaElement) {
        element.value = text;
        element.setSelectionRange(cursor, cursor);
        resize(text);
      }
    },
  }));

  return (
    <View style={fills ? styles.filling : { maxHeight }}>
      <Text ref={measure} aria-hidden style={[style, INVISIBLE]} />
      <TextInput
        {...props}
        ref={input}
        multiline
        onChangeText={(text) => {
          follow(text);
          onChangeText(text);
        }}
        onSelectionChange={({ nativeEvent }) => onCursorMove(nativeEvent.selection.end)}
        onKeyPress={(event) => {
          if (isEnter(event) && hasOwnKeyboard()) {
            event.preventDefault();
            onEnter();
          }
        }}
        style={[style, styles.field]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  filling: { height: "100%", overflow: "hidden" },
  field: {
    position: "absolute",
    top: 0,
    left: 0,
    width: "100%",
    height: "100%",
    ...CONTAINED,
    outlineStyle: "solid",
    outlineWidth: 0,
  },
});
