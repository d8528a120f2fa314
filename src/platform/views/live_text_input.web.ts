import { type RefObject, useLayoutEffect, useRef } from "react";
import type { TextInput, TextInputKeyPressEvent } from "react-native";
import { hasOwnKeyboard } from "./keyboard";
import { readPressedKey } from "./pressed_key.web";
import type {
  FieldKey,
  FieldKeyHandler,
  FieldText,
  LiveTextInputProps,
  WrittenText,
} from "./types/live_text_input";

const KEYS: readonly FieldKey[] = ["ArrowDown", "ArrowUp", "Enter", "Escape", "Tab"];

function readKey({ nativeEvent }: TextInputKeyPressEvent): FieldKey | undefined {
  const event: object = nativeEvent;
  if (!(event instanceof KeyboardEvent) || event.shiftKey) {
    return undefined;
  }
  const pressed = readPressedKey(event);
  const key = KEYS.find((each) => each === pressed);
  // Who types on the screen has a key to break the line, and a button to send.
  return key === "Enter" && !hasOwnKeyboard() ? undefined : key;
}

function isRepeated({ nativeEvent }: TextInputKeyPressEvent): boolean {
  const event: object = nativeEvent;
  return event instanceof KeyboardEvent && event.repeat;
}

function getField(input: RefObject<TextInput | null>): HTMLInputElement | HTMLTextAreaElement | undefined {
  const element: unknown = input.current;
  return element instanceof HTMLInputElement || element instanceof HTMLTextAreaElement ? element : undefined;
}

/** Changes a field as somebody at a desk would, who can then undo it. An emptied field has nothing to undo. */
function write(field: HTMLInputElement | HTMLTextAreaElement, { text, cursor }: WrittenText): void {
  const { value } = field;
  if (text !== "" && field === document.activeElement && hasOwnKeyboard()) {
    const end = value.length - (text.length - cursor);
    let start = 0;
    while (start < Math.min(end, cursor) && value[start] === text[start]) {
      start += 1;
    }
    field.setSelectionRange(start, end);
    document.execCommand("insertText", false, text.slice(start, cursor));
  }
  if (field.value !== text) {
    field.value = text;
  }
}

/** What makes a text field show a text that others watch and change. For a key nothing is drawn but the character. */
export function useLiveTextInput(
  input: RefObject<TextInput | null>,
  text: FieldText,
  onKey?: FieldKeyHandler,
): LiveTextInputProps {
  useLayoutEffect(() => {
    const show = () => {
      const field = getField(input);
      const written = text.get();
      if (field && field.value !== written.text) {
        write(field, written);
      }
      if (field && field.selectionEnd !== written.cursor) {
        field.setSelectionRange(written.cursor, written.cursor);
      }
    };
    show();
    return text.subscribe(show);
  }, [text]);
  const isEnterUsed = useRef(false);
  const read = () => {
    const field = getField(input);
    if (field) {
      text.type(field.value, field.selectionEnd ?? undefined);
    }
  };
  return {
    onChange: read,
    onSelectionChange: read,
    onKeyPress(event) {
      const key = readKey(event);
      // Held for long, the key that has chosen a name would go on to send the message.
      const isUsed =
        (isEnterUsed.current && isRepeated(event)) || (key !== undefined && onKey?.(key) === true);
      isEnterUsed.current = key === "Enter" && isUsed;
      if (isUsed) {
        event.preventDefault();
      }
    },
  };
}
