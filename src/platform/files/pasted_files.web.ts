import type { TextInput } from "react-native";
import { keepFile } from "./pickers.web";
import type { PickedFile } from "./types/pickers";

/** Reports each file that is pasted into a text field, such as a picture of the screen. */
export function onPastedFile(
  input: TextInput | null,
  maxFileSize: number,
  listener: (file: PickedFile) => void,
): () => void {
  const element: unknown = input;
  if (!(element instanceof HTMLElement)) {
    return () => {};
  }
  const paste = async (event: ClipboardEvent) => {
    const { clipboardData } = event;
    // Office programs add a picture of the text that was copied; a copied file comes with its name as text.
    const isText = ["text/plain", "text/html"].every((type) => clipboardData?.types.includes(type));
    if (!clipboardData?.files.length || isText) {
      return;
    }
    event.preventDefault();
    for (const file of [...clipboardData.files]) {
      listener(await keepFile(file, maxFileSize));
    }
  };
  element.addEventListener("paste", paste);
  return () => element.removeEventListener("paste", paste);
}
