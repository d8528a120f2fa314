/*
 * Draws one attached file as a tile, with layers on top for its state. While the file is loading,
 * a ring follows the progress that the upload store reports for its client id; after a failure, a
 * button covering the preview starts the upload again. The remove button is there in every state.
 * Retrying and removing are both dispatched with the draft's place and the file.
 */
import { useSyncExternalStore } from "react";
import { Pressable, StyleSheet, Text, View } from "react-native";
import { handleRemoveFile, retryFileUpload } from "@/actions/posts/draft_files";
import { uploads } from "@/client/transfers";
import { FileThumbnail } from "@/components/files/file_thumbnail";
import { FileTypeIcon } from "@/components/files/file_type_icon";
import { ProgressRing } from "@/components/progress_ring";
import { useDispatch } from "@/components/store_hooks";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { useFormatter } from "@/i18n/formatter_context";
import { hasThumbnail } from "@/model/files/preview_kind";
import type { DraftFile, DraftPlace } from "@/state/types/views";
import { toVisibleText } from "@/utils/visible_text";

/**
 * Shared by the preview box, its thumbnail or icon, and the ring, which must match for the layers
 * to cover the picture.
 */
const SIZE = 100;

/**
 * Subscribes by itself, so progress redraws the ring and not the thumbnail beneath. It is mounted
 * only while the file is loading, and the subscription ends with it.
 */
function UploadProgress({ clientId, label }: { clientId: string; label: string }) {
  // React compares snapshots and renders only when they differ. Rounding down keeps that to whole
  // percents: 41.2 and 41.9 both give 41. An upload without known progress counts as 0.
  const progress = useSyncExternalStore(uploads.subscribe, () =>
    Math.floor(uploads.getProgress(clientId) ?? 0),
  );
  return (
    <View accessible style={[styles.cover, styles.veil]}>
      <ProgressRing
        label={label}
        progress={progress}
        size={SIZE}
        color="white"
        trackColor="rgba(255, 255, 255, 0.5)"
      >
        <Text style={styles.percentage}>{`${progress}%`}</Text>
      </ProgressRing>
    </View>
  );
}

/** A file of a draft, and how far it is on its way to the server. */
export function UploadPreviewItem({ place, file }: { place: DraftPlace; file: DraftFile }) {
  const dispatch = useDispatch();
  const { formatMessage } = useFormatter();
  // Used only for what is read out; the actions get the file with its name untouched.
  const filename = toVisibleText(file.name);
  return (
    <View style={styles.cell}>
      <View style={styles.preview}>
        {hasThumbnail(file) ? (
          <FileThumbnail file={file} size={SIZE} imageSize="fullsize" />
        ) : (
          <FileTypeIcon file={file} size={SIZE} />
        )}
        {file.loading && <UploadProgress clientId={file.clientId} label={filename} />}
        {file.failed && (
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={formatMessage(
              { id: "mobile.file_upload.retry", defaultMessage: "Upload {filename} again" },
              { filename },
            )}
            onPress={() => dispatch(retryFileUpload(place, file))}
            style={[styles.cover, styles.failed]}
          >
            <VectorIcon type="ion" name="md-refresh" size={50} style={styles.white} />
          </Pressable>
        )}
      </View>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={formatMessage(
          { id: "mobile.file_upload.remove", defaultMessage: "Remove {filename}" },
          { filename },
        )}
        onPress={() => dispatch(handleRemoveFile(place, file))}
        style={styles.remove}
      >
        <View style={styles.removeCircle}>
          <VectorIcon type="ion" name="md-close" size={18} style={styles.white} />
        </View>
      </Pressable>
    </View>
  );
}

/**
 * The cell is 15 larger than the preview, which sits at its bottom left and leaves room for the
 * remove button at the top right. The 24 circle is centred in a 44 area that starts at -3, so it
 * begins 7 from the cell's edges (-3 + 10) and reaches 31, overlapping the preview's corner by 16.
 * Changing one of these sizes moves the circle against the picture.
 */
const styles = StyleSheet.create({
  cell: { width: 115, height: 115, justifyContent: "flex-end" },
  preview: { width: SIZE, height: SIZE },
  cover: { ...StyleSheet.absoluteFill, alignItems: "center", justifyContent: "center" },
  veil: { backgroundColor: "rgba(0, 0, 0, 0.4)" },
  failed: { backgroundColor: "rgba(0, 0, 0, 0.8)" },
  white: { color: "white" },
  percentage: { fontSize: 18, color: "white", textShadowColor: "black", textShadowRadius: 4 },
  /** Larger than what is seen of it, for fingers. */
  remove: {
    position: "absolute",
    top: -3,
    right: -3,
    width: 44,
    height: 44,
    alignItems: "center",
    justifyContent: "center",
  },
  removeCircle: {
    width: 24,
    height: 24,
    borderRadius: 12,
    borderWidth: 1,
    borderColor: "white",
    alignItems: "center",
    justifyContent: "center",
    backgroundColor: "black",
  },
});
