import { LegendList, type LegendListRef } from "@legendapp/list/react-native";
import { type ReactNode, type RefObject, useEffect, useRef, useState } from "react";
import { View } from "react-native";
import { useSelector } from "react-redux";
import { PostListEntry, type SharedPostProps } from "@/components/post_list/post_list_entry";
import { getPostListRows, isSameRow, type PostListRow } from "@/components/post_list/post_list_rows";
import { useLoadAhead } from "@/components/post_list/use_load_ahead";
import { usePermalink } from "@/components/post_list/use_permalink";
import { PullToRefresh } from "@/components/pull_to_refresh";
import { useAppEvent } from "@/components/use_app_event";
import { scrollAreaProps } from "@/platform/scroll_area";
import { makePreparePostIdsForPostList } from "@/selectors/post_list";
import type { StoreState } from "@/state/types/store";
import { START_OF_NEW_MESSAGES } from "@/utils/post_list_items";

interface PostListProps extends Omit<SharedPostProps, "onPress"> {
  /** Newest first. */
  postIds: readonly string[];
  channelId?: string;
  /** Where the list opens; otherwise at the first new message, if there is one. */
  highlightPostId?: string;
  indicateNewMessages?: boolean;
  lastViewedAt?: number;
  /** Asks for older posts; absent when there are none. */
  onLoadMoreUp?: () => void;
  onPostPress?: SharedPostProps["onPress"];
  /** Stands above the oldest post. */
  beginning?: ReactNode;
  /** Called when the list is pulled up beyond the newest post. */
  onRefresh?: () => void;
  refreshing?: boolean;
}

/** Posts from the oldest to the newest, with a line for each day and one above the first new message. */
export function PostList({
  postIds,
  channelId,
  indicateNewMessages = false,
  lastViewedAt = 0,
  ...props
}: PostListProps) {
  const [prepare] = useState(() => makePreparePostIdsForPostList());
  const entries = useSelector((state: StoreState) =>
    prepare(state, { postIds, lastViewedAt, indicateNewMessages }),
  );
  const hasEntries = entries.length > 0;
  return <RowList key={`${channelId}-${hasEntries}`} {...props} rows={getPostListRows(entries)} />;
}

interface RowListProps
  extends Omit<PostListProps, "postIds" | "channelId" | "indicateNewMessages" | "lastViewedAt"> {
  rows: PostListRow[];
}

function RowList({
  rows,
  highlightPostId,
  onLoadMoreUp,
  onPostPress,
  beginning,
  onRefresh,
  refreshing = false,
  ...shared
}: RowListProps) {
  const openPermalink = usePermalink();
  const list = useRef<LegendListRef>(null);
  const follow = useLoadAhead(list, rows.length, onLoadMoreUp);
  const openingIndex = rows.findIndex((row) => row.id === (highlightPostId || START_OF_NEW_MESSAGES));
  const stayInPlace = useOpeningPlace(list, openingIndex);
  useAppEvent("scroll-to-bottom", () => setTimeout(() => scrollToNewest(list), SENDING_MS));

  const content = (
    <LegendList
      ref={list}
      data={rows}
      renderItem={({ item }) => (
        <PostListEntry
          onPermalinkPress={openPermalink}
          {...shared}
          row={item}
          highlight={item.id === highlightPostId}
          onPress={onPostPress}
        />
      )}
      keyExtractor={(row) => row.id}
      itemsAreEqual={isSameRow}
      extraData={highlightPostId}
      ListHeaderComponent={<View>{beginning}</View>}
      alignItemsAtEnd
      maintainScrollAtEnd={{ on: { dataAppend: true, itemLayout: true, layout: true } }}
      maintainVisibleContentPosition
      {...(openingIndex > 0
        ? { initialScrollIndex: { index: openingIndex, viewPosition: 0 } }
        : { initialScrollAtEnd: true })}
      onUserScroll={stayInPlace}
      onScroll={({ nativeEvent }) => follow(nativeEvent)}
      style={{ flex: 1 }}
      contentContainerStyle={{ minHeight: "100%", paddingBottom: 8 }}
      {...scrollAreaProps("Messages", () => scrollToNewest(list))}
    />
  );
  return onRefresh ? (
    <PullToRefresh
      edge="bottom"
      isAtEdge={() => list.current?.getState().isAtEnd ?? false}
      refreshing={refreshing}
      onRefresh={onRefresh}
    >
      {content}
    </PullToRefresh>
  ) : (
    content
  );
}

type ListRef = RefObject<LegendListRef | null>;

/**
 * The first new message may come after the list, with what has been written since the channel was last loaded. The
 * list goes there unless the reader has moved, which the returned function has to hear of.
 */
function useOpeningPlace(list: ListRef, openingIndex: number): () => void {
  const isPlaced = useRef(openingIndex > 0);
  useEffect(() => {
    if (openingIndex > 0 && !isPlaced.current) {
      isPlaced.current = true;
      void list.current?.scrollToIndex({ index: openingIndex, viewPosition: 0, animated: false });
    }
  }, [openingIndex]);
  return () => {
    isPlaced.current = true;
  };
}

/** Gives a sent message time to take its place. */
const SENDING_MS = 250;

async function scrollToNewest(list: ListRef): Promise<void> {
  const state = list.current?.getState();
  if (state && state.distanceFromEnd < 3 * state.scrollLength) {
    await list.current?.scrollToEnd({ animated: true });
  }
  // Rows that were measured on the way have moved the end.
  await list.current?.scrollToEnd({ animated: false });
}
