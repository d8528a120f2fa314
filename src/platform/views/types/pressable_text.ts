import type { ReactNode } from "react";
import type { StyleProp, TextStyle } from "react-native";

export interface PressableTextProps {
  onPress: () => void;
  onLongPress?: () => void;
  /** Where it leads, for the browser to show and to open in another tab. */
  href?: string;
  /** Whether a text field that is in use stays so. */
  keepsFocus?: boolean;
  style?: StyleProp<TextStyle>;
  children: ReactNode;
}
