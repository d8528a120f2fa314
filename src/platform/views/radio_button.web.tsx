import { Text } from "react-native";
import type { RadioButtonProps } from "./types/radio_button";

/** One of several choices, with its label. The browser's own knows the keys that people expect. */
export const RadioButton = ({ group, label, isChosen, onChoose, color, textColor }: RadioButtonProps) => (
  <label style={styles.button}>
    <input
      type="radio"
      name={group}
      checked={isChosen}
      onChange={onChoose}
      style={{
        ...styles.ring,
        border: `2px solid ${color}`,
        background: isChosen ? `radial-gradient(${color} 5px, transparent 6px)` : "none",
      }}
    />
    <Text style={{ flexShrink: 1, minWidth: 0, fontSize: 15, color: textColor }}>{label}</Text>
  </label>
);

const styles = {
  button: {
    display: "flex",
    flexShrink: 1,
    alignItems: "center",
    gap: 10,
    minWidth: 0,
    minHeight: 44,
    cursor: "pointer",
  },
  ring: {
    appearance: "none",
    flexShrink: 0,
    width: 20,
    height: 20,
    margin: 0,
    borderRadius: 10,
    // Where the system chooses the colours, it would take the dot away.
    forcedColorAdjust: "none",
  },
} as const;
