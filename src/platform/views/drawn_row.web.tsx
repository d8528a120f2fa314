import { memo, type ReactNode } from "react";
import { shallowEqual } from "react-redux";

interface DrawnRowProps {
  row: object;
  /** The row is drawn anew when this changes, or what it says. */
  renderRow: unknown;
  draw: () => ReactNode;
}

/** A row of a long list. */
export const DrawnRow = memo(
  function DrawnRow({ draw }: DrawnRowProps) {
    return <div style={styles.row}>{draw()}</div>;
  },
  (a, b) => a.renderRow === b.renderRow && shallowEqual(a.row, b.row),
);

// One that changes leaves the others alone.
const styles = { row: { contain: "content" } } as const;
