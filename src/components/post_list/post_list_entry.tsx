/*
 * Chooses what a row of the post list draws by its kind, and hands the ids of its neighbours on
 * where posts are drawn.
 */
import { PostRow } from "@/components/post/post_row";
import { CombinedActivityRow } from "@/components/post_list/combined_activity_row";
import { DateSeparator } from "@/components/post_list/date_separator";
import { NewMessagesLine } from "@/components/post_list/new_messages_line";
import type { PostListRow } from "@/components/post_list/post_list_rows";
import { useWaitReport } from "@/components/post_list/use_wait_report";
import { getDateForDateLine } from "@/model/posts/post_list_items";

/** A row of a post list: a post, several people who came and went, or a line between posts. */
export function PostListEntry({ id, kind, olderId, newerId, isOldestPost, hasMoreAbove }: PostListRow) {
  // Hooks must run in the same order at every render, so this stands before the early returns.
  useWaitReport(isOldestPost);
  if (kind === "newMessages") {
    return <NewMessagesLine moreMessages={hasMoreAbove} />;
  }
  if (kind === "day") {
    return <DateSeparator date={getDateForDateLine(id)} />;
  }
  // A kind that isn't named in this function ends up as a plain post.
  const Row = kind === "activity" ? CombinedActivityRow : PostRow;
  return <Row postId={id} previousPostId={olderId} nextPostId={newerId} />;
}
