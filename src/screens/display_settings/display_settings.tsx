/*
 * Builds the menu of display settings from what the server configuration and the store allow.
 * Theme and timezone open screens of their own, while the clock setting opens a dialog that is a
 * child of this menu and is shown through local state.
 */
import { useState } from "react";
import { SettingsMenu } from "@/components/settings/settings_menu";
import { useSelector } from "@/components/store_hooks";
import { ClockDisplayDialog } from "@/screens/clock_display/clock_display";
import { isTimezoneEnabled } from "@/selectors/general";
import { isThemeSwitchingEnabled } from "@/selectors/preferences";
import { getAllowedThemes } from "@/selectors/themes";

/** How the app looks, and how it tells the time. */
export function DisplaySettings() {
  // One allowed theme leaves nothing to choose, so the theme entry needs at least two, and
  // switching has to be enabled as well.
  const hasThemes = useSelector(getAllowedThemes).length > 1;
  const canSwitchTheme = useSelector(isThemeSwitchingEnabled);
  const hasTimezones = useSelector(isTimezoneEnabled);
  const [isClockOpen, setIsClockOpen] = useState(false);
  // A condition that fails puts false into the list instead of an entry, so the menu has to accept
  // such gaps. The clock entry has no condition.
  return (
    <SettingsMenu
      entries={[
        canSwitchTheme &&
          hasThemes && {
            label: { id: "mobile.display_settings.theme", defaultMessage: "Theme" },
            icon: { type: "ion", name: "ios-color-palette" },
            opens: { screen: "ThemeSettings" },
          },
        {
          label: { id: "mobile.advanced_settings.clockDisplay", defaultMessage: "Clock display" },
          icon: { type: "ion", name: "ios-time" },
          // This entry has onPress where the others have opens, because the dialog is already
          // rendered below and only needs its flag set.
          onPress: () => setIsClockOpen(true),
        },
        hasTimezones && {
          label: { id: "mobile.advanced_settings.timezone", defaultMessage: "Timezone" },
          icon: { type: "ion", name: "ios-globe" },
          opens: { screen: "TimezoneSettings" },
        },
      ]}
    >
      <ClockDisplayDialog isOpen={isClockOpen} onClose={() => setIsClockOpen(false)} />
    </SettingsMenu>
  );
}
