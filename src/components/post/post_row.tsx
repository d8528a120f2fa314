/*
 * Turns a post id into a full row: the line for pinned and flagged posts, the picture, the header
 * and the body. PostRow selects the post and its relation to its neighbours from the store, and
 * KnownPost, which is mounted only once a post is found, draws it and ties the actions to it. The
 * surroundings decide whether replies are marked and which highlights apply. A post that continues
 * the one before it leaves out picture and header but keeps the empty column, so that the texts
 * stay aligned.
 */
import { Pressable, View } from "react-native";
import { shallowEqual } from "react-redux";
import { logError } from "@/actions/conventions";
import { ErrorBoundary } from "@/components/error_boundary";
import { LocalizedText } from "@/components/localized_text";
import { PostBody } from "@/components/post/post_body";
import { PostHeader, selectHeader } from "@/components/post/post_header";
import { PostPreHeader } from "@/components/post/post_pre_header";
import { PostProfilePicture } from "@/components/post/post_profile_picture";
import { usePostActions } from "@/components/post/use_post_actions";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { useSurroundings } from "@/components/surroundings";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { formatTime } from "@/components/time_text";
import { useTheme } from "@/components/use_theme";
import { useFormatter } from "@/i18n/formatter_context";
import { Posts } from "@/model/constants/posts";
import { getFirstWords } from "@/model/markdown/beginning";
import { getReplyPlace, isConsecutivePost } from "@/model/posts/post_place";
import { isPostEphemeral, isPostFlagged, isPostPendingOrFailed } from "@/model/posts/post_utils";
import type { PostRecord } from "@/model/types/posts";
import { holdProps } from "@/platform/views/hold_props";
import { getMarkdownDialect } from "@/selectors/markdown";
import { countReplies, getPost, makeIsPostCommentMention } from "@/selectors/posts";
import { getMyPreferences } from "@/selectors/preferences";
import { getUser } from "@/selectors/users";
import type { StoreState } from "@/state/types/store";
import { toError } from "@/utils/to_error";

export interface PostRowProps {
  postId: string;
  /** Takes the place of the one in the store. */
  post?: PostRecord;
  /** The entries before (older) and after (newer) this one in the list; they may be separators. */
  previousPostId?: string;
  nextPostId?: string;
}

const isPostCommentMention = makeIsPostCommentMention();

/** What the row shows of the state, in plain values, so that it redraws for nothing else. */
function selectRow(
  state: StoreState,
  { postId, post = getPost(state, postId), previousPostId, nextPostId }: PostRowProps,
  renderReplies: boolean,
) {
  // The default above reads the store only if no post was passed in. If that finds nothing either,
  // the row stays empty instead of failing on the fields below.
  if (!post) {
    return undefined;
  }
  const previous = getPost(state, previousPostId ?? "");
  const next = getPost(state, nextPostId ?? "");
  // Gates the three reply fields below. Where the surroundings do not render replies, a post with
  // a root is treated like any other: no bar, no mention colour and no named root author.
  const isReply = renderReplies && Boolean(post.root_id);
  // namesRoot is taken out because it only helps to decide commentedOnUserId; the rest of the
  // reply place goes into the row as it is.
  const { namesRoot, ...run } = getReplyPlace(post, { previousPostId, previous, next });
  const author = getUser(state, post.user_id);
  // All three conditions must hold. A post that follows on from the previous one but has, say, two
  // replies of its own still gets its picture and header, and so does a post by a bot.
  const isContinued =
    isConsecutivePost(post, previous) && countReplies(state.entities.posts, post.id) === 0 && !author?.is_bot;
  return {
    post,
    ...run,
    commentedOnUserId: isReply && namesRoot ? getPost(state, post.root_id)?.user_id : undefined,
    isReplyPost: isReply && (!isPostEphemeral(post) || post.state === Posts.POST_DELETED),
    isCommentMention: isReply && isPostCommentMention(state, post.id),
    isContinued,
    isFlagged: isPostFlagged(post.id, getMyPreferences(state)),
  };
}

/** What a screen reader says as soon as the keys reach a post: who wrote it, when, and what. */
function usePostLabel(
  post: PostRecord,
  { name, isSystem, ...clock }: ReturnType<typeof selectHeader>,
): string {
  const { locale, formatMessage } = useFormatter();
  const dialect = useSelector(getMarkdownDialect);
  // An empty name falls back to a general word, so the label does not begin with a gap.
  const author = name || formatMessage({ id: isSystem ? "post_info.system" : "channel_loader.someone" });
  const text =
    post.state === Posts.POST_DELETED
      ? formatMessage({ id: "post_body.deleted" })
      : getFirstWords(post.message, dialect);
  // Empty parts are dropped before joining, so a post without words gives "Ann, 10:15" and not
  // "Ann, 10:15, ".
  return [author, formatTime(locale, { ...clock, value: post.create_at }), text].filter(Boolean).join(", ");
}

type Row = NonNullable<ReturnType<typeof selectRow>>;

/** A post in a list, with the looks that its place among its neighbours gives it. */
export function PostRow(props: PostRowProps) {
  const { renderReplies = false } = useSurroundings();
  // selectRow makes a new object each time; shallowEqual compares it field by field, so a change
  // elsewhere in the store does not redraw this row.
  const row = useSelector((state) => selectRow(state, props, renderReplies), shallowEqual);
  return row && <KnownPost {...row} />;
}

/**
 * Kept apart from PostRow because its hooks need a post, and hooks may not be called after a
 * conditional return.
 */
function KnownPost({ post, isContinued, commentedOnUserId, ...row }: Row) {
  const { highlightPostId, highlightPinnedOrFlagged = true, ...around } = useSurroundings();
  const styles = getStyles(useTheme());
  const actions = usePostActions(post);
  const header = useSelector((state) => selectHeader(state, post, commentedOnUserId), shallowEqual);
  const label = usePostLabel(post, header);
  const dispatch = useDispatch();
  // Skipping the header also takes away the marked background below, since both depend on this
  // value and not on the flag of the row.
  const isFlagged = row.isFlagged && !around.skipFlaggedHeader;
  const isPinned = Boolean(post.is_pinned) && !around.skipPinnedHeader;
  // Undefined for a post that is no reply. The extra padding belongs to the ends of a run: a first
  // reply, or one that names the root author, gets 10 above, and a last reply 10 below. A lone
  // reply can have both.
  const replyBarStyle = row.isReplyPost
    ? [
        styles.replyBar,
        (row.isFirstReply || commentedOnUserId !== undefined) && styles.firstReplyBar,
        row.isLastReply && styles.lastReplyBar,
        row.isCommentMention && styles.mentionBar,
      ]
    : undefined;
  // Later styles win, so the background of a pressed row covers the highlight of a permalink
  // target, and that covers the mark of a pinned or flagged post. The error boundary encloses the
  // body alone: if that fails to render, the error is logged and a short text replaces it, while
  // picture and header stay.
  return (
    <Pressable
      accessible={false}
      role="article"
      accessibilityLabel={label}
      onPress={actions.press}
      {...holdProps(actions.showOptions)}
      style={({ pressed }) => [
        styles.row,
        isContinued && styles.continued,
        highlightPinnedOrFlagged && (isFlagged || isPinned) && styles.marked,
        post.id === highlightPostId && styles.highlighted,
        pressed && styles.pressed,
      ]}
    >
      <PostPreHeader
        isConsecutive={isContinued}
        isFlagged={isFlagged}
        isPinned={isPinned}
        rightColumnStyle={styles.content}
      />
      <View style={styles.columns}>
        <View style={[styles.picture, isPostPendingOrFailed(post) && styles.pending]}>
          {!isContinued && <PostProfilePicture post={post} onViewUserProfile={actions.viewProfile} />}
        </View>
        <View style={styles.content}>
          {!isContinued && (
            <PostHeader post={post} header={header} commentedOnUserId={commentedOnUserId} actions={actions} />
          )}
          <ErrorBoundary
            onError={(error) => void dispatch(logError(toError(error)))}
            fallback={<LocalizedText id="mobile.error_handler.title" style={styles.error} />}
          >
            <PostBody post={post} replyBarStyle={replyBarStyle} actions={actions} />
          </ErrorBoundary>
        </View>
      </View>
    </Pressable>
  );
}

/**
 * A continued row overrides only the space above it, 2 instead of 8 plus 4, which draws the posts
 * of one author together.
 */
const getStyles = makeStyleSheetFromTheme(({ centerChannelColor, errorTextColor, mentionHighlightBg }) => ({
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
  error: { color: errorTextColor },
  replyBar: { width: 3, marginRight: 8, backgroundColor: changeOpacity(centerChannelColor, 0.1) },
  firstReplyBar: { paddingTop: 10 },
  lastReplyBar: { paddingBottom: 10 },
  mentionBar: { backgroundColor: mentionHighlightBg },
}));
