import { type ReactNode, useEffect, useState } from "react";
import { View } from "react-native";
import { addKeyboardListener, scrollToWritingPlace } from "./keyboard.web";

/**
 * Fills its place, and ends at the keyboard's upper edge while there is one. Most browsers make the page smaller
 * themselves; what is left to do then is nothing.
 */
export function KeyboardSafeLayout({ children }: { children: ReactNode }) {
  const [covered, setCovered] = useState(0);
  useEffect(
    () =>
      addKeyboardListener((keyboard) => {
        setCovered(keyboard?.covered ?? 0);
        // Once there is less room.
        requestAnimationFrame(scrollToWritingPlace);
      }),
    [],
  );
  return <View style={{ flex: 1, marginBottom: covered }}>{children}</View>;
}
