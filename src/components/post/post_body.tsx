/*
 * Lays out a post's contents in a row with the reply bar on the left and a pressable failure icon
 * on the right. The failure state from `useSendingFailure` decides on the icon and is also passed
 * down to the contents. A post that is neither a reply nor failed is returned without the row.
 */
import { type StyleProp, View, type ViewStyle } from "react-native";
import { PostContents } from "@/components/post/post_contents";
import type { PostActions } from "@/components/post/use_post_actions";
import { useSendingFailure } from "@/components/post/use_sending_failure";
import { makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { Touchable } from "@/components/touchable";
import { useTheme } from "@/components/use_theme";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import type { PostRecord } from "@/model/types/posts";

interface PostBodyProps {
  post: PostRecord;
  /** Of the bar beside a reply; absent for other posts. */
  replyBarStyle?: StyleProp<ViewStyle>;
  actions: PostActions;
}

/** The contents of a post, between the bar of a reply and the sign that it could not be sent. */
export function PostBody({ post, replyBarStyle, actions }: PostBodyProps) {
  const styles = getStyles(useTheme());
  const isFailed = useSendingFailure(post);
  // The presence of the style marks a reply, so callers must leave it undefined for other posts;
  // even an empty style object counts as a reply.
  const isReply = replyBarStyle !== undefined;
  const contents = <PostContents post={post} isReply={isReply} isFailed={isFailed} actions={actions} />;
  if (!isReply && !isFailed) {
    return contents;
  }
  // A failed post that isn't a reply gets this row too; its bar then has no style and takes up no
  // width.
  return (
    <View style={styles.row}>
      <View style={replyBarStyle} />
      <View style={styles.column}>{contents}</View>
      {isFailed && (
        <Touchable
          label={{ id: "mobile.post.failed_title" }}
          onPress={actions.chooseForFailed}
          style={styles.failed}
          pressedStyle={{ opacity: 0.5 }}
        >
          <VectorIcon type="ion" name="ios-information-circle-outline" size={26} style={styles.failedIcon} />
        </Touchable>
      )}
    </View>
  );
}

/**
 * The column takes the width that the bar and the 44 wide icon leave over, and `minWidth: 0` lets
 * it become narrower than its contents instead of pushing the icon out.
 */
const getStyles = makeStyleSheetFromTheme(({ errorTextColor }) => ({
  row: { flexDirection: "row" },
  column: { flex: 1, minWidth: 0 },
  failed: { width: 44, minHeight: 44, alignItems: "flex-end" },
  failedIcon: { color: errorTextColor },
}));
