/*
 * Switches between the device's time zone and a chosen one, sending the whole timezone record with
 * each change. What the store holds is shown unless a local wish overrides it, which keeps the
 * toggle steady while a request runs. Turning the toggle off and choosing a zone from the list end
 * in the same update.
 */
import { useState } from "react";
import { updateUser } from "@/actions/people/account";
import { alertErrorWithFallback } from "@/components/alert_host/error_alerts";
import { useScreen } from "@/components/navigator/use_screen";
import { SettingsPage } from "@/components/settings/settings_page";
import { SettingsSection, SettingsSectionItem, SettingsToggle } from "@/components/settings/settings_section";
import { NOT_SAVED } from "@/components/settings/use_save_preference";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { useFormatter } from "@/i18n/formatter_context";
import { getDeviceTimezone, getTimezoneRegion } from "@/model/time/time_zone";
import type { UserTimezone } from "@/model/types/users";
import { getCurrentUserId } from "@/selectors/common";
import { getUserTimezone } from "@/selectors/users";

/** The zone in which the user sees all times: the device's, or one of their choice. */
export function TimezoneSettings() {
  const dispatch = useDispatch();
  const formatter = useFormatter();
  const { push } = useScreen();
  const timezone = useSelector((state) => getUserTimezone(state, getCurrentUserId(state)));
  const { manualTimezone } = timezone;
  /** Until the server has answered; without a zone to go by, until one is chosen. */
  const [isWanted, setIsWanted] = useState<boolean>();
  // This needs ?? and not ||, since a wish of false has to win over a stored true.
  const isAutomatic = isWanted ?? timezone.useAutomaticTimezone;

  // Drops the wish once the answer is in, but only if it is still what this request asked for. If
  // "true" was sent and the user has since switched off, the wish of false stays. Once it is
  // dropped the store decides again, so after an error the toggle returns to the stored value.
  const submitUser = async (next: UserTimezone) => {
    const { error } = await dispatch(updateUser({ timezone: next }));
    // The user may want something else by now.
    setIsWanted((wanted) => (String(wanted) === next.useAutomaticTimezone ? undefined : wanted));
    if (error) {
      alertErrorWithFallback(formatter, error, NOT_SAVED);
    }
  };
  const updateManualTimezone = (zone: string) =>
    void submitUser({ useAutomaticTimezone: "false", automaticTimezone: "", manualTimezone: zone });
  // Switching on sends the manual zone along, so that switching off later can bring it back.
  // Switching off without such a zone sends nothing: the wish of false remains and reveals the row
  // for choosing one.
  const updateAutomaticTimezone = (isOn: boolean) => {
    setIsWanted(isOn);
    if (isOn) {
      void submitUser({
        useAutomaticTimezone: "true",
        automaticTimezone: getDeviceTimezone(),
        manualTimezone,
      });
    } else if (manualTimezone !== "") {
      updateManualTimezone(manualTimezone);
    }
  };
  // The list gets updateManualTimezone as its onBack, so a zone passed to it is submitted from
  // here.
  const choose = () =>
    push({
      screen: "SelectTimezone",
      title: { id: "mobile.timezone_settings.select", defaultMessage: "Select Timezone" },
      passProps: { selectedTimezone: manualTimezone, onBack: updateManualTimezone },
    });
  return (
    <SettingsPage>
      <SettingsSection>
        <SettingsToggle
          label={{ id: "mobile.timezone_settings.automatically", defaultMessage: "Set automatically" }}
          description={isAutomatic ? getTimezoneRegion(getDeviceTimezone()) : ""}
          isOn={isAutomatic}
          onChange={updateAutomaticTimezone}
        />
        {!isAutomatic && (
          <SettingsSectionItem
            label={{ id: "mobile.timezone_settings.manual", defaultMessage: "Change timezone" }}
            description={getTimezoneRegion(manualTimezone)}
            actionType="arrow"
            onPress={choose}
          />
        )}
      </SettingsSection>
    </SettingsPage>
  );
}
