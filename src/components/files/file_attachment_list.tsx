/*
 * Draws the attachments of a post and asks for their records when the store has none. Until
 * records arrive, each of the `fileIds` gets a placeholder as wide as the file that will replace
 * it. A tap hands all files of the post to the gallery, together with the place of the one tapped.
 */
import { useEffect, useState } from "react";
import { StyleSheet, View } from "react-native";
import { loadFilesForPostIfNecessary } from "@/actions/posts/files";
import { FileAttachment, FilePlaceholder } from "@/components/files/file_attachment";
import { previewImageAtIndex, toGalleryFile } from "@/components/files/preview_image";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { useReconnect } from "@/components/use_reconnect";
import { SidewaysView } from "@/platform/views/sideways_view";
import { getDimensions } from "@/selectors/device";
import { makeGetFilesForPost } from "@/selectors/files";
import { useTapGuard } from "@/utils/tap_guard";

const MOST_WIDTH = 350;

interface FileAttachmentListProps {
  postId: string;
  fileIds: readonly string[];
  /** The post could not be sent. */
  isFailed?: boolean;
  onLongPress?: () => void;
}

/** The files of a post side by side. Their place is as high before anything is known of them. */
export function FileAttachmentList({ postId, fileIds, isFailed, onLongPress }: FileAttachmentListProps) {
  const dispatch = useDispatch();
  // The factory is passed, not called, so React runs it on the first render and this list keeps
  // one selector of its own.
  const [getFiles] = useState(makeGetFilesForPost);
  const files = useSelector((state) => getFiles(state, postId));
  // A window 400 wide gives 288; one of 500 would give 360 and is held at 350.
  const width = useSelector((state) => Math.min(0.72 * getDimensions(state).deviceWidth, MOST_WIDTH));
  const isUnknown = files.length === 0;
  // Depends on whether files are known, not on the files, so a changed record does not ask again.
  useEffect(() => {
    if (isUnknown) {
      void dispatch(loadFilesForPostIfNecessary(postId));
    }
  }, [isUnknown, postId, dispatch]);
  useReconnect(() => void dispatch(loadFilesForPostIfNecessary(postId)));
  const preview = useTapGuard((index: number) => previewImageAtIndex(files.map(toGalleryFile), index));

  const items = isUnknown
    ? fileIds.map((id) => <FilePlaceholder key={id} width={width} />)
    : files.map((data, index) => (
        <FileAttachment
          key={data.id}
          file={{ ...toGalleryFile(data), data }}
          width={width}
          onPress={() => preview(index)}
          onLongPress={onLongPress}
        />
      ));
  // The wrapper is chosen by `fileIds`, not `files`, so it stays the same when records take the
  // place of placeholders.
  return (
    <View style={[styles.strip, isFailed && styles.failed]}>
      {fileIds.length > 1 ? <SidewaysView style={styles.items}>{items}</SidewaysView> : items}
    </View>
  );
}

const styles = StyleSheet.create({
  strip: { marginTop: 6, marginBottom: 4 },
  failed: { opacity: 0.5 },
  items: { gap: 8 },
});
