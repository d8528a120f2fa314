import type { ViewProps } from "react-native";

export interface InertViewProps extends ViewProps {
  isInert: boolean;
  /** Takes the focus when it turns true. */
  holdsFocus?: boolean;
}
