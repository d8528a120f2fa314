import { View } from "react-native";
import { MessageAttachment } from "@/components/embeds/message_attachment";
import { useMessageStyle } from "@/components/post/use_message_style";
import type { MessageAttachmentRecord, PostRecord } from "@/model/types/posts";

interface MessageAttachmentListProps {
  post: PostRecord;
  attachments: readonly MessageAttachmentRecord[];
}

/** What integrations hang on posts, one box below the other. */
export function MessageAttachmentList({ post, attachments }: MessageAttachmentListProps) {
  const textStyle = useMessageStyle(post);
  return (
    <View style={{ marginBottom: 5 }}>
      {attachments.map((attachment, place) => (
        <MessageAttachment
          key={place}
          attachment={attachment}
          postId={post.id}
          baseTextStyle={textStyle}
          imagesMetadata={post.metadata?.images}
        />
      ))}
    </View>
  );
}
