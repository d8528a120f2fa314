/*
 * Shows the menu that leads to the separate pages of notification settings. Each entry names the
 * screen it opens, and the entry for automatic replies is there only if hasAutoResponder finds
 * that the server offers them.
 */
import { SettingsMenu } from "@/components/settings/settings_menu";
import { useSelector } from "@/components/store_hooks";
import { isMinimumServerVersion } from "@/model/server_version";
import { getConfig, getServerVersion } from "@/selectors/general";
import type { StoreState } from "@/state/types/store";

/**
 * Both conditions are needed: a server of at least 4.9 and the setting turned on. Config values
 * are strings, so a missing setting or "false" gives false here, whereas a plain truth test would
 * accept "false".
 */
const hasAutoResponder = (state: StoreState): boolean =>
  isMinimumServerVersion(getServerVersion(state), 4, 9) &&
  getConfig(state).ExperimentalEnableAutomaticReplies === "true";

/** What notifies the user, and how. */
export function NotificationSettings() {
  // The selector yields a boolean, so other changes to the config do not render the menu again.
  // When it is false, the last item of the entries is false itself instead of an object, and the
  // first three keep their places.
  const enableAutoResponder = useSelector(hasAutoResponder);
  return (
    <SettingsMenu
      entries={[
        {
          label: {
            id: "mobile.notification_settings.mentions_replies",
            defaultMessage: "Mentions and Replies",
          },
          icon: { type: "ion", name: "md-at" },
          opens: { screen: "NotificationSettingsMentions" },
        },
        {
          label: { id: "mobile.notification_settings.mobile", defaultMessage: "Mobile" },
          icon: { type: "ion", name: "md-phone-portrait" },
          opens: { screen: "NotificationSettingsMobile" },
          title: { id: "mobile.notification_settings.mobile_title", defaultMessage: "Mobile Notifications" },
        },
        {
          label: { id: "mobile.notification_settings.email", defaultMessage: "Email" },
          icon: { type: "ion", name: "md-mail" },
          opens: { screen: "NotificationSettingsEmail" },
          title: { id: "mobile.notification_settings.email_title", defaultMessage: "Email Notifications" },
        },
        enableAutoResponder && {
          label: {
            id: "mobile.notification_settings.ooo_auto_responder",
            defaultMessage: "Automatic Direct Message Replies",
          },
          icon: { type: "material", name: "beach-access" },
          opens: { screen: "NotificationSettingsAutoResponder" },
          title: {
            id: "mobile.notification_settings.auto_responder_short",
            defaultMessage: "Automatic Replies",
          },
        },
      ]}
    />
  );
}
