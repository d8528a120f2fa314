/*
 * Draws a file as a framed row with a picture or icon on the left and its name, type and size on
 * the right. One frame serves known files, documents and placeholders, and the data decides
 * whether it can be pressed. FileAttachment chooses the branch: documents get their press from
 * useDocument, while other files use the handler of the caller.
 */
import type { ReactNode } from "react";
import { Text, View } from "react-native";
import { DocumentIcon } from "@/components/files/document_icon";
import { FileThumbnail } from "@/components/files/file_thumbnail";
import { FileTypeIcon } from "@/components/files/file_type_icon";
import { useDocument } from "@/components/files/use_document";
import { changeOpacity, fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { Touchable } from "@/components/touchable";
import { useTheme } from "@/components/use_theme";
import { getFormattedFileSize } from "@/model/files/file_utils";
import { getPreviewKind, hasThumbnail } from "@/model/files/preview_kind";
import type { FileInfoRecord, GalleryFile } from "@/model/types/files";
import { holdProps } from "@/platform/views/hold_props";

interface FileFrameProps {
  width: number;
  caption?: string;
  /** Of a file that is not yet known there is none. */
  data?: FileInfoRecord;
  onPress?: () => void;
  onLongPress?: () => void;
  /** The picture or icon on the left. */
  children: ReactNode;
}

/**
 * Without data the frame has no role, label or info and is disabled, which is how the placeholder
 * uses it. A missing long press adds no props at all.
 */
function FileFrame({ width, caption = "", data, onPress, onLongPress, children }: FileFrameProps) {
  const styles = getStyles(useTheme());
  // An extension of "pdf" gives "PDF" followed by the formatted size; the same words are read out
  // after the caption.
  const info = data && `${data.extension.toUpperCase()} ${getFormattedFileSize(data)}`;
  return (
    <Touchable
      accessibilityRole={data && "button"}
      label={data && `${caption}, ${info}`}
      disabled={!data}
      onPress={onPress}
      {...(onLongPress && holdProps(onLongPress))}
      style={[styles.frame, { width }]}
      pressedStyle={styles.pressed}
    >
      {children}
      <View style={styles.text}>
        <Text numberOfLines={2} style={styles.name}>
          {caption.trim()}
        </Text>
        <Text numberOfLines={2} style={styles.info}>
          {info}
        </Text>
      </View>
    </Touchable>
  );
}

interface FileAttachmentProps {
  /**
   * Narrower than GalleryFile: the data must be there, because both the kind of preview and the
   * icon depend on it.
   */
  file: GalleryFile & { data: FileInfoRecord };
  width: number;
  onPress: () => void;
  onLongPress?: () => void;
}

/**
 * A component of its own because useDocument is a hook and may not be called in just one branch of
 * FileAttachment. The handler comes after the spread props, so that press is the one that counts.
 */
function DocumentAttachment({ file, ...props }: Omit<FileAttachmentProps, "onPress">) {
  const { progress, press } = useDocument(file.caption, file.data);
  return (
    <FileFrame {...file} {...props} onPress={press}>
      <DocumentIcon file={file.data} progress={progress} />
    </FileFrame>
  );
}

/** Holds the place of a file that is not yet known. */
export const FilePlaceholder = ({ width }: { width: number }) => (
  <FileFrame width={width}>
    <FileThumbnail file={{}} />
  </FileFrame>
);

/** A file of a post. Documents open by themselves, everything else in the screen that shows files in full. */
export function FileAttachment({ file, ...props }: FileAttachmentProps) {
  const { data } = file;
  // Asked before the kind, so a file that has a thumbnail is shown as a picture even if its kind
  // were "document".
  const isPicture = hasThumbnail(data);
  if (!isPicture && getPreviewKind(data) === "document") {
    // The props are named one by one to leave out onPress, which a document doesn't use.
    return <DocumentAttachment file={file} width={props.width} onLongPress={props.onLongPress} />;
  }
  return (
    <FileFrame {...file} {...props}>
      {isPicture ? <FileThumbnail file={data} /> : <FileTypeIcon file={data} />}
    </FileFrame>
  );
}

/**
 * The height of 82 less the two borders of 1 leaves 80, the default size of DocumentIcon; change
 * them together. Hiding the overflow clips the picture to the rounded corners.
 */
const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  frame: {
    flexDirection: "row",
    height: 82,
    borderWidth: 1,
    borderRadius: 3,
    borderColor: changeOpacity(centerChannelColor, 0.2),
    overflow: "hidden",
  },
  pressed: { backgroundColor: changeOpacity(centerChannelColor, 0.08) },
  text: { flex: 1, justifyContent: "center", gap: 2, paddingHorizontal: 10 },
  name: { fontSize: 14, lineHeight: 18, fontWeight: "600", color: centerChannelColor },
  info: { fontSize: 12, lineHeight: 16, color: fadeText(centerChannelColor) },
}));
