import { useEffectEvent, useLayoutEffect, useRef } from "react";
import { View } from "react-native";
import type { MeasuredViewProps } from "./types/measured_view";

const listeners = new WeakMap<Element, (height: number) => void>();

let sharedObserver: ResizeObserver | undefined;

function getObserver(): ResizeObserver {
  sharedObserver ??= new ResizeObserver((entries) => {
    for (const { target, borderBoxSize } of entries) {
      listeners.get(target)?.(borderBoxSize[0]?.blockSize ?? 0);
    }
  });
  return sharedObserver;
}

/** A view that tells how high it is. The toolkit's own way has the page laid out once more for each view. */
export function MeasuredView({ onHeight, ...props }: MeasuredViewProps) {
  const view = useRef<View>(null);
  const tell = useEffectEvent(onHeight);
  useLayoutEffect(() => {
    const element: unknown = view.current;
    if (!(element instanceof HTMLElement)) {
      return;
    }
    listeners.set(element, (height) => tell(height));
    const observer = getObserver();
    observer.observe(element);
    return () => observer.unobserve(element);
  }, []);
  return <View {...props} ref={view} />;
}
