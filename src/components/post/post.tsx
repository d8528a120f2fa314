import { Pressable, StyleSheet, Text, View } from "react-native";
import { useSelector } from "react-redux";
import { useTheme } from "@/components/use_theme";
import { getPost } from "@/selectors/posts";
import { getTeammateNameDisplaySetting } from "@/selectors/preferences";
import { getUser } from "@/selectors/users";
import type { PostRecord } from "@/state/types/posts";
import type { StoreState } from "@/state/types/store";
import { displayUsername } from "@/utils/user_utils";

export interface PostProps {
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

export function Post({ post: given, postId = "", onPress }: PostProps) {
  const post = useSelector((state: StoreState) => given ?? getPost(state, postId));
  const name = useSelector((state: StoreState) =>
    displayUsername(getUser(state, post?.user_id ?? ""), getTeammateNameDisplaySetting(state)),
  );
  const { centerChannelColor: color } = useTheme();
  if (!post) {
    return null;
  }
  return (
    <Pressable style={styles.row} onPress={() => onPress?.(post)}>
      <View style={styles.picture} />
      <View style={styles.content}>
        <Text style={[styles.name, { color }]}>{name}</Text>
        <Text style={[styles.message, { color }]}>{post.message}</Text>
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", paddingHorizontal: 12, paddingVertical: 6 },
  picture: { width: 44 },
  content: { flex: 1 },
  name: { fontSize: 15, fontWeight: "600" },
  message: { fontSize: 15, lineHeight: 20 },
});
