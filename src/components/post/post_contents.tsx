/*
 * Stacks the message of a post, its link embed, its file attachments and its reactions.
 * `mayHaveEmbed` decides on the embed from the post alone, while the surroundings decide whether
 * files and reactions are drawn.
 */
import { StyleSheet, View } from "react-native";
import { LinkEmbed } from "@/components/embeds/link_embed";
import { FileAttachmentList } from "@/components/files/file_attachment_list";
import { PostMessage } from "@/components/post/post_message";
import type { PostActions } from "@/components/post/use_post_actions";
import { Reactions } from "@/components/reactions/reactions";
import { useSurroundings } from "@/components/surroundings";
import { Posts } from "@/model/constants/posts";
import { isPostEphemeral, isPostPendingOrFailed, isSystemMessage } from "@/model/posts/post_utils";
import type { PostRecord } from "@/model/types/posts";

interface PostContentsProps {
  post: PostRecord;
  isReply: boolean;
  isFailed: boolean;
  actions: PostActions;
}

/** Servers that describe posts name the embeds, so what is said about a link can wait for the answer to the post. */
const mayHaveEmbed = (post: PostRecord): boolean =>
  (post.metadata ? post.metadata.embeds !== undefined : !isPostPendingOrFailed(post)) &&
  (!isSystemMessage(post) || isPostEphemeral(post));

/** What a post says and what hangs on it, from top to bottom. */
export function PostContents({ post, isReply, isFailed, actions }: PostContentsProps) {
  const { showLongPost, isSearchResult } = useSurroundings();
  // The default covers an undefined `file_ids`, so the length check below works for posts without
  // files.
  const { id, file_ids: fileIds = [] } = post;
  const message = <PostMessage post={post} isReply={isReply} onPress={actions.press} />;
  // A deleted post keeps only its message, which `PostMessage` replaces with a notice; embeds,
  // files and reactions are dropped.
  if (post.state === Posts.POST_DELETED) {
    return message;
  }
  // If a post has metadata, the embed depends on `embeds` being defined there; without metadata,
  // it is held back while the post is pending or failed. System messages get none unless they are
  // ephemeral. Search results keep their files but lose the reactions, whereas `showLongPost`
  // leaves out both.
  return (
    <>
      {message}
      {mayHaveEmbed(post) && (
        <View style={styles.embed}>
          <LinkEmbed post={post} isReplyPost={isReply} />
        </View>
      )}
      {fileIds.length > 0 && !showLongPost && (
        <FileAttachmentList
          postId={id}
          fileIds={fileIds}
          isFailed={isFailed}
          onLongPress={actions.showOptions}
        />
      )}
      {!showLongPost && !isSearchResult && <Reactions postId={id} />}
    </>
  );
}

const styles = StyleSheet.create({ embed: { maxWidth: 600 } });
