import { Alert } from "@/components/alert_host/alert";
import type { MessageFormatter } from "@/i18n/formatter";
import { type MessageValues, t } from "@/i18n/message";

const TEXTS = {
  downloadsDisabled: [t("mobile.downloader.disabled_title"), t("mobile.downloader.disabled_description")],
  downloadFailed: [t("mobile.downloader.failed_title"), t("mobile.downloader.failed_description")],
  noViewer: [t("mobile.document_preview.failed_title"), t("mobile.document_preview.failed_description")],
  playbackFailed: [t("mobile.video_playback.failed_title"), t("mobile.video_playback.failed_description")],
} as const;

/** Tells why a file can't be had. */
export function alertAboutFile(
  { formatMessage }: MessageFormatter,
  reason: keyof typeof TEXTS,
  values?: MessageValues,
): void {
  const [title, text] = TEXTS[reason];
  Alert.alert(formatMessage({ id: title }), formatMessage({ id: text }, values).trim(), [
    { text: formatMessage({ id: "mobile.server_upgrade.button" }) },
  ]);
}
