import {
  type ReactNode,
  type RefObject,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
} from "react";
import { endOpening, isOpening } from "@/actions/channels/sight";
import { isWatched, watchMessages } from "@/actions/live/watched_messages";
import { isOnTop } from "@/components/navigator/navigator";
import { useScreen } from "@/components/navigator/use_screen";
import { PostListEntry } from "@/components/post_list/post_list_entry";
import { getPostListRows, type PostListRow } from "@/components/post_list/post_list_rows";
import { useLoadAhead } from "@/components/post_list/use_load_ahead";
import { usePermalink } from "@/components/post_list/use_permalink";
import { PullToRefresh } from "@/components/pull_to_refresh";
import { useSelector } from "@/components/store_hooks";
import { type PostListKind, Surroundings, type SurroundingsProps } from "@/components/surroundings";
import { useAppEvent } from "@/components/use_app_event";
import { useFormatter } from "@/i18n/formatter_context";
import { addAppStateListener } from "@/platform/device/app_state";
import type { AppStateName } from "@/platform/device/types/app_state";
import { ReadingList } from "@/platform/views/reading_list";
import type { ReadingListRef } from "@/platform/views/types/reading_list";
import { makePreparePostIdsForPostList } from "@/selectors/post_list";

interface PostListProps extends Omit<SurroundingsProps, "children">, Omit<RowListProps, "rows"> {
  list: PostListKind;
  /** Newest first. */
  postIds: readonly string[];
  indicateNewMessages?: boolean;
  lastViewedAt?: number;
}

interface RowListProps {
  rows: readonly PostListRow[];
  /** The channel or thread, where people write to it below the list. */
  placeId?: string;
  /** Opens at the newest post, and stays there when new ones are found above. */
  opensAtEnd?: boolean;
  /** What is laid over the upper edge, in pixels. */
  covered?: number;
  /** Where the list opens; otherwise at the first new message, if there is one. */
  highlightPostId?: string;
  /** Asks for older posts; absent when there are none. */
  onLoadMoreUp?: () => void;
  /** Stands above the oldest post. */
  beginning?: ReactNode;
  /** Called when the list is pulled up beyond the newest post. */
  onRefresh?: () => void;
  refreshing?: boolean;
}

/** Posts from the oldest to the newest, with a line for each day and one above the first new message. */
export function PostList({
  postIds,
  indicateNewMessages = false,
  lastViewedAt = 0,
  ...props
}: PostListProps) {
  const [prepare] = useState(() => makePreparePostIdsForPostList());
  const entries = useSelector((state) => prepare(state, { postIds, lastViewedAt, indicateNewMessages }));
  const openPermalink = usePermalink();
  return (
    <Surroundings onPermalinkPress={openPermalink} {...props}>
      <RowList
        key={`${props.placeId}-${entries.length > 0}`}
        rows={getPostListRows(entries, props.onLoadMoreUp !== undefined)}
        {...props}
      />
    </Surroundings>
  );
}

/** Always the same function, or every change would have all rows drawn anew. */
const renderRow = (row: PostListRow) => <PostListEntry {...row} />;

const isLine = ({ kind }: PostListRow): boolean => kind === "day" || kind === "newMessages";

function RowList({
  rows,
  placeId,
  opensAtEnd = false,
  covered,
  highlightPostId,
  onLoadMoreUp,
  beginning,
  onRefresh,
  refreshing = false,
}: RowListProps) {
  const { formatMessage } = useFormatter();
  const list = useRef<ReadingListRef>(null);
  /** Whether the reader has chosen a place of their own. */
  const hasMoved = useRef(opensAtEnd);
  const follow = useLoadAhead(list, rows, onLoadMoreUp);
  const openingRow = rows.findIndex(({ id, kind }) =>
    highlightPostId ? id === highlightPostId : kind === "newMessages",
  );
  useLateOpening(list, hasMoved, rows, openingRow, placeId);
  useAppEvent("scroll-to-bottom", (wantedId) => {
    if (wantedId === placeId) {
      hasMoved.current = true;
      setTimeout(() => list.current?.goToEnd(), SENDING_MS);
    }
  });
  useWatch(list, placeId);

  const content = (
    <ReadingList
      ref={list}
      label={formatMessage({ id: "mobile.posts_view.label", defaultMessage: "Messages" })}
      rows={rows}
      renderRow={renderRow}
      isLine={isLine}
      openingRow={openingRow > 0 && !opensAtEnd ? openingRow : undefined}
      covered={covered}
      beginning={beginning}
      onScroll={(isBack) => {
        hasMoved.current = true;
        endOpening(placeId ?? "");
        follow(isBack);
      }}
    />
  );
  return onRefresh ? (
    <PullToRefresh
      edge="bottom"
      isAtEdge={() => (list.current?.getPlace()?.fromEnd ?? 1) < 1}
      refreshing={refreshing}
      onRefresh={onRefresh}
    >
      {content}
    </PullToRefresh>
  ) : (
    content
  );
}

/** So near to the end the newest message is in sight. */
const END_REACH = 60;

/** Nobody needs to be told of what comes before their eyes. */
function useWatch(list: RefObject<ReadingListRef | null>, placeId: string | undefined): void {
  const { componentId } = useScreen();
  const isWatching = useEffectEvent(
    (channelId: string) =>
      channelId === placeId &&
      isOnTop(componentId) &&
      (list.current?.getPlace()?.fromEnd ?? END_REACH) < END_REACH,
  );
  useEffect(() => watchMessages(isWatching), []);
}

/** Gives a sent message time to take its place. */
const SENDING_MS = 250;

/** So long a page that has slept may need to hear of what has come meanwhile. */
const CATCHING_UP_MS = 1000;

/**
 * The first new message may come after the list: with what has been written since the channel was last loaded, or with
 * older posts, when the newest ones are too few to fill the screen.
 */
function useLateOpening(
  list: RefObject<ReadingListRef | null>,
  hasMoved: RefObject<boolean>,
  rows: readonly PostListRow[],
  openingRow: number,
  placeId = "",
): void {
  const row = openingRow > 0 ? rows[openingRow] : undefined;
  const newestId = rows.at(-1)?.id;
  const opened = useRef(row);
  const shownId = useRef(newestId);
  const cameBackAt = useRef(0);
  const goThere = () => {
    opened.current = row;
    if (row && !hasMoved.current) {
      list.current?.goToRow(openingRow);
    }
  };
  useLayoutEffect(() => {
    const isFound = opened.current?.hasMoreAbove === false;
    const isOther = !isFound && row?.newerId !== opened.current?.newerId;
    // A list at its end would follow what the server still has.
    const isMissed =
      newestId !== shownId.current &&
      (isOpening(placeId) || Date.now() < cameBackAt.current + CATCHING_UP_MS);
    shownId.current = newestId;
    if (row && (isOther || isMissed)) {
      goThere();
    }
  }, [row?.newerId, newestId]);

  /** Whoever turns away from the app at the end comes back to the first new message, as if they opened the list. */
  const wasLeftAtEnd = useRef(false);
  const turn = useEffectEvent((state: AppStateName) => {
    if (state === "background") {
      wasLeftAtEnd.current = isWatched(placeId);
    } else if (wasLeftAtEnd.current) {
      hasMoved.current = false;
      cameBackAt.current = Date.now();
      goThere();
    }
  });
  useEffect(() => addAppStateListener((state) => turn(state)), []);
}
