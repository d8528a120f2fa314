/*
 * Previews a channel from the post ids in the store and asks for its posts when it mounts. Looking
 * marks nothing as read here; that is dispatched only by the bar button. Posts that are already
 * there win over an error, so the retry view needs both a failed load and an empty list.
 */
import { useEffect } from "react";
import { shallowEqual } from "react-redux";
import { markChannelViewedAndRead } from "@/actions/channels/read_marks";
import { loadPostsIfNecessaryWithRetry } from "@/actions/posts/channel_posts";
import type { ScreenProps } from "@/components/navigator/screen_props";
import { useScreenEvents } from "@/components/navigator/use_screen";
import { PostList } from "@/components/post_list/post_list";
import { PostListRetry } from "@/components/post_list/post_list_retry";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { useLoad } from "@/components/use_load";
import { getMyChannelMember } from "@/selectors/channels";
import { getPostIdsInChannel } from "@/selectors/posts";

const MOST_POSTS = 15;

/** A look at the newest posts of a channel, which stays unread unless the user says otherwise. */
export function ChannelPeek({ channelId }: ScreenProps["ChannelPeek"]) {
  const dispatch = useDispatch();
  // slice and the empty fallback make new arrays, which shallowEqual compares by content to avoid
  // needless renders. Of 40 ids the first 15 stay, so the selector's order matters.
  const postIds = useSelector(
    (state) => getPostIdsInChannel(state, channelId)?.slice(0, MOST_POSTS) ?? [],
    shallowEqual,
  );
  const lastViewedAt = useSelector((state) => getMyChannelMember(state, channelId)?.last_viewed_at);
  const { status, ask } = useLoad(() => dispatch(loadPostsIfNecessaryWithRetry(channelId)));
  // void drops the promise, because an effect may return nothing but a cleanup function.
  useEffect(() => void ask(), []);
  useScreenEvents({
    barButtons: { "action-mark-as-read": () => dispatch(markChannelViewedAndRead(channelId)) },
  });
  return status === "failed" && postIds.length === 0 ? (
    <PostListRetry retry={ask} />
  ) : (
    <PostList
      list="channel"
      placeId={channelId}
      postIds={postIds}
      lastViewedAt={lastViewedAt}
      indicateNewMessages
    />
  );
}
