/*
 * Draws radio buttons as rows that can be pressed anywhere along their width. The group remembers
 * no choice: a press calls `onSelect` with the row's value, and the mark moves when the caller
 * passes options with other `checked` flags.
 */
import { Pressable, Text, View } from "react-native";
import { makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { VectorIcon } from "@/components/vector_icon/vector_icon";

export interface RadioOption<Value extends string> {
  label: string;
  /**
   * Serves as the row's React key, so it must be unique among the options.
   */
  value: Value;
  /**
   * Drawn as given: that no two are true at once is up to the caller.
   */
  checked: boolean;
}

interface RadioOptionGroupProps<Value extends string> {
  /** What a screen reader says of the options as a whole. */
  name: string;
  options: readonly RadioOption<Value>[];
  /**
   * Also called for the option that is already checked.
   */
  onSelect: (value: Value) => void;
}

/** Options of which one holds. */
export function RadioOptionGroup<Value extends string>({
  name,
  options,
  onSelect,
}: RadioOptionGroupProps<Value>) {
  const styles = getStyles(useTheme());
  return (
    <View accessibilityRole="radiogroup" accessibilityLabel={name}>
      {options.map(({ label, value, checked }) => (
        <Pressable
          key={value}
          accessibilityRole="radio"
          aria-checked={checked}
          onPress={() => onSelect(value)}
          style={({ pressed }) => [styles.option, pressed && styles.pressed]}
        >
          <VectorIcon
            type="material"
            name={checked ? "radio-button-checked" : "radio-button-unchecked"}
            size={22}
            style={styles.circle}
          />
          <Text style={styles.label}>{label}</Text>
        </Pressable>
      ))}
    </View>
  );
}

/**
 * A long label wraps, and the row grows with it, as 48 is merely its least height.
 */
const getStyles = makeStyleSheetFromTheme(({ centerChannelColor, linkColor }) => ({
  option: { minHeight: 48, flexDirection: "row", alignItems: "center", gap: 12 },
  pressed: { opacity: 0.6 },
  circle: { color: linkColor },
  label: { flex: 1, fontSize: 15, lineHeight: 20, color: centerChannelColor },
}));
