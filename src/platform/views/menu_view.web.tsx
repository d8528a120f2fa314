/*
 * Gives a menu its keyboard control. The items are looked up in the page by their role at each key
 * press, so those that come or go while it is open are counted; the pressed key then picks the
 * next place from a table, and the focus goes there.
 */
import { type KeyboardEvent, useLayoutEffect, useRef } from "react";
import { View, type ViewProps } from "react-native";
import { readPressedKey } from "./pressed_key.web";

/** Where each key goes from an item, among so many. */
const moves: Record<string, (place: number, count: number) => number> = {
  ArrowDown: (place, count) => (place + 1) % count,
  // The count is added first because a remainder can be negative: from place 0 of 3, (0 - 1 + 3) %
  // 3 is 2, the last item.
  ArrowUp: (place, count) => (place - 1 + count) % count,
  Home: () => 0,
  End: (_place, count) => count - 1,
};

/** A menu, whose first item has the focus when it opens. */
export function MenuView(props: ViewProps) {
  const view = useRef<View>(null);
  const getItems = (): HTMLElement[] => {
    const element: unknown = view.current;
    return element instanceof HTMLElement
      ? [...element.querySelectorAll<HTMLElement>("[role=menuitem]")]
      : [];
  };
  useLayoutEffect(() => getItems()[0]?.focus({ preventScroll: true }), []);
  const keyProps: object = {
    onKeyDown(event: KeyboardEvent) {
      const items = getItems();
      const place = items.findIndex((item) => item.matches(":focus"));
      const key = readPressedKey(event.nativeEvent);
      const move = Object.hasOwn(moves, key) ? moves[key] : undefined;
      // Without a focused item the place is -1, and the key keeps its usual effect.
      if (move && place >= 0) {
        event.preventDefault();
        items[move(place, items.length)]?.focus();
      }
    },
  };
  return <View {...props} {...keyProps} ref={view} role="menu" />;
}
