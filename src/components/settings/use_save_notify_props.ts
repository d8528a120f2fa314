import { saveNotifyProps } from "@/actions/people/account";
import { Vadivi4 } from "@/client/vadivi4";
import { Alert } from "@/components/alert_host/alert";
import { getReason } from "@/components/alert_host/error_alerts";
import { useDispatch } from "@/components/store_hooks";
import type { MessageDescriptor } from "@/i18n/message";

const NOT_SAVED_TITLE = {
  id: "mobile.notification_settings.save_failed_title",
  defaultMessage: "Connection issue",
};
const NOT_SAVED = {
  id: "mobile.notification_settings.save_failed_description",
  defaultMessage: "The notification settings failed to save due to a connection issue, please try again.",
};

/**
 * Saves how the user is notified, and tells whether that holds now. A failure is told wherever they are by then, so it
 * needs a name for the settings.
 */
export function useSaveNotifyProps(subject: MessageDescriptor) {
  const dispatch = useDispatch();
  return async (...settings: Parameters<typeof saveNotifyProps>): Promise<boolean> => {
    const session = Vadivi4.sessionSignal;
    const { error } = await dispatch(saveNotifyProps(...settings));
    if (error && !session.aborted) {
      const reason = getReason(error);
      Alert.alert(reason ? subject : NOT_SAVED_TITLE, reason ?? NOT_SAVED);
    }
    return !error;
  };
}
