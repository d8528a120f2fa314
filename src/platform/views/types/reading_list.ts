import type { ReactNode, Ref } from "react";

export interface ListRow {
  id: string;
}

/** In pixels. */
interface ReadingPlace {
  /** How much there is above the part in sight. */
  fromStart: number;
  /** How much there is below it. */
  fromEnd: number;
  /** How high it is. */
  height: number;
}

export interface ReadingListRef {
  getPlace(): ReadingPlace | undefined;
  /** Shows the row at the upper edge, as far as there is enough below it. */
  goToRow(index: number): void;
  /** Moves there if it is near, else is there at once. */
  goToEnd(): void;
}

export interface ReadingListProps<Row extends ListRow> {
  ref: Ref<ReadingListRef>;
  /** What screen readers call the list. */
  label: string;
  /** From top to bottom. More may come at both ends. */
  rows: readonly Row[];
  renderRow: (row: Row) => ReactNode;
  /** A line stands between rows, and has another place when more come in. What is being read never is one. */
  isLine: (row: Row) => boolean;
  /** The row that stands at the upper edge at first; without it the list opens at its end. */
  openingRow?: number;
  /** How much of the upper edge something else lies on, in pixels. */
  covered?: number;
  /** Stands above the first row. */
  beginning: ReactNode;
  /** The reader, and not the app, has moved the list: towards the first row, or away from it. */
  onScroll: (isBack: boolean) => void;
}
