// Ways to read the state that no screen needs yet.

import { createSelector } from "reselect";
import type { ThemeRecord } from "@/model/types/preferences";
import { getCurrentTeamId } from "@/selectors/common";
import { getCustomEmojis } from "@/selectors/emojis";
import { getTheme } from "@/selectors/preferences";
import type { StoreState } from "@/state/types/store";

export const getIncomingHooks = (state: StoreState) => state.entities.integrations.incomingHooks;
export const getOutgoingHooks = (state: StoreState) => state.entities.integrations.outgoingHooks;
export const getOAuthApps = (state: StoreState) => state.entities.integrations.oauthApps;

/**
 * Keeps its result until the hooks or the team id change, so repeated reads give the same array.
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

/**
 * Each call makes a selector with a cache of its own, so users with different styles need not
 * share one. The style function is the selector's second argument and counts as an input: one
 * written anew at every call has the style computed again.
 */
export function makeGetStyleFromTheme<Style>() {
  return createSelector(
    [getTheme, (_state: StoreState, getStyle: (theme: ThemeRecord) => Style) => getStyle],
    (theme, getStyle) => getStyle(theme),
  );
}
