import { LegendList, type LegendListRef } from "@legendapp/list/react-native";
import { type ReactElement, useEffect, useRef } from "react";
import { Text, View } from "react-native";
import { shallowEqual } from "react-redux";
import { getKey, type ListItem, type ListRows, type ListSection } from "@/components/custom_list/list_item";
import type { PageCalls, PagesStatus } from "@/components/custom_list/pages";
import { FailedNetworkAction } from "@/components/failed_network_action";
import { PullToRefresh } from "@/components/pull_to_refresh";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useNearEnd } from "@/components/use_near_end";
import { useSpokenCount } from "@/components/use_spoken_count";
import { useTheme } from "@/components/use_theme";
import { listProps } from "@/platform/views/list_props";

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
  /** Called again for a row that is shown only when its item or the choice changes. */
  renderItem: (row: ListRowProps<Item>) => ReactElement | null;
  onRowPress?: (id: string, item: Item) => void;
  /** Gives the rows check boxes, with these ticked. */
  selectedIds?: ReadonlySet<string>;
  shouldRenderSeparator?: boolean;
  /** Keeps the title of a section in sight while its rows are. */
  hasStickyTitles?: boolean;
  rowHeight?: number;
  /** The row at the upper edge when the list is first shown. */
  initialScrollIndex?: number;
  /** Where the rows come from, unless they are all there. The list asks for more while they don't fill it. */
  pages?: PageCalls & { status: PagesStatus; term?: string };
  /** What is searched for in rows that are all there. */
  term?: string;
  /** Stands below the rows while more are on their way. */
  loadingComponent?: ReactElement;
  /** Takes the place of the rows when there are none, and none will follow. */
  noResults?: ReactElement | null;
  hasPullToRefresh?: boolean;
}

export type CustomListProps<Item extends ListItem> = SharedProps<Item> & ListRows<Item>;

type Row<Item> = { title: string } | { item: Item; hasLine: boolean };

const toRows = <Item extends ListItem>(items: readonly Item[], hasLines: boolean): Row<Item>[] =>
  items.map((item, index) => ({ item, hasLine: hasLines && index > 0 }));

const toSectionRows = <Item extends ListItem>(
  sections: readonly ListSection<Item>[],
  hasLines: boolean,
): Row<Item>[] => sections.flatMap(({ id, data }) => [{ title: id }, ...toRows(data, hasLines)]);

/** People, channels or other things to choose from, of which more come as the user scrolls down. */
export function CustomList<Item extends ListItem>({
  renderItem,
  onRowPress,
  selectedIds,
  shouldRenderSeparator = true,
  hasStickyTitles = false,
  rowHeight = 65,
  initialScrollIndex,
  pages,
  term = pages?.term ?? "",
  loadingComponent,
  noResults,
  hasPullToRefresh = false,
  data = [],
  sections,
}: CustomListProps<Item>) {
  const styles = getStyles(useTheme());
  const list = useRef<LegendListRef>(null);
  const browsedOffset = useRef(0);
  const shownTerm = useRef("");
  const follow = useNearEnd(() => pages?.loadMore());
  const rows = sections
    ? toSectionRows(sections, shouldRenderSeparator)
    : toRows(data, shouldRenderSeparator);
  const { status = "complete" } = pages ?? {};
  const isAnswered = status === "idle" || status === "complete";
  const count = isAnswered ? rows.filter((row) => "item" in row).length : undefined;
  useSpokenCount(term === "" ? undefined : status === "failed" ? "failed" : count);

  // A search begins at its top; when it is over, the list is back where it was.
  useEffect(() => {
    if (term !== shownTerm.current) {
      shownTerm.current = term;
      const offset = term === "" ? browsedOffset.current : 0;
      void list.current?.scrollToOffset({ offset, animated: false });
    }
  }, [term]);

  /** Too few rows can't be scrolled, so that nothing else would ask for the rest. */
  const fill = () => {
    const { contentLength = 0, scrollLength = 0 } = list.current?.getState() ?? {};
    if (status === "idle" && contentLength < scrollLength) {
      pages?.loadMore();
    }
  };
  useEffect(fill);

  const renderRow = ({ item: row }: { item: Row<Item> }) => {
    if ("title" in row) {
      return (
        <View style={hasStickyTitles && styles.cover}>
          <Text role="heading" aria-level={2} style={styles.title}>
            {row.title}
          </Text>
        </View>
      );
    }
    return (
      <View style={row.hasLine && styles.line}>
        {renderItem({
          id: typeof row.item === "string" ? undefined : row.item.id,
          item: row.item,
          selected: selectedIds?.has(getKey(row.item)),
          selectable: selectedIds !== undefined,
          onPress: onRowPress,
        })}
      </View>
    );
  };
  const foot = {
    waiting: loadingComponent,
    loading: loadingComponent,
    refreshing: null,
    idle: null,
    failed: <FailedNetworkAction onRetry={pages?.retry} />,
    complete: null,
  };
  const view = (
    <LegendList
      ref={list}
      data={rows}
      renderItem={renderRow}
      keyExtractor={(row) => ("title" in row ? `title:${row.title}` : getKey(row.item))}
      getItemType={(row) => ("title" in row ? "title" : "row")}
      itemsAreEqual={shallowEqual}
      extraData={selectedIds}
      estimatedItemSize={rowHeight}
      initialScrollIndex={initialScrollIndex}
      stickyHeaderIndices={
        hasStickyTitles ? rows.flatMap((row, index) => ("title" in row ? index : [])) : undefined
      }
      ListEmptyComponent={status === "complete" && noResults ? <View>{noResults}</View> : null}
      ListFooterComponent={foot[status]}
      onScroll={({ nativeEvent }) => {
        if (term === "") {
          browsedOffset.current = nativeEvent.contentOffset.y;
        }
        follow(nativeEvent);
      }}
      onLayout={fill}
      {...listProps()}
    />
  );
  return pages && hasPullToRefresh ? (
    <PullToRefresh
      edge="top"
      isAtEdge={() => (list.current?.getState().scroll ?? 0) <= 0}
      refreshing={status === "refreshing"}
      onRefresh={pages.refresh}
    >
      {view}
    </PullToRefresh>
  ) : (
    view
  );
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelBg, centerChannelColor }) => ({
  cover: { backgroundColor: centerChannelBg },
  title: {
    paddingHorizontal: 15,
    paddingVertical: 5,
    fontWeight: "600",
    color: centerChannelColor,
    backgroundColor: changeOpacity(centerChannelColor, 0.07),
  },
  line: { borderTopWidth: 1, borderTopColor: changeOpacity(centerChannelColor, 0.1) },
}));
