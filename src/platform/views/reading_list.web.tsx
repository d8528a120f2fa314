import { useEffect, useEffectEvent, useImperativeHandle, useLayoutEffect, useRef, useState } from "react";
import { prefersReducedMotion } from "../device/reduced_motion";
import { DrawnRow } from "./drawn_row.web";
import {
  drawAgain,
  drawAround,
  drawFrom,
  dropFar,
  END,
  findPlace,
  findScroll,
  findWay,
  isDrawn,
  type Layout,
  type Place,
  ROW_HEIGHT,
  START,
} from "./reading_place";
import type { ListRow, ReadingListProps } from "./types/reading_list";

/** The newest rows are seen before the others are drawn. */
const ROWS_AT_ONCE = 6;
/** How much is drawn beyond the edges, in heights of the part in sight. */
const AHEAD = 1;
/** Meanwhile what is in sight has the processor to itself. */
const OPENING_MS = 500;
const PAGING_MS = 500;
/** So many rows at most stay for the sake of what is selected: with 500 of them, every third frame came late. */
const MOST_SELECTED = 300;
/** From here on it is too far to move to the end. */
const NEAR = 3;
/**
 * So much empty room lies above the rows, in pixels, as long as some of them are not drawn; but where a scrollbar has a
 * place of its own, only as much as they may need.
 */
const ROOM_ABOVE = 10_000;
const NO_MOVE = { from: 0, to: 0 };

/**
 * A long list in which one reads upwards: what is being read stays where it is, whatever comes in. The rows lie one
 * below the other as in any page; only those around the part in sight are there. `reading_place.ts` knows which, and
 * where the reader is; here it is measured, drawn and scrolled.
 *
 * `@legendapp/list`, which Android uses, moved the text the wrong way in up to 19 frames of eight seconds of scrolling,
 * and adds 51 kB to the compressed script. `virtua` needed half the lines, but its longest frames took 117 to 483 ms
 * against 50 to 83.
 */
export function ReadingList<Row extends ListRow>({
  ref,
  label,
  rows,
  renderRow,
  isLine,
  openingRow,
  covered = 0,
  beginning,
  onScroll,
}: ReadingListProps<Row>) {
  const scroller = useRef<HTMLDivElement>(null);
  const content = useRef<HTMLDivElement>(null);
  const room = useRef<HTMLDivElement>(null);
  const [span, setSpan] = useState(() => drawFrom(rows, openingRow ?? rows.length, ROWS_AT_ONCE));
  if (span.rows !== rows) {
    setSpan(drawAgain(span, rows, isLine));
  }
  const place = useRef<Place>({
    held: rows[openingRow ?? rows.length]?.id ?? END,
    top: "on the way",
    scrolled: 0,
    height: 0,
  });
  /** Nothing beyond the edges while the list opens, unless the reader moves on. */
  const [ahead, setAhead] = useState(0);
  const isSelected = (): boolean => {
    const selection = getSelection();
    return (
      selection?.isCollapsed === false && !!content.current && selection.containsNode(content.current, true)
    );
  };
  /** Whether there are rows for the sake of what is selected alone. */
  const hasSelected = useRef(false);
  /** Changes what is drawn, unless the list has been sent elsewhere since that was measured. */
  const drawOn = (next: typeof span) => {
    const both = { ...next, first: Math.min(next.first, span.first), end: Math.max(next.end, span.end) };
    const count = both.end - both.first;
    // What is selected would be missing in the copy.
    const isKept = count > next.end - next.first && count <= MOST_SELECTED && isSelected();
    hasSelected.current ||= isKept;
    setSpan((current) => (current === span ? (isKept ? both : next) : current));
  };

  /** How the list has moved itself last, until the browser tells of it. */
  const move = useRef(NO_MOVE);
  /** So far the list is from where it has moved: Safari, which scrolls on meanwhile, may put it back to where it was. */
  const findDelay = (): number => {
    const { scrollTop = 0, clientHeight = 0 } = scroller.current ?? {};
    const { from, to } = move.current;
    return Math.abs(scrollTop - to) - Math.abs(scrollTop - from) > clientHeight ? to - from : 0;
  };

  /** From the end of the room above the rows. Nothing while the list is hidden. */
  const measure = (): Layout | undefined => {
    const { scrollHeight = 0, clientHeight: height = 0 } = scroller.current ?? {};
    const scrollTop = (scroller.current?.scrollTop ?? 0) + findDelay();
    const above = room.current?.offsetHeight ?? 0;
    const [, ...drawn] = content.current?.children ?? [];
    const tops = drawn.map((row) => (row instanceof HTMLElement ? row.offsetTop - above : 0));
    // Where rows are missing below, the others may leave a part of the window empty.
    const length = span.end < rows.length ? (content.current?.offsetHeight ?? 0) : scrollHeight - above;
    return height > 0 ? { tops, length, scrolled: scrollTop - above, height, covered } : undefined;
  };

  /** Whether Page Up has been pressed, and until when the browser then scrolls. Safari stops where the list moves itself. */
  const paging = useRef({ isPressed: false, end: 0 });

  /**
   * Scrolls, by making the room above the rows smaller or larger if that will do. To browsers that scroll by themselves
   * meanwhile, such as Safari, nothing has moved then; else the text would jump.
   */
  const moveTo = (scrolled: number, layout: Layout) => {
    const above = room.current?.offsetHeight ?? 0;
    const left = Math.round(above - scrolled + layout.scrolled);
    const isPaging = performance.now() < paging.current.end;
    const isAtStart = span.first === 0 && (scrolled < (isPaging ? 0 : layout.height) || left < 0);
    const { offsetWidth = 0, clientWidth = 0 } = scroller.current ?? {};
    const more = offsetWidth > clientWidth ? Math.max(span.first * ROW_HEIGHT, layout.height) : ROOM_ABOVE;
    const isSent = place.current.top === "on the way";
    const next = isAtStart ? 0 : (left > 0 && !isSent) || span.first === 0 ? left : more;
    if (room.current && next !== above) {
      room.current.style.height = `${next}px`;
    }
    if ((next !== left || isSent) && scroller.current) {
      // Not by a distance: a list that has become shorter has moved by itself.
      const to = Math.max(next + Math.min(scrolled, layout.length - layout.height), 0);
      move.current = { from: scroller.current.scrollTop, to };
      scroller.current.scrollTop = to;
      // Safari may have put it back already.
      scroller.current.scrollTop += findDelay();
    }
  };

  /** Runs when something has come in or has another height, before that is seen. */
  const settle = () => {
    const layout = measure();
    if (!layout) {
      return;
    }
    const scrolled = findScroll(place.current, span, layout);
    if (!isDrawn(span, layout, scrolled)) {
      drawOn(drawAround(span, { ...layout, scrolled }, 0));
      return;
    }
    moveTo(scrolled, layout);
    place.current = findPlace(span, measure() ?? layout, isLine);
  };
  const settleNow = useEffectEvent(settle);
  useLayoutEffect(() => settleNow());
  const drawMore = useEffectEvent(() => {
    const layout = measure();
    if (layout) {
      drawOn(drawAround(span, layout, ahead));
    }
  });
  const letGo = useEffectEvent(() => {
    const layout = hasSelected.current && !isSelected() && measure();
    if (layout) {
      hasSelected.current = false;
      drawOn(dropFar(span, layout));
    }
  });
  useEffect(() => {
    const listener = () => letGo();
    document.addEventListener("selectionchange", listener);
    return () => document.removeEventListener("selectionchange", listener);
  }, []);
  useEffect(() => {
    const observer = new ResizeObserver(() => {
      settleNow();
      // What has become smaller, or a larger window, leaves room for more.
      drawMore();
    });
    for (const element of [scroller.current, content.current]) {
      if (element) {
        observer.observe(element);
      }
    }
    return () => observer.disconnect();
  }, []);

  /** What has the focus in the list. The keys go on from the list once that is no longer drawn. */
  const focused = useRef<Element>(undefined);
  useLayoutEffect(() => {
    if (focused.current?.isConnected === false) {
      focused.current = undefined;
      if (document.activeElement === document.body) {
        scroller.current?.focus({ preventScroll: true });
      }
    }
  }, [span]);

  useEffect(() => {
    const frame = requestAnimationFrame(() => drawMore());
    return () => cancelAnimationFrame(frame);
  }, [span, ahead]);
  useEffect(() => {
    const timer = setTimeout(() => setAhead(AHEAD), OPENING_MS);
    return () => clearTimeout(timer);
  }, []);

  const goTo = (held: Place["held"], index: number) => {
    place.current = { ...place.current, held, top: "on the way" };
    setSpan(drawFrom(rows, index, Math.ceil((scroller.current?.clientHeight ?? 0) / ROW_HEIGHT)));
  };
  const goToEnd = () => {
    const layout = measure();
    const way = layout ? layout.length - layout.height - layout.scrolled : Number.POSITIVE_INFINITY;
    if (layout && way < NEAR * layout.height && span.end === rows.length) {
      place.current = { ...place.current, held: END, top: "on the way" };
      scroller.current?.scrollBy({ top: way, behavior: prefersReducedMotion() ? "instant" : "smooth" });
    } else {
      goTo(END, rows.length);
    }
  };
  useImperativeHandle(ref, () => ({
    getPlace() {
      const layout = measure();
      return (
        layout && {
          // Rows that are yet to be drawn may fit in above the others.
          fromStart: layout.scrolled + Math.max(span.first * ROW_HEIGHT - (layout.tops[0] ?? 0), 0),
          fromEnd: layout.length - layout.height - layout.scrolled + (rows.length - span.end) * ROW_HEIGHT,
          height: layout.height,
        }
      );
    },
    goToRow: (index) => goTo(rows[index]?.id ?? END, index),
    goToEnd,
  }));

  return (
    <div
      ref={scroller}
      data-rows
      role="log"
      aria-live="off"
      aria-label={label}
      // biome-ignore lint/a11y/noNoninteractiveTabindex: the keys that scroll need a place
      tabIndex={0}
      // What gets the focus stays clear of the edge.
      style={{ ...styles.scroller, scrollPaddingTop: covered }}
      onFocus={({ target }) => {
        focused.current = target;
      }}
      onBlur={() => {
        focused.current = undefined;
      }}
      onKeyDown={(press) => {
        const layout = measure();
        if (press.key === "End") {
          press.preventDefault();
          goToEnd();
          onScroll(false);
        } else if (press.key === "Home") {
          press.preventDefault();
          goTo(START, 0);
          onScroll(true);
        } else if (press.key === "PageUp" && layout) {
          paging.current = { isPressed: true, end: 0 };
          moveTo(layout.scrolled, layout);
          // The browser goes no further than there are rows when the key is pressed.
          drawOn(drawAround(span, { ...layout, scrolled: layout.scrolled - layout.height }, 0));
        }
      }}
      onScroll={() => {
        if (paging.current.isPressed) {
          paging.current = { isPressed: false, end: performance.now() + PAGING_MS };
        }
        const delay = findDelay();
        if (delay !== 0 && scroller.current) {
          scroller.current.scrollTop += delay;
        } else {
          move.current = NO_MOVE;
        }
        const layout = measure();
        const way = layout ? findWay(place.current, layout) : 0;
        if (!layout || way === 0) {
          return;
        }
        const hasArrived = layout.length - layout.height - layout.scrolled < 1;
        if (place.current.top === "on the way" && way > 0 && !hasArrived) {
          place.current.scrolled = layout.scrolled;
          return;
        }
        // What has grown above at the same time leaves the text where it was.
        const isSent = place.current.top === "on the way";
        const scrolled = isSent ? layout.scrolled : findScroll(place.current, span, layout);
        place.current = findPlace(span, { ...layout, scrolled }, isLine);
        moveTo(scrolled, layout);
        drawOn(drawAround(span, { ...layout, scrolled }, AHEAD));
        onScroll(way < 0);
      }}
    >
      <div ref={room} />
      <div
        ref={content}
        // Only the newest row stands at the lower edge; others stay where they are until more come below them.
        style={{
          ...styles.content,
          paddingTop: covered,
          ...(span.end === rows.length && { paddingBottom: 8, minHeight: "100%" }),
        }}
      >
        <div style={styles.beginning}>{span.first === 0 && beginning}</div>
        {rows.slice(span.first, span.end).map((row) => (
          <DrawnRow key={row.id} row={row} renderRow={renderRow} draw={() => renderRow(row)} />
        ))}
      </div>
    </div>
  );
}

const styles = {
  // Swipes to the side are for whoever lies around the list.
  scroller: {
    position: "relative",
    flex: 1,
    minHeight: 0,
    // A scrollbar that came with the rows would wrap their texts anew.
    overflowY: "scroll",
    // Browsers hold no place at the very top, and not all of them elsewhere, so the list does it itself.
    overflowAnchor: "none",
    touchAction: "pan-y pinch-zoom",
  },
  content: {
    display: "flex",
    flexDirection: "column",
    justifyContent: "flex-end",
    boxSizing: "border-box",
  },
  beginning: { display: "flex", flexDirection: "column" },
} as const;
