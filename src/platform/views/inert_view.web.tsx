import { useLayoutEffect, useRef } from "react";
import { View } from "react-native";
import type { InertViewProps } from "./types/inert_view";

/** A text field would open the on-screen keyboard. */
const takesBack = (element: Element | null): element is HTMLElement =>
  element instanceof HTMLElement && !element.matches("input, textarea");

/** What had the focus before each view took hold of it. */
const openers = new WeakMap<Element, HTMLElement>();

/** What led to something that is out of reach by now, such as the button of a drawer that has closed again. */
export function findOpener(hidden: Element): HTMLElement | undefined {
  const view = hidden.closest("[inert]");
  return view ? openers.get(view) : undefined;
}

/** A view that can be out of reach: of fingers, keyboard and screen reader. */
export function InertView({ isInert, holdsFocus = false, ...props }: InertViewProps) {
  const view = useRef<View>(null);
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
      if (takesBack(activeElement) && !element.contains(activeElement)) {
        openers.set(element, activeElement);
      } else {
        openers.delete(element);
      }
      element.focus({ preventScroll: true });
    } else if (activeElement === document.body || element.contains(activeElement)) {
      openers.get(element)?.focus({ preventScroll: true });
    }
  }, [holdsFocus]);
  return <View {...props} ref={view} aria-hidden={isInert} tabIndex={holdsFocus ? -1 : undefined} />;
}
