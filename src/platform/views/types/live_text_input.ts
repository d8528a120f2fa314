import type { TextInputProps } from "react-native";

export interface WrittenText {
  readonly text: string;
  /** Where the selection ends, or what is typed goes. */
  readonly cursor: number;
}

/** What a field shows and changes. Others may change it as well, at any time. */
export interface FieldText {
  /** The same record until something changes. */
  get(): WrittenText;
  /** Takes what the user has written. */
  type(text: string, cursor?: number): void;
  subscribe(listener: () => void): () => void;
}

/** Keys of a keyboard that is not on the screen, pressed without Shift and outside the composing of a word. */
export type FieldKey = "ArrowDown" | "ArrowUp" | "Enter" | "Escape" | "Tab";

/** Says whether the key was used; then it does nothing in the field. */
export type FieldKeyHandler = (key: FieldKey) => boolean;

export type LiveTextInputProps = Pick<
  TextInputProps,
  "value" | "selection" | "autoCorrect" | "onChange" | "onSelectionChange" | "onKeyPress"
>;
