import { Alert } from "@/components/alert_host/alert";
import type { MessageFormatter } from "@/i18n/formatter";
import { toTitleCase } from "@/utils/visible_text";

const getStatusName = ({ formatMessage }: MessageFormatter, status: string): string =>
  formatMessage({
    id: `mobile.set_status.${status}`,
    defaultMessage: status === "dnd" ? "Do Not Disturb" : toTitleCase(status),
  });

/** Another status ends the automatic replies of somebody who is out of office, so it takes effect only once agreed. */
export function confirmOutOfOfficeDisabled<Status extends string>(
  formatter: MessageFormatter,
  status: Status,
  onConfirm: (status: Status) => void,
): void {
  const { formatMessage } = formatter;
  Alert.alert(
    formatMessage({ id: "mobile.reset_status.title_ooo", defaultMessage: 'Disable "Out Of Office"?' }),
    formatMessage(
      {
        id: `modal.manual_status.auto_responder.message_${status}`,
        defaultMessage: 'Would you like to switch your status to "{status}" and disable Automatic Replies?',
      },
      { status: getStatusName(formatter, status) },
    ),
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
