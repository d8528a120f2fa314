import type { TextInput } from "react-native";
import type { PickedFile } from "./types/pickers";

/** The keyboard of a phone pastes text only. */
export function onPastedFile(
  _input: TextInput | null,
  _maxFileSize: number,
  _listener: (file: PickedFile) => void,
): () => void {
  return () => {};
}
