import { View, type ViewProps } from "react-native";

interface InertViewProps extends ViewProps {
  isInert: boolean;
}

/** A view that can be out of reach: of fingers, keyboard and screen reader. */
export function InertView({ isInert, ...props }: InertViewProps) {
  return (
    <View
      {...props}
      pointerEvents={isInert ? "none" : "auto"}
      importantForAccessibility={isInert ? "no-hide-descendants" : "auto"}
    />
  );
}
