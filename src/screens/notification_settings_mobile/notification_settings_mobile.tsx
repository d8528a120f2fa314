/*
 * Sets when the server sends push notifications and offers a test of them on this device. The
 * level and the status come from the user's notify props, and a choice is saved as soon as it is
 * made. The server's configuration and the level together decide how much of the page appears:
 * with push disabled or set to never, just the first row remains. Older systems also get the
 * device's own settings for sound, vibration and light.
 */
import { Alert } from "@/components/alert_host/alert";
import { ChoiceSetting } from "@/components/settings/choice_dialog";
import { SettingsPage } from "@/components/settings/settings_page";
import { SettingsSection, SettingsSectionItem } from "@/components/settings/settings_section";
import { useSaveNotifyProps } from "@/components/settings/use_save_notify_props";
import { useSelector } from "@/components/store_hooks";
import { useFormatter } from "@/i18n/formatter_context";
import { getNotificationProps } from "@/model/people/notify_props";
import { deviceInfo } from "@/platform/device/device_info";
import { askForPermission, showNotification } from "@/platform/notifications/local_notifications";
import { DevicePreferences } from "@/screens/notification_settings_mobile/device_preferences";
import { getCurrentUser } from "@/selectors/common";
import { getConfig } from "@/selectors/general";

/**
 * The order matters beyond the dialog: the second entry is the description used when the stored
 * level matches none of these.
 */
const LEVELS = [
  {
    value: "all",
    label: { id: "user.settings.notifications.allActivity", defaultMessage: "For all activity" },
  },
  {
    value: "mention",
    label: {
      id: "user.settings.notifications.onlyMentions",
      defaultMessage: "Only for mentions and direct messages",
    },
  },
  { value: "none", label: { id: "user.settings.notifications.never", defaultMessage: "Never" } },
] as const;

/**
 * The first entry doubles as the description for a stored status that is not listed.
 */
const STATUSES = [
  {
    value: "online",
    label: { id: "user.settings.push_notification.online", defaultMessage: "Online, away or offline" },
  },
  {
    value: "away",
    label: { id: "user.settings.push_notification.away", defaultMessage: "Away or offline" },
  },
  { value: "offline", label: { id: "user.settings.push_notification.offline", defaultMessage: "Offline" } },
] as const;

const SWITCHED_OFF = {
  id: "mobile.notification_settings_mobile.switched_off",
  defaultMessage: "Notifications from Velmora are switched off on this device.",
};

/** From this version on, sound, vibration and light are the system's to set. */
const NOTIFICATION_CHANNELS_LEVEL = 26;

/** When the server pushes messages to the user's phones, and how this one tells of them. */
export function NotificationSettingsMobile() {
  const { formatMessage } = useFormatter();
  const save = useSaveNotifyProps({
    id: "mobile.notification_settings.mobile_title",
    defaultMessage: "Mobile Notifications",
  });
  // Configuration values are strings, so a plain truth test would take "false" for enabled.
  const isEnabled = useSelector((state) => getConfig(state).SendPushNotifications === "true");
  const { push, push_status } = getNotificationProps(useSelector(getCurrentUser));
  // A level that is not set counts as active, because "none" alone switches the further rows off.
  const isActive = isEnabled && push !== "none";
  // The fallback affects the description alone. The dialog still gets the stored `push` as its
  // chosen value, so nothing is marked there that the user has not saved.
  const level = LEVELS.find(({ value }) => value === push) ?? LEVELS[1];
  const status = STATUSES.find(({ value }) => value === push_status) ?? STATUSES[0];
  // Shows a notification locally, without asking the server for one, so it tests the permission
  // and the display on this device but not the delivery of pushes. The device rows above it follow
  // the API level: 25 shows them, 26 does not.
  const sendTestNotification = async () => {
    // Permission comes first, and a refusal ends here with an alert. Otherwise the press would
    // seem to have done nothing.
    if (!(await askForPermission())) {
      Alert.alert("", SWITCHED_OFF);
      return;
    }
    await showNotification({
      message: formatMessage({
        id: "mobile.notification_settings_mobile.test_push",
        defaultMessage: "This is a test push notification",
      }),
      userInfo: { localNotification: true, localTest: true },
    });
  };
  return (
    <SettingsPage>
      <SettingsSection>
        <ChoiceSetting
          label={{
            id: "mobile.notification_settings_mobile.push_activity_android",
            defaultMessage: "Send notifications",
          }}
          description={
            isEnabled
              ? level.label
              : {
                  id: "user.settings.push_notification.disabled",
                  defaultMessage: "Push notifications are not enabled",
                }
          }
          refusal={
            isEnabled
              ? undefined
              : {
                  id: "user.settings.push_notification.disabled_long",
                  defaultMessage: "Push notifications have not been enabled by your System Administrator.",
                }
          }
          choices={LEVELS}
          chosen={push}
          onSave={(value) => save({ push: value })}
        />
        {isActive && (
          <ChoiceSetting
            label={{
              id: "mobile.notification_settings_mobile.push_status_android",
              defaultMessage: "Trigger push notifications when",
            }}
            description={status.label}
            choices={STATUSES}
            chosen={push_status}
            onSave={(value) => save({ push_status: value })}
          />
        )}
        {isActive && deviceInfo.apiLevel < NOTIFICATION_CHANNELS_LEVEL && <DevicePreferences />}
        {isActive && (
          <SettingsSectionItem
            label={{
              id: "mobile.notification_settings_mobile.test",
              defaultMessage: "Send me a test notification",
            }}
            onPress={() => void sendTestNotification()}
          />
        )}
      </SettingsSection>
    </SettingsPage>
  );
}
