import { Keyboard, type KeyboardEvent, type TextInput } from "react-native";
import type { KeyboardFrame } from "./types/keyboard";

/** Reports where the on-screen keyboard is, and nothing once it is hidden. */
export function addKeyboardListener(listener: (frame: KeyboardFrame | undefined) => void): () => void {
  const subscriptions = [
    Keyboard.addListener("keyboardDidShow", ({ endCoordinates: { height, screenY } }: KeyboardEvent) =>
      listener({ height, top: screenY }),
    ),
    Keyboard.addListener("keyboardDidHide", () => listener(undefined)),
  ];
  return () => {
    for (const subscription of subscriptions) {
      subscription.remove();
    }
  };
}

export const dismissKeyboard = (): void => Keyboard.dismiss();

/** Whether the user writes with a keyboard that is not on the screen; any other one must not jump up by itself. */
export const hasOwnKeyboard = (): boolean => false;

/** Lets the user write in a field, as soon as nothing keeps it out of reach. */
export function offerField(input: TextInput | null): () => void {
  input?.focus();
  return () => {};
}
