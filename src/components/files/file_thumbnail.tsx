import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { Vadivi4 } from "@/client/vadivi4";
import { ThumbnailFadeImage } from "@/components/files/thumbnail_fade_image";
import { changeOpacity } from "@/components/theme_helpers";
import { useCachedImage } from "@/components/use_cached_image";
import { useTheme } from "@/components/use_theme";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { isGif } from "@/model/files/preview_kind";
import type { FileInfoRecord } from "@/model/types/files";
import { Picture } from "@/platform/views/picture";

interface FileThumbnailProps {
  /** A file that is still being sent has no id, and one that is not yet known has nothing. */
  file: Partial<FileInfoRecord>;
  /** Of the square box. */
  size?: number;
  /** A preview begins at the picture's left edge, as texts do; "fullsize" shows its middle. */
  imageSize?: "preview" | "fullsize";
}

/** How wide a picture is that fills the box from top to bottom. */
function calculateNeededWidth({ width = 0, height = 0 }: Partial<FileInfoRecord>, boxHeight: number): number {
  return width && height ? Math.max(boxHeight, boxHeight * (width / height)) : boxHeight;
}

/** The picture of a file, small. */
export function FileThumbnail({ file, size = 80, imageSize = "preview" }: FileThumbnailProps) {
  const { centerChannelColor } = useTheme();
  const { id, name, localPath } = file;
  const ownCopy = useCachedImage(localPath);
  // Not every device draws every kind of picture, while the server's are of a kind that all draw.
  const [isBroken, setIsBroken] = useState(false);
  const isGone = isBroken || ownCopy === localPath;
  const isOnServer = id !== undefined && isGone;
  // An animation takes long to arrive, so it is fetched before anybody opens it.
  useCachedImage(id && isGif(file) ? Vadivi4.getFileUrl(id) : undefined, name);

  const width = imageSize === "preview" ? calculateNeededWidth(file, size) : size;
  const imageStyle = { width, height: size };
  const placeholder = (
    <View style={[styles.placeholder, { width: size, height: size }]}>
      <VectorIcon
        type="fontawesome"
        name="photo"
        size={size * 0.4}
        style={{ color: changeOpacity(centerChannelColor, 0.2) }}
      />
    </View>
  );
  return (
    <View style={[styles.box, { width: size, height: size }]}>
      {ownCopy && !isGone ? (
        <Picture uri={ownCopy} style={imageStyle} onError={() => setIsBroken(true)} />
      ) : (
        <ThumbnailFadeImage
          thumbnailUri={isOnServer ? Vadivi4.getFileThumbnailUrl(id) : undefined}
          imageUri={isOnServer ? Vadivi4.getFilePreviewUrl(id) : undefined}
          filename={name}
          style={imageStyle}
          placeholder={isGone && placeholder}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { overflow: "hidden" },
  placeholder: { alignItems: "center", justifyContent: "center" },
});
