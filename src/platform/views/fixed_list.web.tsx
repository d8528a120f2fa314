import { useImperativeHandle, useLayoutEffect, useRef, useState } from "react";
import { useWindowDimensions } from "react-native";
import { prefersReducedMotion } from "../device/reduced_motion";
import { DrawnRow } from "./drawn_row.web";
import { findHeldRow } from "./held_row";
import { dismissKeyboard } from "./keyboard";
import type { FixedListProps, FixedListRow } from "./types/fixed_list";

/** The list moves so far, in pixels, before other rows are drawn, and has as much ready beyond its edges. */
const STEP = 250;

/** After so long without a movement the list has come to rest, also on a busy device. */
const REST_MS = 250;

/**
 * A long list whose rows are as high as is known before they are drawn. Only those around the part in sight are there.
 *
 * `@legendapp/list`, which Android uses, can't leave out what measures rows of unknown height. It would add 53 kB to
 * the compressed script that the first screen waits for.
 */
export function FixedList<Row extends FixedListRow>({
  ref,
  rows,
  subject,
  getHeight,
  renderRow,
  onScroll,
  dismissesKeyboard,
}: FixedListProps<Row>) {
  const scroller = useRef<HTMLDivElement>(null);
  const { height: windowHeight } = useWindowDimensions();
  const [steps, setSteps] = useState(0);
  /** What was drawn last, how far the list was scrolled, and when it last moved. */
  const seen = useRef({ rows, subject, scrolled: 0, movedAt: 0 });
  /** In the window. */
  const mouse = useRef<number>(undefined);
  useImperativeHandle(ref, () => ({
    goToStart() {
      seen.current.movedAt = performance.now();
      scroller.current?.scrollTo({ top: 0, behavior: prefersReducedMotion() ? "instant" : "smooth" });
    },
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

  const follow = (scrolled: number) => {
    seen.current.scrolled = scrolled;
    setSteps(Math.floor(scrolled / STEP));
  };
  useLayoutEffect(() => {
    const { rows: before, subject: subjectBefore, scrolled, movedAt } = seen.current;
    Object.assign(seen.current, { rows, subject });
    // At its start the list shows what comes in.
    if (!scroller.current || before === rows || scrolled === 0) {
      return;
    }
    // On its way some browsers would stop it, and nobody aims at anything yet.
    if (subject === subjectBefore && performance.now() - movedAt < REST_MS) {
      return;
    }
    const { scrollTop, clientHeight: height } = scroller.current;
    // The browser has already moved a list that has become too short for its place.
    const top = scrollTop + height < length ? scrollTop : Math.max(scrollTop, scrolled);
    const aim = (mouse.current ?? Number.NaN) - scroller.current.getBoundingClientRect().top + top;
    const { way = 0 } = findHeldRow(before, rows, getHeight, { top, height }, aim) ?? {};
    scroller.current.scrollTop = subject === subjectBefore ? top + way : 0;
    follow(scroller.current.scrollTop);
  });
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it only looks where the mouse is
    <div
      ref={scroller}
      data-rows
      style={styles.scroller}
      onTouchMove={dismissesKeyboard ? dismissKeyboard : undefined}
      onMouseMove={({ clientY }) => {
        mouse.current = clientY;
      }}
      onMouseLeave={() => {
        mouse.current = undefined;
      }}
      onScroll={({ currentTarget: { scrollTop, clientHeight } }) => {
        if (scrollTop !== seen.current.scrolled) {
          seen.current.movedAt = performance.now();
        }
        follow(scrollTop);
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
