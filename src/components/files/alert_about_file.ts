/*
 * Turns a reason into an alert with a title, a text and one button. The reasons are the keys of a
 * table, and errors of downloads are first sorted into one of them.
 */
import { isCancelled, isStorageFull } from "@/client/transfers";
import { Alert } from "@/components/alert_host/alert";
import type { MessageDescriptor, MessageValues } from "@/i18n/message";

const FAILED = { id: "mobile.downloader.failed_title" };

const NOT_ATTACHED = { id: "mobile.post_textbox.uploadFailedTitle" };

/**
 * Shared by downloads and attachments, which differ only in the title above it.
 */
const NO_ROOM = {
  id: "mobile.downloader.no_room",
  defaultMessage: "There is no room left for the file. Please free some space on your device and try again.",
};

/**
 * With satisfies each entry is checked to be a pair while the keys stay exact, so a new entry at
 * once becomes a reason that alertAboutFile accepts.
 */
const TEXTS = {
  downloadsDisabled: [
    { id: "mobile.downloader.disabled_title" },
    { id: "mobile.downloader.disabled_description" },
  ],
  downloadFailed: [FAILED, { id: "mobile.downloader.failed_description" }],
  noRoom: [FAILED, NO_ROOM],
  noRoomToAttach: [NOT_ATTACHED, NO_ROOM],
  attachingFailed: [
    NOT_ATTACHED,
    { id: "mobile.file_upload.failed", defaultMessage: "The file could not be added." },
  ],
  noViewer: [
    { id: "mobile.document_preview.failed_title" },
    { id: "mobile.document_preview.failed_description" },
  ],
  playbackFailed: [
    { id: "mobile.video_playback.failed_title" },
    { id: "mobile.video_playback.failed_description" },
  ],
} satisfies Record<string, [title: MessageDescriptor, text: MessageDescriptor]>;

/** Tells why a file can't be had. */
export function alertAboutFile(reason: keyof typeof TEXTS, values?: MessageValues): void {
  // The values are filled into the text only; the title gets none.
  const [title, text] = TEXTS[reason];
  Alert.alert(title, { ...text, values }, [{ text: { id: "mobile.server_upgrade.button" } }]);
}

/** Says nothing of a download that was given up. */
export function alertAboutDownload(error: unknown): void {
  // Cancelling is asked first, since otherwise it would be reported as a failed download.
  if (!isCancelled(error)) {
    alertAboutFile(isStorageFull(error) ? "noRoom" : "downloadFailed");
  }
}
