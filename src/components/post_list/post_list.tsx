import { LegendList, type LegendListRef } from "@legendapp/list/react-native";
import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from "react";
import { View } from "react-native";
import { useSelector } from "react-redux";
import { Post, type PostProps } from "@/components/post/post";
import { CombinedActivityRow } from "@/components/post_list/combined_activity_row";
import { DateSeparator } from "@/components/post_list/date_separator";
import { NewMessagesLine } from "@/components/post_list/new_messages_line";
import { getPostListRows, isSameRow, type PostListRow } from "@/components/post_list/post_list_rows";
import { usePermalink } from "@/components/post_list/use_permalink";
import { useAppEvent } from "@/components/use_app_event";
import { scrollAreaProps } from "@/platform/scroll_area";
import { makePreparePostIdsForPostList } from "@/selectors/post_list";
import type { StoreState } from "@/state/types/store";
import {
  getDateForDateLine,
  isCombinedUserActivityPost,
  isDateLine,
  isStartOfNewMessages,
  START_OF_NEW_MESSAGES,
} from "@/utils/post_list_items";

type PassedOnProps = Pick<
  PostProps,
  | "highlightPinnedOrFlagged"
  | "isSearchResult"
  | "location"
  | "onHashtagPress"
  | "onPermalinkPress"
  | "renderReplies"
  | "shouldRenderReplyButton"
>;

interface PostListProps extends PassedOnProps {
  /** Newest first. */
  postIds: readonly string[];
  channelId?: string;
  /** Where the list opens; otherwise at the first new message, if there is one. */
  highlightPostId?: string;
  indicateNewMessages?: boolean;
  lastViewedAt?: number;
  /** Whether `onLoadMoreUp` may still find something. */
  hasOlderPosts?: boolean;
  onLoadMoreUp?: () => void;
  onPostPress?: PostProps["onPress"];
  /** Stands above the oldest post. */
  beginning?: ReactNode;
}

interface ScrollMetrics {
  contentOffset: { y: number };
  contentSize: { height: number };
}

/** Older posts are asked for when what lies above the visible part is lower than this many times its height. */
const LOAD_AHEAD = 2.5;

/** Gives the sent message time to take its place. */
const SEND_SCROLL_DELAY_MS = 250;

/** Posts from the oldest to the newest, with a line for each day and one above the first new message. */
export function PostList({
  postIds,
  indicateNewMessages = false,
  lastViewedAt = 0,
  ...props
}: PostListProps) {
  const [prepare] = useState(() => makePreparePostIdsForPostList());
  const entries = useSelector((state: StoreState) =>
    prepare(state, { postIds, lastViewedAt, indicateNewMessages }),
  );
  const hasEntries = entries.length > 0;
  return <RowList key={`${props.channelId}-${hasEntries}`} {...props} rows={getPostListRows(entries)} />;
}

interface RowListProps extends Omit<PostListProps, "postIds" | "indicateNewMessages" | "lastViewedAt"> {
  rows: PostListRow[];
}

function RowList({
  rows,
  channelId,
  highlightPostId,
  hasOlderPosts = false,
  onLoadMoreUp,
  onPostPress,
  onPermalinkPress,
  beginning,
  ...passedOn
}: RowListProps) {
  const openPermalink = usePermalink();
  const list = useRef<LegendListRef>(null);
  const openingId = highlightPostId || START_OF_NEW_MESSAGES;
  const openingIndex = rows.findIndex((row) => row.id === openingId);

  useAppEvent("scroll-to-bottom", () => setTimeout(scrollToNewest, SEND_SCROLL_DELAY_MS));
  const scrollToNewest = async () => {
    const { distanceFromEnd, scrollLength } = list.current?.getState() ?? {
      distanceFromEnd: 0,
      scrollLength: 0,
    };
    if (distanceFromEnd < 3 * scrollLength) {
      await list.current?.scrollToEnd({ animated: true });
    }
    // On the way rows have been measured, which moves the end.
    await list.current?.scrollToEnd({ animated: false });
  };

  const renderRow = ({
    item: { id, olderId, newerId, isOldestPost },
    index,
  }: {
    item: PostListRow;
    index: number;
  }) => {
    if (isStartOfNewMessages(id)) {
      return <NewMessagesLine moreMessages={index === 1} />;
    }
    if (isDateLine(id)) {
      return <DateSeparator date={getDateForDateLine(id)} />;
    }
    const rowProps = {
      ...passedOn,
      previousPostId: olderId,
      nextPostId: newerId,
      onPress: onPostPress,
      onPermalinkPress: onPermalinkPress ?? openPermalink,
    };
    return isCombinedUserActivityPost(id) ? (
      <CombinedActivityRow {...rowProps} combinedId={id} />
    ) : (
      <Post {...rowProps} postId={id} highlight={id === highlightPostId} isLastPost={isOldestPost} />
    );
  };

  const lastScroll = useRef({ offset: 0, contentHeight: 0, isBack: false });
  const askForOlder = () => {
    const state = list.current?.getState();
    if (!state || !hasOlderPosts) {
      return;
    }
    const isShort = state.contentLength < state.scrollLength;
    const isNearTop = state.scroll < LOAD_AHEAD * state.scrollLength;
    if (isShort || (lastScroll.current.isBack && isNearTop)) {
      onLoadMoreUp?.();
    }
  };
  const follow = ({
    contentOffset: { y: offset },
    contentSize: { height: contentHeight },
  }: ScrollMetrics) => {
    const last = lastScroll.current;
    // Rows that come or are measured above move the offset as well.
    const isBack = contentHeight === last.contentHeight ? offset < last.offset : last.isBack;
    lastScroll.current = { offset, contentHeight, isBack };
    askForOlder();
  };
  const fill = useEffectEvent(askForOlder);
  useEffect(() => fill(), [rows.length, hasOlderPosts]);

  return (
    <LegendList
      ref={list}
      data={rows}
      renderItem={renderRow}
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
      onScroll={({ nativeEvent }) => follow(nativeEvent)}
      style={{ flex: 1 }}
      contentContainerStyle={{ paddingBottom: 8 }}
      {...scrollAreaProps("Messages")}
    />
  );
}
