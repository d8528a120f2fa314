/*
 * Watches the stored state of the updateMe request and shows an alert when it turns into a
 * failure. Requests are told apart by object identity, so two failures in a row are both told if
 * the store holds a new object for each.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { Alert } from "@/components/alert_host/alert";
import { useSelector } from "@/components/store_hooks";
import { useFormatter } from "@/i18n/formatter_context";
import { RequestStatus } from "@/model/constants/request_status";

/** Tells of every change of the user's notification settings that fails while this screen or one above it is open. */
export function useFailedSaveAlert(): void {
  const { formatMessage } = useFormatter();
  const request = useSelector((state) => state.requests.users.updateMe);
  // As an effect event it reads the current formatMessage without being a dependency, so a change
  // of language doesn't repeat the alert.
  const tell = useEffectEvent(() =>
    Alert.alert(
      formatMessage({
        id: "mobile.notification_settings.save_failed_title",
        defaultMessage: "Connection issue",
      }),
      formatMessage({
        id: "mobile.notification_settings.save_failed_description",
        defaultMessage:
          "The notification settings failed to save due to a connection issue, please try again.",
      }),
    ),
  );
  // Keeps the request found on the first render, so a failure from before this screen opened stays
  // silent.
  const [earlierRequest] = useState(request);
  useEffect(() => {
    if (request !== earlierRequest && request.status === RequestStatus.FAILURE) {
      tell();
    }
  }, [request, earlierRequest]);
}
