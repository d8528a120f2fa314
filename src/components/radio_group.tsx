/*
 * Draws labelled radio buttons from a list of options while the caller holds the choice: `value`
 * comes in, a press goes out through `onChange`, and the mark moves when a new `value` is passed
 * down.
 */
import { type ReactNode, useId } from "react";
import { StyleSheet, View } from "react-native";
import { useTheme } from "@/components/use_theme";
import { RadioButton } from "@/platform/views/radio_button";

interface RadioOption<Value extends string> {
  /**
   * Also the React key of its row, so no two options of a group may share one.
   */
  value: Value;
  label: string;
  /** Says more of the choice, beside it. */
  details?: ReactNode;
}

interface RadioGroupProps<Value extends string> {
  label: string;
  options: readonly RadioOption<Value>[];
  value: Value;
  onChange: (value: Value) => void;
}

/** Choices of which exactly one holds. */
export function RadioGroup<Value extends string>({
  label,
  options,
  value: chosen,
  onChange,
}: RadioGroupProps<Value>) {
  const { linkColor, centerChannelColor } = useTheme();
  // Differs for each mounted group, so that two groups on one screen don't get mixed up.
  const group = useId();
  return (
    <View role="radiogroup" accessibilityLabel={label}>
      {options.map(({ value, details, ...option }) => (
        <View key={value} style={styles.row}>
          <RadioButton
            {...option}
            group={group}
            isChosen={value === chosen}
            onChoose={() => onChange(value)}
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
