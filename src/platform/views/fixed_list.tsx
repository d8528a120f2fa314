import { LegendList, type LegendListRef } from "@legendapp/list/react-native";
import { useImperativeHandle, useRef } from "react";
import { shallowEqual } from "react-redux";
import { listProps } from "./list_props";
import type { FixedListProps, FixedListRow } from "./types/fixed_list";

/** A long list whose rows are as high as is known before they are drawn. */
export function FixedList<Row extends FixedListRow>({
  ref,
  rows,
  getHeight,
  renderRow,
  onScroll,
  dismissesKeyboard,
}: FixedListProps<Row>) {
  const list = useRef<LegendListRef>(null);
  useImperativeHandle(ref, () => ({
    goToStart: () => void list.current?.scrollToOffset({ offset: 0, animated: true }),
  }));
  return (
    <LegendList
      ref={list}
      data={rows}
      renderItem={({ item }) => renderRow(item)}
      keyExtractor={(row) => row.key}
      getFixedItemSize={getHeight}
      itemsAreEqual={shallowEqual}
      recycleItems
      onScroll={({ nativeEvent: { contentOffset, layoutMeasurement } }) =>
        onScroll?.(contentOffset.y, layoutMeasurement.height)
      }
      {...listProps(dismissesKeyboard)}
    />
  );
}
