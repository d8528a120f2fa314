import { getNotificationProps } from "@/model/people/notify_props";
import { askForPermission } from "@/platform/notifications/local_notifications";
import { getCurrentUser } from "@/selectors/common";
import { getConfig } from "@/selectors/general";
import type { Operation } from "@/state/types/actions";

let wasOffered = false;

/**
 * Has the system ask whether the app may show notifications, once for each start of the app. To be called at a press,
 * by those who have reason to expect news: somebody who writes waits for an answer.
 */
export function offerNotifications(): Operation {
  return (_dispatch, getState) => {
    const state = getState();
    const wantsNone = getNotificationProps(getCurrentUser(state)).push === "none";
    if (wasOffered || wantsNone || getConfig(state).SendPushNotifications !== "true") {
      return;
    }
    wasOffered = true;
    void askForPermission();
  };
}
