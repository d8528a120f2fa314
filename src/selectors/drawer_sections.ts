import { createSelector } from "reselect";
import { getUserIdFromChannelName, isOfTwo } from "@/model/channels/channel_utils";
import { SidebarSectionTypes } from "@/model/constants/view";
import { getDefaultChannel, shouldHideDefaultChannel } from "@/selectors/channels";
import { getCurrentChannelId, getCurrentUserId, getUsers } from "@/selectors/common";
import { isTablet } from "@/selectors/device";
import { createIdsSelector } from "@/selectors/memoize";
import { getSidebarPreferences } from "@/selectors/preferences";
import { getOrderedChannelIds, getSortedFavoriteChannelIds, type SidebarSection } from "@/selectors/sidebar";
import { getSidebarChannels, type KeptChannel } from "@/selectors/sidebar_channels";
import type { StoreState } from "@/state/types/store";

/** Beside an open drawer a channel must not jump away from under the finger that has just opened it. */
const getKeptUnread = (state: StoreState): KeptChannel =>
  isTablet(state) ? state.views.channel.keepChannelIdAsUnread : null;

/** The favorite channels that are not unread. */
const getDrawerFavoriteIds = (state: StoreState): string[] =>
  getSortedFavoriteChannelIds(state, getKeptUnread(state));

/** With the channels that are not shown, or not yet. */
export function getAllDrawerSections(state: StoreState): SidebarSection[] {
  const { grouping, sorting, favorite_at_top } = getSidebarPreferences(state);
  const hasFavorites = favorite_at_top === "true" && getDrawerFavoriteIds(state).length > 0;
  return getOrderedChannelIds(state, getKeptUnread(state), grouping, sorting, true, hasFavorites);
}

/** Archived channels that the user has left behind, and conversations with people whose names are not loaded yet. */
const getHiddenIds = createIdsSelector(
  [getSidebarChannels, getCurrentChannelId, getUsers, getCurrentUserId],
  (channels, currentChannelId, profiles, currentUserId) =>
    channels
      .filter((channel) => {
        const isLeft = channel.delete_at > 0 && channel.id !== currentChannelId;
        return (
          isLeft || (isOfTwo(channel) && !profiles[getUserIdFromChannelName(currentUserId, channel.name)])
        );
      })
      .map((channel) => channel.id),
);

/** The default channel, where the server keeps it out of the way of those who do not use it. */
function getUnusedDefaultId(state: StoreState): string | undefined {
  const channel = getDefaultChannel(state);
  const isUnused = channel?.id !== getCurrentChannelId(state) && shouldHideDefaultChannel(state, channel);
  return isUnused ? channel?.id : undefined;
}

/** The sections of the channel drawer, in which unread channels always come first. */
export const getDrawerSections: (state: StoreState) => SidebarSection[] = createSelector(
  [getAllDrawerSections, getHiddenIds, getUnusedDefaultId, getDrawerFavoriteIds],
  (sections, hiddenIds, unusedId, favoriteIds) => {
    const hidden = new Set(hiddenIds);
    const isUsed = (id: string, type: SidebarSection["type"]) =>
      id !== unusedId || type === SidebarSectionTypes.UNREADS || favoriteIds.includes(id);
    return sections.map((section) => ({
      ...section,
      items: section.items.filter((id) => !hidden.has(id) && isUsed(id, section.type)),
    }));
  },
);
