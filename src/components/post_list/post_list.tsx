import { LegendList, type LegendListRef } from "@legendapp/list/react-native";
import { type ReactNode, type RefObject, useEffect, useEffectEvent, useRef, useState } from "react";
import { useSelector } from "react-redux";
import { PostListEntry, type SharedPostProps } from "@/components/post_list/post_list_entry";
import { getPostListRows, isSameRow, type PostListRow } from "@/components/post_list/post_list_rows";
import { useLoadAhead } from "@/components/post_list/use_load_ahead";
import { usePermalink } from "@/components/post_list/use_permalink";
import { PullToRefresh } from "@/components/pull_to_refresh";
import { useAppEvent } from "@/components/use_app_event";
import { MeasuredView } from "@/platform/measured_view";
import { scrollAreaProps } from "@/platform/scroll_area";
import { makePreparePostIdsForPostList } from "@/selectors/post_list";
import type { StoreState } from "@/state/types/store";
import { isDateLine, isStartOfNewMessages, START_OF_NEW_MESSAGES } from "@/utils/post_list_items";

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

const isLine = ({ id }: PostListRow): boolean => isDateLine(id) || isStartOfNewMessages(id);

/** How far beyond its edges the list has rows ready. */
const DRAW_AHEAD = 250;
/** Meanwhile what is in sight has the processor to itself. */
const OPENING_MS = 500;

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
  /** Whether the reader has scrolled, and so chosen a place of their own. */
  const hasMoved = useRef(false);
  const follow = useLoadAhead(list, hasMoved, rows.length, onLoadMoreUp);
  const openingIndex = rows.findIndex((row) => row.id === (highlightPostId || START_OF_NEW_MESSAGES));
  const [openedAt] = useState(openingIndex);
  const [isOpen, setIsOpen] = useState(false);
  const opening = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(opening.current), []);
  const settle = useOpeningPlace(list, hasMoved, openingIndex);
  /** The beginning of a short channel comes after its posts, and would push the newest ones out of sight. */
  const keepEnd = () => {
    if (list.current?.getState().isFollowingEnd) {
      void list.current.scrollToEnd({ animated: false });
    } else {
      settle();
    }
  };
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
      getItemType={(row) => (isLine(row) ? "line" : "post")}
      estimatedItemSize={70}
      // What the reader sees comes first.
      drawDistance={isOpen ? DRAW_AHEAD : 0}
      onLoad={() => {
        opening.current = setTimeout(() => setIsOpen(true), OPENING_MS);
      }}
      extraData={highlightPostId}
      ListHeaderComponent={<MeasuredView onHeight={keepEnd}>{beginning}</MeasuredView>}
      alignItemsAtEnd
      maintainScrollAtEnd={{ on: { dataAppend: true, itemLayout: true, layout: true } }}
      // The lines between posts move up when older posts come in; what stays in its place is a post.
      maintainVisibleContentPosition={{ data: true, shouldRestorePosition: (row) => !isLine(row) }}
      initialScrollAtEnd={openedAt <= 0}
      initialScrollIndex={openedAt > 0 ? { index: openedAt, viewPosition: 0 } : undefined}
      onReady={settle}
      onScroll={({ nativeEvent }) => follow(nativeEvent)}
      contentContainerStyle={{ minHeight: "100%", paddingBottom: 8 }}
      {...scrollAreaProps("Messages", {
        onMove: () => {
          hasMoved.current = true;
        },
        onEndKey: () => scrollToNewest(list),
      })}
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
 * Goes to the first new message again when all rows have been measured, which moves the place or shows that it can't
 * be reached. The message may also come after the list, with what has been written since the channel was last loaded.
 * Returns what has to hear that the rows are measured.
 */
function useOpeningPlace(list: ListRef, hasMoved: RefObject<boolean>, openingIndex: number): () => void {
  const isPlaced = useRef(openingIndex > 0);
  const settle = () => {
    if (openingIndex > 0 && !hasMoved.current) {
      void list.current?.scrollToIndex({ index: openingIndex, viewPosition: 0, animated: false });
    }
  };
  const settleLate = useEffectEvent(() => {
    if (!isPlaced.current) {
      settle();
    }
    isPlaced.current ||= openingIndex > 0;
  });
  useEffect(() => settleLate(), [openingIndex]);
  return settle;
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
