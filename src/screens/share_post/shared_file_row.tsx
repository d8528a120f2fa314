/*
 * Shows a shared file as a small preview beside its size and name. Pictures and videos first need
 * a uri that can be displayed, which is fetched from the path of the file. Other kinds, and those
 * whose preview fails to load, get a drawing chosen by extension.
 */
import { useEffect, useState } from "react";
import { Text, View } from "react-native";
import { makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { getPreviewKind } from "@/model/files/preview_kind";
import type { SharedFile } from "@/model/files/shared_files";
import { displayUri } from "@/platform/files/file_system";
import { Picture } from "@/platform/views/picture";
import { Video } from "@/platform/views/video";
import { FileDrawing } from "@/screens/share_post/file_drawing";
import { toVisibleText } from "@/utils/visible_text";

const nothing = () => {};

/** The picture, the video's first frame, or a drawing of the kind of file. */
function Preview({ file }: { file: SharedFile }) {
  const { fullPath } = file;
  const styles = getStyles(useTheme());
  const [uri, setUri] = useState<string>();
  // Goes only from false to true. A preview that has failed isn't tried again while the row stays
  // mounted.
  const [isBroken, setIsBroken] = useState(false);
  const kind = getPreviewKind(file);
  const isDrawn = !isBroken && (kind === "picture" || kind === "video");
  // Until the uri arrives the box stays empty at its full 48 by 48, so the row doesn't shift.
  useEffect(() => {
    if (isDrawn) {
      displayUri(fullPath).then(setUri, nothing);
    }
  }, [fullPath, isDrawn]);
  if (!isDrawn) {
    // The drawing is 24 by 32 units. By the usual rules of SVG it keeps its shape, so a width of
    // 19 gives a sheet about 25 high, centred in the 48.
    return <FileDrawing extension={file.extension} width={19} height={48} />;
  }
  const fail = () => setIsBroken(true);
  return (
    <View style={styles.preview}>
      {uri && kind === "picture" && <Picture uri={uri} style={styles.picture} onError={fail} />}
      {uri && kind === "video" && (
        <Video uri={uri} isPaused onLoad={nothing} onProgress={nothing} onEnd={nothing} onError={fail} />
      )}
    </View>
  );
}

export function SharedFileRow({ file }: { file: SharedFile }) {
  const styles = getStyles(useTheme());
  return (
    <View style={styles.row}>
      <View style={styles.place}>
        <Preview file={file} />
      </View>
      <Text numberOfLines={1} style={styles.name}>
        {`${file.size} - ${toVisibleText(file.filename)}`}
      </Text>
    </View>
  );
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  row: { height: 56, flexDirection: "row", alignItems: "center", gap: 12, marginHorizontal: 15 },
  place: { width: 48, alignItems: "center" },
  preview: { width: 48, height: 48, borderRadius: 4, overflow: "hidden" },
  picture: { width: 48, height: 48 },
  name: { flex: 1, fontSize: 14, color: centerChannelColor },
}));
