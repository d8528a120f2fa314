/*
 * Reads the signed-in user's stored preferences, a map of records whose values are text, and turns
 * them into settings. Single values go through getPreference and then get, getBool or getInt,
 * which put in a default and convert the text. Lists go through groupByCategory, one grouping of
 * the whole map that the category selectors share. Theme and sidebar settings are JSON inside one
 * record, read by parseRecord and replaced by defaults when no record comes out. Several answers
 * also depend on the server's config, whose switches are text as well.
 */
import { createSelector } from "reselect";
import { General } from "@/model/constants/general";
import { Preferences } from "@/model/constants/preferences";
import { ViewTypes } from "@/model/constants/view";
import { getPreferenceKey } from "@/model/preference_key";
import type { PreferenceMap, PreferenceRecord, ThemeRecord } from "@/model/types/preferences";
import { getCurrentTeamId } from "@/selectors/common";
import { getConfig } from "@/selectors/general";
import { createIdsSelector, createShallowSelector } from "@/selectors/memoize";
import type { StoreState } from "@/state/types/store";
import { groupBy } from "@/utils/group_by";
import { getValues } from "@/utils/large_record";

export const getMyPreferences = (state: StoreState): PreferenceMap =>
  state.entities.preferences.myPreferences;

function getPreference(state: StoreState, category: string, name: string): PreferenceRecord | undefined {
  return getMyPreferences(state)[getPreferenceKey(category, name)];
}

/**
 * Link previews need this toggle, off unless stored, or the display setting, on unless stored as
 * "false". A user who has stored neither therefore sees them wherever the server enables them.
 */
const EMBED_PREVIEW_TOGGLE = `${ViewTypes.FEATURE_TOGGLE_PREFIX}${ViewTypes.EMBED_PREVIEW}`;

/**
 * The default stands in for a missing record, not for a stored empty text, which is returned as it
 * is.
 */
export function get(state: StoreState, category: string, name: string, defaultValue = ""): string {
  return getPreference(state, category, name)?.value ?? defaultValue;
}

/** Any stored text but "false" counts as true. */
export function getBool(state: StoreState, category: string, name: string, defaultValue = false): boolean {
  return get(state, category, name, String(defaultValue)) !== "false";
}

/**
 * Reads the leading digits, so "12px" gives 12. Stored text without any gives NaN and not the
 * default, which replaces a missing record only.
 */
export function getInt(state: StoreState, category: string, name: string, defaultValue = 0): number {
  return Number.parseInt(get(state, category, name, String(defaultValue)), 10);
}

/** The records of a category by their names, in the order of the preference map. */
export function getPreferencesByCategory(
  preferences: PreferenceMap,
  category: string,
): Map<string, PreferenceRecord> {
  // Built anew on each call, so callers can't tell from its identity whether something changed.
  return new Map(
    getValues(preferences)
      .filter((preference) => preference.category === category)
      .map((preference) => [preference.name, preference]),
  );
}

/**
 * Keyed on the identity of the preference map: a change to one preference regroups every category.
 */
const groupByCategory = createSelector([getMyPreferences], (preferences) =>
  groupBy(getValues(preferences), (preference) => preference.category),
);

/**
 * One shared array for every empty category. A fresh one on each call would look like a change to
 * selectors that compare their inputs by identity. Nobody may write to it.
 */
const NO_PREFERENCES: PreferenceRecord[] = [];

export function makeGetCategory() {
  return (state: StoreState, category: string) => groupByCategory(state).get(category) ?? NO_PREFERENCES;
}

/**
 * Fixes the category up front, which leaves a function of the state alone that can serve as an
 * input of other selectors.
 */
function makeGetRecords(category: string): (state: StoreState) => PreferenceRecord[] {
  const getCategory = makeGetCategory();
  return (state) => getCategory(state, category);
}

export const getDirectShowPreferences = makeGetRecords(Preferences.CATEGORY_DIRECT_CHANNEL_SHOW);
export const getGroupShowPreferences = makeGetRecords(Preferences.CATEGORY_GROUP_CHANNEL_SHOW);
export const getOutsideShowPreferences = makeGetRecords(Preferences.CATEGORY_OUTSIDE_CHANNEL_SHOW);

/**
 * Stricter than getBool: the value must be exactly "true". Records of "ann" with "true" and "bob"
 * with "false" give ["ann"].
 */
function getNamesOfTrue(preferences: readonly PreferenceRecord[]): string[] {
  return preferences.filter(({ name, value }) => name !== "" && value === "true").map(({ name }) => name);
}

/** User ids, as of the outside conversations; those of groups are channel ids. */
export const getVisibleTeammate = createIdsSelector([getDirectShowPreferences], getNamesOfTrue);
export const getVisibleGroupIds = createIdsSelector([getGroupShowPreferences], getNamesOfTrue);
export const getVisibleOutsideIds = createIdsSelector([getOutsideShowPreferences], getNamesOfTrue);

/** The ids of the favorite channels. */
export const getFavoritesPreferences = createIdsSelector(
  [makeGetRecords(Preferences.CATEGORY_FAVORITE_CHANNEL)],
  getNamesOfTrue,
);

export function getTeammateNameDisplaySetting(state: StoreState): string {
  // A stored value wins even when empty, but an empty config value counts as unset and gives way
  // to the username.
  return (
    getPreference(state, Preferences.CATEGORY_DISPLAY_SETTINGS, Preferences.NAME_NAME_FORMAT)?.value ??
    (getConfig(state).TeammateNameDisplay || General.TEAMMATE_NAME_DISPLAY.SHOW_USERNAME)
  );
}

/** Stored settings that are no record must not keep a screen from showing. */
function parseRecord(preference: PreferenceRecord | undefined): Record<string, unknown> | undefined {
  try {
    const parsed: unknown = JSON.parse(preference?.value ?? "");
    // JSON also allows numbers, lists and null, and typeof calls the last two "object" too, hence
    // the extra checks. The text [1] gives undefined.
    return typeof parsed === "object" && !Array.isArray(parsed) && parsed !== null
      ? { ...parsed }
      : undefined;
  } catch {
    return undefined;
  }
}

function getDefaultTheme(state: StoreState): ThemeRecord {
  const { DefaultTheme = "" } = getConfig(state);
  const themes: Readonly<Record<string, ThemeRecord>> = Preferences.THEMES;
  // The own-property check keeps a configured name such as "toString" from finding something
  // inherited. An unknown name ends at the default theme.
  return (Object.hasOwn(themes, DefaultTheme) && themes[DefaultTheme]) || Preferences.THEMES.default;
}

/** Lays a user's own colors over the default ones. */
function completeTheme(stored: Readonly<Record<string, unknown>>, defaultTheme: ThemeRecord): ThemeRecord {
  const own: Record<string, string> = {};
  for (const [name, value] of Object.entries(stored)) {
    // A number or an empty text is dropped here, so the default color shows through instead.
    if (typeof value === "string" && value) {
      // Names that the default theme has too are put in lower case, so "#AABBCC" becomes
      // "#aabbcc"; the text of other names keeps its case.
      own[name] = Object.hasOwn(defaultTheme, name) ? value.toLowerCase() : value;
    }
  }
  const theme = { ...defaultTheme, ...own };
  // The two spellings are kept in step. A stored theme with only mentionBj gets the same color as
  // mentionBg, which the default theme's own mentionBg would otherwise hide.
  return { ...theme, mentionBg: own.mentionBg ?? theme.mentionBj };
}

/**
 * The theme of the current team, else the user's for all teams, else the server's. Every style sheet hangs on
 * the identity of the record.
 */
export const getTheme = createShallowSelector(
  [
    (state: StoreState) => {
      const teamId = getCurrentTeamId(state);
      return teamId ? getPreference(state, Preferences.CATEGORY_THEME, teamId) : undefined;
    },
    (state: StoreState) => getPreference(state, Preferences.CATEGORY_THEME, ""),
    getDefaultTheme,
  ],
  (teamTheme, sharedTheme, defaultTheme): ThemeRecord => {
    // A team theme that can't be parsed counts as missing, so the user's shared theme gets its
    // turn.
    const stored = parseRecord(teamTheme) ?? parseRecord(sharedTheme);
    if (!stored) {
      return defaultTheme;
    }
    // A stored type that matches a built-in theme yields that very record, and the colors stored
    // beside it are ignored. Other themes are completed from the default.
    const builtIn = Object.values(Preferences.THEMES).find(({ type }) => type === stored.type);
    return builtIn ?? completeTheme(stored, defaultTheme);
  },
);

/** Whether users may change the colors. */
export function isThemeSwitchingEnabled(state: StoreState): boolean {
  return getConfig(state).EnableThemeSelection !== "false";
}

/** What was stored may lack fields. */
export interface SidebarSettings {
  /** "by_type", or anything else for one combined section. */
  grouping?: string;
  unreads_at_top?: string;
  favorite_at_top?: string;
  /** "alpha" or "recent". */
  sorting?: string;
}

/**
 * Disabled on the server means no section, whatever the user stored. With the server's default on,
 * the user must have stored "false" to lose it; otherwise something other than "false" must be
 * stored to get it.
 */
function showsUnreadSection(state: StoreState): boolean {
  const { ExperimentalGroupUnreadChannels } = getConfig(state);
  return (
    ExperimentalGroupUnreadChannels !== General.DISABLED &&
    getBool(
      state,
      Preferences.CATEGORY_SIDEBAR_SETTINGS,
      "show_unread_section",
      ExperimentalGroupUnreadChannels === General.DEFAULT_ON,
    )
  );
}

/**
 * The defaults replace a missing record as a whole and are not merged into a stored one:
 * {"grouping":"none"} comes back without a sorting, and callers must cope with that.
 */
export const getSidebarPreferences = createShallowSelector(
  [
    (state: StoreState) => getPreference(state, Preferences.CATEGORY_SIDEBAR_SETTINGS, ""),
    showsUnreadSection,
  ],
  (stored, showUnreads): SidebarSettings =>
    parseRecord(stored) ?? {
      grouping: "by_type",
      unreads_at_top: String(showUnreads),
      favorite_at_top: "true",
      sorting: "alpha",
    },
);

/** Whether the server and the user want to see what a linked page says about itself. */
export const showsLinkPreviews = (state: StoreState): boolean =>
  getConfig(state).EnableLinkPreviews === "true" &&
  (getBool(state, Preferences.CATEGORY_ADVANCED_SETTINGS, EMBED_PREVIEW_TOGGLE) ||
    getBool(state, Preferences.CATEGORY_DISPLAY_SETTINGS, Preferences.LINK_PREVIEW_DISPLAY, true));
