/*
 * Draws a sign for a file by its kind. `getFileType` turns the file into a kind, `ICONS` gives the
 * glyph and colour for it, and the glyph is centred on a white square within the outer box. A kind
 * added to `FileKind` needs an entry in the table, or the type check fails.
 */
import { StyleSheet, View } from "react-native";
import type { IconName } from "@/components/vector_icon/glyphs";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { type FileKind, getFileType } from "@/model/files/file_utils";
import type { FileInfoRecord } from "@/model/types/files";

const PAPER = "#fff";

/** Each kind is known by its colour, too. They are drawn on paper, whatever lies around it. */
const ICONS: Record<FileKind, { name: IconName<"fontawesome">; color: string }> = {
  audio: { name: "file-audio-o", color: "#8a4fb5" },
  code: { name: "file-code-o", color: "#3f6078" },
  image: { name: "file-image-o", color: "#1f7a8c" },
  patch: { name: "file-text-o", color: "#3f6078" },
  pdf: { name: "file-pdf-o", color: "#c0392b" },
  presentation: { name: "file-powerpoint-o", color: "#c2571a" },
  spreadsheet: { name: "file-excel-o", color: "#217346" },
  video: { name: "file-video-o", color: "#8a4fb5" },
  word: { name: "file-word-o", color: "#2a5699" },
  other: { name: "file-o", color: "#5f6b76" },
};

interface FileTypeIconProps {
  file?: Pick<FileInfoRecord, "extension">;
  /**
   * Colours only the outer box; the square under the glyph stays white.
   */
  backgroundColor?: string;
  /**
   * Side of the inner square. The glyph takes three quarters of it: 60 gives 45, and a box of 80
   * leaves 10 around the square.
   */
  iconSize?: number;
  /** Of the square box. */
  size?: number;
}

/** Stands for a file that is not shown as a picture. */
export function FileTypeIcon({ file, backgroundColor = PAPER, iconSize = 60, size = 80 }: FileTypeIconProps) {
  const { name, color } = ICONS[getFileType(file)];
  return (
    <View style={[styles.box, { width: size, height: size, backgroundColor }]}>
      <View style={[styles.paper, { width: iconSize, height: iconSize }]}>
        <VectorIcon type="fontawesome" name={name} size={iconSize * 0.75} style={{ color }} />
      </View>
    </View>
  );
}

/**
 * Without `as const` the values would widen to `string` and no longer fit the style types.
 */
const middle = { alignItems: "center", justifyContent: "center" } as const;

const styles = StyleSheet.create({
  box: { ...middle, borderTopLeftRadius: 2, borderBottomLeftRadius: 2 },
  paper: { ...middle, borderRadius: 8, backgroundColor: PAPER },
});
