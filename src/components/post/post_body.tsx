import { useState } from "react";
import { Pressable, type StyleProp, View, type ViewStyle } from "react-native";
import { useSelector } from "react-redux";
import { LocalizedText } from "@/components/localized_text";
import { Markdown } from "@/components/markdown/markdown";
import { Navigator } from "@/components/navigator/navigator";
import { CombinedSystemMessage } from "@/components/post/combined_system_message";
import { EmojiOnlyMessage } from "@/components/post/emoji_only_message";
import { PostFileNames } from "@/components/post/post_file_names";
import { ShowMoreButton } from "@/components/post/show_more_button";
import { useSendingState } from "@/components/post/use_sending_state";
import { mayCopy } from "@/components/show_copy_sheet";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { useFormatter } from "@/i18n/formatter_context";
import { Posts } from "@/model/constants/posts";
import { hasEmojisOnly } from "@/model/emojis/emoji_utils";
import { isOverlong, SCREENFUL } from "@/model/markdown/beginning";
import { isEdited, isSystemMessage } from "@/model/posts/post_utils";
import type { CombinedUserActivityPost, PostRecord } from "@/model/types/posts";
import { MeasuredView } from "@/platform/views/measured_view";
import { getDimensions } from "@/selectors/device";
import { getCustomEmojisByName } from "@/selectors/emojis";
import { getMarkdownDialect } from "@/selectors/markdown";
import type { StoreState } from "@/state/types/store";
import { useTapGuard } from "@/utils/tap_guard";
import { Telemetry } from "@/utils/telemetry";

interface PostBodyProps {
  post: PostRecord;
  highlight: boolean;
  isLastPost?: boolean;
  isReplyPost: boolean;
  isSearchResult?: boolean;
  replyBarStyle: StyleProp<ViewStyle>;
  showLongPost?: boolean;
  onFailedPostPress: () => void;
  onHashtagPress?: (hashtag: string) => void;
  onPermalinkPress?: (postId: string, teamName: string) => void;
  onPress: () => void;
}

/** How long the user waited for a channel or a thread, or for the app itself. */
const WAITS = [
  "channel:switch_initial",
  "channel:switch_loaded",
  "post_list:permalink",
  "post_list:thread",
  "team:switch",
  "start:overall",
];

function reportWaits(): void {
  Telemetry.end(WAITS);
  Telemetry.save();
}

const isCombined = (post: PostRecord): post is CombinedUserActivityPost => "user_activity_posts" in post;

/** A post that is taller than most of the window is cut off in a list. */
const getMostHeight = (state: StoreState) => Math.round(0.6 * getDimensions(state).deviceHeight + 60);

function openLongPost({ post, onHashtagPress, onPermalinkPress }: PostBodyProps): void {
  Navigator.showModal({
    screen: "LongPost",
    overlay: true,
    navigatorStyle: { screenBackgroundColor: "rgba(0, 0, 0, 0.2)" },
    passProps: { postId: post.id, onHashtagPress, onPermalinkPress },
  });
}

export function PostBody(props: PostBodyProps) {
  const { post, highlight, isLastPost = false, isReplyPost, showLongPost = false } = props;
  const theme = useTheme();
  const styles = getStyles(theme);
  const { formatMessage } = useFormatter();
  const mostHeight = useSelector(getMostHeight);
  const dialect = useSelector(getMarkdownDialect);
  const customEmojis = useSelector(getCustomEmojisByName);
  const { isPending, isFailed } = useSendingState(post);
  const [isTall, setIsTall] = useState(false);
  const [mostWork, setMostWork] = useState(showLongPost ? 5 * SCREENFUL : SCREENFUL);
  const showMore = useTapGuard(() => (showLongPost ? setMostWork(2 * mostWork) : openLongPost(props)));

  const messageStyle = isSystemMessage(post) ? styles.systemMessage : styles.message;
  // A style of the sheet is drawn faster than a copy.
  const textStyle = mayCopy() ? messageStyle : { ...messageStyle, ...styles.protected };
  if (post.state === Posts.POST_DELETED) {
    return (
      <View style={styles.row}>
        <View style={props.replyBarStyle} />
        <LocalizedText id="post_body.deleted" style={[textStyle, styles.column]} />
      </View>
    );
  }

  const { message } = post;
  const isCut = isOverlong(message, dialect, mostWork);
  const { isEmojiOnly, shouldRenderJumboEmoji } = hasEmojisOnly(message, customEmojis);
  const measure = (height: number) => {
    setIsTall(!showLongPost && height > mostHeight - 1);
    if (isLastPost) {
      reportWaits();
    }
  };

  const clip = !showLongPost && [styles.clip, { maxHeight: mostHeight }];
  const drawMessage = () => {
    if (isCombined(post)) {
      const { user_activity: activity } = post.props;
      return (
        <View style={clip}>
          {activity && <CombinedSystemMessage activity={activity} textStyle={textStyle} />}
        </View>
      );
    }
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
    return (
      message !== "" && (
        <MeasuredView
          onHeight={measure}
          style={[clip, isReplyPost && styles.reply, (isPending || isFailed) && styles.pending]}
        >
          <Markdown
            value={message}
            mostWork={isCut ? mostWork : undefined}
            baseTextStyle={textStyle}
            channelMentions={post.props?.channel_mentions}
            isEdited={isEdited(post)}
            isSearchResult={props.isSearchResult}
            onHashtagPress={props.onHashtagPress}
            onPermalinkPress={props.onPermalinkPress}
            onPostPress={props.onPress}
          />
        </MeasuredView>
      )
    );
  };
  const fileCount = post.file_ids?.length ?? 0;
  const content = (
    <>
      {drawMessage()}
      {(isTall || isCut) && <ShowMoreButton highlight={highlight} onPress={showMore} />}
      {fileCount > 0 && !showLongPost && <PostFileNames postId={post.id} fileCount={fileCount} />}
    </>
  );
  if (!isReplyPost && !isFailed) {
    return content;
  }
  return (
    <View style={styles.row}>
      <View style={props.replyBarStyle} />
      <View style={styles.column}>{content}</View>
      {isFailed && (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={formatMessage({ id: "mobile.post.failed_title" })}
          onPress={props.onFailedPostPress}
          style={({ pressed }) => [styles.failed, pressed && styles.pending]}
        >
          <VectorIcon type="ion" name="ios-information-circle-outline" size={26} style={styles.failedIcon} />
        </Pressable>
      )}
    </View>
  );
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelColor, errorTextColor }) => {
  const message = { fontSize: 15, lineHeight: 20, color: centerChannelColor };
  return {
    row: { flexDirection: "row" },
    column: { flex: 1, minWidth: 0 },
    message,
    systemMessage: { ...message, color: changeOpacity(centerChannelColor, 0.6) },
    protected: { userSelect: "none" },
    clip: { overflow: "hidden" },
    reply: { marginRight: 10 },
    pending: { opacity: 0.5 },
    failed: { width: 44, minHeight: 44, alignItems: "flex-end" },
    failedIcon: { color: errorTextColor },
  };
});
