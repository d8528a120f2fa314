import { useLayoutEffect, useRef } from "react";
import { View } from "react-native";
import type { InertViewProps } from "./types/inert_view";

/** A text field would open the on-screen keyboard. */
const takesBack = (element: Element | null): element is HTMLElement =>
  element instanceof HTMLElement && !element.matches("input, textarea");

/** A view that can be out of reach: of fingers, keyboard and screen reader. */
export function InertView({ isInert, holdsFocus = false, ...props }: InertViewProps) {
  const view = useRef<View>(null);
  const opener = useRef<Element>(null);
  useLayoutEffect(() => {
    const element: unknown = view.current;
    if (element instanceof HTMLElement) {
      element.inert = isInert;
      // Within reach again before any other view gives the focus back.
      return () => {
        element.inert = false;
      };
    }
  }, [isInert]);
  useLayoutEffect(() => {
    const element: unknown = view.current;
    const { activeElement } = document;
    if (!(element instanceof HTMLElement)) {
      return;
    }
    if (holdsFocus) {
      opener.current = activeElement;
      element.focus({ preventScroll: true });
    } else if (activeElement === document.body || element.contains(activeElement)) {
      if (takesBack(opener.current)) {
        opener.current.focus({ preventScroll: true });
      }
      opener.current = null;
    }
  }, [holdsFocus]);
  return <View {...props} ref={view} aria-hidden={isInert} tabIndex={holdsFocus ? -1 : undefined} />;
}
