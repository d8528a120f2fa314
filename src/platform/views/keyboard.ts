import { Keyboard, type KeyboardEvent } from "react-native";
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
