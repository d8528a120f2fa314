/*
 * Connects the general attachment button to the draft of one place. The number of files and the
 * size limit come from the store, picked files go into the draft by an action, and refusals become
 * translated texts for onWarning. The field's ref is used to take the focus away from the text and
 * to offer it again after files were added.
 */
import type { RefObject } from "react";
import type { TextInput } from "react-native";
import { initUploadFiles, purposeOf } from "@/actions/posts/draft_files";
import { AttachmentButton } from "@/components/attachment_button/attachment_button";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { useFormatter } from "@/i18n/formatter_context";
import { getAllowedServerMaxFileSize } from "@/model/files/file_utils";
import { hasOwnKeyboard, offerField } from "@/platform/views/keyboard";
import { getDraft } from "@/selectors/drafts";
import { getConfig } from "@/selectors/general";
import type { DraftPlace } from "@/state/types/views";
import { toVisibleText } from "@/utils/visible_text";

/**
 * Turns the limit, which is compared in bytes, into the number that the warning shows.
 */
const MEGABYTE = 1024 * 1024;

interface DraftAttachmentButtonProps {
  place: DraftPlace;
  /** Where the message is written. */
  input: RefObject<TextInput | null>;
  /** Told why a file can't be added. */
  onWarning: (text: string) => void;
}

/** Adds files to what is being written in a place. */
export function DraftAttachmentButton({ place, input, onWarning }: DraftAttachmentButtonProps) {
  // The place goes into both the selector and the upload action, so files are counted in the same
  // draft that they are added to.
  const dispatch = useDispatch();
  const { formatMessage } = useFormatter();
  const fileCount = useSelector((state) => getDraft(state, place).files.length);
  const maxFileSize = useSelector((state) => getAllowedServerMaxFileSize(getConfig(state)));
  return (
    <AttachmentButton
      blurTextBox={() => input.current?.blur()}
      fileCount={fileCount}
      maxFileSize={maxFileSize}
      purpose={purposeOf(place)}
      uploadFiles={(files) => {
        // The upload is started first; then, where hasOwnKeyboard holds, the field is offered so
        // that writing can go on.
        dispatch(initUploadFiles(place, files));
        if (hasOwnKeyboard()) {
          offerField(input.current);
        }
      }}
      onShowFileMaxWarning={() => onWarning(formatMessage({ id: "mobile.file_upload.max_warning" }))}
      onShowFileSizeWarning={(fileName) => {
        // Rounded down, so the text doesn't promise more than is allowed: 52428800 bytes show as
        // 50, and one and a half megabytes as 1. The file name is passed through toVisibleText
        // before it becomes part of the message.
        const values = { max: Math.floor(maxFileSize / MEGABYTE), filename: toVisibleText(fileName) };
        onWarning(formatMessage({ id: "file_upload.fileAbove" }, values));
      }}
    />
  );
}
