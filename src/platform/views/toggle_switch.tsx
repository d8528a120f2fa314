/*
 * Draws the platform's switch as a controlled one: unless the caller answers `onChange` with a new
 * `value`, it springs back.
 */
import { Switch } from "react-native";
import type { ToggleSwitchProps } from "./types/toggle_switch";

export const ToggleSwitch = ({ label, value, onChange, disabled, color, offColor }: ToggleSwitchProps) => (
  <Switch
    accessibilityLabel={label}
    value={value}
    onValueChange={onChange}
    disabled={disabled}
    trackColor={{ true: color, false: offColor }}
    thumbColor="#ffffff"
  />
);
