import { useEffect } from "react";
import { ScrollView, StyleSheet, Text, useWindowDimensions, View } from "react-native";
import { useDispatch, useSelector } from "react-redux";
import { handleRemoveLastFile, sendDraftFiles } from "@/actions/posts/draft_files";
import { useBackKey } from "@/components/navigator/use_screen";
import { UploadPreviewItem } from "@/components/upload_preview/upload_preview_item";
import { type DraftPlace, getDraft } from "@/selectors/drafts";
import type { Dispatch } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";

interface UploadPreviewStripProps {
  place: DraftPlace;
  /** Why a file could not be added. */
  warning: string;
}

/** The files of a draft, over the messages above the text field. */
export function UploadPreviewStrip({ place, warning }: UploadPreviewStripProps) {
  const dispatch = useDispatch<Dispatch>();
  const { height } = useWindowDimensions();
  const files = useSelector((state: StoreState) => getDraft(state, place).files);
  const isChannelLoading = useSelector((state: StoreState) => !place.rootId && state.views.channel.loading);
  // What an app that has been closed was sending is sent now.
  useEffect(() => dispatch(sendDraftFiles(place)), [files]);
  useBackKey(() => {
    dispatch(handleRemoveLastFile(place));
    return true;
  }, files.length > 0);
  if (!warning && (isChannelLoading || files.length === 0)) {
    return null;
  }
  return (
    <View style={styles.edge}>
      <View style={[styles.layer, { height }]}>
        {files.length > 0 && (
          <ScrollView
            horizontal
            keyboardShouldPersistTaps="always"
            style={styles.strip}
            contentContainerStyle={styles.files}
          >
            {files.map((file) => (
              <UploadPreviewItem key={file.clientId} place={place} file={file} />
            ))}
          </ScrollView>
        )}
        {warning !== "" && (
          <Text role="alert" style={styles.warning}>
            {warning}
          </Text>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  edge: { height: 0, pointerEvents: "box-none" },
  /** The messages behind it can still be read and scrolled. */
  layer: {
    position: "absolute",
    bottom: 0,
    width: "100%",
    justifyContent: "flex-end",
    backgroundColor: "rgba(0, 0, 0, 0.5)",
    pointerEvents: "box-none",
  },
  strip: { flexGrow: 0 },
  files: { paddingLeft: 12, paddingBottom: 8 },
  warning: {
    padding: 12,
    fontSize: 15,
    lineHeight: 20,
    color: "white",
    backgroundColor: "rgba(0, 0, 0, 0.6)",
  },
});
