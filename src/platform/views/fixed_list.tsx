import { LegendList, type LegendListRef } from "@legendapp/list/react-native";
import { useImperativeHandle, useLayoutEffect, useRef } from "react";
import { shallowEqual } from "react-redux";
import { findHeldRow } from "./held_row";
import { listProps } from "./list_props";
import type { FixedListProps, FixedListRow } from "./types/fixed_list";

/** A long list whose rows are as high as is known before they are drawn. */
export function FixedList<Row extends FixedListRow>({
  ref,
  rows,
  subject,
  getHeight,
  renderRow,
  onScroll,
  dismissesKeyboard,
}: FixedListProps<Row>) {
  const list = useRef<LegendListRef>(null);
  useImperativeHandle(ref, () => ({
    goToStart: () => void list.current?.scrollToOffset({ offset: 0, animated: true }),
  }));
  /** The rows that were last in sight, and which of them has stayed where it was. */
  const seen = useRef<{ rows: readonly Row[]; heldKey?: string }>({ rows });
  const findHeldKey = () => {
    const { scroll: top = 0, scrollLength: height = 0 } = list.current?.getState() ?? {};
    // At its start the list shows what comes in.
    return top > 0 ? findHeldRow(seen.current.rows, rows, getHeight, { top, height })?.key : undefined;
  };
  /** The list asks this of all that is in sight, before it shows a change. */
  const isHeld = ({ key }: Row) => {
    if (seen.current.rows !== rows) {
      seen.current = { rows, heldKey: findHeldKey() };
    }
    return key === seen.current.heldKey;
  };
  useLayoutEffect(() => {
    if (seen.current.rows !== rows) {
      seen.current = { rows };
    }
  }, [rows]);
  useLayoutEffect(() => {
    if (list.current?.getState().scroll) {
      void list.current.scrollToOffset({ offset: 0, animated: false });
    }
  }, [subject]);
  return (
    <LegendList
      ref={list}
      data={rows}
      renderItem={({ item }) => renderRow(item)}
      keyExtractor={(row) => row.key}
      getFixedItemSize={getHeight}
      itemsAreEqual={shallowEqual}
      recycleItems
      maintainVisibleContentPosition={{ data: true, shouldRestorePosition: isHeld }}
      onScroll={({ nativeEvent: { contentOffset, layoutMeasurement } }) =>
        onScroll?.(contentOffset.y, layoutMeasurement.height)
      }
      {...listProps(dismissesKeyboard)}
    />
  );
}
