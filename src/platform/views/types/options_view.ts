import type { RefObject } from "react";
import type { TextInput, ViewProps } from "react-native";

export interface OptionsViewProps extends ViewProps {
  /** Keeps the focus while somebody chooses. */
  field: RefObject<TextInput | null>;
  /** Of the option that a key would take. */
  selectedId: string | undefined;
  /** Whether somebody has moved there, and wants to see it. */
  isMoved: boolean;
}

export interface OptionState {
  id: string;
  isSelected: boolean;
  /** One of them can be reached with the Tab key. */
  isReachable: boolean;
  /** Counted from 0, as not all options need be drawn. */
  place: number;
  count: number;
}
