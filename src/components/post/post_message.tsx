/*
 * Picks how the text of a post is drawn: a deletion notice, combined activity, the prompt to add
 * people, emojis only, or Markdown. The checks run in that order and the first match wins. Long
 * text is limited twice: `mostWork` bounds how much of it Markdown processes, and `mostHeight`
 * clips the view in a list. When either limit is reached, a button appears that opens the whole
 * post in a modal or, if already there, raises the work limit.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { LocalizedText } from "@/components/localized_text";
import { Markdown } from "@/components/markdown/markdown";
import { Navigator } from "@/components/navigator/navigator";
import { AddChannelMemberPrompt } from "@/components/post/add_channel_member_prompt";
import { CombinedSystemMessage } from "@/components/post/combined_system_message";
import { EmojiOnlyMessage } from "@/components/post/emoji_only_message";
import { ShowMoreButton } from "@/components/post/show_more_button";
import { useMessageStyle } from "@/components/post/use_message_style";
import { useSelector } from "@/components/store_hooks";
import { useSurroundings } from "@/components/surroundings";
import { General } from "@/model/constants/general";
import { Posts } from "@/model/constants/posts";
import { hasEmojisOnly } from "@/model/emojis/emoji_utils";
import { isOverlong, SCREENFUL } from "@/model/markdown/beginning";
import { isEdited, isPostEphemeral, isPostPendingOrFailed } from "@/model/posts/post_utils";
import type { CombinedUserActivityPost, PostRecord } from "@/model/types/posts";
import { MeasuredView } from "@/platform/views/measured_view";
import { canManageChannelMembers } from "@/selectors/channels";
import { getAllChannels } from "@/selectors/common";
import { getDimensions } from "@/selectors/device";
import { getCustomEmojisByName } from "@/selectors/emojis";
import { getMarkdownDialect } from "@/selectors/markdown";
import type { StoreState } from "@/state/types/store";
import { useTapGuard } from "@/utils/tap_guard";

/**
 * Goes by the presence of the key alone, whatever its value.
 */
const isCombined = (post: PostRecord): post is CombinedUserActivityPost => "user_activity_posts" in post;

/** A post that is taller than most of the window is cut off in a list. */
const getMostHeight = (state: StoreState) => Math.round(0.6 * getDimensions(state).deviceHeight + 60);

/**
 * An unknown channel gives an undefined type and so false. Channels of other types, such as direct
 * messages, are ruled out before the permission is asked for.
 */
function mayAddUsers(state: StoreState, { channel_id }: PostRecord): boolean {
  const { type } = getAllChannels(state)[channel_id] ?? {};
  return (
    (type === General.OPEN_CHANNEL || type === General.PRIVATE_CHANNEL) && canManageChannelMembers(state)
  );
}

interface PostMessageProps {
  post: PostRecord;
  /** Keeps a distance from the edge. */
  isReply: boolean;
  onPress: () => void;
}

/** The text of a post, in the form that its kind has. */
export function PostMessage({ post, isReply, onPress }: PostMessageProps) {
  const {
    showLongPost = false,
    isSearchResult,
    highlightPostId,
    onHashtagPress,
    onPermalinkPress,
  } = useSurroundings();
  const textStyle = useMessageStyle(post);
  // With a window height of 800, this is 0.6 * 800 + 60 = 540.
  const mostHeight = useSelector(getMostHeight);
  const dialect = useSelector(getMarkdownDialect);
  const customEmojis = useSelector(getCustomEmojisByName);
  const canAddUsers = useSelector((state) => isPostEphemeral(post) && mayAddUsers(state, post));
  // Set from the measured height after layout, so the button for a tall post can appear one render
  // later than the text.
  const [isTall, setIsTall] = useState(false);
  // The limit starts at one `SCREENFUL` in a list and five in the long view, where each press on
  // the button doubles it: 5, 10, 20. The initial value is taken on mount; a later change of
  // `showLongPost` does not reset it.
  const [mostWork, setMostWork] = useState(showLongPost ? 5 * SCREENFUL : SCREENFUL);
  // The modal gets the id, not the post, and the handlers are handed on because they come from the
  // surroundings of this place.
  const openLongPost = () =>
    Navigator.showModal({
      screen: "LongPost",
      overlay: true,
      navigatorStyle: { screenBackgroundColor: "rgba(0, 0, 0, 0.2)" },
      passProps: { postId: post.id, onHashtagPress, onPermalinkPress },
    });
  const showMore = useTapGuard(() => (showLongPost ? setMostWork(2 * mostWork) : openLongPost()));

  // The early returns start only here, after all hooks, since React needs the same hooks in the
  // same order on each render.
  if (post.state === Posts.POST_DELETED) {
    return <LocalizedText id="post_body.deleted" style={textStyle} />;
  }
  const { message } = post;
  // False in the long view, which React Native ignores as a style, so nothing is clipped there.
  const clip = !showLongPost && [styles.clip, { maxHeight: mostHeight }];
  if (isCombined(post)) {
    const { user_activity: activity } = post.props;
    return (
      <View style={clip}>
        {activity && <CombinedSystemMessage activity={activity} textStyle={textStyle} />}
      </View>
    );
  }
  // Without the right to add people, or if the post isn't ephemeral, this falls through and the
  // message is drawn as ordinary text.
  const { add_channel_member: absentUsers } = post.props ?? {};
  if (absentUsers && canAddUsers) {
    return (
      <View style={clip}>
        <AddChannelMemberPrompt post={post} users={absentUsers} textStyle={textStyle} />
      </View>
    );
  }
  const isCut = isOverlong(message, dialect, mostWork);
  const { isEmojiOnly, shouldRenderJumboEmoji } = hasEmojisOnly(message, customEmojis);
  // An overlong row of emojis goes on to Markdown instead, since `EmojiOnlyMessage` takes no work
  // limit and offers no button.
  if (isEmojiOnly && !isCut) {
    return (
      <View style={clip}>
        <EmojiOnlyMessage
          value={message}
          shouldRenderJumboEmoji={shouldRenderJumboEmoji}
          isEdited={isEdited(post)}
          baseTextStyle={textStyle}
        />
      </View>
    );
  }
  // Comes after the combined and prompt forms, because they draw from `props` and must appear even
  // if the message is empty.
  if (message === "") {
    return null;
  }
  // The view can't grow past `mostHeight`, so text that fills it counts as tall. The 1 taken off
  // allows for fractions in the measurement: with a limit of 540, a height of 539.6 still brings
  // the button. In search results, a press on a mention acts as a press on the post.
  return (
    <>
      <MeasuredView
        onHeight={(height) => setIsTall(!showLongPost && height > mostHeight - 1)}
        style={[clip, isReply && styles.reply, isPostPendingOrFailed(post) && styles.pending]}
      >
        <Markdown
          value={message}
          mostWork={isCut ? mostWork : undefined}
          baseTextStyle={textStyle}
          channelMentions={post.props?.channel_mentions}
          imagesMetadata={post.metadata?.images}
          isReplyPost={isReply}
          isEdited={isEdited(post)}
          onMentionPress={isSearchResult ? onPress : undefined}
        />
      </MeasuredView>
      {(isTall || isCut) && <ShowMoreButton highlight={post.id === highlightPostId} onPress={showMore} />}
    </>
  );
}

const styles = StyleSheet.create({
  clip: { overflow: "hidden" },
  reply: { marginRight: 10 },
  pending: { opacity: 0.5 },
});
