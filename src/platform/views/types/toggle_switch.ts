export interface ToggleSwitchProps {
  label: string;
  value: boolean;
  onChange: (value: boolean) => void;
  disabled?: boolean;
  /** While it is on. */
  color: string;
  offColor: string;
}
