/*
 * Lists the places an attachment can come from, each with its label, icon, permission and a
 * function that opens the matching picker. `hasAccess` takes one entry, checks its permission and
 * asks for it if nobody has decided yet. The `pick` functions here ask for no permission
 * themselves, so `hasAccess` belongs before them. The `denied` strings are message ids, and only
 * the alert turns them into words.
 */
import { Alert } from "@/components/alert_host/alert";
import type { IconName } from "@/components/vector_icon/glyphs";
import { t } from "@/i18n/message";
import {
  canOpenSettings,
  checkPermission,
  openSettings,
  requestPermission,
} from "@/platform/device/permissions";
import type { PermissionName } from "@/platform/device/types/permissions";
import { launchCamera, launchLibrary, pickDocument } from "@/platform/files/pickers";
import type { PickedFile } from "@/platform/files/types/pickers";

export interface FileSource {
  name:
    | "canTakePhoto"
    | "canTakeVideo"
    | "canBrowsePhotoLibrary"
    | "canBrowseVideoLibrary"
    | "canBrowseFiles";
  text: string;
  icon: IconName<"fontawesome">;
  /**
   * Sources can share one: photos and videos from the library both need "photo", so a single
   * answer decides for both, though each has its own `denied` text.
   */
  permission: PermissionName;
  /** Title and text for those who have forbidden it. */
  denied: readonly [string, string];
  /** Gives nothing when the person has changed their mind. */
  pick: (maxFileSize: number, fileTypes: string, purpose?: string) => Promise<PickedFile | undefined>;
}

const CAMERA = {
  permission: "camera",
  denied: [
    t("mobile.android.camera_permission_denied_title"),
    t("mobile.android.camera_permission_denied_description"),
  ],
} as const;

/** In the order in which they are offered. */
export const FILE_SOURCES: readonly FileSource[] = [
  {
    name: "canTakePhoto",
    ...CAMERA,
    text: t("mobile.file_upload.camera_photo"),
    icon: "camera",
    pick: (maxFileSize, _fileTypes, purpose) => launchCamera("photo", maxFileSize, purpose),
  },
  {
    name: "canTakeVideo",
    ...CAMERA,
    text: t("mobile.file_upload.camera_video"),
    icon: "video-camera",
    pick: (maxFileSize, _fileTypes, purpose) => launchCamera("video", maxFileSize, purpose),
  },
  {
    name: "canBrowsePhotoLibrary",
    text: t("mobile.file_upload.library"),
    icon: "photo",
    permission: "photo",
    denied: [
      t("mobile.android.photos_permission_denied_title"),
      t("mobile.android.photos_permission_denied_description"),
    ],
    pick: (maxFileSize) => launchLibrary("photo", maxFileSize),
  },
  {
    name: "canBrowseVideoLibrary",
    text: t("mobile.file_upload.video"),
    icon: "file-video-o",
    permission: "photo",
    denied: [
      t("mobile.android.videos_permission_denied_title"),
      t("mobile.android.videos_permission_denied_description"),
    ],
    pick: (maxFileSize) => launchLibrary("video", maxFileSize),
  },
  {
    name: "canBrowseFiles",
    text: t("mobile.file_upload.browse"),
    icon: "file",
    permission: "storage",
    denied: [
      t("mobile.android.storage_permission_denied_title"),
      t("mobile.android.storage_permission_denied_description"),
    ],
    // The one source that heeds `fileTypes`. Note that `pickDocument` takes the types before the
    // size, the other way round from `pick`.
    pick: (maxFileSize, fileTypes) => pickDocument(fileTypes, maxFileSize),
  },
];

/** Whether the device lets the app use a source. Whoever has forbidden it learns where that can be changed. */
export async function hasAccess({ permission, denied: [title, description] }: FileSource): Promise<boolean> {
  const state = await checkPermission(permission);
  if (state === "undetermined") {
    // A refusal given here ends in a plain false. The alert below is for those who had refused
    // before this call.
    return (await requestPermission(permission)) === "authorized";
  }
  if (state === "denied") {
    const dismiss = { text: { id: "mobile.android.permission_denied_dismiss" } };
    const change = {
      text: { id: "mobile.android.permission_denied_retry" },
      onPress: () => void openSettings(),
    };
    // The way to the settings is offered only where they can be opened. Otherwise the alert can
    // just be dismissed.
    const buttons = (await canOpenSettings()) ? [dismiss, change] : [dismiss];
    Alert.alert({ id: title }, { id: description }, buttons);
  }
  // Nobody waits for the alert, so this is false even for a person who goes on to the settings. A
  // change made there counts from the next call.
  return state === "authorized";
}
