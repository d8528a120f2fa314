/*
 * Watches the drafts of channels, the drafts of threads and the posts being sent or unsent, and
 * shows an alert with the text when its channel or thread is gone. LostTexts mounts one watcher
 * for each entry; LostAnswer and LostPost work out the channel and text and hand them to LostText,
 * which decides and shows the alert. Where the store can't tell, useLoss asks the server. Pressing
 * OK runs onRead, which empties the draft or removes the post.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { isPlaceLost, saveDraft } from "@/actions/posts/drafts";
import { removePost } from "@/actions/posts/posts";
import { Alert, closeAlert } from "@/components/alert_host/alert";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { useLastDefined } from "@/components/use_last_defined";
import { Posts } from "@/model/constants/posts";
import { RequestStatus } from "@/model/constants/request_status";
import { makeGetChannel } from "@/selectors/channels";
import { getCurrentUserId, getMyChannelMemberships } from "@/selectors/common";
import { getPost, getUnsentPosts } from "@/selectors/posts";
import { getUser } from "@/selectors/users";
import type { DraftPlace } from "@/state/types/views";

const CHANNEL_GONE = {
  id: "mobile.post_textbox.channel_gone",
  defaultMessage: "You can't post in this channel any more. You had written:",
};

const THREAD_GONE = {
  id: "mobile.post_textbox.thread_gone",
  defaultMessage: "The message that you were answering has been deleted. You had written:",
};

/**
 * Of a place that isn't held only the server knows whether it is lost or just not loaded. It is asked after the user's
 * channels have been loaded, since most places come with them.
 */
function useLoss({ channelId, rootId }: DraftPlace, isMissing: boolean): boolean {
  const dispatch = useDispatch();
  const [isLost, setLost] = useState(false);
  const hasChannels = useSelector(
    ({ requests }) => requests.channels.myChannels.status === RequestStatus.SUCCESS,
  );
  // Becomes false once the place is known to be lost, which ends the asking. After the answer
  // false it stays true, but the effect doesn't run again until one of its dependencies changes,
  // so the server isn't asked on each render.
  const isInDoubt = isMissing && hasChannels && !isLost;
  useEffect(() => {
    if (isInDoubt) {
      void dispatch(isPlaceLost({ channelId, rootId })).then(setLost);
    }
  }, [isInDoubt, channelId, rootId]);
  // isLost stays true once set, so isMissing is checked again here: a place that turns up in the
  // store later no longer counts as lost.
  return isMissing && isLost;
}

interface LostTextProps {
  channelId: string;
  isThreadGone?: boolean;
  written: string;
  /** Deletes the text. */
  onRead: () => void;
}

function LostText({ channelId, isThreadGone = false, written, onRead }: LostTextProps) {
  // The factory runs as the state's initializer, so each mounted LostText keeps a selector of its
  // own. One shared by several channels could lose its memoized result on each call with another
  // id.
  const [getChannel] = useState(makeGetChannel);
  const channel = useSelector((state) => getChannel(state, { id: channelId }));
  const isDeactivated = useSelector((state) =>
    Boolean(getUser(state, channel?.teammate_id ?? "")?.delete_at),
  );
  const isMember = useSelector((state) => getMyChannelMemberships(state)[channelId] !== undefined);
  // Keeps the name from the time when the user was a member, after the membership has gone from
  // the store. A name that is defined without a membership thus proves that the user has left
  // while this was mounted.
  const [name] = useLastDefined(isMember ? channel?.display_name : undefined);
  // The server needs to be asked just for a channel that was never seen with a membership here. An
  // empty id, as LostAnswer passes for an unknown root, and a blank text ask nothing.
  const isMissing = !isMember && name === undefined && channelId !== "" && written.trim() !== "";
  const isLost = useLoss({ channelId, rootId: "" }, isMissing);
  const isLeft = !isMember && (name !== undefined || isLost);
  const isChannelGone = isDeactivated || Boolean(channel?.delete_at) || isLeft;
  const title = channel?.display_name ?? name ?? "";
  // The loss of the channel goes before that of the thread: if both are gone, the alert names the
  // channel as the reason.
  const message = isChannelGone ? CHANNEL_GONE : isThreadGone ? THREAD_GONE : undefined;
  // The callers pass a new onRead on each render. As a dependency of the effect below it would
  // close and reopen the alert each time; this way OK still calls the latest one.
  const forget = useEffectEvent(onRead);
  useEffect(() => {
    // The alert is closed by the cleanup when title, message or text changes, and when the
    // component unmounts. If the channel comes back, message turns undefined and the alert goes
    // away without the text being deleted.
    if (message && written.trim()) {
      const ok = { text: { id: "mobile.post_textbox.empty.ok" }, onPress: () => forget() };
      // Closed in another way, it comes again after the next start.
      const id = Alert.alert(title, message, [ok], { written, cancelable: true });
      return () => closeAlert(id);
    }
  }, [title, message, written]);
  return null;
}

function LostAnswer({ rootId, written }: { rootId: string; written: string }) {
  const dispatch = useDispatch();
  // The root post is remembered after it leaves the store, so its channel id is still there for
  // the checks in LostText and for saveDraft.
  const [root] = useLastDefined(useSelector((state) => getPost(state, rootId)));
  // A deleted root isn't announced while its thread is open; the alert follows when another post,
  // or none, is selected.
  const isOpen = useSelector(({ entities }) => entities.posts.selectedPostId === rootId);
  const isLost = useLoss({ channelId: "", rootId }, root === undefined && written.trim() !== "");
  const channelId = root?.channel_id ?? "";
  return (
    <LostText
      channelId={channelId}
      isThreadGone={isLost || (root?.state === Posts.POST_DELETED && !isOpen)}
      written={written}
      onRead={() => dispatch(saveDraft({ channelId, rootId }, ""))}
    />
  );
}

/** Watched from when it is sent: it may fail after its channel is lost. */
function LostPost({ id }: { id: string }) {
  const dispatch = useDispatch();
  const post = useSelector((state) => getPost(state, id));
  if (!post) {
    return null;
  }
  // While a post is still being sent, the empty text keeps LostText silent, yet it already
  // remembers the channel's name. If the user leaves the channel and the post then fails, the text
  // arrives and the alert is shown at once.
  const written = post.failed ? post.message : "";
  return <LostText channelId={post.channel_id} written={written} onRead={() => dispatch(removePost(post))} />;
}

/** Shows what somebody has written, and not sent, when nothing leads to it any more, wherever they are by then. */
export function LostTexts() {
  const dispatch = useDispatch();
  const isSignedIn = useSelector((state) => getCurrentUserId(state) !== "");
  const drafts = useSelector(({ views }) => views.channel.drafts);
  const answers = useSelector(({ views }) => views.thread.drafts);
  const sending = useSelector(({ entities }) => entities.posts.pendingPostIds);
  const unsent = useSelector(getUnsentPosts);
  // Stands after the hooks, which have to run in the same order on each render. Signing out
  // unmounts the watchers, and their cleanups close the alerts that are open.
  if (!isSignedIn) {
    return null;
  }
  // An id found both among the pending and the unsent posts is rendered once, since the Set drops
  // the second one. Otherwise two siblings would share a key and the same text would be offered
  // twice.
  return (
    <>
      {Object.entries(drafts).map(([channelId, { draft }]) => (
        <LostText
          key={channelId}
          channelId={channelId}
          written={draft}
          onRead={() => dispatch(saveDraft({ channelId, rootId: "" }, ""))}
        />
      ))}
      {Object.entries(answers).map(([rootId, { draft }]) => (
        <LostAnswer key={rootId} rootId={rootId} written={draft} />
      ))}
      {[...new Set([...sending, ...unsent.map(({ id }) => id)])].map((id) => (
        <LostPost key={id} id={id} />
      ))}
    </>
  );
}
