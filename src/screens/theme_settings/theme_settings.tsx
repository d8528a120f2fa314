/*
 * Offers the allowed themes as a group of radio tiles and saves a tapped one as a preference of
 * the current team. Nothing is marked as selected here by hand: the mark follows the theme in use,
 * whose type is compared with that of each entry. A custom theme has its own row below the tiles
 * and goes through the same save.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { SettingsPage } from "@/components/settings/settings_page";
import { SettingsSection, SettingsSectionItem } from "@/components/settings/settings_section";
import { useSavePreference } from "@/components/settings/use_save_preference";
import { useSelector } from "@/components/store_hooks";
import { useTheme } from "@/components/use_theme";
import { useFormatter } from "@/i18n/formatter_context";
import { Preferences } from "@/model/constants/preferences";
import { gridKeys } from "@/platform/views/grid_keys";
import { ThemeTile, useTileGrid } from "@/screens/theme_settings/theme_tile";
import { getCurrentTeamId } from "@/selectors/common";
import { getAllowedThemes, getCustomTheme, type ThemeEntry } from "@/selectors/themes";

/** The colours of the app, for the current team. A tap applies them at once. */
export function ThemeSettings() {
  // The default lets isCurrent call toLowerCase even if the theme in use has no type.
  const { type = "" } = useTheme();
  const { formatMessage } = useFormatter();
  const themes = useSelector(getAllowedThemes);
  const teamId = useSelector(getCurrentTeamId);
  const currentCustomTheme = useSelector(getCustomTheme);
  // Stays on offer after another one was chosen.
  const [customTheme, setCustomTheme] = useState(currentCustomTheme);
  // Catches a custom theme that turns up after the first render. Setting state while rendering
  // makes React render again at once, and the condition is false by then, so this can't loop.
  if (currentCustomTheme && !customTheme) {
    setCustomTheme(currentCustomTheme);
  }
  const save = useSavePreference(Preferences.CATEGORY_THEME);
  // The whole entry is stored as JSON, not just its type.
  const setTheme = (theme: ThemeEntry) => save(teamId, JSON.stringify(theme));
  const isCurrent = (theme: ThemeEntry) => theme.type?.toLowerCase() === type.toLowerCase();
  const { columns, width } = useTileGrid();
  // If a custom theme is in use, no tile may match; the first one then takes the Tab stop, as
  // otherwise every tile would have a tabIndex of -1.
  const stop = themes.find(isCurrent) ?? themes[0];
  return (
    <SettingsPage>
      <View
        {...gridKeys({ columns })}
        accessibilityRole="radiogroup"
        accessibilityLabel={formatMessage({ id: "mobile.display_settings.theme", defaultMessage: "Theme" })}
        style={styles.tiles}
      >
        {themes.map((theme) => (
          <ThemeTile
            key={theme.key}
            entry={theme}
            width={width}
            selected={isCurrent(theme)}
            isStop={theme === stop}
            onPress={() => setTheme(theme)}
          />
        ))}
      </View>
      {customTheme && (
        <SettingsSection>
          <SettingsSectionItem
            label={{ id: "user.settings.display.custom_theme", defaultMessage: "Custom Theme" }}
            actionType="select"
            selected={isCurrent(customTheme)}
            onPress={() => setTheme(customTheme)}
          />
        </SettingsSection>
      )}
    </SettingsPage>
  );
}

const styles = StyleSheet.create({
  tiles: { flexDirection: "row", flexWrap: "wrap", justifyContent: "center", marginBottom: 30 },
});
