import { useImperativeHandle, useRef, useState } from "react";
import { useWindowDimensions } from "react-native";
import { prefersReducedMotion } from "../device/reduced_motion";
import { DrawnRow } from "./drawn_row.web";
import { dismissKeyboard } from "./keyboard";
import type { FixedListProps, FixedListRow } from "./types/fixed_list";

/** The list moves so far, in pixels, before other rows are drawn, and has as much ready beyond its edges. */
const STEP = 250;

/**
 * A long list whose rows are as high as is known before they are drawn. Only those around the part in sight are there.
 *
 * `@legendapp/list`, which Android uses, can't leave out what measures rows of unknown height. It would add 53 kB to
 * the compressed script that the first screen waits for.
 */
export function FixedList<Row extends FixedListRow>({
  ref,
  rows,
  getHeight,
  renderRow,
  onScroll,
  dismissesKeyboard,
}: FixedListProps<Row>) {
  const scroller = useRef<HTMLDivElement>(null);
  const { height: windowHeight } = useWindowDimensions();
  const [steps, setSteps] = useState(0);
  useImperativeHandle(ref, () => ({
    goToStart: () =>
      scroller.current?.scrollTo({ top: 0, behavior: prefersReducedMotion() ? "instant" : "smooth" }),
  }));

  const isDrawn = (top: number, height: number) =>
    top + height > (steps - 1) * STEP && top < (steps + 2) * STEP + windowHeight;
  const drawn: Row[] = [];
  let above = 0;
  let length = 0;
  for (const row of rows) {
    const height = getHeight(row);
    if (isDrawn(length, height)) {
      drawn.push(row);
    } else if (drawn.length === 0) {
      above += height;
    }
    length += height;
  }
  return (
    <div
      ref={scroller}
      data-rows
      style={styles.scroller}
      onTouchMove={dismissesKeyboard ? dismissKeyboard : undefined}
      onScroll={({ currentTarget: { scrollTop, clientHeight } }) => {
        setSteps(Math.floor(scrollTop / STEP));
        onScroll?.(scrollTop, clientHeight);
      }}
    >
      <div style={{ boxSizing: "border-box", height: length, paddingTop: above }}>
        {drawn.map((row) => (
          <DrawnRow key={row.key} row={row} renderRow={renderRow} draw={() => renderRow(row)} />
        ))}
      </div>
    </div>
  );
}

const styles = {
  // Swipes to the side are for whoever lies around the list.
  scroller: {
    flex: 1,
    minHeight: 0,
    overflowY: "auto",
    overflowAnchor: "none",
    touchAction: "pan-y pinch-zoom",
  },
} as const;
