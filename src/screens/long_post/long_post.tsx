/*
 * Draws one post with its files and reactions, read from the store by the post's id. The post
 * scrolls, while files and reactions stay in a footer below it. Closing takes two steps: the state
 * first sets the card to closed, and the modal is dismissed once the card reports that it is gone.
 */
import { useState } from "react";
import { ScrollView, View } from "react-native";
import { FileAttachmentList } from "@/components/files/file_attachment_list";
import type { ScreenProps } from "@/components/navigator/screen_props";
import { useScreen } from "@/components/navigator/use_screen";
import { PostRow } from "@/components/post/post_row";
import { useThread } from "@/components/post_list/use_thread";
import { Reactions } from "@/components/reactions/reactions";
import { ScreenCard } from "@/components/screen_card";
import { useSelector } from "@/components/store_hooks";
import { Surroundings } from "@/components/surroundings";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { useFormatter } from "@/i18n/formatter_context";
import { makeGetChannel } from "@/selectors/channels";
import { getPost, hasReactions } from "@/selectors/posts";

/** The whole of a post that a list cuts off, on a card over the screen. */
export function LongPost({ postId, onHashtagPress, onPermalinkPress }: ScreenProps["LongPost"]) {
  const { dismissModal, push } = useScreen();
  const { formatMessage } = useFormatter();
  const styles = getStyles(useTheme());
  const openThread = useThread(push);
  const [isOpen, setIsOpen] = useState(true);
  // React calls the factory once, so this card keeps the same selector across renders.
  const [getChannel] = useState(makeGetChannel);
  // The fallback stands outside the selector: an empty array made inside would be a new one at
  // each run and look like a change.
  const fileIds = useSelector((state) => getPost(state, postId)?.file_ids) ?? [];
  const isReactedTo = useSelector((state) => hasReactions(state, postId));
  // With a post selected, pressing the post closes the card, which uncovers what lies beneath,
  // instead of pushing a thread.
  const isInThread = useSelector((state) => state.entities.posts.selectedPostId !== "");
  const channelName = useSelector(
    (state) => getChannel(state, { id: getPost(state, postId)?.channel_id ?? "" })?.display_name,
  );
  // Just starts the closing. Dismissing the modal here would take the card away before it has
  // finished leaving.
  const close = () => setIsOpen(false);
  return (
    <ScreenCard
      title={formatMessage(
        { id: "mobile.long_post_title", defaultMessage: "{channelName} - Post" },
        { channelName: channelName ?? "" },
      )}
      place={isOpen ? "open" : "closed"}
      onClose={close}
      onGone={() => void dismissModal()}
    >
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
          {fileIds.length > 0 && (
            <View style={styles.files}>
              <FileAttachmentList postId={postId} fileIds={fileIds} />
            </View>
          )}
          {isReactedTo && (
            <View style={styles.reactions}>
              <Reactions postId={postId} position="left" />
            </View>
          )}
        </View>
      )}
    </ScreenCard>
  );
}

/**
 * Fixed heights keep the footer from growing with its content: with both parts it takes 95 + 47,
 * and 1 for the border, 143 in all.
 */
const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  scroll: { flex: 1 },
  content: { paddingBottom: 12 },
  footer: {
    paddingHorizontal: 12,
    borderTopWidth: 1,
    borderTopColor: changeOpacity(centerChannelColor, 0.2),
  },
  files: { height: 95 },
  reactions: { height: 47, justifyContent: "center" },
}));
