import { createSelector } from "reselect";
import { Preferences } from "@/model/constants/preferences";
import type { ThemeRecord } from "@/model/types/preferences";
import { getConfig } from "@/selectors/general";
import { getTheme } from "@/selectors/preferences";

export interface ThemeEntry extends ThemeRecord {
  /** By which the server's settings name it; "custom" for one that the user has made. */
  key: string;
}

/** The built-in themes that the server allows; all, unless it names some. */
export const getAllowedThemes = createSelector([getConfig], ({ AllowedThemes = "" }): ThemeEntry[] => {
  const keys = AllowedThemes.split(",").filter(Boolean);
  return Object.entries(Preferences.THEMES)
    .filter(([key]) => keys.length === 0 || keys.includes(key))
    .map(([key, theme]) => ({ ...theme, key }));
});

export const getCustomTheme = createSelector(
  [getConfig, getTheme],
  (config, theme): ThemeEntry | undefined =>
    config.AllowCustomThemes === "true" && theme.type === "custom" ? { ...theme, key: "custom" } : undefined,
);
