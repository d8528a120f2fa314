import { LegendList, type LegendListRef } from "@legendapp/list/react-native";
import { useEffect, useImperativeHandle, useRef, useState } from "react";
import { shallowEqual } from "react-redux";
import { MeasuredView } from "./measured_view";
import type { ListRow, ReadingListProps } from "./types/reading_list";

/** How far beyond its edges the list has rows ready. */
const DRAW_AHEAD = 250;
/** Meanwhile what is in sight has the processor to itself. */
const OPENING_MS = 500;
/** From here on it is too far to move to the end. */
const NEAR = 3;

/** A long list in which one reads upwards: what is being read stays where it is, whatever comes in. */
export function ReadingList<Row extends ListRow>({
  ref,
  rows,
  renderRow,
  isLine,
  openingRow,
  covered = 0,
  beginning,
  onScroll,
}: ReadingListProps<Row>) {
  const list = useRef<LegendListRef>(null);
  const last = useRef({ fromEnd: 0, isBack: false });
  /** Whether the reader, and not the app, has moved the list last. */
  const isReaders = useRef(false);
  const [isOpen, setIsOpen] = useState(false);
  const opening = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(opening.current), []);
  /** The rows that were measured on the way have moved it. */
  const aim = useRef(openingRow);
  const goToAim = async () => {
    if (aim.current !== undefined) {
      await list.current?.scrollToIndex({
        index: aim.current,
        viewPosition: 0,
        viewOffset: covered,
        animated: false,
      });
    }
  };
  /** The beginning of a short list comes after its rows, and would push the newest ones out of sight. */
  const keepEnd = () => {
    if (list.current?.getState().isFollowingEnd) {
      void list.current.scrollToEnd({ animated: false });
    } else {
      goToAim();
    }
  };
  useImperativeHandle(ref, () => ({
    getPlace() {
      const state = list.current?.getState();
      return (
        state && {
          fromStart: state.scroll,
          fromEnd: Math.max(state.distanceFromEnd, 0),
          height: state.scrollLength,
        }
      );
    },
    async goToRow(index) {
      aim.current = index;
      isReaders.current = false;
      await goToAim();
      // Below it, rows that have just come in had yet to be measured.
      await goToAim();
    },
    async goToEnd() {
      isReaders.current = false;
      const state = list.current?.getState();
      if (state && state.distanceFromEnd < NEAR * state.scrollLength) {
        await list.current?.scrollToEnd({ animated: true });
      }
      // Rows that were measured on the way have moved the end.
      await list.current?.scrollToEnd({ animated: false });
    },
  }));
  const scrollProps = {
    keyboardDismissMode: "interactive",
    keyboardShouldPersistTaps: "handled",
    onScrollBeginDrag() {
      aim.current = undefined;
      isReaders.current = true;
    },
  } as const;
  return (
    <LegendList
      ref={list}
      data={rows}
      renderItem={({ item }) => renderRow(item)}
      keyExtractor={(row) => row.id}
      itemsAreEqual={shallowEqual}
      getItemType={(row) => (isLine(row) ? "line" : "row")}
      estimatedItemSize={70}
      // What the reader sees comes first.
      drawDistance={isOpen ? DRAW_AHEAD : 0}
      onLoad={() => {
        opening.current = setTimeout(() => setIsOpen(true), OPENING_MS);
      }}
      extraData={renderRow}
      ListHeaderComponent={<MeasuredView onHeight={keepEnd}>{beginning}</MeasuredView>}
      alignItemsAtEnd
      maintainScrollAtEnd={{ on: { dataAppend: true, itemLayout: true, layout: true } }}
      maintainVisibleContentPosition={{ data: true, shouldRestorePosition: (row) => !isLine(row) }}
      initialScrollAtEnd={openingRow === undefined}
      initialScrollIndex={
        openingRow === undefined ? undefined : { index: openingRow, viewPosition: 0, viewOffset: covered }
      }
      onReady={goToAim}
      onScroll={({ nativeEvent: { contentOffset, contentSize } }) => {
        // Measured from the end, rows that come in above the reader are no movement.
        const fromEnd = contentSize.height - contentOffset.y;
        const distance = fromEnd - last.current.fromEnd;
        last.current = { fromEnd, isBack: Math.abs(distance) > 1 ? distance > 0 : last.current.isBack };
        if (isReaders.current) {
          onScroll(last.current.isBack);
        }
      }}
      style={{ flex: 1 }}
      contentContainerStyle={{ minHeight: "100%", paddingTop: covered, paddingBottom: 8 }}
      {...scrollProps}
    />
  );
}
