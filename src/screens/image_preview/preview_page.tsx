/*
 * Picks the view for one file: a picture if there is a source that can be loaded, otherwise a
 * video player, a document that opens on a tap, or a plain icon of the file type. PreviewPage
 * tries the picture first and falls back to OtherPage when the source is missing or fails.
 * OtherPage then decides by the kind that getPreviewKind finds in the file's record.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { DocumentIcon } from "@/components/files/document_icon";
import { FileTypeIcon } from "@/components/files/file_type_icon";
import { useDocument } from "@/components/files/use_document";
import { Loading } from "@/components/loading";
import { useSelector } from "@/components/store_hooks";
import { Touchable } from "@/components/touchable";
import { useFileImage } from "@/components/use_cached_image";
import { useImageSize } from "@/components/use_image_size";
import { calculateDimensions } from "@/model/files/image_size";
import { getPreviewKind } from "@/model/files/preview_kind";
import type { FileInfoRecord, GalleryFile } from "@/model/types/files";
import { Picture } from "@/platform/views/picture";
import { VideoPreview } from "@/screens/image_preview/video_preview";
import { getDimensions } from "@/selectors/device";

const BOX = 200;
const CLEAR = "transparent";

/**
 * A component of its own, so that the useDocument hook runs only for documents.
 */
function DocumentAttachment({ caption, data }: { caption: string; data: FileInfoRecord }) {
  const { progress, press } = useDocument(caption, data);
  return (
    <Touchable label={caption} onPress={press}>
      <DocumentIcon file={data} progress={progress} backgroundColor={CLEAR} iconSize={100} size={BOX} />
    </Touchable>
  );
}

interface PreviewPageProps {
  file: GalleryFile | undefined;
  isCurrent: boolean;
  /** A video has asked for the room of everything around it, or gives it back. */
  onFullScreen: (isFull: boolean) => void;
}

function OtherPage({ file, ...props }: PreviewPageProps) {
  // A page without a file, or a file without a record, ends up with no data and no kind, and so
  // with the icon.
  const { caption = "", data } = file ?? {};
  const kind = data && getPreviewKind(data);
  // The video gets the page to itself, outside the centring view, and is the one kind that needs
  // isCurrent and onFullScreen.
  if (data && kind === "video") {
    return <VideoPreview caption={caption} data={data} {...props} />;
  }
  // Whatever is neither video nor document gets an icon, and a missing record is drawn as if it
  // were a png.
  return (
    <View style={styles.page}>
      {data && kind === "document" ? (
        <DocumentAttachment caption={caption} data={data} />
      ) : (
        <FileTypeIcon file={data ?? { extension: "png" }} backgroundColor={CLEAR} iconSize={150} size={BOX} />
      )}
    </View>
  );
}

/** One file, in the way in which it can be shown best. */
export function PreviewPage(props: PreviewPageProps) {
  const { file } = props;
  const { deviceWidth, deviceHeight } = useSelector(getDimensions);
  // These hooks come before the early return because React needs them in the same order at each
  // render, even for a file that has no source.
  const location = useFileImage(file?.data?.localPath, file?.source?.uri, file?.caption);
  const { size, hasFailed } = useImageSize(location, file?.dimensions);
  // Set when the picture can't be drawn although its size was found. It is never reset, so the
  // fallback stays as long as the page is mounted.
  const [isBroken, setIsBroken] = useState(false);
  if (!file?.source || hasFailed || isBroken) {
    return <OtherPage {...props} />;
  }
  // The picture's height comes before its width here, but the window's width before its height.
  // Without a size the result is undefined and the spinner stays. The 20 keeps the picture a
  // little lower than the window.
  const shown = size && calculateDimensions(size.height, size.width, deviceWidth, deviceHeight - 20);
  return location && shown ? (
    <Picture
      uri={location}
      label={file.caption}
      resizeMode="contain"
      canBeEnlarged
      ownSize={file.data && file.dimensions}
      style={shown}
      onError={() => setIsBroken(true)}
    />
  ) : (
    <Loading color="white" style={styles.page} />
  );
}

const styles = StyleSheet.create({
  page: { width: "100%", height: "100%", alignItems: "center", justifyContent: "center" },
});
