/*
 * Binds the taps on a post to what they do, which depends on the screen around it. The
 * surroundings supply the handlers for opening and replying, while the current state is read
 * through getState at the moment of the tap, so the hook itself does not subscribe to the store.
 * Opening and replying share one path, and failed posts have a choice of their own.
 */
import { insertToDraft } from "@/actions/posts/drafts";
import { createPost, removePost } from "@/actions/posts/posts";
import { Navigator } from "@/components/navigator/navigator";
import { showOptionsModal } from "@/components/options_modal/show_options_modal";
import { showUserProfile } from "@/components/show_user_profile";
import { useDispatch, useStore } from "@/components/store_hooks";
import { useSurroundings } from "@/components/surroundings";
import { Posts } from "@/model/constants/posts";
import {
  fromAutoResponder,
  isPostEphemeral,
  isPostPendingOrFailed,
  isSystemMessage,
} from "@/model/posts/post_utils";
import type { PostRecord } from "@/model/types/posts";
import { BuildConfig } from "@/platform/build_config";
import { dismissKeyboard } from "@/platform/views/keyboard";
import { hasSelectedText } from "@/platform/views/selected_text";
import { isChannelReadOnlyById } from "@/selectors/channels";
import { getPostOptions } from "@/selectors/post_options";
import { useTapGuard } from "@/utils/tap_guard";

export type PostActions = ReturnType<typeof usePostActions>;

/** What taps on the parts of a post do. */
export function usePostActions(post: PostRecord) {
  const { list, showLongPost, isSearchResult = false, onPostPress, onReply } = useSurroundings();
  const dispatch = useDispatch();
  const { getState } = useStore();

  const viewProfile = useTapGuard(() => showUserProfile(post.user_id));
  // startsWriting tells the handler whether the user wants to reply or merely to look. A tap while
  // text is selected does nothing.
  const open = useTapGuard((startsWriting: boolean) => {
    if (hasSelectedText()) {
      return;
    }
    const isWritten = fromAutoResponder(post) || !isSystemMessage(post);
    // Automatic replies count as written even if they are system messages. Deleted, pending and
    // failed posts are not opened. What falls through is removed if it is ephemeral, except in the
    // view of a long post.
    if (onPostPress && isWritten && post.state !== Posts.POST_DELETED && !isPostPendingOrFailed(post)) {
      onPostPress(post, startsWriting);
    } else if (isPostEphemeral(post) && !showLongPost) {
      dispatch(removePost(post));
    }
  });
  const press = () => open(false);
  // Without a reply handler in the surroundings, replying means opening the post ready to write.
  const reply = useTapGuard(() => (onReply ? onReply(post) : open(true)));

  const showOptions = () => {
    const surroundings = { isInThread: list === "thread", isFound: isSearchResult };
    // With no options to offer, neither does the keyboard close nor an empty sheet appear.
    if (getPostOptions(getState(), post, surroundings).length > 0) {
      dismissKeyboard();
      Navigator.showModal({ screen: "PostOptions", overlay: true, passProps: { post, surroundings } });
    }
  };

  const pressUsername = useTapGuard((username: string) => {
    // Elsewhere nobody would see what they write.
    const isBesideComposer = list === "channel" || list === "thread";
    const mentions = BuildConfig.ExperimentalUsernamePressIsMention && isBesideComposer;
    // A read-only channel takes no draft, so there the tap opens the profile as it does without
    // the build setting.
    if (mentions && !isChannelReadOnlyById(getState(), post.channel_id)) {
      dispatch(insertToDraft(`@${username} `));
    } else {
      viewProfile();
    }
  });

  const chooseForFailed = () =>
    showOptionsModal({
      items: [
        {
          text: { id: "mobile.post.failed_retry", defaultMessage: "Try Again" },
          action: () => dispatch(createPost(post)),
        },
        {
          text: { id: "mobile.post.failed_delete", defaultMessage: "Delete Message" },
          textStyle: { color: "#CC3239" },
          action: () => dispatch(removePost(post)),
        },
      ],
    });
  return { viewProfile, press, reply, showOptions, pressUsername, chooseForFailed };
}
