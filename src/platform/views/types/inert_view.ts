import type { ViewProps } from "react-native";

export interface InertViewProps extends ViewProps {
  isInert: boolean;
  /** Takes the focus when it turns true, and gives it back to where it was when it turns false. */
  holdsFocus?: boolean;
}
