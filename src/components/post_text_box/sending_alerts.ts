import { Alert } from "@/components/alert_host/alert";
import type { MessageFormatter } from "@/i18n/formatter";

export function alertAboutEmptyMessage({ formatMessage }: MessageFormatter): void {
  Alert.alert(
    formatMessage({ id: "mobile.post_textbox.empty.title" }),
    formatMessage({ id: "mobile.post_textbox.empty.message" }),
  );
}

/** Asks whether a message is to go out without the files that the server has not got. */
export function confirmFailedFiles({ formatMessage }: MessageFormatter, onConfirm: () => void): void {
  Alert.alert(
    formatMessage({ id: "mobile.post_textbox.uploadFailedTitle" }),
    formatMessage({ id: "mobile.post_textbox.uploadFailedDesc" }),
    [
      { text: formatMessage({ id: "mobile.channel_info.alertNo" }) },
      { text: formatMessage({ id: "mobile.channel_info.alertYes" }), onPress: onConfirm },
    ],
  );
}
