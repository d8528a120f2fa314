import { type ReactElement, useState } from "react";
import { useWindowDimensions, View } from "react-native";
import { shallowEqual } from "react-redux";
import { loadPostsIfNecessaryWithRetry, refreshChannelWithRetry } from "@/actions/posts/channel_posts";
import { increasePostVisibility } from "@/actions/posts/older_posts";
import { ChannelLoadingPlaceholder } from "@/components/channel_loading_placeholder";
import { SpokenPost } from "@/components/post/spoken_post";
import { PostList } from "@/components/post_list/post_list";
import { PostListRetry } from "@/components/post_list/post_list_retry";
import { useThread } from "@/components/post_list/use_thread";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { useAppEvent } from "@/components/use_app_event";
import { ViewTypes } from "@/model/constants/view";
import { isStoredByServer } from "@/model/posts/post_utils";
import { AnnouncementBanner, BANNER_HEIGHT, isAnnouncing } from "@/screens/channel/announcement_banner";
import { ChannelIntro } from "@/screens/channel/channel_intro";
import { LoadMorePosts } from "@/screens/channel/load_more_posts";
import { hasRefreshFailed, RetryBarIndicator } from "@/screens/channel/retry_bar_indicator";
import { getCurrentChannelId } from "@/selectors/common";
import { getPost, getPostIdsInChannel, getSentPostIds, hasNewestPosts } from "@/selectors/posts";
import type { StoreState } from "@/state/types/store";
import type { LastLoad } from "@/state/types/views";
import { createLiveValue, useLiveValue } from "@/utils/live_value";

const { POST_VISIBILITY_CHUNK_SIZE } = ViewTypes;

const NO_IDS: string[] = [];

/**
 * The newest posts of the channel, as many as the state says. What has been shown stays: posts that arrive at the
 * one end must not take rows away at the other, where somebody may be reading.
 */
function useVisiblePostIds(channelId: string): string[] {
  const [oldestShown, setOldestShown] = useState<string>();
  const visiblePostIds = useSelector((state) => {
    const postIds = getPostIdsInChannel(state, channelId) ?? NO_IDS;
    const count = state.views.channel.postVisibility[channelId] ?? POST_VISIBILITY_CHUNK_SIZE;
    return postIds.slice(0, Math.max(count, postIds.indexOf(oldestShown ?? "") + 1));
  }, shallowEqual);
  const oldestPostId = visiblePostIds.at(-1);
  if (oldestPostId !== oldestShown) {
    setOldestShown(oldestPostId);
  }
  return visiblePostIds;
}

const holdsStoredPost = (state: StoreState, channelId: string): boolean =>
  (getPostIdsInChannel(state, channelId) ?? NO_IDS).some((id) => {
    const post = getPost(state, id);
    return post !== undefined && isStoredByServer(post);
  });

/** Above what the user has written meanwhile. */
const RETRY_HEIGHT = 240;

/** Stands for posts that could not be loaded, or are on their way. */
function getPlaceholder(isLoaded: boolean, hasFailed: boolean, retry: () => void): ReactElement | undefined {
  if (hasFailed) {
    return <PostListRetry retry={retry} />;
  }
  return isLoaded ? undefined : <ChannelLoadingPlaceholder />;
}

function ChannelPosts({ channelId }: { channelId: string }) {
  const dispatch = useDispatch();
  const openThread = useThread();
  const isLoaded = useSelector((state) => hasNewestPosts(state, channelId));
  const visiblePostIds = useVisiblePostIds(channelId);
  const oldestPostId = visiblePostIds.at(-1);
  const lastViewedAt = useSelector((state) => state.views.channel.lastChannelViewTime[channelId]);
  // The first message of a new conversation has nothing before it, and the server can't be asked until it knows it.
  const hasOlderPosts = useSelector(
    (state) =>
      state.views.channel.firstPostIds[channelId] !== oldestPostId && holdsStoredPost(state, channelId),
  );
  const hasFailed = useSelector((state) => state.views.channel.retryFailed);
  const lastLoad = useSelector((state) => state.views.channel.lastGetPosts[channelId]);
  const refreshing = useSelector((state) => state.views.channel.refreshing);
  const isCovered = useSelector((state) => isAnnouncing(state) || hasRefreshFailed(state));
  useAppEvent("goToThread", (post) => openThread(post, true));

  /** Set when older posts have failed to load. Then only a tap asks again, until the channel itself is loaded. */
  const [failure] = useState(() => createLiveValue<{ lastLoad?: LastLoad } | undefined>(undefined));
  const stillCounts = (failed?: { lastLoad?: LastLoad }) =>
    failed !== undefined && failed.lastLoad === lastLoad;
  const needsTap = stillCounts(useLiveValue(failure));
  const loadMore = async () => {
    const mayHaveMore = await dispatch(increasePostVisibility(channelId, oldestPostId));
    failure.set(mayHaveMore ? undefined : { lastLoad });
  };
  const loadAhead = () => {
    // The reader may move on before the failure is drawn.
    if (!stillCounts(failure.get())) {
      void loadMore();
    }
  };

  /** Whoever writes before the list is there sees its end, and not where they had stopped reading. */
  const { height: windowHeight } = useWindowDimensions();
  const [hasWritten, setHasWritten] = useState(false);
  useAppEvent("scroll-to-bottom", (placeId) => {
    if (!isLoaded && placeId === channelId) {
      setHasWritten(true);
    }
  });
  const sentPostIds = useSelector((state) => (isLoaded ? NO_IDS : getSentPostIds(state, channelId)));
  const placeholder = getPlaceholder(isLoaded, visiblePostIds.length === 0 && hasFailed, () => {
    void dispatch(loadPostsIfNecessaryWithRetry(channelId));
  });
  if (placeholder && sentPostIds.length === 0) {
    return placeholder;
  }
  const getBeginning = () => {
    if (placeholder) {
      return <View style={{ height: hasFailed ? RETRY_HEIGHT : windowHeight }}>{placeholder}</View>;
    }
    return hasOlderPosts ? (
      <LoadMorePosts channelId={channelId} loadMore={loadMore} needsTap={needsTap} />
    ) : (
      <ChannelIntro channelId={channelId} />
    );
  };
  return (
    <>
      <PostList
        list="channel"
        placeId={channelId}
        postIds={isLoaded ? visiblePostIds : sentPostIds}
        indicateNewMessages
        lastViewedAt={lastViewedAt}
        opensAtEnd={hasWritten}
        covered={isCovered ? BANNER_HEIGHT : 0}
        onPostPress={openThread}
        onRefresh={() => void dispatch(refreshChannelWithRetry(channelId))}
        refreshing={refreshing}
        onLoadMoreUp={hasOlderPosts && !placeholder ? loadAhead : undefined}
        beginning={getBeginning()}
      />
      <SpokenPost newestPostId={visiblePostIds[0]} />
    </>
  );
}

/** The posts of the current channel. */
export function ChannelPostList() {
  const channelId = useSelector(getCurrentChannelId);
  return (
    // A large text field can leave it no room at all.
    <View style={{ flex: 1, overflow: "hidden" }}>
      <ChannelPosts key={channelId} channelId={channelId} />
      <AnnouncementBanner />
      <RetryBarIndicator />
    </View>
  );
}
