import { PostRow, type PostRowProps } from "@/components/post/post_row";
import { CombinedActivityRow } from "@/components/post_list/combined_activity_row";
import { DateSeparator } from "@/components/post_list/date_separator";
import { NewMessagesLine } from "@/components/post_list/new_messages_line";
import type { PostListRow } from "@/components/post_list/post_list_rows";
import {
  getDateForDateLine,
  isCombinedUserActivityPost,
  isDateLine,
  isStartOfNewMessages,
} from "@/model/posts/post_list_items";

export type SharedPostProps = Pick<
  PostRowProps,
  | "highlightPinnedOrFlagged"
  | "isSearchResult"
  | "location"
  | "onHashtagPress"
  | "onPermalinkPress"
  | "onPress"
  | "renderReplies"
  | "shouldRenderReplyButton"
>;

interface PostListEntryProps extends SharedPostProps {
  row: PostListRow;
  highlight: boolean;
}

/** A row of a post list: a post, several people who came and went, or a line between posts. */
export function PostListEntry({ row, highlight, ...shared }: PostListEntryProps) {
  const { id, olderId, newerId, isOldestPost, isSecond } = row;
  if (isStartOfNewMessages(id)) {
    return <NewMessagesLine moreMessages={isSecond} />;
  }
  if (isDateLine(id)) {
    return <DateSeparator date={getDateForDateLine(id)} />;
  }
  const postProps = { ...shared, previousPostId: olderId, nextPostId: newerId };
  return isCombinedUserActivityPost(id) ? (
    <CombinedActivityRow {...postProps} combinedId={id} />
  ) : (
    <PostRow {...postProps} postId={id} highlight={highlight} isLastPost={isOldestPost} />
  );
}
