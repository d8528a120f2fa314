import { PostRow } from "@/components/post/post_row";
import { CombinedActivityRow } from "@/components/post_list/combined_activity_row";
import { DateSeparator } from "@/components/post_list/date_separator";
import { NewMessagesLine } from "@/components/post_list/new_messages_line";
import type { PostListRow } from "@/components/post_list/post_list_rows";
import { useWaitReport } from "@/components/post_list/use_wait_report";
import {
  getDateForDateLine,
  isCombinedUserActivityPost,
  isDateLine,
  isStartOfNewMessages,
} from "@/model/posts/post_list_items";

/** A row of a post list: a post, several people who came and went, or a line between posts. */
export function PostListEntry({ id, olderId, newerId, isOldestPost, hasMoreAbove }: PostListRow) {
  useWaitReport(isOldestPost);
  if (isStartOfNewMessages(id)) {
    return <NewMessagesLine moreMessages={hasMoreAbove} />;
  }
  if (isDateLine(id)) {
    return <DateSeparator date={getDateForDateLine(id)} />;
  }
  const Row = isCombinedUserActivityPost(id) ? CombinedActivityRow : PostRow;
  return <Row postId={id} previousPostId={olderId} nextPostId={newerId} />;
}
