// Ways to read the state that no screen needs yet.

import { createSelector } from "reselect";
import { General } from "@/model/constants/general";
import { Preferences } from "@/model/constants/preferences";
import type { ThemeRecord } from "@/model/types/preferences";
import { getCurrentTeamId } from "@/selectors/common";
import { getCustomEmojis } from "@/selectors/emojis";
import { getConfig } from "@/selectors/general";
import { get, getTheme } from "@/selectors/preferences";
import type { StoreState } from "@/state/types/store";

/**
 * These return the very object that the state holds, so a memoized selector can take them as input
 * and recomputes when the state holds another one.
 */
export const getIncomingHooks = (state: StoreState) => state.entities.integrations.incomingHooks;
export const getOutgoingHooks = (state: StoreState) => state.entities.integrations.outgoingHooks;
export const getOAuthApps = (state: StoreState) => state.entities.integrations.oauthApps;

/**
 * The filter builds a new array, so it is memoized: the same hooks and the same team give the same
 * array again.
 */
export const getOutgoingHooksInCurrentTeam = createSelector(
  [getOutgoingHooks, getCurrentTeamId],
  (hooks, teamId) => Object.values(hooks).filter((hook) => hook.team_id === teamId),
);

/** By id. */
export const getCustomEmojisAsMap = createSelector(
  [getCustomEmojis],
  (emojis) => new Map(Object.entries(emojis)),
);

export const getStatusBarHeight = (state: StoreState) => state.device.statusBarHeight;

/** The app shows everybody by their full name, whatever this says. */
export const getTeammateNameDisplaySetting = (state: StoreState): string =>
  get(
    state,
    Preferences.CATEGORY_DISPLAY_SETTINGS,
    Preferences.NAME_NAME_FORMAT,
    getConfig(state).TeammateNameDisplay || General.TEAMMATE_NAME_DISPLAY.SHOW_USERNAME,
  );

/**
 * Each call makes a selector with a memory of its own, and fixes the type of the style. The
 * function that builds the style is an argument of the selector and part of what is compared: pass
 * the same function each time, as one written inline at the call is new on every call and has the
 * style built again.
 */
export function makeGetStyleFromTheme<Style>() {
  return createSelector(
    [getTheme, (_state: StoreState, getStyle: (theme: ThemeRecord) => Style) => getStyle],
    (theme, getStyle) => getStyle(theme),
  );
}
