import type { ReactNode, Ref } from "react";

export interface FixedListRow {
  key: string;
}

export interface FixedListRef {
  /** Moves there. */
  goToStart(): void;
}

export interface FixedListProps<Row extends FixedListRow> {
  ref?: Ref<FixedListRef>;
  rows: readonly Row[];
  /** What is listed. With something else the list begins anew, or else what is in sight stays where it is. */
  subject: string;
  /** In pixels. */
  getHeight: (row: Row) => number;
  renderRow: (row: Row) => ReactNode;
  /** Told how much there is above the part in sight, and how high that is. */
  onScroll?: (offset: number, height: number) => void;
  /** Takes the keyboard away as soon as a finger moves the list. */
  dismissesKeyboard: boolean;
}
