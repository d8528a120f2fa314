import { Vadivi4 } from "@/client/vadivi4";
import { Navigator } from "@/components/navigator/navigator";
import { getPreviewKind, isGif } from "@/model/files/preview_kind";
import type { FileInfoRecord, GalleryFile } from "@/model/types/files";
import { dismissKeyboard } from "@/platform/views/keyboard";

/** Animations are shown as they are, other pictures as the server's preview, which is quicker to fetch. */
export function toGalleryFile(data: FileInfoRecord): GalleryFile {
  const caption = data.name;
  if (getPreviewKind(data) !== "picture") {
    return { caption, data };
  }
  const { id, width = 0, height = 0 } = data;
  const uri = isGif(data) ? Vadivi4.getFileUrl(id) : Vadivi4.getFilePreviewUrl(id);
  return { caption, data, source: { uri }, dimensions: { width, height } };
}

/** Shows files in full, beginning with one of them. */
export function previewImageAtIndex(files: readonly GalleryFile[], index: number): void {
  dismissKeyboard();
  Navigator.showModal({
    screen: "ImagePreview",
    overlay: true,
    navigatorStyle: { barBackgroundColor: "black", screenBackgroundColor: "black" },
    passProps: { files, index },
  });
}
