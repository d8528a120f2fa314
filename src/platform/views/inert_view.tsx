import { View } from "react-native";
import type { InertViewProps } from "./types/inert_view";

/** A view that can be out of reach: of fingers, keyboard and screen reader. */
export function InertView({ isInert, holdsFocus: _followedByTheSystem, ...props }: InertViewProps) {
  return (
    <View
      {...props}
      pointerEvents={isInert ? "none" : "auto"}
      importantForAccessibility={isInert ? "no-hide-descendants" : "auto"}
    />
  );
}
