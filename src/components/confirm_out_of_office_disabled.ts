/*
 * Puts a question before a change of status and leaves the change itself to the caller's callback.
 * The new status picks the text of the question and is handed back unchanged when the user agrees.
 */
import { Alert } from "@/components/alert_host/alert";
import type { MessageFormatter } from "@/i18n/formatter";
import { t } from "@/i18n/message";
import type { UserStatus } from "@/model/types/users";

/**
 * Holds message ids rather than finished texts, so the wording is settled by the formatter that is
 * passed in with each call.
 */
const QUESTIONS = new Map([
  ["online", t("modal.manual_status.auto_responder.message_online")],
  ["away", t("modal.manual_status.auto_responder.message_away")],
  ["dnd", t("modal.manual_status.auto_responder.message_dnd")],
  ["offline", t("modal.manual_status.auto_responder.message_offline")],
]);

/** Another status ends the automatic replies of somebody who is out of office, so it takes effect only once agreed. */
export function confirmOutOfOfficeDisabled(
  { formatMessage }: MessageFormatter,
  status: UserStatus,
  onConfirm: (status: UserStatus) => void,
): void {
  Alert.alert(
    formatMessage({ id: "mobile.reset_status.title_ooo", defaultMessage: 'Disable "Out Of Office"?' }),
    formatMessage({ id: QUESTIONS.get(status) ?? "" }),
    [
      {
        text: formatMessage({ id: "mobile.reset_status.alert_cancel", defaultMessage: "Cancel" }),
        style: "cancel",
      },
      {
        text: formatMessage({ id: "mobile.reset_status.alert_ok", defaultMessage: "Ok" }),
        // This is the one way to the callback: Cancel has no handler, so pressing it changes
        // nothing.
        onPress: () => onConfirm(status),
      },
    ],
  );
}
