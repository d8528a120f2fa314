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
    if (element instanceof HTMLElement) {
      element.inert = isInert;
    }
  }, [isInert]);
  return <View {...props} ref={view} aria-hidden={isInert} />;
}
