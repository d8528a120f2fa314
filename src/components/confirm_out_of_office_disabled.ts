import { Alert } from "@/components/alert_host/alert";
import type { MessageFormatter } from "@/i18n/formatter";
import type { UserStatus } from "@/model/types/users";

/** Another status ends the automatic replies of somebody who is out of office, so it takes effect only once agreed. */
export function confirmOutOfOfficeDisabled(
  { formatMessage }: MessageFormatter,
  status: UserStatus,
  onConfirm: (status: UserStatus) => void,
): void {
  Alert.alert(
    formatMessage({ id: "mobile.reset_status.title_ooo", defaultMessage: 'Disable "Out Of Office"?' }),
    // The text for each status has its name in it.
    formatMessage({ id: `modal.manual_status.auto_responder.message_${status}` }),
    [
      {
        text: formatMessage({ id: "mobile.reset_status.alert_cancel", defaultMessage: "Cancel" }),
        style: "cancel",
      },
      {
        text: formatMessage({ id: "mobile.reset_status.alert_ok", defaultMessage: "Ok" }),
        onPress: () => onConfirm(status),
      },
    ],
  );
}
