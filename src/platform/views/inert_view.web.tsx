/*
 * Sets inert on the element itself and, when asked to, draws the focus into the view. The effects
 * run in their order: a view that stops being inert and is to hold the focus must be reachable
 * before it is focused.
 */
import { useLayoutEffect, useRef } from "react";
import { View } from "react-native";
import type { InertViewProps } from "./types/inert_view";

/** A view that can be out of reach: of fingers, keyboard and screen reader. */
export function InertView({ isInert, holdsFocus = false, ...props }: InertViewProps) {
  const view = useRef<View>(null);
  useLayoutEffect(() => {
    const element: unknown = view.current;
    if (element instanceof HTMLElement) {
      element.inert = isInert;
    }
  }, [isInert]);
  useLayoutEffect(() => {
    const element: unknown = view.current;
    // A focus that is already somewhere inside stays there.
    if (holdsFocus && element instanceof HTMLElement && !element.contains(document.activeElement)) {
      element.focus({ preventScroll: true });
    }
  }, [holdsFocus]);
  // With -1 a script can focus the view, but Tab passes it by.
  const holder: object = holdsFocus ? { tabIndex: -1, dataSet: { drawer: true } } : {};
  return <View {...props} {...holder} ref={view} aria-hidden={isInert} />;
}
