/*
 * Shows the user's picture inside a button that offers ways to pick a new one or remove the
 * present one. It keeps no state and sends nothing itself: picks and removals go to the parent
 * through callbacks, and the parent hands the result back as props for the preview. Files that are
 * too large or of another type lead to an alert.
 */
import { Alert } from "@/components/alert_host/alert";
import { AttachmentButton } from "@/components/attachment_button/attachment_button";
import { UserAvatar } from "@/components/profile_picture/user_avatar";
import type { UserRecord } from "@/model/types/users";
import type { PickedFile } from "@/platform/files/types/pickers";
import { dismissKeyboard } from "@/platform/views/keyboard";

const MAX_SIZE_MB = 20;
/**
 * In bytes, 20 * 1024 * 1024 = 20971520. The warning shows the figure in megabytes, so change that
 * constant and both stay in step.
 */
const MAX_SIZE = MAX_SIZE_MB * 1024 * 1024;

const VALID_MIME_TYPES = [
  "image/jpeg",
  "image/jpeg",
  "image/jpg",
  "image/jp_",
  "application/jpg",
  "application/x-jpg",
  "image/pjpeg",
  "image/pipeg",
  "image/vnd.swiftview-jpeg",
  "image/x-xbitmap",
  "image/png",
  "application/png",
  "application/x-png",
  "image/bmp",
  "image/x-bmp",
  "image/x-bitmap",
  "image/x-xbitmap",
  "image/x-win-bitmap",
  "image/x-windows-bmp",
  "image/ms-bmp",
  "image/x-ms-bmp",
  "application/bmp",
  "application/x-bmp",
  "application/x-win-bitmap",
];

const RED = "#CC3239";

interface ProfilePictureButtonProps {
  user: UserRecord;
  /**
   * Chosen but not yet saved. Its uri is what the avatar previews.
   */
  picked?: PickedFile;
  /**
   * Tells the avatar that the picture is to go; the removal itself happens when the parent saves.
   */
  isRemoved: boolean;
  onPick: (picture: PickedFile) => void;
  onRemove: () => void;
}

/** The user's picture, with the ways to another one. */
export function ProfilePictureButton({
  user,
  picked,
  isRemoved,
  onPick,
  onRemove,
}: ProfilePictureButtonProps) {
  // Added to the button's own options only if the user has a last_picture_update other than zero,
  // that is, a picture to remove.
  const remove = {
    text: { id: "mobile.edit_profile.remove_profile_photo", defaultMessage: "Remove Photo" },
    textStyle: { color: RED },
    icon: "trash",
    iconStyle: { color: RED },
    action: onRemove,
  } as const;
  // Despite its name, uploadFiles only passes the file on. The first of the list is taken, as a
  // profile has one picture, and videos are switched off for the same reason that only images are
  // valid.
  return (
    <AttachmentButton
      label={{ id: "mobile.edit_profile.change_photo", defaultMessage: "Change Photo" }}
      browseFileTypes="image/*"
      canTakeVideo={false}
      canBrowseVideoLibrary={false}
      validMimeTypes={VALID_MIME_TYPES}
      maxFileSize={MAX_SIZE}
      blurTextBox={dismissKeyboard}
      uploadFiles={([picture]) => onPick(picture)}
      onShowFileSizeWarning={(filename) =>
        Alert.alert({
          id: "file_upload.fileAbove",
          defaultMessage: "File above {max}MB cannot be uploaded: {filename}",
          values: { max: MAX_SIZE_MB, filename },
        })
      }
      onShowUnsupportedMimeTypeWarning={() =>
        Alert.alert("", {
          id: "mobile.file_upload.unsupportedMimeType",
          defaultMessage: "Only files of the following MIME type can be uploaded:\n{mimeTypes}",
          values: { mimeTypes: VALID_MIME_TYPES.join("\n") },
        })
      }
      extraOptions={user.last_picture_update ? [remove] : []}
    >
      <UserAvatar
        userId={user.id}
        size={150}
        statusSize={40}
        edit
        imageUri={picked?.uri}
        profileImageRemove={isRemoved}
      />
    </AttachmentButton>
  );
}
