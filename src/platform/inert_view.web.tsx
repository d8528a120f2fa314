import { useLayoutEffect, useRef } from "react";
import { View, type ViewProps } from "react-native";

interface InertViewProps extends ViewProps {
  isInert: boolean;
}

/** A view that can be out of reach: of fingers, keyboard and screen reader. */
export function InertView({ isInert, ...props }: InertViewProps) {
  const view = useRef<View>(null);
  useLayoutEffect(() => {
    const element: unknown = view.current;
    if (!(element instanceof HTMLElement)) {
      return;
    }
    const { activeElement } = document;
    element.inert = isInert;
    if (!isInert || !element.contains(activeElement) || activeElement?.matches("input, textarea")) {
      return;
    }
    return () => {
      // Whoever opened something by keyboard goes on from there once it is closed.
      element.inert = false;
      if (document.activeElement === document.body && activeElement instanceof HTMLElement) {
        activeElement.focus({ preventScroll: true });
      }
    };
  }, [isInert]);
  return <View {...props} ref={view} aria-hidden={isInert} />;
}
