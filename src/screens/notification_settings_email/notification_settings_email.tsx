/*
 * Lets the user choose how often notification e-mails come. The choice is kept in two places, the
 * email notify prop for whether and a preference for how often. getEmailInterval merges both with
 * what the server can do into the one value shown, and save splits a choice into the two again. If
 * the server sends no e-mails, the setting says so and carries a refusal.
 */
import { ChoiceSetting } from "@/components/settings/choice_dialog";
import { SettingsPage } from "@/components/settings/settings_page";
import { SettingsSection } from "@/components/settings/settings_section";
import { useSaveNotifyProps } from "@/components/settings/use_save_notify_props";
import { useSavePreference } from "@/components/settings/use_save_preference";
import { useSelector } from "@/components/store_hooks";
import { Preferences } from "@/model/constants/preferences";
import { getNotificationProps } from "@/model/people/notify_props";
import { getEmailInterval } from "@/screens/notification_settings_email/email_interval";
import { getCurrentUser } from "@/selectors/common";
import { getConfig } from "@/selectors/general";
import { getInt } from "@/selectors/preferences";

const { CATEGORY_NOTIFICATIONS, EMAIL_INTERVAL, INTERVAL_NEVER, INTERVAL_NOT_SET } = Preferences;

/**
 * Values are strings, so the numbers are converted before they are compared with them. The list
 * has to hold every interval that getEmailInterval can return, or the description would be empty.
 * Entries with needsBatching are offered only where the server gathers e-mails.
 */
const INTERVALS = [
  {
    value: String(Preferences.INTERVAL_IMMEDIATE),
    label: { id: "user.settings.notifications.email.immediately", defaultMessage: "Immediately" },
  },
  {
    value: String(Preferences.INTERVAL_FIFTEEN_MINUTES),
    label: {
      id: "mobile.user.settings.notifications.email.fifteenMinutes",
      defaultMessage: "Every 15 minutes",
    },
    needsBatching: true,
  },
  {
    value: String(Preferences.INTERVAL_HOUR),
    label: { id: "user.settings.notifications.email.everyHour", defaultMessage: "Every hour" },
    needsBatching: true,
  },
  {
    value: String(INTERVAL_NEVER),
    label: { id: "user.settings.notifications.email.never", defaultMessage: "Never" },
  },
];

/** How often the server tells the user by e-mail what they have missed. */
export function NotificationSettingsEmail() {
  const savePreference = useSavePreference(CATEGORY_NOTIFICATIONS);
  const saveNotifyProps = useSaveNotifyProps({
    id: "mobile.notification_settings.email_title",
    defaultMessage: "Email Notifications",
  });
  const config = useSelector(getConfig);
  const isEnabled = config.SendEmailNotifications === "true";
  const hasBatching = config.EnableEmailBatching === "true";
  const { email } = getNotificationProps(useSelector(getCurrentUser));
  // With nothing stored, this gives INTERVAL_NOT_SET, and getEmailInterval decides what that comes
  // to.
  const stored = useSelector((state) =>
    getInt(state, CATEGORY_NOTIFICATIONS, EMAIL_INTERVAL, INTERVAL_NOT_SET),
  );
  // The server's switch and the user's own must both be on, or this is "0" even if 3600 is stored.
  // With both on but no batching, 3600 comes to "30". The fallback uses the same hasBatching as
  // the filter on the choices, so the chosen value is among those offered.
  const current = String(getEmailInterval(isEnabled && email === "true", hasBatching, stored));
  // The notify prop goes first, and the preference follows only if that was saved. The comparison
  // is with the stored interval, not with the one shown: if 3600 is stored but "30" is shown for
  // want of batching, choosing "30" still writes it. Choosing never sets the prop to "false" and
  // stores that interval too.
  const save = async (interval: string) => {
    const isSaved = await saveNotifyProps({ email: interval === String(INTERVAL_NEVER) ? "false" : "true" });
    // What holds at once would look as if the whole choice did.
    if (isSaved && interval !== String(stored)) {
      savePreference(EMAIL_INTERVAL, interval);
    }
  };
  // While e-mails are disabled on the server, the description states that instead of the interval,
  // and the refusal holds the longer explanation.
  return (
    <SettingsPage>
      <SettingsSection>
        <ChoiceSetting
          label={{ id: "user.settings.notifications.email.send", defaultMessage: "Send email notifications" }}
          description={
            isEnabled
              ? (INTERVALS.find(({ value }) => value === current)?.label ?? "")
              : {
                  id: "user.settings.notifications.email.disabled",
                  defaultMessage: "Email notifications are not enabled",
                }
          }
          refusal={
            isEnabled
              ? undefined
              : {
                  id: "user.settings.general.emailHelp2",
                  defaultMessage:
                    "Email has been disabled by your System Administrator. No notification emails will be sent until it is enabled.",
                }
          }
          choices={INTERVALS.filter(({ needsBatching = false }) => hasBatching || !needsBatching)}
          chosen={current}
          help={{
            id: "user.settings.notifications.emailInfo",
            defaultMessage:
              "Email notifications are sent for mentions and direct messages when you are offline or away from {siteName} for more than 5 minutes.",
            values: { siteName: config.SiteName ?? "" },
          }}
          onSave={(interval) => void save(interval)}
        />
      </SettingsSection>
    </SettingsPage>
  );
}
