/**
 * Gives a grid's column count and, optionally, what Escape does there.
 */
export interface GridKeys {
  columns: number;
  onEscape?: () => void;
}
