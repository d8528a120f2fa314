import { type ReactNode, useId } from "react";
import { StyleSheet, View } from "react-native";
import { useTheme } from "@/components/use_theme";
import { RadioButton } from "@/platform/views/radio_button";

interface RadioOption<Value extends string> {
  label: string;
  value: Value;
  checked: boolean;
  /** Says more of the option, beside it. */
  details?: ReactNode;
}

interface RadioOptionGroupProps<Value extends string> {
  /** What a screen reader says of the options as a whole. */
  name: string;
  options: readonly RadioOption<Value>[];
  onSelect: (value: Value) => void;
}

/** Options of which one holds. */
export function RadioOptionGroup<Value extends string>({
  name,
  options,
  onSelect,
}: RadioOptionGroupProps<Value>) {
  const { linkColor, centerChannelColor } = useTheme();
  const group = useId();
  return (
    <View role="radiogroup" accessibilityLabel={name}>
      {options.map(({ label, value, checked, details }) => (
        // By itself the button is as wide as the group, and so is what can be tapped.
        <View key={value} style={Boolean(details) && styles.row}>
          <RadioButton
            group={group}
            label={label}
            isChosen={checked}
            onChoose={() => onSelect(value)}
            color={linkColor}
            textColor={centerChannelColor}
          />
          {details}
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({ row: { flexDirection: "row", alignItems: "center", gap: 10 } });
