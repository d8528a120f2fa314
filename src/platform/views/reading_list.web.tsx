import {
  memo,
  type ReactNode,
  startTransition,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
  useState,
} from "react";
import { shallowEqual } from "react-redux";
import { prefersReducedMotion } from "../device/reduced_motion";
import type { ListRow, ReadingListProps } from "./types/reading_list";

/** A guess, for the rows that are not there. */
const ROW_HEIGHT = 70;
/** How much is drawn beyond the edges and how much stays there, in heights of the part in sight. */
const AHEAD = 1;
const KEPT = 2;
const ROWS_IN_HASTE = 1;
const ROWS_IN_ADVANCE = 2;
/** The newest rows are seen before the others are drawn. */
const ROWS_AT_ONCE = 6;
/** With less than this beyond the edge the reader is about to see that something is missing. */
const URGENT = 0.3;
/** From here on it is too far to move to the end. */
const NEAR = 3;
/** Meanwhile what is in sight has the processor to itself. */
const OPENING_MS = 500;
/** So near to the end, in pixels, the list stays there when something is added. */
const END_REACH = 60;

/** The rows that are drawn: the first one, and the one after the last. */
interface Span<Row> {
  rows: readonly Row[];
  first: number;
  end: number;
}

const rowsInSight = () => Math.ceil(window.innerHeight / ROW_HEIGHT);

function spanFrom<Row>(rows: readonly Row[], first: number, count = rowsInSight()): Span<Row> {
  const end = Math.min(first + count, rows.length);
  return { rows, first: Math.max(Math.min(first, end - count), 0), end };
}

/** The same rows, wherever they are by now. */
function follow<Row extends ListRow>(
  span: Span<Row>,
  rows: readonly Row[],
  isLine: (row: Row) => boolean,
): Span<Row> {
  const drawn = new Set(span.rows.slice(span.first, span.end).flatMap((row) => (isLine(row) ? [] : row.id)));
  let first = rows.findIndex(({ id }) => drawn.has(id));
  if (first < 0) {
    return spanFrom(rows, rows.length);
  }
  const end = span.end === span.rows.length ? rows.length : rows.findLastIndex(({ id }) => drawn.has(id)) + 1;
  if (span.first === 0) {
    // What stood above the first row goes, and these take its room.
    first = Math.max(first - ROWS_IN_ADVANCE, 0);
  }
  for (let above = rows[first - 1]; above && isLine(above); above = rows[first - 1]) {
    first -= 1;
  }
  return { rows, first, end };
}

interface RowViewProps {
  row: ListRow;
  /** The row is drawn anew when this changes, or what it says. */
  renderRow: unknown;
  draw: () => ReactNode;
}

const RowView = memo(
  function RowView({ draw }: RowViewProps) {
    return <div style={styles.row}>{draw()}</div>;
  },
  (a, b) => a.renderRow === b.renderRow && shallowEqual(a.row, b.row),
);

/** Where the reader is, which is to stay so while rows come in or change their height. */
interface Hold extends Place {
  isAtEnd: boolean;
  /** The first row in sight, and how far it is from the beginning of the list. */
  row?: HTMLElement;
  top: number;
}

/** In pixels: the part in sight, and how much there is on either side of it. */
interface Place {
  above: number;
  below: number;
  height: number;
}

/**
 * A long list in which one reads upwards: what is being read stays where it is, whatever comes in. The rows lie one
 * below the other as in any page; only those around the part in sight are there.
 */
export function ReadingList<Row extends ListRow>({
  ref,
  label,
  rows,
  renderRow,
  isLine,
  openingRow,
  beginning,
  onMove,
  onScroll,
}: ReadingListProps<Row>) {
  const scroller = useRef<HTMLDivElement>(null);
  const content = useRef<HTMLDivElement>(null);
  const [span, setSpan] = useState(() =>
    openingRow === undefined ? spanFrom(rows, rows.length, ROWS_AT_ONCE) : spanFrom(rows, openingRow),
  );
  if (span.rows !== rows) {
    setSpan(follow(span, rows, isLine));
  }
  const { first, end } = span;
  /** Where to go as soon as it is there. */
  const target = useRef<number | "end" | undefined>(openingRow ?? "end");
  const hold = useRef<Hold>({ above: 0, below: 0, height: 0, isAtEnd: false, top: 0 });
  const isBack = useRef(false);
  const isGrowing = useRef(false);
  const isFirstDrawing = useRef(true);
  const isGoingToEnd = useRef(false);

  /** Lines have another place when rows come in, and the first row looks different then. */
  const isLoose = (row: Row) => isLine(row) || row === rows.find((other) => !isLine(other));

  /** Nothing while the list is hidden. */
  const measure = (): Place | undefined => {
    const { scrollTop: above = 0, scrollHeight = 0, clientHeight: height = 0 } = scroller.current ?? {};
    return height > 0 ? { above, below: Math.max(scrollHeight - height - above, 0), height } : undefined;
  };
  const getRow = (index: number): HTMLElement | undefined => {
    const element = content.current?.children[index - first + 1];
    return element instanceof HTMLElement ? element : undefined;
  };
  const holdPlace = () => {
    const place = measure();
    if (!place) {
      return;
    }
    const isInSight = (entry: Row, index: number) => {
      const row = getRow(first + index);
      return row && !isLoose(entry) && row.offsetTop + row.offsetHeight > place.above;
    };
    const row = getRow(first + rows.slice(first, end).findIndex(isInSight));
    const isAtEnd = end === rows.length && place.below < END_REACH;
    hold.current = { ...place, isAtEnd, row, top: row?.offsetTop ?? 0 };
  };

  /** Draws more rows where there are too few, and lets go of those far away. */
  const grow = () => {
    const place = measure();
    if (!place) {
      return;
    }
    const { above, below, height } = place;
    const isUrgent = (first > 0 && above < URGENT * height) || (end < rows.length && below < URGENT * height);
    if (isGrowing.current && !isUrgent) {
      return;
    }
    const count = isUrgent ? ROWS_IN_HASTE : 1;
    const next = { rows, first, end };
    if (above < AHEAD * height) {
      next.first = Math.max(first - count, 0);
    }
    if (below < AHEAD * height) {
      next.end = Math.min(end + count, rows.length);
    }
    while (next.first >= first && (getRow(next.first)?.offsetTop ?? above) < above - KEPT * height) {
      next.first += 1;
    }
    while (next.end <= end && (getRow(next.end - 1)?.offsetTop ?? 0) > above + (KEPT + 1) * height) {
      next.end -= 1;
    }
    if (next.first === first && next.end === end) {
      return;
    }
    const update = () => setSpan((last) => (last.rows === rows ? next : last));
    isGrowing.current = true;
    if (isUrgent) {
      update();
    } else {
      startTransition(update);
    }
  };

  /** Runs when something has come in or has another height, before that is seen. */
  const settle = () => {
    const view = scroller.current;
    const place = measure();
    if (!view || !place) {
      return;
    }
    const { above, below, height } = place;
    const length = above + below;
    const aim = typeof target.current === "number" ? getRow(target.current) : undefined;
    const isShort = !isFirstDrawing.current && length === 0 && (first > 0 || end < rows.length);
    if (isShort || (aim && aim.offsetTop > length && end < rows.length)) {
      const count = rowsInSight();
      setSpan({ rows, first: Math.max(first - count, 0), end: Math.min(end + count, rows.length) });
      return;
    }
    const last = hold.current;
    const grownAbove = last.row?.isConnected ? last.row.offsetTop - last.top : 0;
    const hasNewEnd = length - last.above - last.below !== grownAbove || height !== last.height;
    if (aim) {
      view.scrollTop = aim.offsetTop;
    } else if (target.current === "end") {
      view.scrollTop = length;
    } else if (last.isAtEnd && hasNewEnd) {
      view.scrollTop = length - last.below;
    } else if (grownAbove !== 0) {
      // A list that has become shorter may have been moved already, to its new end.
      view.scrollTop = (last.above > length ? last.above : above) + grownAbove;
    }
    target.current = undefined;
    holdPlace();
  };

  const settleNow = useEffectEvent(settle);
  const growNow = useEffectEvent(grow);
  useLayoutEffect(() => {
    isGrowing.current = false;
    settleNow();
  });
  useEffect(() => {
    const observer = new ResizeObserver(() => settleNow());
    for (const element of [scroller.current, content.current]) {
      if (element) {
        observer.observe(element);
      }
    }
    return () => observer.disconnect();
  }, []);
  const [isOpen, setIsOpen] = useState(false);
  useEffect(() => {
    isFirstDrawing.current = false;
    setSpan((last) => (last.end === last.rows.length ? spanFrom(last.rows, last.end) : last));
    const timer = setTimeout(() => setIsOpen(true), OPENING_MS);
    return () => clearTimeout(timer);
  }, []);
  useEffect(() => {
    if (isOpen) {
      const frame = requestAnimationFrame(() => growNow());
      return () => cancelAnimationFrame(frame);
    }
  }, [isOpen, span]);

  const goToEnd = () => {
    const place = measure();
    if (place && end === rows.length && place.below < NEAR * place.height && !prefersReducedMotion()) {
      isGoingToEnd.current = true;
      scroller.current?.scrollTo({ top: place.above + place.below, behavior: "smooth" });
      return;
    }
    target.current = "end";
    setSpan(spanFrom(rows, rows.length));
  };
  useImperativeHandle(ref, () => ({
    getPlace() {
      const place = measure();
      return (
        place && {
          fromStart: place.above + first * ROW_HEIGHT,
          fromEnd: place.below + (rows.length - end) * ROW_HEIGHT,
          height: place.height,
        }
      );
    },
    goToRow(index) {
      target.current = index;
      setSpan(spanFrom(rows, index));
    },
    goToEnd,
  }));

  const move = () => {
    isGoingToEnd.current = false;
    onMove();
  };
  return (
    <div
      ref={scroller}
      role="log"
      aria-live="off"
      aria-label={label}
      // biome-ignore lint/a11y/noNoninteractiveTabindex: the keys that scroll need a place
      tabIndex={0}
      style={styles.scroller}
      onWheel={move}
      onTouchMove={move}
      onPointerDown={move}
      onKeyDown={(press) => {
        move();
        if (press.key === "End") {
          press.preventDefault();
          goToEnd();
        }
      }}
      onScroll={() => {
        const place = measure();
        if (!place) {
          return;
        }
        const { row, top, above } = hold.current;
        const way = place.above - above;
        const moved = row?.isConnected ? row.offsetTop - top - way : 0;
        if (Math.abs(moved) > 1) {
          isBack.current = moved > 0;
        }
        holdPlace();
        if (way !== 0) {
          grow();
        }
        onScroll(isBack.current);
      }}
      onScrollEnd={() => {
        // Something may have come in on the way.
        if (isGoingToEnd.current && scroller.current) {
          isGoingToEnd.current = false;
          scroller.current.scrollTop = scroller.current.scrollHeight;
        }
      }}
    >
      <div ref={content} style={styles.content}>
        <div>{first === 0 && beginning}</div>
        {rows.slice(first, end).map((row) => (
          <RowView key={row.id} row={row} renderRow={renderRow} draw={() => renderRow(row)} />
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
    overflowY: "auto",
    // Browsers hold no place at the very top, and not all of them elsewhere, so the list does it itself.
    overflowAnchor: "none",
    touchAction: "pan-y pinch-zoom",
  },
  content: {
    display: "flex",
    flexDirection: "column",
    justifyContent: "flex-end",
    boxSizing: "border-box",
    minHeight: "100%",
    paddingBottom: 8,
  },
  // One that changes leaves the others alone.
  row: { contain: "content" },
} as const;
