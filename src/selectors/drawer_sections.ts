import { showCreateOption } from "@/selectors/channel_permissions";
import { getCurrentTeamId } from "@/selectors/common";
import { getConfig } from "@/selectors/general";
import { getSidebarPreferences } from "@/selectors/preferences";
import { getOrderedChannelIds, getSortedFavoriteChannelIds, type SidebarSection } from "@/selectors/sidebar";
import type { KeptChannel } from "@/selectors/sidebar_channels";
import { getCurrentUserRoles } from "@/selectors/users";
import { DeviceTypes } from "@/state/constants/device";
import { General } from "@/state/constants/general";
import type { StoreState } from "@/state/types/store";
import { isAdmin, isSystemAdmin } from "@/utils/user_utils";

/** Beside an open drawer a channel must not jump away from under the finger that has just opened it. */
const getKeptUnread = (state: StoreState): KeptChannel =>
  DeviceTypes.IS_TABLET ? state.views.channel.keepChannelIdAsUnread : null;

/** The favorite channels that are not unread. */
export const getDrawerFavoriteIds = (state: StoreState): string[] =>
  getSortedFavoriteChannelIds(state, getKeptUnread(state));

/** The sections of the channel drawer, in which unread channels always come first. */
export function getDrawerSections(state: StoreState): SidebarSection[] {
  const { grouping, sorting, favorite_at_top } = getSidebarPreferences(state);
  const hasFavorites = favorite_at_top === "true" && getDrawerFavoriteIds(state).length > 0;
  return getOrderedChannelIds(state, getKeptUnread(state), grouping, sorting, true, hasFavorites);
}

export function canCreatePrivateChannels(state: StoreState): boolean {
  const roles = getCurrentUserRoles(state);
  return showCreateOption(
    state,
    getConfig(state),
    getCurrentTeamId(state),
    General.PRIVATE_CHANNEL,
    isAdmin(roles),
    isSystemAdmin(roles),
  );
}
