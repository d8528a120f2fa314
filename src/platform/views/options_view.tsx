import { View } from "react-native";
import type { OptionState, OptionsViewProps } from "./types/options_view";

/** Things to choose from for a text field. */
export function OptionsView({
  field: _field,
  selectedId: _selectedId,
  isMoved: _isMoved,
  ...props
}: OptionsViewProps) {
  return <View {...props} />;
}

/** For the pressable view that stands for an option. */
export const getOptionProps = (_state: OptionState) => ({ role: "button" as const });
