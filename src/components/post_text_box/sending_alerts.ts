import { Alert } from "@/components/alert_host/alert";

export function alertAboutEmptyMessage(): void {
  Alert.alert({ id: "mobile.post_textbox.empty.title" }, { id: "mobile.post_textbox.empty.message" });
}

/** Asks whether a message is to go out without the files that the server has not got. */
export function confirmFailedFiles(onConfirm: () => void): void {
  Alert.alert(
    { id: "mobile.post_textbox.uploadFailedTitle" },
    { id: "mobile.post_textbox.uploadFailedDesc" },
    [
      { text: { id: "mobile.channel_info.alertNo" } },
      { text: { id: "mobile.channel_info.alertYes" }, onPress: onConfirm },
    ],
  );
}
