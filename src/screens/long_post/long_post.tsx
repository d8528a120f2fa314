import { useLayoutEffect, useState } from "react";
import { Pressable, ScrollView, Text, View } from "react-native";
import { useDispatch, useSelector } from "react-redux";
import { loadThreadIfNecessary } from "@/actions/posts/channel_posts";
import { selectPost } from "@/actions/posts/post_records";
import { FileAttachmentList } from "@/components/files/file_attachment_list";
import type { ScreenProps } from "@/components/navigator/screen_props";
import { useScreen, useScreenEvents } from "@/components/navigator/use_screen";
import { PostRow } from "@/components/post/post_row";
import { Reactions } from "@/components/reactions/reactions";
import { Surroundings } from "@/components/surroundings";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { useFormatter } from "@/i18n/formatter_context";
import type { PostRecord } from "@/model/types/posts";
import { MotionView } from "@/platform/views/motion_view";
import { makeGetChannel } from "@/selectors/channels";
import { getPost, hasReactions } from "@/selectors/posts";
import type { Dispatch } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";
import { useTapGuard } from "@/utils/tap_guard";

const AWAY = { opacity: 0, scale: 0.9 };

/** The whole of a post that a list cuts off, on a card over the screen. */
export function LongPost({ postId, onHashtagPress, onPermalinkPress }: ScreenProps["LongPost"]) {
  const { dismissModal, push, setTitle } = useScreen();
  const dispatch = useDispatch<Dispatch>();
  const { formatMessage } = useFormatter();
  const styles = getStyles(useTheme());
  const [isOpen, setIsOpen] = useState(true);
  const [getChannel] = useState(makeGetChannel);
  const fileIds = useSelector((state: StoreState) => getPost(state, postId)?.file_ids) ?? [];
  const isReactedTo = useSelector((state: StoreState) => hasReactions(state, postId));
  const isInThread = useSelector((state: StoreState) => state.entities.posts.selectedPostId !== "");
  const channelName = useSelector(
    (state: StoreState) => getChannel(state, { id: getPost(state, postId)?.channel_id ?? "" })?.display_name,
  );
  const title = formatMessage(
    { id: "mobile.long_post_title", defaultMessage: "{channelName} - Post" },
    { channelName: channelName ?? "" },
  );
  useLayoutEffect(() => setTitle(title), [title]);

  const close = () => setIsOpen(false);
  useScreenEvents({ backPress: close });
  const openThread = useTapGuard((post: PostRecord) => {
    const rootId = post.root_id || post.id;
    dispatch(loadThreadIfNecessary(rootId));
    dispatch(selectPost(rootId));
    push({ screen: "Thread", passProps: { channelId: post.channel_id, rootId } });
  });
  return (
    <MotionView
      style={styles.card}
      pose={isOpen ? {} : AWAY}
      from={AWAY}
      onRest={() => {
        if (!isOpen) {
          void dismissModal();
        }
      }}
    >
      <View style={styles.header}>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="Close"
          onPress={close}
          style={({ pressed }) => [styles.close, pressed && styles.pressed]}
        >
          <VectorIcon type="material" name="close" size={20} style={styles.icon} />
        </Pressable>
        <Text style={styles.title} numberOfLines={1} role="heading" aria-level={1}>
          {title}
        </Text>
        <View style={styles.close} />
      </View>
      <ScrollView style={styles.scroll} contentContainerStyle={styles.content}>
        <Surroundings
          list="longPost"
          onPostPress={isInThread ? close : openThread}
          onHashtagPress={onHashtagPress}
          onPermalinkPress={onPermalinkPress}
        >
          <PostRow postId={postId} />
        </Surroundings>
      </ScrollView>
      {(fileIds.length > 0 || isReactedTo) && (
        <View style={styles.footer}>
          {fileIds.length > 0 && <FileAttachmentList postId={postId} fileIds={fileIds} />}
          <Reactions postId={postId} position="left" />
        </View>
      )}
    </MotionView>
  );
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelBg, centerChannelColor }) => {
  const line = changeOpacity(centerChannelColor, 0.2);
  return {
    card: {
      flex: 1,
      margin: 10,
      marginTop: 30,
      borderRadius: 6,
      overflow: "hidden",
      backgroundColor: centerChannelBg,
    },
    header: {
      flexDirection: "row",
      alignItems: "center",
      height: 44,
      borderBottomWidth: 1,
      borderBottomColor: line,
    },
    close: { width: 44, height: 44, alignItems: "center", justifyContent: "center" },
    pressed: { opacity: 0.5 },
    icon: { color: centerChannelColor },
    title: { flex: 1, textAlign: "center", fontSize: 15, fontWeight: "600", color: centerChannelColor },
    scroll: { flex: 1 },
    content: { paddingBottom: 12 },
    footer: { height: 95, paddingHorizontal: 12, borderTopWidth: 1, borderTopColor: line },
  };
});
