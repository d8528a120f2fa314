import { Pressable, View } from "react-native";
import { shallowEqual, useSelector } from "react-redux";
import { PostBody } from "@/components/post/post_body";
import { PostHeader } from "@/components/post/post_header";
import { PostPreHeader } from "@/components/post/post_pre_header";
import { PostProfilePicture } from "@/components/post/post_profile_picture";
import { usePostActions } from "@/components/post/use_post_actions";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { Posts } from "@/model/constants/posts";
import { displayUsername } from "@/model/people/user_utils";
import { getReplyPlace, isConsecutivePost } from "@/model/posts/post_place";
import { isPostEphemeral, isPostFlagged, isPostPendingOrFailed } from "@/model/posts/post_utils";
import type { PostRecord } from "@/model/types/posts";
import { countReplies, getPost, makeIsPostCommentMention } from "@/selectors/posts";
import { getMyPreferences } from "@/selectors/preferences";
import { getUser } from "@/selectors/users";
import type { StoreState } from "@/state/types/store";

export interface PostRowProps {
  /** Wins over `postId`; for posts that aren't in the store. */
  post?: PostRecord;
  postId?: string;
  /** The entries before (older) and after (newer) this one in the list; they may be separators. */
  previousPostId?: string;
  nextPostId?: string;
  /** Marks replies, and says what a reply comments on. */
  renderReplies?: boolean;
  /** The post is the one that a link led to. */
  highlight?: boolean;
  highlightPinnedOrFlagged?: boolean;
  skipPinnedHeader?: boolean;
  skipFlaggedHeader?: boolean;
  /** The oldest one drawn. */
  isLastPost?: boolean;
  isSearchResult?: boolean;
  showAddReaction?: boolean;
  /** Draws the whole text, and leaves files and reactions to the screen. */
  showLongPost?: boolean;
  showFullDate?: boolean;
  shouldRenderReplyButton?: boolean;
  onPress?: (post: PostRecord) => void;
  onReply?: (post: PostRecord) => void;
  onHashtagPress?: (hashtag: string) => void;
  onPermalinkPress?: (postId: string, teamName: string) => void;
  /** "thread" in a thread. */
  location?: string;
}

const isPostCommentMention = makeIsPostCommentMention();

/** What the row shows of the state, in plain values, so that it redraws for nothing else. */
function selectRow(state: StoreState, { post: given, postId = "", ...place }: PostRowProps) {
  const post = given ?? getPost(state, postId);
  if (!post) {
    return { post };
  }
  const previous = getPost(state, place.previousPostId ?? "");
  const next = getPost(state, place.nextPostId ?? "");
  const isReply = Boolean(place.renderReplies && post.root_id);
  const { namesRoot, ...run } = getReplyPlace(post, { previousPostId: place.previousPostId, previous, next });
  const author = getUser(state, post.user_id);
  const isContinued =
    isConsecutivePost(post, previous) && countReplies(state.entities.posts, post.id) === 0 && !author?.is_bot;
  return {
    post,
    ...run,
    commentedOnUserId: isReply && namesRoot ? getPost(state, post.root_id)?.user_id : undefined,
    isReplyPost: isReply && (!isPostEphemeral(post) || post.state === Posts.POST_DELETED),
    isCommentMention: isReply && isPostCommentMention(state, post.id),
    isContinued,
    // What can be seen from the place of such a post has to be said.
    label: isContinued ? displayUsername(author) : undefined,
    isFlagged: isPostFlagged(post.id, getMyPreferences(state)),
  };
}

type Row = ReturnType<typeof selectRow>;

/** A post in a list, with the looks that its place among its neighbours gives it. */
export function PostRow(props: PostRowProps) {
  const row: Row = useSelector((state: StoreState) => selectRow(state, props), shallowEqual);
  return row.post ? <KnownPost {...props} {...row} post={row.post} /> : null;
}

function KnownPost(props: PostRowProps & Row & { post: PostRecord }) {
  const { post, isContinued = false, isFlagged = false, isReplyPost = false, highlight = false } = props;
  const { highlightPinnedOrFlagged = true, skipFlaggedHeader = false, skipPinnedHeader = false } = props;
  const styles = getStyles(useTheme());
  const actions = usePostActions(post, props);
  const showsFlag = isFlagged && !skipFlaggedHeader;
  const showsPin = Boolean(post.is_pinned) && !skipPinnedHeader;
  const replyBarStyle = isReplyPost && [
    styles.replyBar,
    (props.isFirstReply || props.commentedOnUserId !== undefined) && styles.firstReplyBar,
    props.isLastReply && styles.lastReplyBar,
    props.isCommentMention && styles.mentionBar,
  ];
  return (
    <Pressable
      accessible={false}
      role="article"
      accessibilityLabel={props.label}
      onPress={actions.press}
      style={({ pressed }) => [
        styles.row,
        isContinued && styles.continued,
        highlightPinnedOrFlagged && (showsFlag || showsPin) && styles.marked,
        highlight && styles.highlighted,
        pressed && styles.pressed,
      ]}
    >
      <PostPreHeader
        isConsecutive={isContinued}
        isFlagged={showsFlag}
        isPinned={showsPin}
        rightColumnStyle={styles.content}
      />
      <View style={styles.columns}>
        <View style={[styles.picture, isPostPendingOrFailed(post) && styles.pending]}>
          {!isContinued && <PostProfilePicture post={post} onViewUserProfile={actions.viewProfile} />}
        </View>
        <View style={styles.content}>
          {!isContinued && (
            <PostHeader
              post={post}
              commentedOnUserId={props.commentedOnUserId}
              isSearchResult={props.isSearchResult}
              renderReplies={props.renderReplies}
              shouldRenderReplyButton={props.shouldRenderReplyButton}
              showFullDate={props.showFullDate}
              onPress={actions.reply}
              onUsernamePress={actions.pressUsername}
            />
          )}
          <PostBody
            post={post}
            highlight={highlight}
            isLastPost={props.isLastPost}
            isReplyPost={isReplyPost}
            isSearchResult={props.isSearchResult}
            replyBarStyle={replyBarStyle}
            showLongPost={props.showLongPost}
            onFailedPostPress={actions.chooseForFailed}
            onHashtagPress={props.onHashtagPress}
            onPermalinkPress={props.onPermalinkPress}
            onPress={actions.press}
          />
        </View>
      </View>
    </Pressable>
  );
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelColor, mentionHighlightBg }) => ({
  row: { marginTop: 8, paddingTop: 4, paddingBottom: 2, paddingHorizontal: 12 },
  continued: { marginTop: 0, paddingTop: 2 },
  marked: { backgroundColor: changeOpacity(mentionHighlightBg, 0.2) },
  highlighted: { backgroundColor: changeOpacity(mentionHighlightBg, 0.5) },
  pressed: { backgroundColor: changeOpacity(centerChannelColor, 0.1) },
  columns: { flexDirection: "row" },
  /** The picture and its distance from the text; continued posts keep the room. */
  picture: { width: 44 },
  pending: { opacity: 0.5 },
  content: { flex: 1, minWidth: 0 },
  replyBar: { width: 3, marginRight: 8, backgroundColor: changeOpacity(centerChannelColor, 0.1) },
  firstReplyBar: { paddingTop: 10 },
  lastReplyBar: { paddingBottom: 10 },
  mentionBar: { backgroundColor: mentionHighlightBg },
}));
