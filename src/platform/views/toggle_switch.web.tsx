import { Switch } from "react-native";
import type { ToggleSwitchProps } from "./types/toggle_switch";

const WHITE = "#ffffff";
/** Only the browser's switch has another colour while it is on. */
const ACTIVE_THUMB: object = { activeThumbColor: WHITE };

/** Stands in a label, so that a finger need not hit the small switch itself. */
export const ToggleSwitch = ({ label, value, onChange, disabled, color, offColor }: ToggleSwitchProps) => (
  // biome-ignore lint/a11y/noLabelWithoutControl: the switch is the control
  <label style={styles.target}>
    <Switch
      accessibilityLabel={label}
      value={value}
      onValueChange={onChange}
      disabled={disabled}
      trackColor={{ true: color, false: offColor }}
      thumbColor={WHITE}
      {...ACTIVE_THUMB}
    />
  </label>
);

const styles = {
  target: { display: "flex", alignItems: "center", minWidth: 44, minHeight: 44 },
} as const;
