import { useEffect } from "react";
import { StyleSheet, Text, View } from "react-native";
import { handleRemoveLastFile, sendDraftFiles } from "@/actions/posts/draft_files";
import { useBackKey } from "@/components/navigator/use_screen";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { UploadPreviewItem } from "@/components/upload_preview/upload_preview_item";
import { MAY_DISCARD } from "@/platform/views/back_key";
import { SidewaysView } from "@/platform/views/sideways_view";
import { getDraft } from "@/selectors/drafts";
import type { DraftPlace } from "@/state/types/views";

interface UploadPreviewStripProps {
  place: DraftPlace;
  /** Why a file could not be added. */
  warning: string;
  /** How high that is above which the strip lies over the messages. Without it, the strip has a place of its own. */
  bottom?: number;
}

/** The files of a draft, above the text field. */
export function UploadPreviewStrip({ place, warning, bottom }: UploadPreviewStripProps) {
  const dispatch = useDispatch();
  const files = useSelector((state) => getDraft(state, place).files);
  // What an app that has been closed was sending is sent now.
  useEffect(() => dispatch(sendDraftFiles(place)), [files]);
  useBackKey(
    () => {
      dispatch(handleRemoveLastFile(place));
      return true;
    },
    MAY_DISCARD && files.length > 0,
  );
  if (!warning && files.length === 0) {
    return null;
  }
  return (
    <View style={[styles.veil, bottom !== undefined && [styles.layer, { bottom }]]}>
      {files.length > 0 && (
        <View>
          <SidewaysView style={styles.files}>
            {files.map((file) => (
              <UploadPreviewItem key={file.clientId} place={place} file={file} />
            ))}
          </SidewaysView>
        </View>
      )}
      {warning !== "" && (
        <Text role="alert" style={styles.warning}>
          {warning}
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  veil: { backgroundColor: "rgba(0, 0, 0, 0.5)" },
  /** The messages behind it can still be read and scrolled. */
  layer: {
    position: "absolute",
    top: 0,
    left: 0,
    right: 0,
    justifyContent: "flex-end",
    pointerEvents: "box-none",
  },
  files: { paddingLeft: 12, paddingBottom: 8 },
  warning: {
    padding: 12,
    fontSize: 15,
    lineHeight: 20,
    color: "white",
    backgroundColor: "rgba(0, 0, 0, 0.6)",
  },
});
