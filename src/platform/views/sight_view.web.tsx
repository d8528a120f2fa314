import { useEffect, useRef, useState } from "react";
import { View, type ViewProps } from "react-native";

/** A view whose content is there only in sight. What moves takes work from the page wherever it is. */
export function SightView({ children, ...props }: ViewProps) {
  const view = useRef<View>(null);
  const [isInSight, setIsInSight] = useState(false);
  useEffect(() => {
    const element: unknown = view.current;
    if (!(element instanceof Element)) {
      return;
    }
    const observer = new IntersectionObserver((entries) =>
      setIsInSight(entries.at(-1)?.isIntersecting ?? false),
    );
    observer.observe(element);
    return () => observer.disconnect();
  }, []);
  return (
    <View {...props} ref={view}>
      {isInSight && children}
    </View>
  );
}
