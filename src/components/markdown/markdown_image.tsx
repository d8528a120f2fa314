import { StyleSheet, View } from "react-native";
import { BrokenImageIcon, PostImage, usePictureRoom } from "@/components/files/post_image";
import { MarkdownLink } from "@/components/markdown/markdown_link";
import { showCopySheet } from "@/components/show_copy_sheet";
import { useSelector } from "@/components/store_hooks";
import { toPictureName } from "@/model/files/file_utils";
import { findImageMetadata } from "@/model/files/image_size";
import type { PostMetadata } from "@/model/types/posts";
import { getCurrentUrl } from "@/selectors/general";

/** The author's picture, and the edges of the window. */
const MARGIN = 66;

interface MarkdownImageProps {
  /** As written; what begins with a slash lies on the server. */
  source: string;
  /** Where the link led that the picture stood in. */
  linkDestination?: string;
  /** The alternative text. */
  label: string;
  imagesMetadata?: PostMetadata["images"];
  isReplyPost: boolean;
}

/** A picture between the paragraphs of a text. */
export function MarkdownImage({
  source,
  linkDestination,
  label,
  imagesMetadata,
  isReplyPost,
}: MarkdownImageProps) {
  const serverUrl = useSelector(getCurrentUrl);
  const uri = source.startsWith("/") ? serverUrl + source : source;
  const caption = toPictureName(uri);
  return (
    <View style={styles.place}>
      <PostImage
        key={uri}
        uri={uri}
        metadata={findImageMetadata(imagesMetadata, source)}
        room={usePictureRoom(MARGIN, isReplyPost)}
        caption={caption}
        label={label}
        fallback={
          linkDestination ? (
            <MarkdownLink href={linkDestination}>
              <BrokenImageIcon label={label || caption} />
            </MarkdownLink>
          ) : undefined
        }
        onLongPress={() => showCopySheet({ id: "mobile.markdown.link.copy_url" }, linkDestination ?? source)}
      />
    </View>
  );
}

const styles = StyleSheet.create({ place: { alignItems: "flex-start", marginBottom: 5 } });
