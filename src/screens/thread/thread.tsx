/*
 * Shows a thread with a box for replies. The ids of its posts, the status of the last thread
 * request and the presence of the root post together decide whether a list, a spinner or a retry
 * is drawn. One load function serves both the reconnect hook and the retry. The screen closes
 * itself when posts it once had are gone, and on unmounting it selects the thread that is still
 * open, if there is one.
 */
import { useEffect, useLayoutEffect, useState } from "react";
import { isThreadCurrent, loadThreadIfNecessary } from "@/actions/posts/channel_posts";
import { selectPost } from "@/actions/posts/post_records";
import { Loading } from "@/components/loading";
import { Navigator, openScreens } from "@/components/navigator/navigator";
import type { ScreenProps } from "@/components/navigator/screen_props";
import { useScreen } from "@/components/navigator/use_screen";
import { SpokenPost } from "@/components/post/spoken_post";
import { PostList } from "@/components/post_list/post_list";
import { PostListRetry } from "@/components/post_list/post_list_retry";
import { PostTextbox } from "@/components/post_text_box/post_text_box";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { useReconnect } from "@/components/use_reconnect";
import { useFormatter } from "@/i18n/formatter_context";
import { isDirectChannel } from "@/model/channels/channel_utils";
import { RequestStatus } from "@/model/constants/request_status";
import { dismissKeyboard } from "@/platform/views/keyboard";
import { KeyboardSafeLayout } from "@/platform/views/keyboard_safe_layout";
import { ThreadDeletedRootNotice } from "@/screens/thread/thread_deleted_root_notice";
import { getChannel } from "@/selectors/channels";
import { makeGetPostIdsForThread } from "@/selectors/posts";

/** The thread that is open once another one has closed. */
function getOpenRootId(): string {
  // Threads can lie on top of one another, so the last one counts. If none is open, spreading
  // undefined adds nothing and the default rootId remains.
  const thread = openScreens.get().findLast(({ name }) => name === "Thread");
  const { rootId } = { rootId: "", ...thread?.props };
  return rootId;
}

function useTitle(channelId: string): void {
  const { setTitle } = useScreen();
  const { formatMessage } = useFormatter();
  const channel = useSelector((state) => getChannel(state, channelId));
  const title =
    channel && isDirectChannel(channel)
      ? formatMessage({ id: "mobile.routes.thread_dm", defaultMessage: "Direct Message Thread" })
      : formatMessage(
          { id: "mobile.routes.thread", defaultMessage: "{channelName} Thread" },
          { channelName: channel?.display_name ?? "" },
        );
  // A layout effect runs before the browser or device paints, so the title is passed on early; it
  // is set again if the channel is renamed.
  useLayoutEffect(() => setTitle(title), [title]);
}

const goToChannel = () =>
  Navigator.resetTo({
    screen: "Channel",
    title: "",
    animationType: "fade",
    navigatorStyle: { barHidden: true },
  });

/** A post and the replies to it. */
export function Thread({ channelId, rootId, startsWriting = false }: ScreenProps["Thread"]) {
  const dispatch = useDispatch();
  const screen = useScreen();
  // The initializer runs once, so each open thread keeps a selector of its own for as long as it
  // is mounted.
  const [getPostIds] = useState(() => makeGetPostIdsForThread());
  const postIds = useSelector((state) => getPostIds(state, rootId));
  const status = useSelector((state) => state.requests.posts.getPostThread.status);
  // The last thread that could not be loaded may have been another one.
  const hasFailed =
    useSelector((state) => !isThreadCurrent(state, rootId)) && status === RequestStatus.FAILURE;
  useTitle(channelId);

  useEffect(
    () => () => {
      // The open screens are read in the cleanup, not when the effect is set up, so the answer
      // fits the moment of closing.
      dispatch(selectPost(getOpenRootId()));
    },
    [],
  );

  // An empty list can mean that nothing has been loaded yet or that everything was removed. This
  // flag tells the two apart, and it never goes back to false.
  const [hadPosts, setHadPosts] = useState(false);
  if (postIds.length > 0 && !hadPosts) {
    setHadPosts(true);
  }
  const isGone = hadPosts && postIds.length === 0;
  useEffect(() => {
    if (isGone) {
      void screen.pop();
    }
  }, [isGone]);

  const hasRoot = postIds.includes(rootId);
  const load = () => void dispatch(loadThreadIfNecessary(rootId));
  useReconnect(load);
  const retry = <PostListRetry retry={load} />;
  // Goes at the start of the list. A running request comes before a failure, and the notice
  // appears only if neither applies and the root is missing.
  const beginning = () => {
    if (status === RequestStatus.STARTED) {
      return <Loading size="small" />;
    }
    return hasFailed ? retry : !hasRoot && <ThreadDeletedRootNotice />;
  };
  const content = () => {
    // Replies without their root wait until a request has succeeded. Shown earlier, they would
    // stand under a notice of deletion while the root might still be on its way.
    if (postIds.length > 0 && (hasRoot || status === RequestStatus.SUCCESS)) {
      return (
        <>
          <PostList
            list="thread"
            postIds={postIds}
            placeId={rootId}
            onPostPress={dismissKeyboard}
            beginning={beginning()}
          />
          <SpokenPost newestPostId={postIds[0]} />
        </>
      );
    }
    return status === RequestStatus.FAILURE ? retry : <Loading />;
  };
  // Without the root post there is no box, in keeping with the notice that replies are no longer
  // possible.
  return (
    <KeyboardSafeLayout>
      {content()}
      {hasRoot && (
        <PostTextbox
          channelId={channelId}
          rootId={rootId}
          startsWriting={startsWriting}
          onCloseChannel={goToChannel}
        />
      )}
    </KeyboardSafeLayout>
  );
}
