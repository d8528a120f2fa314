import { type ReactNode, useEffect, useRef, useState } from "react";
import { Keyboard, View } from "react-native";
import { addKeyboardListener } from "./keyboard";

/**
 * Fills its place, and ends at the keyboard's upper edge while there is one. The toolkit's own view for this takes a
 * place below a bar for the top of the window, and would leave as much covered as the bar is high.
 */
export function KeyboardSafeLayout({ children }: { children: ReactNode }) {
  const view = useRef<View>(null);
  const [bottom, setBottom] = useState(0);
  const [keyboardTop, setKeyboardTop] = useState(Keyboard.metrics()?.screenY ?? Number.POSITIVE_INFINITY);
  useEffect(() => addKeyboardListener((frame) => setKeyboardTop(frame?.top ?? Number.POSITIVE_INFINITY)), []);
  const findBottom = () => view.current?.measureInWindow((_x, y, _width, height) => setBottom(y + height));
  return (
    <View
      ref={view}
      onLayout={findBottom}
      style={{ flex: 1, paddingBottom: Math.max(0, bottom - keyboardTop) }}
    >
      {/* What is placed above its lower edge would take no notice of a padding. */}
      <View style={{ flex: 1 }}>{children}</View>
    </View>
  );
}
