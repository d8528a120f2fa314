import { startTransition, useEffect, useImperativeHandle, useRef, useState } from "react";
import {
  BELOW_START,
  findSection,
  GRID_MARGIN,
  GUTTER,
  layOutEmojis,
  TILE_SIZE,
  TITLE_HEIGHT,
} from "./emoji_rows";
import { getSheetStyle } from "./emoji_sheets";
import { gridKeys } from "./grid_keys";
import type { EmojiGridProps } from "./types/emoji_grid";

/**
 * Hundreds of emoji to choose from, in sections. All of them are there after the first glance, and the browser scrolls
 * without us.
 *
 * `@legendapp/list`, which Android uses, draws what comes into sight, with a picture for each emoji. On a slow
 * processor that gave 8 to 35 frames in 3.5 seconds of scrolling, against 120 to 178.
 */
export function EmojiGrid({
  ref,
  sections,
  width,
  titleStyle,
  findInSheet,
  renderEmoji,
  onPress,
  onSection,
  onEndNear,
  footer,
}: EmojiGridProps) {
  const scroller = useRef<HTMLDivElement>(null);
  const jumpedTo = useRef(0);
  const [isWhole, setIsWhole] = useState(false);
  useEffect(() => startTransition(() => setIsWhole(true)), []);
  const { columns, starts } = layOutEmojis(sections, width);
  useImperativeHandle(ref, () => ({
    goToSection(place) {
      const view = scroller.current;
      if (view) {
        view.scrollTop = (starts[place] ?? 0) + BELOW_START;
        jumpedTo.current = view.scrollTop;
      }
    },
  }));
  const follow = () => {
    const { scrollTop = 0, scrollHeight = 0, clientHeight = 0 } = scroller.current ?? {};
    // The last sections may not reach the upper edge, and end higher once everything has loaded.
    if (Math.abs(scrollTop - Math.min(jumpedTo.current, scrollHeight - clientHeight)) >= 1) {
      onSection(findSection(starts, scrollTop));
    }
    if (scrollHeight - scrollTop < 2 * clientHeight) {
      onEndNear();
    }
  };
  const tileProps = (name: string) => {
    const place = findInSheet(name);
    return place
      ? { style: { ...styles.tile, ...getSheetStyle(place) } }
      : { style: styles.tile, children: renderEmoji(name) };
  };
  return (
    // One stop for the tab key, from which the arrows lead to all others.
    <div ref={scroller} role="toolbar" style={styles.scroller} onScroll={follow} {...gridKeys({ columns })}>
      {sections.map(({ key, title, names }, section) => {
        const offset = starts[section] ?? 0;
        const rowsInSight = Math.max(0, Math.ceil((innerHeight - offset) / TILE_SIZE));
        const rowCount = Math.ceil(names.length / columns);
        return (
          <section
            key={key}
            style={{ height: TITLE_HEIGHT + rowCount * TILE_SIZE, contentVisibility: "auto" }}
          >
            <h2 style={{ ...styles.title, ...(titleStyle as object) }}>{title}</h2>
            <div style={{ ...styles.tiles, gridTemplateColumns: `repeat(${columns}, ${TILE_SIZE}px)` }}>
              {(isWhole ? names : names.slice(0, rowsInSight * columns)).map((name, index) => (
                <button
                  key={name}
                  type="button"
                  aria-label={`:${name}:`}
                  tabIndex={section === 0 && index === 0 ? 0 : -1}
                  onClick={() => onPress(name)}
                  {...tileProps(name)}
                />
              ))}
            </div>
          </section>
        );
      })}
      {footer}
    </div>
  );
}

const styles = {
  scroller: {
    flex: 1,
    minHeight: 0,
    overflowY: "auto",
    padding: `0 ${GRID_MARGIN}px`,
    scrollbarWidth: "none",
    // Else the browser scrolls on as a section fills in, and away from the one that was asked for.
    overflowAnchor: "none",
  },
  title: { margin: `0 ${GUTTER}px`, height: TITLE_HEIGHT, lineHeight: `${TITLE_HEIGHT}px` },
  tiles: { display: "grid", gridAutoRows: TILE_SIZE, justifyContent: "space-between" },
  /** The emoji is in the middle, and nothing around it can be seen. */
  tile: {
    padding: GUTTER,
    border: 0,
    backgroundColor: "transparent",
    backgroundOrigin: "content-box",
    backgroundClip: "content-box",
    cursor: "pointer",
  },
} as const;
