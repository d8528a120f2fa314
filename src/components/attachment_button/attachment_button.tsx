/*
 * Draws a button that opens a menu of file sources and hands the chosen file to its owner. A tap
 * first checks the file count, then lists the sources that are not switched off, followed by the
 * owner's extra options. Choosing a source asks for access, runs its picker and checks the result,
 * which ends in `uploadFiles`, in a warning callback or in nothing. The component keeps no state:
 * the owner counts the files and shows the warnings.
 */
import type { ReactNode } from "react";
import { StyleSheet } from "react-native";
import { deleteFileCache } from "@/client/file_cache";
import { isStorageFull } from "@/client/transfers";
import { Vadivi4 } from "@/client/vadivi4";
import { FILE_SOURCES, type FileSource, hasAccess } from "@/components/attachment_button/file_sources";
import { alertAboutFile } from "@/components/files/alert_about_file";
import { type OptionsModalItem, showOptionsModal } from "@/components/options_modal/show_options_modal";
import { changeOpacity } from "@/components/theme_helpers";
import { Touchable } from "@/components/touchable";
import { useTheme } from "@/components/use_theme";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import type { MessageDescriptor } from "@/i18n/message";
import { MAX_FILE_COUNT } from "@/model/constants/composer";
import { lookupMimeType } from "@/model/files/file_utils";
import { remove } from "@/platform/files/file_system";
import type { PickedFile } from "@/platform/files/types/pickers";

const ATTACH = { id: "mobile.file_upload.attach", defaultMessage: "Attach a file" };

/** Every source is offered unless it is switched off. */
interface AttachmentButtonProps extends Partial<Record<FileSource["name"], boolean>> {
  /** The media type of the documents to choose from. */
  browseFileTypes?: string;
  /** All types unless given. */
  validMimeTypes?: readonly string[];
  /** In bytes. */
  maxFileSize: number;
  /** How many files there are already. */
  fileCount?: number;
  blurTextBox: () => void;
  /**
   * Gets exactly one file at a time, after it has passed the checks of type and size.
   */
  uploadFiles: (files: [PickedFile]) => void;
  /** Tells what a picture is for that comes while the system has ended the app. */
  purpose?: string;
  /**
   * Called instead of opening the menu once `fileCount` has reached the maximum.
   */
  onShowFileMaxWarning?: () => void;
  onShowFileSizeWarning?: (fileName: string) => void;
  onShowUnsupportedMimeTypeWarning?: () => void;
  /** Follow the sources. */
  extraOptions?: readonly OptionsModalItem[];
  label?: MessageDescriptor;
  /** Takes the place of the icon. */
  children?: ReactNode;
}

/** Lets people take or choose a file. */
export function AttachmentButton({
  browseFileTypes = "*/*",
  validMimeTypes = [],
  maxFileSize,
  fileCount = 0,
  blurTextBox,
  uploadFiles,
  purpose,
  onShowFileMaxWarning,
  onShowFileSizeWarning,
  onShowUnsupportedMimeTypeWarning,
  extraOptions = [],
  label = ATTACH,
  children,
  ...switches
}: AttachmentButtonProps) {
  const { centerChannelColor } = useTheme();

  const attach = async (source: FileSource) => {
    // Taken before the first wait, so that a logout during the question for access or in the
    // picker shows on this signal. Read later, it could belong to the next session.
    const session = Vadivi4.sessionSignal;
    if (!(await hasAccess(source))) {
      return;
    }
    // A failure is told to the user here and turned into `undefined`, so the code below treats it
    // like a picker that returned no file.
    const file = await source.pick(maxFileSize, browseFileTypes, purpose).catch(async (error: unknown) => {
      const isFull = isStorageFull(error);
      if (isFull) {
        // Makes room for another try; the failed pick is not repeated by itself.
        await deleteFileCache();
      }
      alertAboutFile(isFull ? "noRoomToAttach" : "attachingFailed");
      return undefined;
    });
    if (!file) {
      return;
    }
    // The picker stays open over a logout, and whoever signs in next must not find the file.
    if (session.aborted) {
      await remove(file.uri);
      return;
    }
    // Not every picked file has a type; then its name decides.
    const type = file.type || lookupMimeType(file.fileName);
    // The type is checked before the size, so a file that fails both brings only the warning about
    // its type. A file of exactly `maxFileSize` is accepted.
    if (validMimeTypes.length > 0 && !validMimeTypes.includes(type)) {
      onShowUnsupportedMimeTypeWarning?.();
    } else if (file.fileSize > maxFileSize) {
      onShowFileSizeWarning?.(file.fileName);
    } else {
      uploadFiles([file]);
    }
  };

  const showFileAttachmentOptions = () => {
    // Checked before the menu opens, so at the limit the text box keeps its focus and the extra
    // options can't be reached either.
    if (fileCount >= MAX_FILE_COUNT) {
      onShowFileMaxWarning?.();
      return;
    }
    blurTextBox();
    // A source without a switch is offered; only an explicit `false` hides it.
    const offered = FILE_SOURCES.filter(({ name }) => switches[name] ?? true);
    const items = offered.map((source) => ({
      text: { id: source.text },
      icon: source.icon,
      action: () => void attach(source),
    }));
    showOptionsModal({ items: [...items, ...extraOptions] });
  };

  return (
    <Touchable label={label} onPress={showFileAttachmentOptions} style={!children && styles.button}>
      {children ?? (
        <VectorIcon
          type="ion"
          name="md-add"
          size={30}
          style={{ color: changeOpacity(centerChannelColor, 0.9) }}
        />
      )}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  button: { width: 45, height: 44, borderRadius: 22, alignItems: "center", justifyContent: "center" },
});
