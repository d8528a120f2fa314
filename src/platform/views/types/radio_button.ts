export interface RadioButtonProps {
  /** The same for all buttons of which one can be chosen. */
  group: string;
  label: string;
  isChosen: boolean;
  onChoose: () => void;
  /** Of the ring. */
  color: string;
  textColor: string;
}
