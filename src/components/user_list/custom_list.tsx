/*
 * Flattens plain or sectioned data into one run of rows and hands it to a `LegendList`. The caller
 * draws the items through `renderItem`, while titles and dividing lines are drawn here. Scroll
 * events go to `follow`, which compares each offset with the last one to decide whether to ask for
 * more rows. With `onRefresh` the list is wrapped in `PullToRefresh`, which reads the scroll
 * position through the list's ref to learn whether it is at the top.
 */
import { LegendList, type LegendListRef, type NativeScrollEvent } from "@legendapp/list/react-native";
import { type ReactElement, useRef } from "react";
import { Text, View } from "react-native";
import { PullToRefresh } from "@/components/pull_to_refresh";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import type { ListSection } from "@/components/user_list/profile_sections";
import { listProps } from "@/platform/views/list_props";

export type ListItem =
  string | { id?: string; key?: string; value?: string; selected?: boolean; disableSelect?: boolean };

/** What each row of a `CustomList` is given. */
export interface ListRowProps<Item extends ListItem> {
  id?: string;
  item: Item;
  selected?: boolean;
  selectable?: boolean;
  enabled?: boolean;
  onPress?: (id: string, item: Item) => void;
}

interface SharedProps<Item extends ListItem> {
  renderItem: (row: ListRowProps<Item>) => ReactElement | null;
  onRowPress?: (id: string, item: Item) => void;
  /** Whether the rows have check boxes. */
  selectable?: boolean;
  shouldRenderSeparator?: boolean;
  /** The rows are drawn again when it changes. */
  extraData?: unknown;
  /** Stands below the rows while `loading`. */
  loadingComponent?: ReactElement;
  loading?: boolean;
  /** Takes the place of rows that are missing. */
  noResults?: ReactElement | null;
  /** Called over and over while the end is near: whoever is loading already has to let it pass. */
  onLoadMore?: () => void;
  refreshing?: boolean;
  onRefresh?: () => void;
}

type CustomListProps<Item extends ListItem> = SharedProps<Item> &
  (
    | { listType?: "flat"; data: readonly Item[] }
    | { listType: "section"; data: readonly ListSection<Item>[] }
  );

/**
 * The two kinds are told apart by whether `title` is there, so an item is wrapped in `item` and
 * its own fields can't be mistaken for a title.
 */
type Row<Item> = { title: string } | { item: Item; hasLine: boolean };

/** More rows are asked for when what lies below is lower than this many times the list. */
const LOAD_AHEAD = 6;

/**
 * The first of `id`, `key` and `value` that is set names the row, so the items of one list must
 * differ in it. Items with none of them all get the empty key.
 */
const getKey = (item: ListItem): string =>
  typeof item === "string" ? item : (item.id ?? item.key ?? item.value ?? "");

/**
 * A line belongs to the top of a row, so the first row has none: three items give false, true,
 * true.
 */
const toRows = <Item extends ListItem>(items: readonly Item[], hasLines: boolean): Row<Item>[] =>
  items.map((item, index) => ({ item, hasLine: hasLines && index > 0 }));

/**
 * `toRows` counts anew in each section, so no line stands directly under a title. A section "A" of
 * two items becomes the title, a row without a line and a row with one.
 */
function listRows<Item extends ListItem>(props: CustomListProps<Item>): Row<Item>[] {
  const { shouldRenderSeparator = true } = props;
  return props.listType === "section"
    ? props.data.flatMap(({ id, data }): Row<Item>[] => [
        { title: id },
        ...toRows(data, shouldRenderSeparator),
      ])
    : toRows(props.data, shouldRenderSeparator);
}

/** People, channels or other things to choose from, of which more come as the user scrolls down. */
export function CustomList<Item extends ListItem>(props: CustomListProps<Item>) {
  const { renderItem, onRowPress, selectable, loading, loadingComponent, noResults, onLoadMore } = props;
  const { refreshing = false, onRefresh } = props;
  const styles = getStyles(useTheme());
  // An empty section still yields its title row, so `noResults` shows when there are no sections,
  // not when they hold nobody.
  const rows = listRows(props);
  const list = useRef<LegendListRef>(null);
  const lastOffset = useRef(0);

  // What lies below is measured from the top edge of the view, so it includes the part in sight.
  // With a list 800 high and content of 6000, the limit is 4800: at 1000 there are 5000 left and
  // nothing happens, at 1300 there are 4700 and more is asked for.
  const follow = ({ contentOffset: { y }, contentSize, layoutMeasurement }: NativeScrollEvent) => {
    // A list pulled past its top reports negative offsets. Springing back from there would
    // otherwise count as moving towards the end.
    if (y <= 0) {
      return;
    }
    const movesToEnd = y > lastOffset.current;
    lastOffset.current = y;
    if (movesToEnd && contentSize.height - y < LOAD_AHEAD * layoutMeasurement.height) {
      onLoadMore?.();
    }
  };
  const renderRow = ({ item: row }: { item: Row<Item> }) => {
    if ("title" in row) {
      return (
        <Text role="heading" aria-level={2} style={styles.title}>
          {row.title}
        </Text>
      );
    }
    // An item that is a string has no fields, so its row gets no `id` and has to go by `item`.
    // `enabled` stays undefined when the item says nothing about `disableSelect`, which leaves the
    // choice to the row.
    const { id, selected, disableSelect } = typeof row.item === "string" ? {} : row.item;
    return (
      <View style={row.hasLine && styles.line}>
        {renderItem({
          id,
          item: row.item,
          selected,
          selectable,
          enabled: disableSelect === undefined ? undefined : !disableSelect,
          onPress: onRowPress,
        })}
      </View>
    );
  };
  // `listProps()` is spread last, so it wins over a prop of the same name above it. Title keys
  // carry a prefix, which keeps a section "A" apart from an item whose key is "A".
  const content = (
    <LegendList
      ref={list}
      data={rows}
      renderItem={renderRow}
      keyExtractor={(row) => ("title" in row ? `title:${row.title}` : getKey(row.item))}
      extraData={[props.extraData, props.listType === "section" && loading]}
      estimatedItemSize={65}
      ListEmptyComponent={noResults}
      ListFooterComponent={loading ? loadingComponent : null}
      onScroll={({ nativeEvent }) => follow(nativeEvent)}
      {...listProps()}
    />
  );
  // A list that isn't there yet counts as being at its top.
  return onRefresh ? (
    <PullToRefresh
      edge="top"
      isAtEdge={() => (list.current?.getState().scroll ?? 0) <= 0}
      refreshing={refreshing}
      onRefresh={onRefresh}
    >
      {content}
    </PullToRefresh>
  ) : (
    content
  );
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  title: {
    paddingHorizontal: 15,
    paddingVertical: 5,
    fontWeight: "600",
    color: centerChannelColor,
    backgroundColor: changeOpacity(centerChannelColor, 0.07),
  },
  line: { borderTopWidth: 1, borderTopColor: changeOpacity(centerChannelColor, 0.1) },
}));
