export interface KeyboardFrame {
  height: number;
  /** Where it begins, from the top of the window. */
  top: number;
}
