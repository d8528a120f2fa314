/*
 * Stacks the attachments of a post in one common fold, which limits their height together. Inside
 * it, each long text has a fold of its own, so a reader may meet two levels of unfolding. The post
 * supplies the text style and the image metadata for all boxes.
 */
import { View } from "react-native";
import { FoldedView } from "@/components/embeds/folded_view";
import { MessageAttachment } from "@/components/embeds/message_attachment";
import { useMessageStyle } from "@/components/post/use_message_style";
import { useSelector } from "@/components/store_hooks";
import { SCREENFUL } from "@/model/markdown/beginning";
import type { MessageAttachmentRecord, PostRecord } from "@/model/types/posts";
import { getDimensions } from "@/selectors/device";

/** Whoever fills more of them with one post hides what others have written. */
const MOST_SCREENS = 3;

interface MessageAttachmentListProps {
  post: PostRecord;
  attachments: readonly MessageAttachmentRecord[];
}

/** What integrations hang on posts, one box below the other. */
export function MessageAttachmentList({ post, attachments }: MessageAttachmentListProps) {
  const textStyle = useMessageStyle(post);
  // A device height of 800 allows 2400 for the whole list. The work limit below follows the same
  // number of screens, but each attachment gets it in full; they don't share it.
  const maxHeight = useSelector((state) => MOST_SCREENS * getDimensions(state).deviceHeight);
  return (
    <View style={{ marginBottom: 5 }}>
      <FoldedView maxHeight={maxHeight}>
        {(isOpen) =>
          attachments.map((attachment, place) => (
            <MessageAttachment
              key={place}
              attachment={attachment}
              postId={post.id}
              baseTextStyle={textStyle}
              imagesMetadata={post.metadata?.images}
              mostWork={isOpen ? undefined : MOST_SCREENS * SCREENFUL}
            />
          ))
        }
      </FoldedView>
    </View>
  );
}
