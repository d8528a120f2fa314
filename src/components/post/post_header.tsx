/*
 * Draws the line above a post: author, badge, time and reply button, with a further line for a
 * reply that names whose post it comments on. `selectHeader` gathers what is needed from the
 * store, and its result comes back in as the `header` prop, so `PostHeader` itself reads no store
 * state. `selectAuthor` settles within it who counts as the author. Presses go out through
 * `actions`.
 */
import { Text, View } from "react-native";
import { ReplyIcon } from "@/components/drawings";
import { LocalizedText } from "@/components/localized_text";
import type { PostActions } from "@/components/post/use_post_actions";
import { BotBadge } from "@/components/profile_picture/bot_badge";
import { useSurroundings } from "@/components/surroundings";
import { fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { TimeText } from "@/components/time_text";
import { Touchable } from "@/components/touchable";
import { useTheme } from "@/components/use_theme";
import { useFormatter } from "@/i18n/formatter_context";
import { Posts } from "@/model/constants/posts";
import { Preferences } from "@/model/constants/preferences";
import { displayUsername } from "@/model/people/user_utils";
import { fromAutoResponder, isPostPendingOrFailed, isSystemMessage } from "@/model/posts/post_utils";
import { getUtcOffset } from "@/model/time/time_zone";
import type { PostRecord } from "@/model/types/posts";
import { PressableText } from "@/platform/views/pressable_text";
import { getConfig } from "@/selectors/general";
import { countReplies } from "@/selectors/posts";
import { getBool } from "@/selectors/preferences";
import { getTimeZoneOfTimes, getUser } from "@/selectors/users";
import type { StoreState } from "@/state/types/store";
import { toName } from "@/utils/visible_text";

interface PostHeaderProps {
  post: PostRecord;
  /**
   * Must be selected for the same `post` and `commentedOnUserId` that are passed beside it, since
   * the two are used together below.
   */
  header: ReturnType<typeof selectHeader>;
  /** The author of the post that this reply comments on. */
  commentedOnUserId?: string;
  actions: PostActions;
}

type Badge = "bot" | "auto_responder";

interface Author {
  /** Absent for the system itself and for somebody unknown. */
  name?: string;
  /**
   * Makes the name pressable when set along with `name`. It is left out for webhooks and automatic
   * answers, whose shown name may not be that of an account.
   */
  username?: string;
  badge?: Badge;
  isSystem?: boolean;
}

/**
 * The order of the cases matters. Webhooks come first, even if the user is a bot, because only
 * they and automatic answers may carry another name. An automatic answer from a bot account skips
 * that case and is treated as a bot. The test for system messages comes last, so one sent by a
 * webhook or a bot still shows an author.
 */
function selectAuthor(state: StoreState, post: PostRecord): Author {
  const user = getUser(state, post.user_id);
  const name = displayUsername(user, undefined, false);
  const isAutomatic = fromAutoResponder(post);
  // Compared with the string "true"; a boolean true in the props would not count.
  const isFromWebHook = post.props?.from_webhook === "true";
  if (isFromWebHook || (isAutomatic && !user?.is_bot)) {
    const mayOverride = getConfig(state).EnablePostUsernameOverride === "true";
    const override = mayOverride ? post.props?.override_username : undefined;
    // `||` and not `??`, since the override may be "" after `toName`, and the user's own name
    // should then appear. An override that is not a string is treated as "" as well.
    return {
      name: toName(typeof override === "string" ? override : "") || name,
      badge: isFromWebHook ? "bot" : "auto_responder",
    };
  }
  if (user?.is_bot) {
    return { name, username: user.username, badge: "bot" };
  }
  // A system message returns no name, only the flag, and the header then draws a translated label.
  return isSystemMessage(post) ? { isSystem: true } : { name, username: user?.username };
}

/** What stands above a post, in plain values. */
export function selectHeader(state: StoreState, post: PostRecord, commentedOnUserId: string | undefined) {
  const { CATEGORY_DISPLAY_SETTINGS, USE_MILITARY_TIME } = Preferences;
  const timeZone = getTimeZoneOfTimes(state);
  // `commentedOnName` is "" for a post that comments on nothing, which is what the header tests
  // before drawing the second line. The offset is worked out for `create_at` and not for now, so a
  // post from summer keeps its summer time in winter.
  return {
    ...selectAuthor(state, post),
    commentedOnName:
      commentedOnUserId === undefined ? "" : displayUsername(getUser(state, commentedOnUserId)),
    commentCount: countReplies(state.entities.posts, post.id),
    hour12: !getBool(state, CATEGORY_DISPLAY_SETTINGS, USE_MILITARY_TIME),
    timeZone,
    offset: getUtcOffset(timeZone, post.create_at),
  };
}

export function PostHeader({ post, header, commentedOnUserId, actions }: PostHeaderProps) {
  const { renderReplies, isSearchResult } = useSurroundings();
  const theme = useTheme();
  const styles = getStyles(theme);
  const { name, username, commentedOnName, commentCount, timeZone } = header;
  // In search results, any post that isn't deleted can be answered. Elsewhere the button needs
  // `renderReplies`, a post that is not shown as a comment on another, and at least one reply: a
  // `commentCount` of 0 hides it.
  const hasReplyButton = isSearchResult
    ? post.state !== Posts.POST_DELETED
    : renderReplies && commentedOnUserId === undefined && commentCount > 0;
  // `||` also catches an empty name. The label is then "system" for system messages and "someone"
  // for an unknown author.
  const author = name || (
    <LocalizedText id={header.isSystem ? "post_info.system" : "channel_loader.someone"} />
  );
  // The possessive ending follows the last letter of the name: "James" gets "'" and "Ann" gets
  // "'s". Only a small "s" is tested.
  return (
    <>
      <View style={[styles.line, isPostPendingOrFailed(post) && styles.pending]}>
        <Text style={styles.name} numberOfLines={1}>
          {name && username ? (
            // The name goes into the message that is being written.
            <PressableText
              keepsFocus
              onPress={() => actions.pressUsername(username)}
              onLongPress={actions.showOptions}
            >
              {author}
            </PressableText>
          ) : (
            author
          )}
        </Text>
        {header.badge && <BotBadge kind={header.badge} theme={theme} />}
        <TimeText
          // Nothing else tells it that the device has come into another zone.
          key={header.offset}
          value={post.create_at}
          timeZone={timeZone}
          hour12={header.hour12}
          style={[styles.time, styles.filling]}
        />
        {hasReplyButton && <ReplyButton count={isSearchResult ? 0 : commentCount} onPress={actions.reply} />}
      </View>
      {commentedOnName !== "" && (
        <LocalizedText
          id="post_body.commentedOn"
          values={{ name: commentedOnName, apostrophe: commentedOnName.endsWith("s") ? "'" : "'s" }}
          style={styles.commentedOn}
        />
      )}
    </>
  );
}

/**
 * A `count` of 0 means an arrow without a number, which is what search results pass. With 3
 * replies, the label reads "Reply (3)", so the number is also part of what the label says.
 */
function ReplyButton({ count, onPress }: { count: number; onPress: () => void }) {
  const theme = useTheme();
  const styles = getStyles(theme);
  const { formatMessage } = useFormatter();
  const label = formatMessage({ id: "mobile.post_info.reply", defaultMessage: "Reply" });
  return (
    <Touchable
      label={count > 0 ? `${label} (${count})` : label}
      onPress={onPress}
      style={styles.reply}
      pressedStyle={{ opacity: 0.5 }}
    >
      <ReplyIcon width={15} height={15} color={theme.linkColor} />
      {count > 0 && <Text style={styles.replyCount}>{count}</Text>}
    </Touchable>
  );
}

/**
 * In `reply`, the padding of 12 and the margin of -12 cancel out: the arrow of 15 gets a touch
 * area 15 + 24 = 39 high, yet still takes up 15 in the line. The left margin is 0, so the area
 * doesn't reach over the time. `zIndex` on the line keeps the overhanging part above the views
 * that follow.
 */
const getStyles = makeStyleSheetFromTheme(({ centerChannelColor, linkColor }) => ({
  line: { zIndex: 1, flexDirection: "row", alignItems: "center", minHeight: 20 },
  pending: { opacity: 0.5 },
  name: { flexShrink: 1, fontSize: 15, lineHeight: 20, fontWeight: "600", color: centerChannelColor },
  time: {
    // Stands on the line of the larger name.
    top: 1,
    flexShrink: 0,
    marginLeft: 6,
    fontSize: 13,
    lineHeight: 20,
    color: fadeText(centerChannelColor),
  },
  /** Keeps the reply button at the edge. */
  filling: { flexGrow: 1 },
  /** Reaches over what lies around it, or a finger would miss the arrow. Browsers know no other way. */
  reply: {
    flexDirection: "row",
    alignItems: "center",
    gap: 4,
    padding: 12,
    margin: -12,
    marginLeft: 0,
    borderRadius: 8,
  },
  replyCount: { fontSize: 15, lineHeight: 20, color: linkColor },
  commentedOn: {
    marginBottom: 4,
    fontSize: 13,
    lineHeight: 20,
    color: fadeText(centerChannelColor),
  },
}));
