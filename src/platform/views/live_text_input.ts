import { type RefObject, useEffect, useLayoutEffect, useRef, useState } from "react";
import type { TextInput, TextInputChangeEventData, TextInputSelectionChangeEventData } from "react-native";
import type { FieldKeyHandler, FieldText, LiveTextInputProps } from "./types/live_text_input";

/** The system sends it, though its types don't say so. */
type ChangeEventData = TextInputChangeEventData & Partial<TextInputSelectionChangeEventData>;

/** What makes a text field show a text that others watch and change. */
export function useLiveTextInput(
  _input: RefObject<TextInput | null>,
  text: FieldText,
  _onKey?: FieldKeyHandler,
): LiveTextInputProps {
  const isTyped = useRef(false);
  const [{ value, cursor, isReplaced }, setShown] = useState({ value: "", cursor: 0, isReplaced: false });
  useLayoutEffect(() => {
    const show = () => {
      const written = text.get();
      setShown({ value: written.text, cursor: written.cursor, isReplaced: !isTyped.current });
    };
    show();
    return text.subscribe(show);
  }, [text]);
  useEffect(() => {
    if (isReplaced) {
      setShown((shown) => ({ ...shown, isReplaced: false }));
    }
  }, [isReplaced]);
  const type = (next: string, nextCursor?: number) => {
    isTyped.current = true;
    text.type(next, nextCursor);
    isTyped.current = false;
  };
  return {
    value,
    // Put in its place once; after that it is the user's.
    selection: isReplaced ? { start: cursor, end: cursor } : undefined,
    // A keyboard goes on with the word that it was at, unless it is asked for something else. Of the type of a keyboard
    // the toolkit would leave a part behind.
    ...(isReplaced && { autoCorrect: true }),
    onChange({ nativeEvent }) {
      const data: ChangeEventData = nativeEvent;
      type(data.text, data.selection?.end);
    },
    onSelectionChange: ({ nativeEvent }) => type(text.get().text, nativeEvent.selection.end),
  };
}
